// The variant browser's filters and panels know a variant's facts by the names that result files give them.
import type { BrowsedCalls } from '#shared/api/variant-browser';
import type { ColumnSemantic } from '#shared/enumerations';
import { personOfKey } from '#shared/person-of-key';
import { OTHER_SAMPLES_KEY, type ColumnConfig, type ColumnConfigEntry, type RecordField } from '#shared/table-database';
import { valueKind, withUniqueNames } from '../../tables/columns.ts';
import { quoteName, quoteText } from '../../tables/sql.ts';
import type { ColumnView } from '../../tables/table.ts';
import { NAMED_GENOTYPES } from '../../tables/text-equality.ts';

/**
 * A role's name goes to one column at most, which browserName decides.
 */
const NAMES: [name: string, role: ColumnSemantic][] = [
  ['chr', 'CHROMOSOME'],
  ['pos', 'POSITION'],
  ['ref', 'REFERENCE_ALLELE'],
  ['alt', 'ALTERNATE_ALLELE'],
  ['gene', 'GENE_SYMBOL'],
  ['hgvs_c', 'HGVS_C'],
  ['hgvs_p', 'HGVS_P'],
  ['gt', 'GENOTYPE'],
  ['depth', 'READ_DEPTH'],
  ['vaf', 'VARIANT_ALLELE_FREQUENCY'],
];

/** The child that the pedigree names, else the first. */
function calledSample({ columns, samples }: ColumnConfig): string | undefined {
  // One entry for each call column, in column order, so names[0] is the sample whose calls come
  // first.
  const names = columns.flatMap(({ call }) => call?.sample ?? []);
  // The pedigree's child counts only if the file has calls for it.
  return names.find((name) => name === samples?.child) ?? names[0];
}

export function browsedCalls(config: ColumnConfig): BrowsedCalls | undefined {
  const sample = calledSample(config);
  // With no calls, or fewer than two samples, there is nobody to compare with.
  if (sample === undefined || (config.samples?.count ?? 0) < 2) return undefined;
  const others = config.columns.filter(
    ({ name, call }) => name === OTHER_SAMPLES_KEY || (call?.role === 'GENOTYPE' && call.sample !== sample),
  );
  // Given under their browser names, since the columns reach the browser through browserColumn.
  const otherGenotypes = others.map((column) => browserName(column, config));
  // False where the first sample stands in for a child that is not named or has no calls.
  return { sample, isPedigreeChild: sample === config.samples?.child, otherGenotypes };
}

/** Without labels, so that an export is headed as the screen is. */
export const browserColumn: ColumnView = (column, config) => {
  const name = browserName(column, config);
  // Only the called sample's genotype is put into words. A plain column that took the name "gt" by
  // its role keeps its cells.
  const sql = column.call && name === 'gt' ? genotypeSql(quoteName(column.name)) : undefined;
  return { column: { ...column, name, label: undefined }, sql };
};

export function fieldOf(column: ColumnConfigEntry): RecordField {
  // valueKind knows a single kind of number, so the column's type has to split it into Integer and
  // Float.
  const types = { number: column.type === 'INTEGER' ? 'Integer' : 'Float', boolean: 'Boolean', text: 'String' };
  const multiValued = column.multiValued ?? false;
  return { name: column.name, type: types[valueKind(column)], multiValued, person: personOfKey(column) };
}

function browserName(column: ColumnConfigEntry, config: ColumnConfig): string {
  const sample = calledSample(config);
  if (column.call && column.call.sample !== sample) return nameWithSample(column, column.call.sample, config);
  // For a sample's column the role of the call goes before that of the column.
  const roleOf = ({ call, role }: ColumnConfigEntry) => call?.role ?? role;
  const [name, role] = NAMES.find(([, one]) => one === roleOf(column)) ?? [];
  // If another column is already called "Gene", a GENE_SYMBOL column named "SYMBOL" keeps its own
  // name, as otherwise two columns would answer to "gene".
  if (!name || config.columns.some((other) => other !== column && other.name.toLowerCase() === name))
    return column.name;
  // Where several columns share a role, the first takes the short name and the others keep theirs.
  // Other samples' calls are passed over, so they cannot take it from the called sample.
  const holder = config.columns.find((one) => roleOf(one) === role && (!one.call || one.call.sample === sample));
  return holder === column ? name : column.name;
}

/** The first sample's keys leave its name out, and would pass for those of the child beside them. */
function nameWithSample(column: ColumnConfigEntry, sample: string, { columns }: ColumnConfig): string {
  // If the file lists the father first and the child second, the father's "DP" becomes
  // "DP_father".
  if (sample !== columns.find(({ call }) => call)?.call?.sample) return column.name;
  return withUniqueNames([{ name: `${column.name}_${sample}` }], columns)[0]?.name ?? column.name;
}

/**
 * Phased calls are matched as unphased ones: "0|1" is compared as "0/1". A call that has no word
 * comes back as the file wrote it, with its own separator. The cell must arrive quoted, as it goes
 * into the SQL unchanged.
 */
function genotypeSql(cell: string): string {
  const cases = [...NAMED_GENOTYPES].map(([call, word]) => `WHEN ${quoteText(call)} THEN ${quoteText(word)}`);
  return `CASE replace(${cell}, '|', '/') ${cases.join(' ')} ELSE ${cell} END`;
}
