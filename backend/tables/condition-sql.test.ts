// A filter must mean the same wherever it runs: in the backend's SQL, and over rows held in the page.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { structuredQuery } from '#shared/api/structured-query';
import { type BackendColumnType, Operator } from '#shared/enumerations';
import type { QueryNode } from '#shared/query-model';
// oxlint-disable-next-line no-restricted-imports -- The page's own reading of a filter, held against the SQL.
import { matchesRow } from '../../renderer/table/in-memory/row-matching.ts';
import { parseInput } from '../http/parse-input.ts';
import { seededRandom } from '../files/vcf/random-vcf.fixture.ts';
import { startTestEngine } from './table.fixture.ts';

// The page has no column types and no wildcard, so operands have their column's type, hold no "%", and no text is a number.
const TEXTS = ['BRCA1', 'BRCA12', 'brca1', 'RCA', 'A_1', "O'Brien", 'a, b', '\\', 'é', ' ', 'x7', 'x10', 'null'];
/**
 * 2 ** 31 is one more than a signed 32-bit integer holds, so whole numbers need the wider BIGINT.
 */
const POOLS: [BackendColumnType, (string | number | boolean)[]][] = [
  ['STRING', TEXTS],
  ['INTEGER', [-3, 0, 1, 7, 10, 2 ** 31]],
  ['FLOAT', [-0.5, 0, 1e-7, 0.01, 0.1, 0.3, 1]],
  ['BOOLEAN', [true, false]],
];
/**
 * Each type gives two columns, such as STRING and STRING_list, which draw on the same pool.
 */
const COLUMNS = POOLS.flatMap(([type, pool]) =>
  [false, true].map((multiValued) => ({ name: multiValued ? `${type}_list` : type, type, multiValued, pool })),
);

const ROUNDS = 8;
/**
 * Every draw comes from this one sequence, so an added or moved draw changes all the cells and
 * conditions after it.
 */
const random = seededRandom(5);
/**
 * Makes `least` to `least` + 2 items, so `some(0, …)` may give an empty list.
 */
const some = <Item>(least: number, make: () => Item) => Array.from({ length: least + Math.floor(random() * 3) }, make);
function pick<Item>(items: readonly Item[]): Item {
  const item = items[Math.floor(random() * items.length)];
  assert(item !== undefined);
  return item;
}

const cells = Array.from({ length: 60 }, () =>
  COLUMNS.map(({ multiValued, pool }) => {
    // About a fifth of the cells are missing. A list that is there has one to three items, never
    // none.
    if (random() < 0.2) return null;
    return multiValued ? some(1, () => pick(pool)) : pick(pool);
  }),
);
const rows = cells.map((line) => Object.fromEntries(COLUMNS.map(({ name }, index) => [name, line[index]])));
const table = await (await startTestEngine()).tableOf(COLUMNS, cells);

/** The backend refuses the others. */
function operatorsFor({ type, multiValued }: (typeof COLUMNS)[number]): Operator[] {
  // On a list, CONTAINS compares whole items and so suits any type; LIKE needs text even there.
  const forTexts = multiValued ? /LIKE/ : /LIKE|CONTAINS/;
  return Object.values(Operator).filter((operator) => type === 'STRING' || !forTexts.test(operator));
}

/**
 * The operator's default reads `column`, so the column has to be drawn first.
 */
function randomCondition(column = pick(COLUMNS), operator = pick(operatorsFor(column))): QueryNode {
  // A blank stays among the cells but is never asked for.
  const present = () => pick(column.pool.filter((value) => value !== ' '));
  // Null asks for a missing cell.
  const item = () => (random() < 0.15 && !operator.includes('CONTAINS') ? null : present());
  // A THAN operator gets exactly one value that isn't null, since `comparisonSql` refuses anything
  // else. The others get a single operand or a list of none to two.
  const value = operator.includes('THAN') ? present() : random() < 0.5 ? item() : some(0, item);
  const condition = { column: column.name, operator, value };
  // In the page a row without a value fails NOT CONTAINS.
  return operator.startsWith('NOT_CONTAINS')
    ? { op: 'OR', en: [condition, { ...condition, operator: 'EMPTY' }] }
    : condition;
}

/**
 * Groups have none to three members, and at depth 0 only a plain condition is left, which ends the
 * recursion.
 */
function randomTree(depth: number): QueryNode {
  if (depth === 0 || random() < 0.2) return randomCondition();
  return { op: pick(['AND', 'OR'] as const), en: some(Math.round(random()), () => randomTree(depth - 1)) };
}

async function assertSameRows(conditions: QueryNode): Promise<void> {
  const { records } = await table.search(parseInput(structuredQuery, { conditions, columns: [], skipCount: true }));
  const inBackend = records.map((record) => record._row_number);
  // Row numbers start at 1, hence `index + 1`: a match in `rows[0]` must come back as 1. The order
  // is compared too, so the search has to return rows as they were stored.
  const inPage = rows.flatMap((row, index) => (matchesRow(conditions, row) ? index + 1 : []));
  assert.deepEqual(inBackend, inPage, JSON.stringify(conditions));
}

test('page and backend agree on every operator for every kind of column', async () => {
  for (const column of COLUMNS) {
    for (const operator of operatorsFor(column)) {
      // Conditions are drawn while the list is being made, before any search is awaited, so the
      // timing of the searches cannot change what is drawn.
      await Promise.all(some(ROUNDS, () => assertSameRows(randomCondition(column, operator))));
    }
  }
});

test('page and backend agree on nested groups, empty ones included', async () => {
  await Promise.all(some(20 * ROUNDS, () => assertSameRows(randomTree(3))));
});
