/*
 * Turns the text being typed into filter suggestions. The text is tried as the beginning of a
 * column name, as a number, a genomic place, an rs number, a transcript, a gene and a shortcut
 * keyword, and several of these may apply at once. Column names come first, and a condition is
 * offered only if the table has the columns it uses.
 */
import { chromosomeKey } from '#shared/chromosome-key';
import { decimalOf } from '../../query/columns/cell-value';
import { formatValue, parseFilterText, writeShortKey, writeShortValue } from '../../query/filter-text';
import { conditionsOf, topMembers } from '../../query/query-nodes';
import { GENE_PREFIX, readPlace, RS_NUMBER } from '../../query/suggestions/smart-entries';

export interface ChipSuggestion {
  title?: string;
  /** Filter text. One that ends in "=" is left for the user to complete. */
  value: string;
}

const MAX_COLUMNS = 4;
const TRANSCRIPT = /^(NM_|NR_|XM_|ENST)\S+$/;

/** Each is offered while the text is a beginning of its keyword. */
const SHORTCUTS: readonly (readonly [keyword: string, ChipSuggestion])[] = [
  ['homozygotes', { value: "gt='ALT/ALT'", title: 'homozygotes' }],
  ['heterozygotes', { value: "gt='REF/ALT'", title: 'heterozygoges' }],
  ['alt/alt', { value: 'gt="ALT/ALT"' }],
  ['ref/alt', { value: 'gt="REF/ALT"' }],
  ['rare', { value: 'AF_gnomad4 < 0.01', title: 'rare' }],
  ['pathogenic', { value: "acmg_verdict IN ('Pathogenic','Likely_pathogenic')", title: 'pathogenic' }],
  ['pathogenic', { value: "acmg_verdict NOT IN ('Benign','Likely_benign')", title: 'pathogenic-not benign' }],
  [
    'inside',
    { value: "acmg_effects NOT IN ('downstream_gene_variant','upstream_gene_variant')", title: 'inside gene' },
  ],
];

export function chipSuggestions(
  text: string,
  columnNames: readonly string[],
  searchGenes: (prefix: string) => string[],
): ChipSuggestion[] {
  // An empty text would be the beginning of every column name and keyword. After a space, an
  // operator or a closing parenthesis, no word is being typed that could be completed.
  if (/(^|[ =<>)])$/.test(text)) return [];
  const lower = text.toLowerCase();
  const columns = columnNames
    .filter((name) => name.toLowerCase().startsWith(lower))
    .sort((a, b) => a.localeCompare(b))
    .slice(0, MAX_COLUMNS);
  const number = decimalOf(text);
  const genes = GENE_PREFIX.test(text) ? searchGenes(text.toUpperCase()) : [];
  const values = [
    number !== undefined && `pos=${formatValue(number)}`,
    coordinateText(text),
    RS_NUMBER.test(text) && `RS_dbsnp=${text.slice(2)}`,
    TRANSCRIPT.test(text) && `acmg_transcript=${writeShortValue(text)}`,
    ...genes.map((symbol) => `gene=${formatValue(symbol)}`),
  ];
  const conditions: ChipSuggestion[] = [
    ...values.flatMap((value) => (value ? { value } : [])),
    ...SHORTCUTS.filter(([keyword]) => keyword.startsWith(lower)).map(([, suggestion]) => suggestion),
  ];
  // Without this check, "rare" would offer a filter on AF_gnomad4 to a table that lacks that
  // column.
  return [
    ...columns.map((name) => ({ value: `${writeShortKey(name)}=` })),
    ...conditions.filter(({ value }) => columnsIn(value).every((name) => columnNames.includes(name))),
  ];
}

/**
 * Reads the columns back out of the suggestion's own text, so "chr='7' AND pos=500" needs both chr
 * and pos. A member without a column of its own adds nothing to the list.
 */
const columnsIn = (text: string) =>
  topMembers(conditionsOf(parseFilterText(text))).flatMap((member) => ('column' in member ? member.column : []));

function coordinateText(text: string): string | undefined {
  const { chr = '', start, end, ref, alt } = readPlace(text) ?? {};
  // Only a single position becomes a condition; a range with an end gives none. "x-100-a>g"
  // becomes chr=X AND pos=100 AND ref=A AND alt=G.
  if (start === undefined || end !== undefined) return undefined;
  // Rows hold chromosomes as text, which the number 7 would never equal.
  const place = `chr=${writeShortValue(chromosomeKey(chr))} AND pos=${start}`;
  return ref && alt ? `${place} AND ref=${ref} AND alt=${writeShortValue(alt)}` : place;
}
