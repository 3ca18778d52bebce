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
    throw new FileFault('The file has no "#CHROM" line that names the eight columns of a VCF, separated by tabs.');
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
