// What each filter operator means, as SQL. A test may come out as NULL for a missing cell, which counts as no match.
// A condition that has no meaning is refused: an empty answer would read as "the patient has no such variant".
import { MOST_SLOW_VALUES } from '#shared/api/structured-query';
import { isDecimal } from '#shared/decimal';
import { folded } from '#shared/folded';
import { GRAVEST_FIRST } from '#shared/gravest-first';
import type { Condition, ConditionScalar, QueryNode } from '#shared/query-model';
import { PLACE_KEY, type ColumnConfigEntry } from '#shared/table-database';
import { HttpError } from '../http/http-error.ts';
import { chromosomeKeySql, isChromosome } from './chromosome-names.ts';
import { factOf, type Fact } from './column-facts.ts';
import { cellSql, hasOtherEntriesSql, matchedColumn, ROW_NUMBER, valueKind } from './columns.ts';
import { extremeSql, lacksNumberSql, numbersSql, type TextContent } from './numbers-in-text.ts';
import { placeSql } from './place-sql.ts';
import { rankingOf } from './ranked-values.ts';
import { quoteText, type Bind } from './sql.ts';
import { equalsAnySql, findingValuesSql, foldedSql, separatedItems } from './text-equality.ts';

/** What a statement is written with. */
export interface Clauses {
  bind: Bind;
  columns: readonly ColumnConfigEntry[];
  columnOf: (key: string) => ColumnConfigEntry;
  /** SQL: where a column is stored. */
  relationOf: (column: ColumnConfigEntry) => string;
  /** Of a column that `needsSurvey`. */
  contentOf: (column: ColumnConfigEntry) => TextContent | undefined;
}

type Operand = string | number | boolean;
type ItemTest = (item: string) => string;

/** A condition on one column. `cells` is the column itself, or the list of all transcripts' values behind it. */
interface Test extends Clauses {
  column: ColumnConfigEntry;
  cells: ColumnConfigEntry;
  values: ConditionScalar[];
  excludes?: boolean;
}

const COMPARISONS = {
  LESS_THAN: { sign: '<', extreme: 'min', holdsForZero: (bound: number) => 0 < bound },
  LESS_THAN_OR_EQUAL: { sign: '<=', extreme: 'min', holdsForZero: (bound: number) => 0 <= bound },
  GREATER_THAN: { sign: '>', extreme: 'max', holdsForZero: (bound: number) => 0 > bound },
  GREATER_THAN_OR_EQUAL: { sign: '>=', extreme: 'max', holdsForZero: (bound: number) => 0 >= bound },
} as const;

/** From this many wanted values on, as in a gene panel, a join finds them in lists sooner than a comparison with each. */
const JOINED_VALUES = 8;

/**
 * What excludes, and what asks for a gap, judges the cell that a row shows. Nearly every stop codon lies in an intron of
 * some other transcript, and "not intronic" must not hide it. "Not empty" finds: a loss of function in any transcript.
 */
const GOES_BY_CELL = /^(NOT_(?!EMPTY)|EMPTY)/;

const CASELESS_FACTS: (Fact | undefined)[] = ['gene', 'consequence', 'impact', 'significance'];

/** Such as "het", but not a part of "REF/ALT". */
const NO_CALL = /^(?!(ref|alt)$)[a-z][a-z -]*$/i;

const NOT_A_NUMBER = 'that is not a number';

export function conditionSql(root: QueryNode | undefined, clauses: Clauses): string {
  if (!root) return 'TRUE';
  if (slowValues(root, clauses) > MOST_SLOW_VALUES) {
    const most = MOST_SLOW_VALUES.toLocaleString('en');
    throw new HttpError(400, `A filter looks for at most ${most} places or parts of texts. Whole values can be more.`);
  }
  return [...piecesOf(root, clauses)].join('');
}

/** Joined once at the end: of groups in groups, the text would be copied at each level. */
function* piecesOf(node: QueryNode, clauses: Clauses): Generator<string> {
  if (!('en' in node)) {
    yield node.operator === 'NOOP' ? 'TRUE' : testSql(node, clauses);
  } else if (node.en.length === 0) {
    yield 'TRUE';
  } else {
    for (const [index, member] of node.en.entries()) {
      yield index === 0 ? '(' : ` ${node.op} `;
      yield* piecesOf(member, clauses);
    }
    yield ')';
  }
}

function slowValues(node: QueryNode, clauses: Clauses): number {
  if ('en' in node) return node.en.reduce((sum, member) => sum + slowValues(member, clauses), 0);
  const column = clauses.columns.find(({ name }) => name === node.column);
  const isSlow = column ? looksInside(node.operator, column) : node.column === PLACE_KEY;
  return isSlow ? [node.value].flat().length : 0;
}

/** A list contains its items. Terms are also found by a part: "splice", or "pathogenic" in "likely_pathogenic". */
function looksInside(operator: Condition['operator'], column: ColumnConfigEntry): boolean {
  if (operator.includes('LIKE')) return true;
  if (!operator.includes('CONTAINS')) return false;
  const fact = factOf(column);
  const isOfTerms = fact === 'consequence' || fact === 'significance';
  return !column.multiValued || (!operator.endsWith('ANY') && isOfTerms);
}

/** The keys of the columns that a filter compares with a bound. */
export function comparedKeys(node: QueryNode | undefined): string[] {
  if (!node) return [];
  if ('en' in node) return node.en.flatMap(comparedKeys);
  return node.operator in COMPARISONS ? [node.column] : [];
}

/** Only its values tell whether such a column is ordered as numbers or as words. */
export function needsSurvey(column: ColumnConfigEntry): boolean {
  return valueKind(column) === 'text' && !rankingOf(column);
}

function testSql({ column: key, operator, value = null }: Condition, clauses: Clauses): string {
  if (key === PLACE_KEY && !clauses.columns.some(({ name }) => name === PLACE_KEY)) {
    if (!/^(NOT_)?(EQUAL|IN)$/.test(operator)) {
      throw new HttpError(400, 'A row is at a place or not: compare "place" only with = or <>.');
    }
    const isThere = anyOf([value].flat().map((place) => placeSql(String(place), clauses.columns, clauses.bind)));
    return operator.startsWith('NOT') ? `(NOT coalesce(${isThere}, FALSE))` : isThere;
  }
  const column = clauses.columnOf(key);
  const on = (cells: ColumnConfigEntry) => operatorSql(operator, { ...clauses, column, cells, values: [value].flat() });
  if (GOES_BY_CELL.test(operator)) return on(column);
  const all = matchedColumn(column);
  if (all === column) return on(column);

  // The list of all values holds the pieces of the cell "a&b", and never its whole text.
  const mayBeWhole = !(operator in COMPARISONS) && /[&%]/.test([value].flat().join());
  const onAll = mayBeWhole ? `(${on(column)} OR ${on(all)})` : on(all);
  // Most rows are spared the making of a list.
  return column.otherEntries ? `if(${hasOtherEntriesSql(column.otherEntries)}, ${onAll}, ${on(column)})` : onAll;
}

function operatorSql(operator: Condition['operator'], test: Test): string {
  // Whatever has no value is kept: a variant that ClinVar doesn't know is not benign.
  const not = (positive: (test: Test) => string) => `(NOT coalesce(${positive({ ...test, excludes: true })}, FALSE))`;
  const containsSql = (one: Test) => (looksInside(operator, one.column) ? holdsPartSql(one) : amongSql(one));

  switch (operator) {
    case 'EQUAL':
      return equalSql(test);
    case 'NOT_EQUAL':
      return not((one) => unlessOutweighedSql(one, equalSql(one)));
    case 'IN':
      return amongSql(test);
    case 'NOT_IN':
      return not((one) => unlessOutweighedSql(one, amongSql(one)));
    case 'LIKE':
    case 'LIKE_ANY':
      return likeSql(test);
    case 'NOT_LIKE':
    case 'NOT_LIKE_ANY':
      return not(likeSql);
    case 'CONTAINS':
    case 'CONTAINS_ANY':
      return containsSql(test);
    case 'NOT_CONTAINS':
    case 'NOT_CONTAINS_ANY':
      return not(containsSql);
    case 'EMPTY':
      return emptySql(test.cells);
    case 'NOT_EMPTY':
      return `(NOT ${emptySql(test.cells)})`;
    case 'NOOP':
      return 'TRUE';
    default:
      return comparisonSql(test, COMPARISONS[operator]);
  }
}

function emptySql(cells: ColumnConfigEntry): string {
  const cell = cellSql(cells);
  if (cells.multiValued) return `(${cell} IS NULL OR len(${cell}) = 0)`;
  // "./." is a call that was not made.
  const text = factOf(cells) === 'genotype' ? `trim(${cell}, './|')` : cell;
  return valueKind(cells) === 'text' ? `(${cell} IS NULL OR ${text} = '')` : `(${cell} IS NULL)`;
}

/** A list cell equals several values when it is that very list. */
function equalSql(test: Test): string {
  const { column, values, bind } = test;
  if (!column.multiValued || values.length < 2 || values.includes(null)) return amongSql(test);
  return `${cellSql(column)} = [${operandsOf(test).map(bind).join()}]`;
}

function amongSql(test: Test): string {
  const { column, cells, values, bind, excludes } = test;
  const operands = operandsOf(test);
  const tests = values.includes(null) ? [`${cellSql(column)} IS NULL`] : [];
  if (operands.length === 0) return anyOf(tests);

  const isText = valueKind(column) === 'text';
  const fits: ItemTest = isText
    ? equalsAnySql(column, operands.map(String), bind, { excludes })
    : (item) => `${item} IN (${operands.map(bind).join()})`;
  tests.push(cells.multiValued && operands.length >= JOINED_VALUES ? joinedSql(test, fits) : anyItemSql(cells, fits));

  tests.push(...anySeparatedSql(cells, fits));
  // A number finds "0.50" and "0.1,0.5" too. A text, such as a picked value, finds only itself.
  const isCode = isChromosome(column) || factOf(column) === 'genotype';
  const numbers = isText && !isCode ? values.filter((value) => typeof value === 'number') : [];
  if (numbers.length > 0)
    tests.push(anyInListSql(numbersSql(cells), (item) => `${item} IN (${numbers.map(bind).join()})`));
  return anyOf(tests);
}

/** SQL: where the gravest item of a list stands among the words of its fact, and 99 for what has no place there. */
export function gravestPlaceSql(fact: keyof typeof GRAVEST_FIRST, items: string): string {
  const words = `[${GRAVEST_FIRST[fact].map(quoteText).join()}]`;
  const place = `coalesce(nullif(list_position(${words}, ${foldedSql('_item')}), 0), 99)`;
  return `list_min(list_transform(${items}, lambda _item: ${place}))`;
}

/** `found`, but for cells that hold something graver than the values for which they were found. */
function unlessOutweighedSql(test: Test, found: string): string {
  const { column, values, bind } = test;
  const fact = factOf(column);
  const list = findingValuesSql(column);
  if (!list || (fact !== 'consequence' && fact !== 'significance')) return found;

  const fits = equalsAnySql(column, values.map(String), bind);
  const gravest = (items: string) => gravestPlaceSql(fact, items);
  const isOutweighed = `${gravest(list)} < ${gravest(`list_filter(${list}, lambda _item: ${fits('_item')})`)}`;
  return `if(${found}, len(${list}) < 2 OR NOT coalesce(${isOutweighed}, FALSE), FALSE)`;
}

function likeSql(test: Test): string {
  return textsSql(test, (text, pattern) =>
    pattern.includes('%')
      ? `${text} LIKE ${test.bind(pattern.replace(/[\\_]/g, '\\$&'))} ESCAPE '\\'`
      : `contains(${text}, ${test.bind(pattern)})`,
  );
}

function holdsPartSql(test: Test): string {
  return textsSql(test, (text, part) => `contains(${text}, ${test.bind(part)})`);
}

function textsSql(test: Test, fits: (text: string, wanted: string) => string): string {
  const { column, cells, values } = test;
  if (valueKind(column) !== 'text') refuse(test, values[0], 'the column holds no text to search in');
  const fact = factOf(column);
  const isCaseless = CASELESS_FACTS.includes(fact);
  const wanted = operandsOf(test).map((value) => (isCaseless ? folded(String(value)) : String(value)));
  // "chr17" must also be found in a file that says "17", and "missense_variant" in one that says "missense".
  const texts = (item: string) =>
    isChromosome(column) ? [item, `'chr' || ${chromosomeKeySql(item)}`] : [isCaseless ? foldedSql(item) : item];
  const holds = (item: string) => anyOf(wanted.flatMap((one) => texts(item).map((text) => fits(text, one))));
  return anyOf([
    anyItemSql(cells, holds),
    ...anySeparatedSql(cells, holds),
    ...(fact === 'consequence' ? [amongSql(test)] : []),
  ]);
}

/** A missing number counts as 0, so that "frequency < 0.01" keeps the variants that nobody has seen before. */
function comparisonSql(
  test: Test,
  { sign, extreme, holdsForZero }: (typeof COMPARISONS)[keyof typeof COMPARISONS],
): string {
  const { column, cells, values, bind } = test;
  const [bound] = operandsOf(test);
  if (bound === undefined || bound === '' || values.length > 1)
    refuse(test, values.join(', '), `"${sign}" needs one value`);
  const beyond = (sql: string, value: Operand) => `${sql} ${sign} ${bind(value)}`;

  const ranking = rankingOf(column);
  if (ranking) {
    const rank = ranking.rankOf(String(bound)) ?? refuse(test, bound, `it must be ${ranking.known}`);
    // "At most LOW" excludes, like a negation.
    return anyItemSql(extreme === 'max' ? cells : column, (item) => beyond(`coalesce(${ranking.sql(item)}, 0)`, rank));
  }
  if (valueKind(column) !== 'text') {
    const missing = holdsForZero(Number(bound)) ? [emptySql(cells)] : [];
    return anyOf([anyItemSql(cells, (item) => beyond(item, bound)), ...missing]);
  }

  const content = test.contentOf(column);
  const number = numberOf(bound);
  if (number === undefined) {
    if (content === 'numbers') refuse(test, bound, NOT_A_NUMBER);
    return anyItemSql(cells, (item) => beyond(item, bound));
  }
  if (content === 'words') refuse(test, bound, 'the column holds no numbers');
  return anyOf([beyond(extremeSql(cells, extreme), number), ...(holdsForZero(number) ? [lacksNumberSql(cells)] : [])]);
}

/** The values in the column's type, without the one that stands for a missing cell. */
function operandsOf(test: Test): Operand[] {
  const given = test.values.filter((value) => value !== null);
  switch (valueKind(test.column)) {
    case 'text':
      if (factOf(test.column) === 'genotype') {
        const word = given.find((value) => NO_CALL.test(String(value)));
        if (word !== undefined) refuse(test, word, 'a call is written as "0/1" or "1/1"');
      }
      return given.map(String);
    case 'number':
      return given.map((value) => numberOf(value) ?? refuse(test, value, NOT_A_NUMBER));
    case 'boolean':
      return given.map((value) =>
        /^(true|false|1|0)$/i.test(String(value))
          ? /^(true|1)$/i.test(String(value))
          : refuse(test, value, 'it must be true or false'),
      );
  }
}

/** JSON has no infinity, so a cell and a filter carry it as a word. */
function numberOf(value: Operand): number | undefined {
  const text = String(value).trim();
  if (/^[+-]?inf(inity)?$/i.test(text)) return text.startsWith('-') ? -Infinity : Infinity;
  return isDecimal(text) ? Number(text) : undefined;
}

function refuse({ column }: Test, value: ConditionScalar | undefined, reason: string): never {
  throw new HttpError(400, `The column "${column.name}" cannot be compared with "${value ?? ''}": ${reason}.`);
}

function anyItemSql(cells: ColumnConfigEntry, fits: ItemTest): string {
  return cells.multiValued ? anyInListSql(cellSql(cells), fits) : fits(cellSql(cells));
}

/** None for a column whose texts hold one value each. */
function anySeparatedSql(cells: ColumnConfigEntry, fits: ItemTest): string[] {
  const separated = separatedItems(cells);
  return separated ? [`if(${separated.areSeveralSql}, ${anyInListSql(separated.listSql, fits)}, FALSE)`] : [];
}

function anyInListSql(list: string, fits: ItemTest): string {
  return `len(list_filter(${list}, lambda _item: ${fits('_item')})) > 0`;
}

function joinedSql({ column, cells, relationOf }: Test, fits: ItemTest): string {
  const items = `SELECT ${ROW_NUMBER}, unnest(${cellSql(cells)}) AS _item FROM ${relationOf(column)}`;
  return `${ROW_NUMBER} IN (SELECT ${ROW_NUMBER} FROM (${items}) WHERE ${fits('_item')})`;
}

function anyOf(tests: string[]): string {
  return tests.length > 0 ? `(${tests.join(' OR ')})` : 'FALSE';
}
