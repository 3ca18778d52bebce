// The two texts of the query builder's design. Its reader takes only what its writer makes of flat queries.
import type { ConditionScalar, OrderByColumn, QueryNode, WhereQueryExtended } from '#shared/query-model';
import { operatorDisplayText, operatorFromText, takesNoValue } from '../../../query/operators.ts';

/**
 * Used both to add a level of indent and, in toSQL, to take one away. Its last space also matters
 * to the reader: it is the space before AND on which readConditions splits.
 */
const INDENT = '\n  ';
/**
 * White space must stand between column and operator, and before a value. The value is optional,
 * so "c =" matches with none.
 */
const CONDITION = /^(\w+)\s+(!=|<=|>=|=|<|>|LIKE|IN|IS NULL|IS NOT NULL)(?:\s+(.*))?$/i;

function numberIn(text: string): number | undefined {
  // Number('') is 0, so blank text has to be ruled out before the result counts as a number.
  const number = Number(text);
  return text.trim() === '' || Number.isNaN(number) ? undefined : number;
}

/**
 * '-5' gives -5 and '+7' gives 7, but '18' has no sign and '- 5' is no number, so both give
 * undefined and stay text.
 */
const signedNumberIn = (text: string) => (/^[+-]/.test(text) ? numberIn(text) : undefined);

/** A text with a sign stands for its number. */
export function toJsonText(query: WhereQueryExtended): string {
  return JSON.stringify(
    query,
    (_key, value: unknown) => {
      // JSON.stringify calls this for every value in the tree, so operators and columns pass
      // through too; they change only if they begin with a sign and read as a number.
      const shown = typeof value === 'string' ? (signedNumberIn(value) ?? value) : value;
      // JSON would make null of an infinite one.
      return typeof shown === 'number' && !Number.isFinite(shown) ? String(value) : shown;
    },
    2,
  );
}

export function toSQL(query: WhereQueryExtended): string {
  // A root group of two or more members arrives in its own brackets. They are removed with one
  // level of indent, as WHERE adds a level below. The pattern wants a line break after the
  // bracket, so a column such as (a) keeps its brackets.
  const conditions = writeNode(query)
    .trim()
    .replace(/^\(\n([^]*)\n\)$/, (_all, inner: string) => inner.trim().replaceAll(INDENT, '\n'));
  const sort = (query.sort ?? []).map(writeSortEntry).join(', ');
  // An empty part is dropped, so a query with sorting alone starts at ORDER BY, and one with
  // neither part gives an empty text.
  return [conditions && `WHERE ${INDENT}${conditions.replaceAll('\n', INDENT)}`, sort && `ORDER BY ${sort}`]
    .filter(Boolean)
    .join('\n\n')
    .trim();
}

function writeSortEntry({ name, ascending, nullsLast }: OrderByColumn): string {
  return `${name} ${ascending === false ? 'DESC' : 'ASC'} NULLS ${nullsLast ? 'LAST' : 'FIRST'}`;
}

function writeNode(node: QueryNode | WhereQueryExtended): string {
  if ('op' in node && 'en' in node) {
    // Members that come out empty are dropped first, so no operator is left dangling beside them.
    const members = node.en.map(writeNode).filter(Boolean);
    if (members.length < 2) return members[0] ?? '';
    // Each enclosing group indents the lines of its members once more, so depth follows from the
    // recursion and needs no counter.
    return `(${INDENT}${members.join(`${INDENT}${node.op} `).replaceAll('\n', INDENT)}\n)`;
  }
  if (!('column' in node) || !node.column || !node.operator) return '';
  const { column, operator, value } = node;
  const start = `${column} ${operatorDisplayText[operator] ?? '='}`;
  // A value left over from an earlier operator is not written: NOT_EMPTY with 'left over' gives
  // just "d IS NOT NULL".
  if (takesNoValue(operator) && operator !== 'NOOP') return start;
  const written = Array.isArray(value) ? value.map(writeValue).join(', ') : writeValue(value);
  return operator === 'IN' || operator === 'NOT_IN' ? `${start} (${written})` : `${start} ${written}`;
}

function writeValue(value: ConditionScalar | undefined): string {
  if (typeof value === 'number') return String(value);
  const text = String(value ?? '');
  // Quotes inside a text are doubled, so O'Hara becomes 'O''Hara'; readValue undoes this.
  return String(signedNumberIn(text) ?? `'${text.replaceAll("'", "''")}'`);
}

/** Null for a blank text. Throws, with a message for the user, for what it does not know. */
export function fromSQL(text: string): WhereQueryExtended | null {
  if (text.trim() === '') return null;
  // The lazy first group ends at the first ORDER BY. With no such words sort is undefined and the
  // result has no sort key; with nothing after them it is one entry with an empty name.
  const [, conditions = '', sort] = /^([^]*?)(?:ORDER BY([^]*))?$/i.exec(text.replace(/WHERE/i, '').trim()) ?? [];
  return {
    op: 'AND',
    en: readConditions(conditions.trim()),
    ...(sort !== undefined && { sort: sort.split(',').map(readSortEntry) }),
  };
}

function readSortEntry(text: string): OrderByColumn {
  const capitals = text.toUpperCase();
  const [name = ''] = text.trim().split(/\s/);
  return { name, ascending: !capitals.includes('DESC'), nullsLast: capitals.includes('NULLS LAST') };
}

function readConditions(text: string): QueryNode[] {
  if (text === '') return [];
  if (/ OR |\(/.test(text))
    throw new Error(
      "Mock Parser Limitation: Nested parentheses and 'OR' groups are unsupported in Text Mode. Please use the visual Graphical View.",
    );
  // Pieces may keep line breaks and indent from the writer; readCondition trims them.
  return text.split(/ AND /i).map(readCondition);
}

function readCondition(piece: string): QueryNode {
  const [, column, sign = '', value = ''] = CONDITION.exec(piece.trim()) ?? [];
  // The pattern ignores case, so the operator is put in capitals before the lookup. A piece that
  // did not match gives an empty sign and no column, and is refused below.
  const operator = operatorFromText[sign.toUpperCase()];
  if (!column || !operator) throw new Error(`Mock Parser Error: Could not interpret condition "${piece}"`);
  return takesNoValue(operator) ? { column, operator } : { column, operator, value: readValue(value) };
}

function readValue(text: string): string | number {
  const quoted = /^'(.*)'$/.exec(text)?.[1];
  // Quotes are tried first, so '18' stays text while 18 becomes a number. What is neither is kept
  // as it was typed.
  return quoted?.replaceAll("''", "'") ?? numberIn(text) ?? text;
}
