// Which genome a VCF's positions refer to, as far as its header tells.
import { chromosomeKey } from '#shared/chromosome-key';
import { buildOfName, chromosomeIn, GENOME_BUILDS } from '#shared/genome-build';
import type { GenomeBuild, LocalImportStatus } from '#shared/local-import';
import { genomeByLengths } from '#shared/genome-by-lengths';
import { declared, type ParsedHeader } from './vcf-header.ts';

export type HeaderBuild = Pick<LocalImportStatus, 'genomeBuild' | 'genomeBuildAssumed' | 'otherGenome'>;

export const BUILD_NAMES: Record<GenomeBuild, RegExp> = {
  hg38: /hg38|grch38|assembly38|hs38|(?<![a-z\d])b38(?![a-z\d])/i,
  hg19: /hg19|hg37|grch37|ncbi37|assembly19|hs37|g1k_v37|(?<![a-z\d])b37(?![a-z\d])/i,
};

const OTHER_BUILDS = String.raw`hg1[5-8]|(ncbi|b)3[3-6]|assembly18|chm13\w*|t2t|hs1|mm(9|10|39)|rn[4-7]|dm[36]|ce1[01]|grc[a-gi-z]\d+|ncbim37|tair\d+|bdgp\d|wbcel\d+|(canfam|danrer|saccer|galgal|bostau|susscr|sscrofa|equcab|felcat|oviari|pantro|rhemac|xentro)\d+`;
const OTHER_SPECIES = String.raw`(mus|rattus|canis|danio|bos|sus|gallus|equus|felis|ovis|macaca|drosophila|caenorhabditis|saccharomyces|arabidopsis|oryza|zea|plasmodium|escherichia|mycobacterium)[_ ][a-z]{4,}|mouse|sars-?cov-?2`;
const OTHER_GENOME = new RegExp(String.raw`(?<![a-z\d])(${OTHER_BUILDS}|${OTHER_SPECIES})(?![a-z\d])`, 'i');

/**
 * The contigs' lengths count before any name: the name of a reference file is only a hint. `chromosomes` are some of those
 * that the records name, for a header that doesn't list them.
 */
export function headerBuild(header: ParsedHeader, chromosomes: readonly string[] = []): HeaderBuild {
  const contigs = declared(header, 'contig').map(({ id }) => id);
  return (
    byLengths(header) ??
    byNames(header) ??
    byVersions([...contigs, ...chromosomes]) ?? { genomeBuild: 'hg38', genomeBuildAssumed: true }
  );
}

/**
 * What hg38's mitochondrion is called in a file that may be on hg19. None where it can be UCSC's older "chrM": only the
 * length tells them apart, or else that the file names no chromosome as UCSC does.
 */
export function mitochondrionNames(header: ParsedHeader, chromosomes: readonly string[] = []): Record<string, string> {
  const contigs = declared(header, 'contig').filter(({ id }) => chromosomeKey(id) === 'M');
  if (contigs.length === 0) return chromosomes.some((name) => /^chr/i.test(name)) ? {} : { MT: 'MT' };
  const names = contigs.flatMap(({ id, values }) => {
    if (chromosomeIn('hg19', id) === 'MT') return [[id, id]];
    return values['length'] === '16569' ? [[id, 'MT']] : [];
  });
  return Object.fromEntries(names);
}

/** "NC_000017.11" is on hg38, and "NC_000017.10" on hg19. */
function byVersions(chromosomes: readonly string[]): HeaderBuild | undefined {
  const foreign = chromosomes.find((name) => buildOfName(name) === 'other');
  if (foreign) return { otherGenome: `"${foreign}" is a sequence of another build` };
  const [genomeBuild, second] = GENOME_BUILDS.filter((build) =>
    chromosomes.some((name) => buildOfName(name) === build),
  );
  return genomeBuild && !second ? { genomeBuild, genomeBuildAssumed: false } : undefined;
}

function byLengths(header: ParsedHeader): HeaderBuild | undefined {
  const contigs = declared(header, 'contig').map(({ id, values }) => ({ name: id, length: Number(values['length']) }));
  const genome = genomeByLengths(contigs);
  return genome?.genomeBuild ? { ...genome, genomeBuildAssumed: false } : genome;
}

function byNames({ lines }: ParsedHeader): HeaderBuild | undefined {
  const references = lines.filter((line) => /^##(reference|assembly|contig)=/i.test(line));
  const descriptions = lines.filter((line) => /^##(INFO|FORMAT|FILTER|ALT)=/.test(line));
  const commands = lines.filter((line) => /^##(?!(INFO|FORMAT|FILTER|ALT|contig)=)/.test(line));
  // A folder is often named after another build than the file in it.
  const fileNames = references.map((line) => line.slice(line.lastIndexOf('/') + 1));
  const annotators = commands.filter((line) => /^##(VEP|SnpEffCmd)=/.test(line));

  // Commands are full of sample names, any of which may look like the name of a genome.
  const witnesses = [
    [fileNames, fileNames],
    [references, references],
    [commands, annotators],
    [descriptions, []],
  ];
  for (const [forBuilds = [], forOthers = []] of witnesses) {
    const [genomeBuild, second] = GENOME_BUILDS.filter((build) =>
      forBuilds.some((line) => BUILD_NAMES[build].test(line)),
    );
    if (second && forBuilds === commands) return undefined;
    if (genomeBuild && !second) return { genomeBuild, genomeBuildAssumed: false };
    const other = forOthers.map((line) => OTHER_GENOME.exec(line)?.[0] ?? otherSpecies(line)).find(Boolean);
    if (other && !genomeBuild) return { otherGenome: `the reference is ${other}` };
  }
  return undefined;
}

function otherSpecies(line: string): string | undefined {
  return /species="?(?!"|homo|human)([^",>]+)/i.exec(line)?.[1];
}
