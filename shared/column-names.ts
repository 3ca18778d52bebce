// Which column of a table somebody means who types a name. The page and the backend must agree.
import { FREQUENCIES, holdersOf } from './column-meaning.ts';
import { OTHER_SAMPLES_KEY, ROLE_KEYS, type ColumnConfigEntry } from './table-database.ts';
import { isTumour } from './tumour-name.ts';

/** By its key, also in another case; then by its role, then by its heading. */
export function columnCalled<Column extends ColumnConfigEntry>(
  columns: readonly Column[],
  typed: string,
): Column | undefined {
  return columnOfKey(columns, typed) ?? (mistakenTotal(columns, typed) ? undefined : columnUnder(columns, typed));
}

function columnOfKey<Column extends ColumnConfigEntry>(columns: readonly Column[], typed: string): Column | undefined {
  const lower = typed.toLowerCase();
  const role = ROLE_KEYS.get(lower);
  return (
    columns.find(({ name }) => name === typed) ??
    columns.find(({ name }) => name.toLowerCase() === lower) ??
    (role && columns.find((one) => one.role === role))
  );
}

/** People type what they see, or what the file calls it: the heading "gnomADe AF" is its gnomADe_AF. */
function columnUnder<Column extends ColumnConfigEntry>(columns: readonly Column[], heading: string) {
  return (
    columns.find(({ label }) => label === heading) ??
    columns.find(({ label }) => asKey(label) === asKey(heading)) ??
    columns.find((column) => column.call && headingsOf(column).some((one) => asKey(one) === asKey(heading)))
  );
}

/** The table heads "DP Anna" as "Anna DP", and her genotypes as "Anna". */
export function headingsOf({ label = '', call, template }: Omit<ColumnConfigEntry, 'name'>): string[] {
  if (!call) return [label];
  const figure = label.replace(` ${call.sample}`, '');
  return [label, template === 'GENOTYPE' ? call.sample : `${call.sample} ${figure}`];
}

const asKey = (heading = '') => heading.toLowerCase().replace(/\W/g, '_');

export interface MistakenTotal<Column> {
  total: Column;
  /** Of a population. */
  frequency?: Column;
  /** Of single people, the tumour's first. */
  ofPeople: Column[];
}

/**
 * Under "AF" and "DP" a caller sums up all people of a file, and who types these means something else: in a family no
 * variant's "AF" is below 0.01.
 */
export function mistakenTotal<Column extends ColumnConfigEntry>(
  columns: readonly Column[],
  typed: string,
): MistakenTotal<Column> | undefined {
  const total = columnOfKey(columns, typed) ? undefined : columnUnder(columns, typed);
  if (!total || total.meaning || total.call) return undefined;
  const isFrequency = /^af$/i.test(typed);
  const [frequency] = isFrequency ? holdersOf(columns, ...FREQUENCIES) : [];
  const ofPeople = columns
    .filter(({ call, label }) => call && asKey(label) === asKey(`${typed} ${call.sample}`))
    .sort((a, b) => Number(isTumour(b.call?.sample)) - Number(isTumour(a.call?.sample)));
  const people = new Set(columns.flatMap(({ name, call }) => call?.sample ?? (name === OTHER_SAMPLES_KEY ? name : [])));
  const isTotal = people.size > 1 && (isFrequency || ofPeople.length > 0);
  return frequency || isTotal ? { total, frequency, ofPeople } : undefined;
}
