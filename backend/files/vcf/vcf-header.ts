import { FileFault } from '../compression/source-file.ts';

const FIXED_COLUMNS = ['#CHROM', 'POS', 'ID', 'REF', 'ALT', 'QUAL', 'FILTER', 'INFO'];

/** More are never named. */
const MOST_REPEATED = 1000;

/** One line such as ##INFO=<ID=DP,Number=1,...>. */
export interface Declaration {
  kind: string;
  id: string;
  values: Partial<Record<string, string>>;
}

/** What reading the records takes of a header. */
export interface RecordsHeader {
  declarations: Declaration[];
  /** No two are equal: nobody could tell whose genotype is whose. */
  samples: string[];
  /** The names that several samples bear in the file. */
  repeatedSamples: string[];
  /** The "#CHROM" line. */
  columnLine: string;
}

export interface ParsedHeader extends RecordsHeader {
  /** Through the "#CHROM" line. */
  lines: string[];
}

export function parseHeader(lines: string[]): ParsedHeader {
  const columnLine = lines.at(-1)?.trimEnd() ?? '';
  const names = columnLine.split('\t');
  if (!FIXED_COLUMNS.every((name, index) => names[index]?.toUpperCase() === name)) {
    throw new FileFault('The file has no "#CHROM" line that names the eight columns of a VCF, separated by tabs.');
  }
  const inFile = names.slice(9);
  const samples = numbered(inFile);
  return {
    lines,
    declarations: lines.flatMap((line) => parseDeclaration(line) ?? []),
    samples,
    repeatedSamples: inFile.filter((name, index) => name !== samples[index]),
    columnLine,
  };
}

function numbered(names: string[]): string[] {
  const inFile = new Set(names.map((name) => name.toLowerCase()));
  const counts = new Map<string, number>();
  return names.map((name) => {
    const key = name.toLowerCase();
    let count = (counts.get(key) ?? 0) + 1;
    // Another sample may be called so in the file.
    while (count > 1 && inFile.has(`${key} (${count})`)) count++;
    counts.set(key, count);
    return count === 1 ? name : `${name} (${count})`;
  });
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

/** Without the lines and the contigs, of which a header may have a million. */
export function recordsHeader(header: ParsedHeader): RecordsHeader {
  const { samples, repeatedSamples, columnLine } = header;
  const declarations = ['INFO', 'FORMAT'].flatMap((kind) => declared(header, kind));
  return { declarations, samples, repeatedSamples: repeatedSamples.slice(0, MOST_REPEATED), columnLine };
}

/** The first declaration of each id. */
export function declared({ declarations }: Pick<RecordsHeader, 'declarations'>, kind: string): Declaration[] {
  const byId = Map.groupBy(
    declarations.filter((one) => one.kind === kind),
    ({ id }) => id,
  );
  return [...byId.values()].flatMap((same) => same.slice(0, 1));
}
