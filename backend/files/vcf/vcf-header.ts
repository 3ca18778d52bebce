import { buildByLengths, GENOME_BUILDS, type Contig } from '#shared/genome-build';
import type { GenomeBuild } from '#shared/local-import';
import { FileFault } from '../compression/source-file.ts';

const FIXED_COLUMNS = ['#CHROM', 'POS', 'ID', 'REF', 'ALT', 'QUAL', 'FILTER', 'INFO'];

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
  return { lines, declarations: lines.flatMap((line) => parseDeclaration(line) ?? []), samples: names.slice(9) };
}

function parseDeclaration(line: string): Declaration | undefined {
  const [, kind, content] = /^##(\w+)=<(.*)>\s*$/s.exec(line) ?? [];
  if (!kind || !content) return undefined;
  const values = declaredValues(content);
  return values['ID'] ? { kind, id: values['ID'], values } : undefined;
}

/** The pairs between the angle brackets of a header line. */
export function declaredValues(content: string): Declaration['values'] {
  const pairs = content.matchAll(/(?:^|,)\s*(\w+)=(?:"((?:[^"\\]|\\.)*)"|([^,]*))/gs);
  return Object.fromEntries(
    pairs.map(([, name, quoted, bare]) => [name, quoted?.replace(/\\(["\\])/g, '$1') ?? bare?.trim()]),
  );
}

/** The first declaration of each id. */
export function declared({ declarations }: ParsedHeader, kind: string): Declaration[] {
  const byId = Map.groupBy(
    declarations.filter((one) => one.kind === kind),
    ({ id }) => id,
  );
  return [...byId.values()].flatMap((same) => same.slice(0, 1));
}

/** Those whose length is declared. */
export function contigsOf(header: ParsedHeader): Contig[] {
  return declared(header, 'contig')
    .map(({ id, values }) => ({ name: id, length: Number(values['length']) }))
    .filter(({ length }) => length > 0);
}

const BUILD_NAMES: Record<GenomeBuild, RegExp> = {
  hg38: /hg38|grch38|assembly38|hs38|\bb38/i,
  hg19: /hg19|grch37|assembly19|hs37|g1k_v37|\bb37/i,
};

/** The contigs' lengths count before any name: the name of a reference file is only a hint. */
export function detectBuild(header: ParsedHeader): GenomeBuild | undefined {
  const references = header.lines.filter((line) => /^##(reference|assembly|contig)=/.test(line));
  return (
    buildByLengths(contigsOf(header)) ??
    GENOME_BUILDS.find((build) => references.some((line) => BUILD_NAMES[build].test(line)))
  );
}
