/*
 * Turns the header lines of a VCF into declarations and sample names, and works out the genome
 * build from them. parseHeader comes first; declared and detectBuild read its result, and
 * detectBuild uses declared to get at the contigs.
 */
import type { GenomeBuild } from '#shared/local-import';
import { FileFault } from '../compression/source-file.ts';

export const FIXED_COLUMNS = ['#CHROM', 'POS', 'ID', 'REF', 'ALT', 'QUAL', 'FILTER', 'INFO'];

/** One line such as ##INFO=<ID=DP,Number=1,...>. */
export interface Declaration {
  kind: string;
  id: string;
  values: Partial<Record<string, string>>;
}

export interface ParsedHeader {
  /** Through the "#CHROM" line. */
  lines: string[];
  declarations: Declaration[];
  samples: string[];
}

export function parseHeader(lines: string[]): ParsedHeader {
  const names = lines.at(-1)?.trimEnd().split('\t') ?? [];
  if (!FIXED_COLUMNS.every((name, index) => names[index]?.toUpperCase() === name)) {
    throw new FileFault(
      'The VCF header does not end with a "#CHROM" line that names the eight columns, separated by tabs.',
    );
  }
  // The ninth column, index 8, stands between INFO and the samples. A file with nine columns or
  // fewer gets an empty list.
  return { lines, declarations: lines.flatMap((line) => parseDeclaration(line) ?? []), samples: names.slice(9) };
}

function parseDeclaration(line: string): Declaration | undefined {
  const [, kind, content] = /^##(\w+)=<(.*)>\s*$/s.exec(line) ?? [];
  if (!kind || !content) return undefined;
  // The quoted form is tried first, so commas inside quotes do not split a value:
  // ID=DP,Description="Depth, raw" gives two pairs, not three.
  const pairs = content.matchAll(/(?:^|,)\s*(\w+)=(?:"((?:[^"\\]|\\.)*)"|([^,]*))/gs);
  const values = Object.fromEntries(
    pairs.map(([, name, quoted, bare]) => [name, quoted?.replace(/\\(["\\])/g, '$1') ?? bare?.trim()]),
  );
  // Without an ID the line is no declaration, and parseHeader's flatMap drops it.
  return values['ID'] ? { kind, id: values['ID'], values } : undefined;
}

/** The first declaration of each id. */
export function declared({ declarations }: ParsedHeader, kind: string): Declaration[] {
  const byId = Map.groupBy(
    declarations.filter((one) => one.kind === kind),
    ({ id }) => id,
  );
  return [...byId.values()].flatMap((same) => same.slice(0, 1));
}

/** The lengths of chromosomes 1, 2, 7, 13, 17 and X. */
const CHROMOSOME_LENGTHS: Record<GenomeBuild, number[]> = {
  hg38: [248_956_422, 242_193_529, 159_345_973, 114_364_328, 83_257_441, 156_040_895],
  hg19: [249_250_621, 243_199_373, 159_138_663, 115_169_878, 81_195_210, 155_270_560],
};

const BUILD_NAMES: Record<GenomeBuild, RegExp> = {
  hg38: /hg38|grch38|assembly38|hs38|\bb38/i,
  hg19: /hg19|grch37|assembly19|hs37|g1k_v37|\bb37/i,
};

/** The contigs' lengths count before any name: the name of a reference file is only a hint. */
export function detectBuild(header: ParsedHeader): GenomeBuild | undefined {
  const builds = ['hg38', 'hg19'] as const;
  // A contig without a length becomes NaN, which equals none of the known lengths.
  const lengths = new Set(declared(header, 'contig').map(({ values }) => Number(values['length'])));
  const references = header.lines.filter((line) => /^##(reference|assembly|contig)=/.test(line));
  // hg38 is tried first in both passes. A contig of length 249250621 settles on hg19 even if the
  // reference line says hg38.
  return (
    builds.find((build) => CHROMOSOME_LENGTHS[build].some((length) => lengths.has(length))) ??
    builds.find((build) => references.some((line) => BUILD_NAMES[build].test(line)))
  );
}
