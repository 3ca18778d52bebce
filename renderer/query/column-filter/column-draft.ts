// What is entered on a column's filter card, and the filter that it stands for.
import type { Operator } from '#shared/enumerations';
import type { Condition, ConditionScalar, ConditionValue, QueryNode } from '#shared/query-model';
import type { ColumnFilterPreset } from '#shared/table-database';
import {
  comparisonWith,
  EQUALITY_OPERATORS,
  NULL_TESTS,
  operatorsByColumnType,
  ORDER_OPERATORS,
  takesList,
  takesNoValue,
} from '../operators';
import { valueAsArray } from '../query-nodes';
import { combineQuickFilters } from '../quick-filters';
import { parseCSVLine, parseNumber, parseNumberList } from '../typed-values';

/**
 * Holds the single value and the list side by side. filterOf reads the one that the selected
 * operator needs, and ignores both while presets are selected.
 */
export interface ColumnDraft {
  selectedOperator: Operator;
  scalarValue: ConditionValue;
  arrayValues: ConditionScalar[];
  tempInputValue: string;
  /** In the order of selection. */
  selectedPresets: ColumnFilterPreset[];
}

export function emptyDraft(selectedOperator: Operator = 'EQUAL'): ColumnDraft {
  return { selectedOperator, scalarValue: '', arrayValues: [], tempInputValue: '', selectedPresets: [] };
}

export function isNumericDataType(dataType: string): boolean {
  return ['integer', 'float', 'number', 'list_of_integers', 'list_of_floats'].includes(dataType);
}

export function availableOperators(dataType: string): readonly Operator[] {
  switch (dataType) {
    case 'integer':
    case 'float':
    case 'number':
      return [...EQUALITY_OPERATORS, ...ORDER_OPERATORS, ...NULL_TESTS, 'IN', 'NOT_IN'];
    case 'string':
    case 'text':
      return operatorsByColumnType.TEXT;
    case 'list_of_strings':
    case 'list_of_integers':
    case 'list_of_floats':
      return [...EQUALITY_OPERATORS, 'CONTAINS_ANY', 'NOT_CONTAINS_ANY', ...NULL_TESTS];
    default:
      // An unknown type gets only the tests for equality.
      return EQUALITY_OPERATORS;
  }
}

export function formatOperator(operator: Operator): string {
  // NOT_IN becomes "Not In".
  return operator
    .split('_')
    .map((word) => word.charAt(0) + word.slice(1).toLowerCase())
    .join(' ');
}

export function takeOver(draft: ColumnDraft, { operator, value }: Condition): ColumnDraft {
  // Presets are cleared because filterOf prefers them and would otherwise hide the condition taken
  // over.
  const taken = { ...draft, selectedOperator: operator, selectedPresets: [] };
  if (takesNoValue(operator)) return taken;
  return takesList(operator) ? { ...taken, arrayValues: valueAsArray(value) } : { ...taken, scalarValue: value ?? '' };
}

function typedItems({ tempInputValue }: ColumnDraft, dataType: string): (string | number)[] {
  if (!isNumericDataType(dataType)) return parseCSVLine(tempInputValue);
  // An unreadable item becomes NaN as a marker: if x cannot be read, "1, x" gives 1 and NaN.
  // addArrayValue and hasUnreadableItem look for it.
  return parseNumberList(tempInputValue).map((item) => parseNumber(item) ?? NaN);
}

export function hasUnreadableItem(draft: ColumnDraft, dataType: string): boolean {
  // Number.isNaN is false for every string, so items of a text column are not reported, not even
  // the word NaN.
  return typedItems(draft, dataType).some(Number.isNaN);
}

/** Moves the typed items into the list, all of them or none. */
export function addArrayValue(draft: ColumnDraft, dataType: string): ColumnDraft {
  const items = typedItems(draft, dataType);
  if (items.length === 0 || items.some(Number.isNaN)) return draft;
  return { ...draft, arrayValues: [...draft.arrayValues, ...items], tempInputValue: '' };
}

/** Nothing while the draft is not a complete filter. */
export function filterOf(draft: ColumnDraft, column: string, dataType: string): QueryNode | undefined {
  if (draft.selectedPresets.length > 0) return combineQuickFilters(draft.selectedPresets, column);
  const operator = draft.selectedOperator;
  if (takesNoValue(operator)) return { column, operator, value: null };
  if (takesList(operator)) {
    // Text still in the input counts as well: with 1 in the list and 2 typed, the filter holds
    // both. If a typed item is unreadable, addArrayValue returns the old list, and the second
    // check keeps that shortened filter from being sent.
    const value = addArrayValue(draft, dataType).arrayValues;
    return value.length > 0 && !hasUnreadableItem(draft, dataType) ? { column, operator, value } : undefined;
  }
  // The picker's row of the cells without a value is null.
  const isPickedGap = draft.scalarValue === null && EQUALITY_OPERATORS.includes(operator);
  const value = convertValueToCorrectType(draft.scalarValue, dataType);
  // Undefined stands for an unreadable number and '' for an empty field, and neither makes a
  // filter. Null passes only as a picked gap under an equality operator, while 0 passes as an
  // ordinary value.
  return (value == null && !isPickedGap) || value === '' ? undefined : comparisonWith(column, operator, value);
}

export function hasUnreadableValue({ scalarValue }: ColumnDraft, dataType: string): boolean {
  // An empty field is not unreadable, because '' comes back unchanged; only a text that
  // parseNumber cannot read gives undefined.
  return convertValueToCorrectType(scalarValue, dataType) === undefined;
}

/** A bound is sent as typed: on whole numbers too, "below 10.5" is not "below 10". */
function convertValueToCorrectType(value: ConditionValue, dataType: string): ConditionValue | undefined {
  // Empty text and the two infinities skip the parser and stay texts, as do lists and values that
  // are numbers already.
  if (!isNumericDataType(dataType) || typeof value !== 'string' || /^(-?Infinity)?$/.test(value)) return value;
  return parseNumber(value);
}
