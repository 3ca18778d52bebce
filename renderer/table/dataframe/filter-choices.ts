/*
 * Builds the filter choices that a column's form offers, from a set of flags and from whether the
 * column holds lists. The result depends on the arguments alone and keeps the order written here.
 * For a list column the comparing choices are left out whatever the flags say, and the
 * contains-any pair is put in even when its flag is off.
 */
import type { FilterOption } from './general-filter';

export interface FilterChoice {
  option: FilterOption;
  label: string;
  help?: string;
}

/**
 * As a record over these names it requires all six flags, so a newly added name stops callers from
 * compiling until they pass it.
 */
export type Allowed = Record<'in' | 'lowerGreater' | 'empty' | 'contains' | 'containsAny' | 'between', boolean>;

/**
 * The middle part of several help texts: each use puts its own opening before it and its own
 * example after it.
 */
const LIST_HINT = 'typed in the input field. Use "," to separate values. Optionally wrap text values in "". Example:';
/**
 * Ends the help texts for list columns, after "any" or "none".
 */
const CELL_HINT = 'of the specified values. Use "," to separate. Example: BRCA1,TP53';

/**
 * With only `empty` allowed, a plain column gets EQUAL, NOT_EQUAL, EMPTY and NOT_EMPTY. A list
 * column with the same flags gets EMPTY, NOT_EMPTY, CONTAINS_ANY and NOT_CONTAINS_ANY.
 */
export function filterChoices(allow: Allowed, multiValued: boolean): FilterChoice[] {
  // Gives an empty array for choices that are not offered, so that spreading it adds nothing.
  const when = (isOffered: boolean, ...choices: FilterChoice[]) => (isOffered ? choices : []);
  return [
    ...when(
      !multiValued,
      { option: 'EQUAL', label: 'Equals to', help: 'Value is exacly equal to the input field, case sensitive' },
      { option: 'NOT_EQUAL', label: 'Not equals to', help: 'Value is not equal to the input field' },
    ),
    ...when(
      allow.lowerGreater && !multiValued,
      { option: 'LESS_THAN_OR_EQUAL', label: 'Lower or equal than' },
      { option: 'GREATER_THAN_OR_EQUAL', label: 'Greater or equal than' },
    ),
    ...when(allow.between && !multiValued, {
      option: 'BETWEEN',
      label: 'Between',
      help: 'Value is between the two specified values (inclusive). Both lower and upper values are required.',
    }),
    ...when(
      allow.in && !multiValued,
      { option: 'IN', label: 'In', help: `Value is one of the values ${LIST_HINT} "Benign","Likely_benign"` },
      {
        option: 'NOT_IN',
        label: 'Not in',
        help: `Value is NOT one of the values ${LIST_HINT} "Benign","Likely_benign"`,
      },
    ),
    ...when(allow.empty, { option: 'EMPTY', label: 'Empty' }, { option: 'NOT_EMPTY', label: 'Not empty' }),
    ...when(
      allow.contains,
      {
        option: 'CONTAINS',
        label: 'Contains',
        help: 'Type a part of the word that must be contained in the column. For example value "ENST" in column transcript would allow only Ensembl transcripts',
      },
      {
        option: 'NOT_CONTAINS',
        label: 'Not contains',
        help: `Type a part of the word that CAN'T be contained in the column. For example "XM_" in column transcript would remove less reliable RefSeq transcripts`,
      },
    ),
    ...when(
      allow.containsAny || multiValued,
      {
        option: 'CONTAINS_ANY',
        label: 'Contains any',
        help: multiValued
          ? `List contains any ${CELL_HINT}`
          : `Value contains any of the values ${LIST_HINT} "ENST","NM_" would match transcripts containing either ENST or NM_`,
      },
      {
        option: 'NOT_CONTAINS_ANY',
        label: 'Not contains any',
        help: multiValued
          ? `List contains none ${CELL_HINT}`
          : `Value does NOT contain any of the values ${LIST_HINT} "XM_","XR_" would exclude transcripts containing either XM_ or XR_`,
      },
    ),
  ];
}
