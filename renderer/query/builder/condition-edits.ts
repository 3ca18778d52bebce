// How what is typed or picked in a condition's fields becomes its value.
import type { Operator } from '#shared/enumerations';
import type { Condition, ConditionScalar, ConditionValue } from '#shared/query-model';
import type { BuilderColumn } from '../builder-columns';
import { comparisonWith, EQUALITY_OPERATORS, takesList } from '../operators';
import { valueAsArray } from '../query-nodes';
import { toggled } from '../toggled';
import { parseCSVLine, parseNumber, parseNumberList, writeCSVLine } from '../typed-values';

type Columns = readonly BuilderColumn[];

function isNumberColumn(column: string, columns: Columns): boolean {
  return columns.some(({ name, type }) => name === column && type === 'number');
}

export function formatValueForInput(value: ConditionValue | undefined): string {
  return Array.isArray(value) ? writeCSVLine(value.map(String)) : String(value ?? '');
}

/** What is no number stays a text, which the table refuses in words: "1,000" must not pass for 1. */
function parseVal(input: ConditionScalar, isNumber: boolean): ConditionScalar {
  if (input === null) return null;
  const text = String(input).trim();
  return (isNumber ? parseNumber(text) : undefined) ?? text;
}

export function handleValueChange(condition: Condition, typed: string, columns: Columns): Condition {
  const isNumber = isNumberColumn(condition.column, columns);
  const { operator, value } = condition;
  const isList = takesList(operator) || (Array.isArray(value) && EQUALITY_OPERATORS.includes(operator));
  if (!isList) return { ...condition, value: isNumber && typed.trim() === '' ? null : parseVal(typed, isNumber) };
  // An item that was there stays what it was: the picked gap is no word "null".
  const known = new Map(valueAsArray(value).map((item) => [String(item), item]));
  return {
    ...condition,
    value: (isNumber ? parseNumberList : parseCSVLine)(typed).map((item) =>
      known.has(item) ? (known.get(item) ?? null) : parseVal(item, isNumber),
    ),
  };
}

/** The value is read again as the new column's type. */
export function handleColumnChange(condition: Condition, column: string, columns: Columns): Condition {
  const { value } = condition;
  if (value === undefined) return { ...condition, column };
  const read = (item: ConditionScalar) => parseVal(item, isNumberColumn(column, columns));
  return { ...condition, column, value: Array.isArray(value) ? value.map(read) : read(value) };
}

/** A list of one looks like a single value in its field, so it becomes one. */
export function handleOperatorChange(condition: Condition, operator: Operator): Condition {
  const { value } = condition;
  if (takesList(operator)) return { ...condition, operator, value: valueAsArray(value) };
  return { ...condition, operator, ...(Array.isArray(value) && value.length < 2 && { value: value[0] ?? '' }) };
}

export function handlePickedValue(condition: Condition, value: ConditionScalar): Condition {
  const { column, operator } = condition;
  if (takesList(operator)) return { ...condition, value: toggled(valueAsArray(condition.value), value) };
  return comparisonWith(column, operator, value);
}
