// How a typed condition can go on: with a column, then an operator, then a value.
// Every finished entry is a text that the filter language reads as the condition it names.
import type { ColumnMeaning } from '#shared/column-meaning';
import type { Operator } from '#shared/enumerations';
import { folded } from '#shared/folded';
import { GRAVEST_FIRST } from '#shared/gravest-first';
import { decimalOf } from '../columns/cell-value';
import { columnsMeantBy, findColumnByKey, findColumnByRole } from '../columns/row-roles';
import { isNumericColumnType, type TableColumn } from '../columns/table-column';
import { formatValue, writeOperator, writeShortKey, writeShortValue } from '../filter-text';
import { EQUALITY_OPERATORS, operatorFromText, operatorInfo, operatorsByColumnType, takesList } from '../operators';
import type { SuggestItem } from './suggest-item';

export interface ValueStage {
  stage: 'value';
  column: TableColumn;
  operator: Operator;
  valuePrefix: string;
}

export type ParsedFilterInput =
  | { stage: 'column'; columnPrefix: string }
  | { stage: 'operator'; column: TableColumn; operatorPrefix: string }
  | ValueStage;

const MAX_ENTRIES = 10;
const NAME = /^(?:(\d*[A-Za-z_]\w*)|"((?:[^"]|"")+)")(.*)$/;
const SYMBOL = /^\s*(!=|<>|>=|<=|>|<|=)\s*(.*)$/;
const WORD = /^\s+(IS\s+(?:NOT\s+)?NULL|(?:NOT\s+)?(?:CONTAINS_ANY|CONTAINS|LIKE|IN))\s*(.*)$/i;

export function parseFilterInput(typed: string, columns: readonly TableColumn[]): ParsedFilterInput {
  const text = typed.trimStart();
  const [, bare, quoted, rest = ''] = NAME.exec(text) ?? [];
  const name = bare ?? quoted?.replaceAll('""', '"');
  const column = name && findColumnByKey(columns, name);
  if (!column) return { stage: 'column', columnPrefix: text };

  const [, spelling = '', value = ''] = SYMBOL.exec(rest) ?? (bare?.length === 1 ? null : WORD.exec(rest)) ?? [];
  const operator = operatorFromText[spelling.toUpperCase().replace(/\s+/g, ' ')];
  // An opening parenthesis or quote is the language's, not the value's.
  if (operator) return { stage: 'value', column, operator, valuePrefix: value.replace(/^\(?\s*['"]?/, '') };
  if (/^\s/.test(rest)) return { stage: 'operator', column, operatorPrefix: rest.trimStart() };
  return { stage: 'column', columnPrefix: text };
}

export function columnEntries(prefix: string, columns: readonly TableColumn[]): SuggestItem[] {
  const holding = (textOf: (column: TableColumn) => string | undefined) =>
    columns.filter((column) => textOf(column)?.toLowerCase().includes(prefix.toLowerCase()));
  // The name of a family's first sample stands in its columns' names only.
  return [...new Set([...holding(({ key }) => key), ...holding(({ name }) => name)])]
    .slice(0, MAX_ENTRIES)
    .sort((a, b) => compareIgnoringCase(a.name || a.key, b.name || b.key))
    .map(columnEntry);
}

/** The column whose key is the typed word comes first: "pos" and Enter must not filter for the gene POSTN. */
export function withNamedColumnFirst(
  entries: SuggestItem[],
  word: string,
  columns: readonly TableColumn[],
): SuggestItem[] {
  const named = findColumnByKey(columns, word);
  const first = (named ? [named] : columnsMeantBy(columns, word)).map(columnEntry);
  return [...first, ...entries.filter(({ insertText }) => first.every((entry) => entry.insertText !== insertText))];
}

function columnEntry({ key, name }: TableColumn): SuggestItem {
  return {
    label: key,
    secondary: name === key ? undefined : name,
    insertText: `${writeShortKey(key)} `,
    isComplete: false,
  };
}

export function operatorEntries(prefix: string, { key, columnType }: TableColumn): SuggestItem[] {
  const offered = operatorsByColumnType[columnType] ?? EQUALITY_OPERATORS;
  return offered.flatMap((operator) => {
    const info = operatorInfo[operator];
    if (!info || ![info.sql, info.label].some((text) => beginsWith(text, prefix))) return [];
    const lead = leadOf(key, operator);
    const insertText = info.isUnary ? lead.trimEnd() : lead;
    return { label: info.sql, secondary: info.label, insertText, isComplete: info.isUnary };
  });
}

/** The value that is the typed one apart from case. A typed number stays a number. */
export function namedValue(values: readonly string[], typed: string): string | undefined {
  const word = typed.trim();
  if (decimalOf(word) !== undefined) return undefined;
  return values.find((value) => value === word) ?? values.find((value) => value.toLowerCase() === word.toLowerCase());
}

export function valueEntries(
  values: readonly string[],
  { column, operator, valuePrefix }: ValueStage,
  columnKeys?: readonly string[],
): SuggestItem[] {
  const named = namedValue(values, valuePrefix);
  return [
    ...new Set([...(named === undefined ? [] : [named]), ...values.filter((value) => beginsWith(value, valuePrefix))]),
  ]
    .slice(0, MAX_ENTRIES)
    .sort(compareIgnoringCase)
    .map((label) => {
      // A text column that holds "7" must be asked for the text, not the number.
      const value = (isNumericColumnType(column.columnType) ? decimalOf(label) : undefined) ?? label;
      const operand = takesList(operator) ? formatValue([value]) : writeShortValue(value, columnKeys);
      return { label, insertText: leadOf(column.key, operator) + operand, isComplete: true };
    });
}

/** The columns whose values a typed word may be: a consequence, a class of ClinVar's or, of a fusion or repeat, a gene. */
export function columnsHolding(word: string, columns: readonly TableColumn[]): TableColumn[] {
  const part = folded(word.trim());
  const beginsColumn = columns.some(({ key, name }) => beginsWith(key, part) || beginsWith(name, part));
  if (!/^[a-z][\w-]{2,}$/.test(part) || (beginsColumn && part.length < 5)) return [];
  const isTermOf = (fact: keyof typeof GRAVEST_FIRST) =>
    [...GRAVEST_FIRST[fact], 'likely_benign'].some((term) => `_${term}`.includes(`_${part}`));
  const meanings: ColumnMeaning[] = [
    ...(isTermOf('consequence') ? (['consequence'] as const) : []),
    ...(isTermOf('significance') ? (['clinvar_significance'] as const) : []),
    // The one gene column of other files is served by the list of all symbols.
    ...(findColumnByRole(columns, 'GENE_SYMBOL') ? [] : (['gene_symbol'] as const)),
  ];
  return meanings.flatMap((meaning) => {
    const holders = columns.filter(({ configEntry }) => configEntry?.meaning === meaning);
    const main = holders.filter(({ configEntry }) => configEntry?.role);
    return main.length > 0 ? main : holders;
  });
}

/** Conditions on those of a column's values that hold the typed word; such as begin with it come first. */
export function wordEntries(
  word: string,
  values: readonly string[],
  column: TableColumn,
  columnKeys: readonly string[],
): SuggestItem[] {
  const found = values.filter((value) => folded(value).includes(folded(word.trim())));
  const begun = found.filter((value) => beginsWith(value, word.trim()));
  const input: ValueStage = { stage: 'value', column, operator: 'EQUAL', valuePrefix: '' };
  return [begun, found.filter((value) => !begun.includes(value))]
    .flatMap((group) => valueEntries(group, input, columnKeys))
    .map((entry) => ({ ...entry, secondary: column.name }));
}

/** Everything before the value: symbols are glued, words stand apart. */
function leadOf(key: string, operator: Operator): string {
  const text = writeOperator(operator);
  return writeShortKey(key) + (/\w/.test(text) ? ` ${text} ` : text);
}

function beginsWith(text: string, prefix: string): boolean {
  return text.toLowerCase().startsWith(prefix.toLowerCase());
}

function compareIgnoringCase(a: string, b: string): number {
  return a.toLowerCase().localeCompare(b.toLowerCase());
}
