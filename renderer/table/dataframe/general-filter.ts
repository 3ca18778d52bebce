// Turns the choice and the texts of a column's filter form into its conditions.
import type { Operator } from '#shared/enumerations';
import type { Condition } from '#shared/query-model';
import { takesList } from '../../query/operators';
import { parseCSVLine, parseNumber, parseNumberList } from '../../query/typed-values';

/**
 * BETWEEN exists only in the form. conditionsOfForm splits it into two conditions with real
 * operators.
 */
export type FilterOption = Operator | 'BETWEEN';

export interface GeneralFilterForm {
  filterOption: FilterOption;
  /**
   * The only value, or the lower bound for BETWEEN.
   */
  inputField: string;
  /**
   * Read only for BETWEEN.
   */
  inputFieldUpper: string;
}

export interface FilteredField {
  field: string;
  typeIsNumber: boolean;
  multiValued: boolean;
  /**
   * Lets a text column take several values even under an option that does not itself call for a
   * list.
   */
  allowIn: boolean;
}

function itemsOf(text: string, option: FilterOption, { allowIn, multiValued, typeIsNumber }: FilteredField): string[] {
  // In a single number a comma is the decimal mark.
  const isList = option !== 'BETWEEN' && (takesList(option) ? allowIn || multiValued : allowIn && !typeIsNumber);
  if (isList) return (typeIsNumber ? parseNumberList : parseCSVLine)(text);
  // Blank text counts as no value. Any other text is kept as typed, with its outer spaces.
  return text.trim() === '' ? [] : [text];
}

export function failsNumberCheck(text: string, option: FilterOption, field: FilteredField): boolean {
  // A blank box has no items and so passes: a missing value is not a format error.
  return field.typeIsNumber && itemsOf(text, option, field).some((item) => parseNumber(item) === undefined);
}

/** None while a value is missing or is not the number it should be. */
export function conditionsOfForm(form: GeneralFilterForm, field: FilteredField): Condition[] {
  const { filterOption: operator, inputField, inputFieldUpper } = form;
  const column = field.field;
  if (operator === 'EMPTY' || operator === 'NOT_EMPTY') return [{ column, operator }];

  const valuesIn = (text: string) => {
    // One unreadable number discards all values of the box, so a filter never goes out with only
    // some of what was typed.
    const values = itemsOf(text, operator, field).map((item) => (field.typeIsNumber ? parseNumber(item) : item));
    return values.every((value) => value !== undefined) ? values : [];
  };
  const values = valuesIn(inputField);
  const [first] = values;
  // Compares with undefined because 0 is a valid value that a truthiness test would drop.
  if (first === undefined) return [];
  if (operator !== 'BETWEEN') {
    // On a number column, 5 under EQUAL is sent as 5, but under an operator that takes a list as
    // [5]. Several values stay an array under either.
    return [{ column, operator, value: values.length > 1 || takesList(operator) ? values : first }];
  }
  const [upper] = valuesIn(inputFieldUpper);
  if (upper === undefined) return [];
  // Both bounds are inclusive: 1 and 10 become at least 1 and at most 10, on the same column.
  return [
    { column, operator: 'GREATER_THAN_OR_EQUAL', value: first },
    { column, operator: 'LESS_THAN_OR_EQUAL', value: upper },
  ];
}
