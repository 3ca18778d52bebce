// The text form of a query: the conditions of an SQL WHERE clause, optionally followed by ORDER BY.
// This module also runs under plain Node, so it imports nothing but types.
import type { LogicOperator, Operator } from '#shared/enumerations';
import type {
  Condition,
  ConditionGroup,
  ConditionScalar,
  ConditionValue,
  OrderByColumn,
  QueryNode,
  WhereQueryExtended,
} from '#shared/query-model';

type Operand = 'symbol' | 'word' | 'list' | 'none';

/** In the order of reading: a spelling comes before those that are its beginning. */
const SPELLINGS: readonly (readonly [text: string, operator: Operator, operand: Operand])[] = [
  ['<>', 'NOT_EQUAL', 'symbol'],
  ['<=', 'LESS_THAN_OR_EQUAL', 'symbol'],
  ['>=', 'GREATER_THAN_OR_EQUAL', 'symbol'],
  ['=', 'EQUAL', 'symbol'],
  ['<', 'LESS_THAN', 'symbol'],
  ['>', 'GREATER_THAN', 'symbol'],
  ['=', 'EQUAL', 'list'],
  ['<>', 'NOT_EQUAL', 'list'],
  ['IN', 'IN', 'list'],
  ['NOT IN', 'NOT_IN', 'list'],
  ['CONTAINS ANY', 'CONTAINS_ANY', 'list'],
  ['NOT CONTAINS ANY', 'NOT_CONTAINS_ANY', 'list'],
  ['LIKE ANY', 'LIKE_ANY', 'list'],
  ['NOT LIKE ANY', 'NOT_LIKE_ANY', 'list'],
  ['CONTAINS', 'CONTAINS', 'word'],
  ['NOT CONTAINS', 'NOT_CONTAINS', 'word'],
  ['LIKE', 'LIKE', 'word'],
  ['NOT LIKE', 'NOT_LIKE', 'word'],
  ['IS NULL', 'EMPTY', 'none'],
  ['IS NOT NULL', 'NOT_EMPTY', 'none'],
];

const DIRECTIONS = ['ASC NULLS FIRST', 'ASC NULLS LAST', 'DESC NULLS FIRST', 'DESC NULLS LAST', 'ASC', 'DESC'];

/** Lists filled from a column's distinct values can hold these, and must read back. */
const PICKED_CONSTANTS = [null, true, false];

const BLANK_NAMES: Record<string, string> = { ' ': 'space', '\t': 'tab', '\n': 'line break' };

export class FilterSyntaxError extends Error {
  /** Index of the first character that no filter text could have there. */
  readonly position: number;

  constructor(text: string, position: number) {
    const [character = ''] = text.slice(position);
    const shown = BLANK_NAMES[character] ?? JSON.stringify(character);
    const context = position > 0 ? `, after “${text.slice(Math.max(0, position - 30), position)}”` : '';
    super(`Unexpected ${shown} at character ${position + 1} of the filter${context}.`);
    this.position = position;
  }
}

/**
 * The tree of a text; null for a blank or unfinished one. Throws at the first impossible character, and for a bare word
 * that is one of `columnKeys`: who types it means that column, and would be given a comparison with the word.
 */
export function parseFilterText(text: string, columnKeys: readonly string[] = []): WhereQueryExtended | null {
  const reader = new Reader(text);
  const read = reader.expression(true);
  if (!read || !reader.atEnd()) {
    if (reader.furthest === text.length) return null;
    throw new FilterSyntaxError(text, reader.furthest);
  }
  for (const [column, word] of reader.bareWords) {
    if (isKeyOfAnother(word, column, columnKeys)) {
      throw new Error(
        `${column} cannot be compared with the column ${word}. To look for that text, write '${word}' in quotes.`,
      );
    }
  }
  const { node, sort } = read;
  const group: ConditionGroup | undefined = node && ('column' in node ? { op: 'AND', en: [node] } : node);
  return { ...group, ...(sort && { sort }) };
}

function isKeyOfAnother(word: string, column: string, columnKeys: readonly string[]): boolean {
  const lower = word.toLowerCase();
  return lower !== column.toLowerCase() && columnKeys.some((key) => key.toLowerCase() === lower);
}

export function readingOf(text: string, columnKeys?: readonly string[]): 'query' | 'blank' | 'unfinished' | 'wrong' {
  if (text.trim() === '') return 'blank';
  try {
    return parseFilterText(text, columnKeys) ? 'query' : 'unfinished';
  } catch {
    return 'wrong';
  }
}

interface Expression {
  node?: QueryNode;
  sort?: OrderByColumn[];
}

/**
 * Each rule gives what it read, or undefined. Only flat rules are ever tried twice, so the work is linear.
 * Every step taken is the beginning of some filter text: the furthest one marks where the text goes wrong.
 */
class Reader {
  furthest = 0;
  /** The values that stood without quotes. */
  readonly bareWords: [column: string, word: string][] = [];
  private position = 0;
  private readonly text: string;

  constructor(text: string) {
    this.text = text;
  }

  atEnd(): boolean {
    return this.position === this.text.length;
  }

  /** A sort may stand only at the top, or inside parentheses that hold the whole filter. */
  expression(maySort: boolean): Expression | undefined {
    this.spaces();
    const sortAlone = maySort && this.attempt(() => this.orderBy());
    const read = sortAlone ? { sort: sortAlone } : this.chain(maySort);
    const sort = read && maySort && !sortAlone && this.attempt(() => this.spaces() && this.orderBy());
    this.spaces();
    return sort ? { ...read, sort } : read;
  }

  private chain(maySort: boolean): Expression | undefined {
    const first = this.operand(maySort);
    if (!first?.node || first.sort) return first;
    const op = (['AND', 'OR'] as const).find((word) => this.connective(word));
    if (!op) return first;
    const en = [first.node];
    do {
      const next = this.operand(false)?.node;
      if (!next) return undefined;
      en.push(next);
    } while (this.connective(op));
    return { node: { op, en } };
  }

  private connective(word: LogicOperator): boolean | undefined {
    return this.attempt(() => this.spaces() && this.literal(word) && this.spaces());
  }

  private operand(maySort: boolean): Expression | undefined {
    if (!this.literal('(')) {
      const node = this.condition();
      return node && { node };
    }
    const inner = this.expression(maySort);
    return inner && this.literal(')') ? inner : undefined;
  }

  private condition(): Condition | undefined {
    const column = this.columnKey();
    if (!column) return undefined;
    for (const [text, operator, operand] of SPELLINGS) {
      const gap = () => this.spaces() || operand === 'symbol';
      const condition = this.attempt(() => {
        if (!gap() || !this.literal(text)) return undefined;
        if (operand === 'none') return { column, operator };
        if (!gap()) return undefined;
        const value = operand === 'list' ? this.list() : (this.item() ?? this.bareWord(column));
        return value === undefined ? undefined : { column, operator, value };
      });
      if (condition) return condition;
    }
    return undefined;
  }

  private bareWord(column: string): string | undefined {
    const word = this.pattern(/[A-Za-z]\w*/y);
    if (word) this.bareWords.push([column, word]);
    return word;
  }

  private columnKey(): string | undefined {
    return this.pattern(/\w+/y) ?? this.quoted('"');
  }

  private list(): ConditionScalar[] | undefined {
    if (!this.literal('(')) return undefined;
    const items = this.separated(
      () => this.item() ?? PICKED_CONSTANTS.find((constant) => this.literal(String(constant).toUpperCase())),
    );
    return items && this.literal(')') ? items : undefined;
  }

  private item(): string | number | undefined {
    return this.quoted("'") ?? this.quoted('"') ?? this.attempt(() => this.number());
  }

  private number(): number | undefined {
    const start = this.position;
    this.literal('-');
    if (!this.pattern(/\d+/y)) return undefined;
    this.attempt(() => this.literal('.') && this.pattern(/\d+/y));
    return Number(this.text.slice(start, this.position));
  }

  /** Any characters between the marks; a doubled mark stands for one. */
  private quoted(mark: string): string | undefined {
    return this.attempt(() => {
      if (!this.literal(mark)) return undefined;
      const pieces: string[] = [];
      do {
        const end = this.text.indexOf(mark, this.position);
        pieces.push(this.text.slice(this.position, end));
        this.moveTo(end < 0 ? this.text.length : end + 1);
        if (end < 0) return undefined;
      } while (this.literal(mark));
      return pieces.join(mark);
    });
  }

  private orderBy(): OrderByColumn[] | undefined {
    return this.literal('ORDER BY') && this.spaces() ? this.separated(() => this.sortEntry()) : undefined;
  }

  private sortEntry(): OrderByColumn | undefined {
    const name = this.columnKey();
    if (!name) return undefined;
    this.spaces();
    const direction = DIRECTIONS.find((words) => this.literal(words));
    return direction
      ? { name, ascending: direction.startsWith('ASC'), nullsLast: direction.endsWith('LAST') }
      : { name };
  }

  private separated<Item>(read: () => Item | undefined): Item[] | undefined {
    const items: Item[] = [];
    do {
      this.spaces();
      const item = read();
      if (item === undefined) return undefined;
      items.push(item);
      this.spaces();
    } while (this.literal(','));
    return items;
  }

  /** Reads capitals in either case. A partial match still counts as progress. */
  private literal(expected: string): boolean {
    const matches = (index: number) =>
      [expected[index], expected[index]?.toLowerCase()].includes(this.text.charAt(this.position + index));
    let length = 0;
    while (length < expected.length && matches(length)) length++;
    this.furthest = Math.max(this.furthest, this.position + length);
    if (length < expected.length) return false;
    this.position += length;
    return true;
  }

  private spaces(): boolean {
    return this.pattern(/ +/y) !== undefined;
  }

  private pattern(sticky: RegExp): string | undefined {
    sticky.lastIndex = this.position;
    const match = sticky.exec(this.text)?.[0];
    if (match) this.moveTo(sticky.lastIndex);
    return match;
  }

  private attempt<Result>(rule: () => Result | false | undefined): Result | undefined {
    const start = this.position;
    const result = rule();
    if (result !== undefined && result !== false) return result;
    this.position = start;
    return undefined;
  }

  private moveTo(position: number): void {
    this.position = position;
    this.furthest = Math.max(this.furthest, position);
  }
}

/** The conditions followed by the sort. With `topLevel` the members of the root need no parentheses of their own. */
export function writeFilterText(query: WhereQueryExtended | null | undefined, topLevel = false): string {
  const sort = query?.sort?.length ? ` ORDER BY ${query.sort.map(writeSortEntry).join(', ')}` : '';
  return (writeConditions(query, topLevel) + sort).trim();
}

export function writeConditions(node: WhereQueryExtended | null | undefined, topLevel = false): string {
  if (node && 'column' in node) return writeCondition(node);
  if (!node || !('op' in node && 'en' in node)) return '';
  const members = node.en.map((member) => writeConditions(member)).filter((text) => text !== '');
  if (members.length === 0) return '';
  return `(${members.map((text) => (topLevel ? text : `(${text})`)).join(` ${node.op} `)})`;
}

function writeCondition({ column, operator, value }: Condition): string {
  const [text, , operand] = spellingOf(operator);
  const test = `${quote(column, '"')} ${text}`;
  if (operand === 'none') return test;
  if (operator === 'IN' || operator === 'NOT_IN') return `${test} (${formatValues(value)})`;
  return `${test} ${formatValue(operand === 'list' ? [value ?? null].flat() : value)}`;
}

function spellingOf(operator: Operator) {
  return SPELLINGS.find((spelling) => spelling[1] === operator) ?? ([operator, operator, 'none'] as const);
}

/** The operator as the language spells it. */
export function writeOperator(operator: Operator): string {
  return spellingOf(operator)[0];
}

/** A key as one would type it: in quotes unless it is a word that cannot be taken for a number. */
export function writeShortKey(key: string): string {
  return /^\d*[A-Za-z_]\w*$/.test(key) ? key : quote(key, '"');
}

/** A value as one would type it: a word needs no quotes, unless it is also a column's key. */
export function writeShortValue(value: string | number, columnKeys: readonly string[] = []): string {
  const isWord = typeof value === 'string' && /^[A-Za-z]\w*$/.test(value) && !isKeyOfAnother(value, '', columnKeys);
  return isWord ? value : formatValue(value);
}

function writeSortEntry({ name, ascending, nullsLast }: OrderByColumn): string {
  const nulls = nullsLast == null ? '' : ` NULLS ${nullsLast ? 'LAST' : 'FIRST'}`;
  return `${quote(name, '"')} ${ascending === false ? 'DESC' : 'ASC'}${nulls}`;
}

export function formatValue(value: ConditionValue | undefined): string {
  if (Array.isArray(value)) return `(${value.map(formatValue).join(',')})`;
  if (typeof value === 'string') return quote(value, "'");
  return typeof value === 'number' ? withoutExponent(value) : String(value ?? null);
}

/** The items of a list without its parentheses. */
export function formatValues(value: ConditionValue | undefined): string {
  return [value].flat().map(formatValue).join(', ');
}

function quote(text: string, mark: string): string {
  return mark + text.replaceAll(mark, mark + mark) + mark;
}

function withoutExponent(value: number): string {
  const [mantissa = '', exponent] = String(Math.abs(value)).split('e');
  if (exponent === undefined) return String(value);
  const digits = mantissa.replace('.', '');
  const power = Number(exponent);
  return (value < 0 ? '-' : '') + (power < 0 ? `0.${'0'.repeat(-power - 1)}${digits}` : digits.padEnd(power + 1, '0'));
}
