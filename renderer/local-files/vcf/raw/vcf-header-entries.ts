export interface HeaderEntry {
  id: string;
  details: ReadonlyMap<string, string>;
}

export interface HeaderEntryGroup {
  /** The meta key in upper case. */
  key: string;
  label: string;
  items: HeaderEntry[];
  /** The detail names of all items, in order of first appearance. */
  detailKeys: string[];
}

export const FIXED_COLUMN_COUNT = 9;

const vcfHeaderGroupOrder = ['INFO', 'FORMAT', 'FILTER', 'CONTIG', 'ALT', 'SAMPLE'];
const defaultChromColumns = ['#CHROM', 'POS', 'ID', 'REF', 'ALT', 'QUAL', 'FILTER', 'INFO'];

const META_LINE = /^##([^=]*)=(.*)$/s;
const PAIR = /\b(\w+)=(?:"((?:[^"\\]|\\.)*)"|([^,>]*))/g;

export function chromColumns(headerLines: readonly string[]): string[] {
  return headerLines.findLast((line) => line.startsWith('#CHROM'))?.split('\t') ?? defaultChromColumns;
}

export function sampleNames(headerLines: readonly string[]): string[] {
  return chromColumns(headerLines).slice(FIXED_COLUMN_COUNT);
}

/** The name=value pairs between the angle brackets of a meta line. */
export function readPairs(text: string): Map<string, string> {
  return new Map(text.matchAll(PAIR).map(([, name = '', quoted, plain = '']) => [name, quoted ?? plain]));
}

/** The meta lines as one group for each key. The filter, in lower case, searches ids and values but not names. */
export function structuredGroups(headerLines: readonly string[], filter: string): HeaderEntryGroup[] {
  const entries = headerLines
    .flatMap(readMetaLine)
    .filter(({ id, details }) => [id, ...details.values()].join(' ').toLowerCase().includes(filter));

  return [...Map.groupBy(entries, (entry) => entry.key.toUpperCase())]
    .map(([key, items]) => ({
      key,
      label: key === 'CONTIG' ? 'contig' : key,
      items,
      detailKeys: [...new Set(items.flatMap((item) => [...item.details.keys()]))],
    }))
    .sort((a, b) => rank(a.key) - rank(b.key) || a.key.localeCompare(b.key));
}

/** The entry of a meta line, or none. */
export function readMetaLine(line: string): (HeaderEntry & { key: string })[] {
  const [, key, value] = META_LINE.exec(line) ?? [];
  if (key === undefined || value === undefined) return [];
  if (!value.startsWith('<')) return [{ key, id: key, details: new Map([['Value', value]]) }];

  const details = readPairs(value.replace(/^<|>$/g, ''));
  const id = details.get('ID') ?? key;
  details.delete('ID');
  return [{ key, id, details }];
}

function rank(key: string): number {
  const known = vcfHeaderGroupOrder.indexOf(key);
  return known === -1 ? vcfHeaderGroupOrder.length : known;
}
