// What each filter operator means, as SQL. A test may come out as NULL for a missing cell, which counts as no match.
import { isDecimal } from '#shared/decimal';
import type { Condition, ConditionScalar, QueryNode } from '#shared/query-model';
import type { ColumnConfigEntry } from '#shared/table-database';
import { chromosomeKey, chromosomeKeySql, chromosomeSpellings } from './chromosome-names.ts';
import { valueKind } from './columns.ts';
import { quoteName, type Bind } from './sql.ts';

type Operand = string | number | boolean;

const COMPARISONS = {
  LESS_THAN: { sign: '<', holdsForZero: (operand: number) => 0 < operand },
  LESS_THAN_OR_EQUAL: { sign: '<=', holdsForZero: (operand: number) => 0 <= operand },
  GREATER_THAN: { sign: '>', holdsForZero: (operand: number) => 0 > operand },
  GREATER_THAN_OR_EQUAL: { sign: '>=', holdsForZero: (operand: number) => 0 >= operand },
};

export function conditionSql(
  node: QueryNode | undefined,
  columnOf: (key: string) => ColumnConfigEntry,
  bind: Bind,
): string {
  if (!node) return 'TRUE';
  if ('en' in node) {
    const members = node.en.map((member) => conditionSql(member, columnOf, bind));
    return members.length > 0 ? `(${members.join(` ${node.op} `)})` : 'TRUE';
  }
  return node.operator === 'NOOP' ? 'TRUE' : testSql(node, columnOf(node.column), bind);
}

function testSql({ operator, value = null }: Condition, column: ColumnConfigEntry, bind: Bind): string {
  const cell = quoteName(column.name);
  const items = Array.isArray(value) ? value : [value];
  const isList = column.multiValued === true;
  const isText = !isList && valueKind(column) === 'text';
  const not = (test: string) => `(NOT coalesce(${test}, FALSE))`;
  const presentAndNot = (test: string) => `(${cell} IS NOT NULL AND ${not(test)})`;

  const operands = () => items.flatMap((item) => operandFor(column, item) ?? []);
  const missing = () => (items.includes(null) ? [`${cell} IS NULL`] : []);
  const empty = () => (isText ? `(${cell} IS NULL OR ${cell} = '')` : `(${cell} IS NULL)`);

  function among(): string {
    const wanted = isList ? [] : operands();
    if (wanted.length === 0) return anyOf(missing());
    const test = isChromosome(column)
      ? `upper(${cell}) IN (${wanted.flatMap((name) => chromosomeSpellings(String(name)).map(bind)).join()})`
      : `${cell} IN (${wanted.map(bind).join()})`;
    return anyOf([test, ...missing()]);
  }

  function equal(): string {
    if (!isList) return among();
    const wanted = operands();
    return wanted.length === items.length ? `${cell} = [${wanted.map(bind).join()}]` : anyOf(missing());
  }

  function matchesText(test: (subject: string, text: string) => string): string {
    // "chr17" must also be found in a file that says "17".
    const subjects = isChromosome(column) ? [cell, `'chr' || ${chromosomeKeySql(cell)}`] : [cell];
    return anyOf(operands().flatMap((text) => subjects.map((subject) => test(subject, String(text)))));
  }

  const holdsPart = (subject: string, text: string) => `contains(${subject}, ${bind(text)})`;
  const like = () =>
    matchesText((subject, pattern) =>
      pattern.includes('%')
        ? `${subject} LIKE ${bind(pattern.replace(/[\\_]/g, '\\$&'))} ESCAPE '\\'`
        : holdsPart(subject, pattern),
    );

  function contains(): string {
    if (!isList) return matchesText(holdsPart);
    const wanted = operands();
    return wanted.length > 0 ? `list_has_any(${cell}, [${wanted.map(bind).join()}])` : 'FALSE';
  }

  switch (operator) {
    case 'EQUAL':
      return equal();
    case 'NOT_EQUAL':
      return not(equal());
    case 'IN':
      return among();
    case 'NOT_IN':
      return not(among());
    case 'LIKE':
    case 'LIKE_ANY':
      return isText ? like() : 'FALSE';
    case 'NOT_LIKE':
    case 'NOT_LIKE_ANY':
      return isText ? presentAndNot(like()) : 'FALSE';
    case 'CONTAINS':
    case 'CONTAINS_ANY':
      return isText || isList ? contains() : 'FALSE';
    case 'NOT_CONTAINS':
    case 'NOT_CONTAINS_ANY':
      return isText || isList ? presentAndNot(contains()) : 'FALSE';
    case 'EMPTY':
      return empty();
    case 'NOT_EMPTY':
      return not(empty());
    case 'NOOP':
      return 'TRUE';
    default:
      return Array.isArray(value) ? 'FALSE' : comparisonSql(operator, column, value, bind);
  }
}

/** A missing cell counts as 0, so that "frequency < 0.01" keeps the variants that nobody has seen before. */
function comparisonSql(
  operator: keyof typeof COMPARISONS,
  column: ColumnConfigEntry,
  value: ConditionScalar,
  bind: Bind,
): string {
  const operand = operandFor(column, value);
  if (operand === undefined) return 'FALSE';
  const { sign, holdsForZero } = COMPARISONS[operator];
  const cell = quoteName(column.name);
  const missing = holdsForZero(Number(operand)) ? [`${cell} IS NULL`] : [];
  if (column.multiValued) return anyOf(missing);
  const test = isChromosome(column)
    ? `${chromosomeKeySql(cell)} ${sign} ${bind(chromosomeKey(String(operand)))}`
    : `${cell} ${sign} ${bind(operand)}`;
  return anyOf([test, ...missing]);
}

/** The value in the column's type; undefined when no cell of the column can equal it. */
function operandFor(column: ColumnConfigEntry, value: ConditionScalar): Operand | undefined {
  if (value === null) return undefined;
  const text = String(value);
  switch (valueKind(column)) {
    case 'text':
      return text;
    case 'number':
      return isDecimal(text.trim()) ? Number(text) : undefined;
    case 'boolean':
      return /^(true|1)$/i.test(text) ? true : /^(false|0)$/i.test(text) ? false : undefined;
  }
}

function isChromosome(column: ColumnConfigEntry): boolean {
  return column.role === 'CHROMOSOME' && valueKind(column) === 'text';
}

function anyOf(tests: string[]): string {
  return tests.length > 0 ? `(${tests.join(' OR ')})` : 'FALSE';
}
