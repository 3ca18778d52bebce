/*
 * Checks the questions a `Table` answers, on a real engine: filters, sorting, paging, distinct
 * values and refusals. Most tests share one table of five rows, and `ids` boils a search down to
 * its row numbers in the order found, so '14' stands for row 1 and then row 4. Paging needs more
 * rows than that and loads a large table of its own, whose expected pages are worked out in plain
 * JavaScript.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { structuredQuery } from '#shared/api/structured-query';
import type { Operator } from '#shared/enumerations';
import type { ConditionValue } from '#shared/query-model';
import { parseInput } from '../http/parse-input.ts';
import { seededRandom } from '../files/vcf/random-vcf.fixture.ts';
import { withUniqueNames } from './columns.ts';
import { startTestEngine } from './table.fixture.ts';

const { tableOf } = await startTestEngine();

/**
 * Rows are numbered from 1 in this order, and the expected strings below depend on it. Chromosomes
 * come with and without their prefix, row 3 has the characters that SQL and patterns treat
 * specially, row 4 a gene that looks like a number, and row 5 nothing but a chromosome.
 */
const table = await tableOf(
  [
    { name: 'chrom', type: 'STRING', role: 'CHROMOSOME' },
    { name: 'gene', type: 'STRING' },
    { name: 'depth', type: 'INTEGER' },
    { name: 'af', type: 'FREQUENCY' },
    { name: 'known', type: 'BOOLEAN' },
    { name: 'effects', type: 'STRING', multiValued: true },
  ],
  [
    ['17', 'BRCA1', 10, 0.5, true, ['missense', 'splice']],
    ['chr2', 'BRCA_2', 2, 0.001, false, ['missense']],
    ['MT', 'O\'Brien "5%"\\', -3, 0, false, ['stop', 'stop']],
    ['chr21', '7', 1, 1, true, ['intron']],
    ['X', null, null, null, null, null],
  ],
);

async function ids(body: unknown): Promise<string> {
  const { records } = await table.search(parseInput(structuredQuery, body));
  // Without separators this is readable only while every row number has one digit. An unsorted
  // search gives ascending digits, since each sort ends with the row number.
  return records.map((record) => record._row_number).join('');
}

// A missing cell passes a negated comparison with a value: NOT_EQUAL 'BRCA1' finds row 5 too. A
// missing number is compared as 0, so `af` below 0.01 finds row 5 and below 0 does not, while
// `depth` above -1 does. Missing text is not found by LESS_THAN.
test('every operator matches the rows that it should', async () => {
  // Column keys ignore case but values do not, so GENE with 'brca1' finds nothing. A list after
  // EQUAL means any of its values for `gene`, but both of them for `effects`. In LIKE only the
  // percent sign is a wildcard: 'BRCA_%' finds row 2 and not BRCA1, and text without one may stand
  // anywhere in the cell. CONTAINS looks for whole items in `effects`, so 'miss' finds none.
  const cases: [column: string, Operator, ConditionValue | undefined, rows: string][] = [
    ['gene', 'EQUAL', 'BRCA1', '1'],
    ['GENE', 'EQUAL', 'brca1', ''],
    ['gene', 'EQUAL', 7, '4'],
    ['gene', 'EQUAL', null, '5'],
    ['gene', 'EQUAL', ['7', 'BRCA1'], '14'],
    ['gene', 'EQUAL', 'O\'Brien "5%"\\', '3'],
    ['gene', 'EQUAL', "' OR 1=1 --", ''],
    ['gene', 'NOT_EQUAL', 'BRCA1', '2345'],
    ['gene', 'NOT_EQUAL', null, '1234'],
    ['depth', 'EQUAL', '10', '1'],
    ['depth', 'EQUAL', 1.5, ''],
    ['known', 'EQUAL', 'true', '14'],
    ['known', 'NOT_EQUAL', true, '235'],
    ['effects', 'EQUAL', 'missense', '12'],
    ['effects', 'EQUAL', ['missense', 'splice'], '1'],
    ['effects', 'EQUAL', [], ''],
    ['effects', 'NOT_EQUAL', 'missense', '345'],
    ['af', 'LESS_THAN', 0.01, '235'],
    ['af', 'LESS_THAN', 0, ''],
    ['af', 'LESS_THAN_OR_EQUAL', '0', '35'],
    ['af', 'GREATER_THAN', 0, '124'],
    ['depth', 'GREATER_THAN', -1, '1245'],
    ['depth', 'GREATER_THAN_OR_EQUAL', 1.5, '12'],
    ['depth', 'LESS_THAN', 1e30, '12345'],
    ['gene', 'LESS_THAN', 'BRCA_', '14'],
    ['effects', 'GREATER_THAN', 'n', '13'],
    ['gene', 'LIKE', 'RCA', '12'],
    ['gene', 'LIKE', 'RCA%', ''],
    ['gene', 'LIKE', 'BRCA_%', '2'],
    ['gene', 'LIKE', '%\\', '3'],
    ['gene', 'NOT_LIKE', 'BRCA', '345'],
    ['gene', 'LIKE_ANY', ['%1', 'Bri'], '13'],
    ['gene', 'NOT_LIKE_ANY', ['%1', 'Bri'], '245'],
    ['effects', 'LIKE', 'miss', '12'],
    ['effects', 'NOT_LIKE', 'miss', '345'],
    ['gene', 'CONTAINS', '%', '3'],
    ['gene', 'NOT_CONTAINS', 'BRCA', '345'],
    ['gene', 'CONTAINS_ANY', ['A1', '7'], '14'],
    ['gene', 'NOT_CONTAINS_ANY', ['A1', '7'], '235'],
    ['effects', 'CONTAINS', 'miss', ''],
    ['effects', 'CONTAINS', 'missense', '12'],
    ['effects', 'NOT_CONTAINS', 'missense', '345'],
    ['effects', 'CONTAINS_ANY', ['splice', 'stop'], '13'],
    ['effects', 'NOT_CONTAINS_ANY', ['splice', 'stop'], '245'],
    ['depth', 'IN', [10, '2', 0.5], '12'],
    ['depth', 'IN', 10, '1'],
    ['depth', 'IN', [10, null], '15'],
    ['depth', 'IN', [], ''],
    ['depth', 'NOT_IN', [10], '2345'],
    ['effects', 'IN', ['missense'], '12'],
    ['effects', 'NOT_IN', ['missense'], '345'],
    ['effects', 'IN', 'a b c d e f g stop'.split(' '), '3'],
    ['effects', 'NOT_IN', 'a b c d e f g stop'.split(' '), '1245'],
    ['gene', 'IN', [...Array.from({ length: 20_000 }, (_, index) => `G${index}`), '7'], '4'],
    ['gene', 'CONTAINS_ANY', [...Array.from({ length: 999 }, (_, index) => `G${index}`), '7'], '4'],
    ['gene', 'EMPTY', undefined, '5'],
    ['effects', 'NOT_EMPTY', 'ignored', '1234'],
    ['nowhere', 'NOOP', undefined, '12345'],
    ['chrom', 'EQUAL', 'chr17', '1'],
    ['chrom', 'EQUAL', 2, '2'],
    ['chrom', 'IN', ['chrM', 'CHRx'], '35'],
    ['chrom', 'NOT_EQUAL', '21', '1235'],
    ['chrom', 'CONTAINS', 'chr1', '1'],
  ];
  for (const [column, operator, value, rows] of cases) {
    // Cut short because some lists hold thousands of values. For an undefined value
    // `JSON.stringify` itself returns undefined, hence the `?.`.
    const title = `${column} ${operator} ${JSON.stringify(value)?.slice(0, 40)}`;
    assert.equal(await ids({ conditions: { column, operator, value } }), rows, title);
  }
});

test('groups nest, and an empty one matches every row', async () => {
  const known = { column: 'known', operator: 'EQUAL', value: true };
  const rare = { column: 'af', operator: 'LESS_THAN', value: 0.6 };
  // `known` finds rows 1 and 4, `rare` finds 1, 2, 3 and 5, and only row 1 is in both.
  assert.equal(await ids({ conditions: { op: 'AND', en: [known, { op: 'OR', en: [rare] }], sort: [] } }), '1');
  assert.equal(await ids({ conditions: { op: 'OR', en: [known, { op: 'AND', en: [] }] } }), '12345');
  // A sort inside the conditions changes nothing: by `af` the rows would come as 32145.
  assert.equal(await ids({ conditions: { sort: [{ name: 'af' }] } }), '12345');
});

test('a query that cannot be understood is refused in plain words', async () => {
  const refusals: [unknown, RegExp][] = [
    [{ conditions: { column: 'x" --', operator: 'EMPTY' } }, /^This table has no column "x" --"\.$/],
    [{ orderByColumns: [{ name: 'pos' }] }, /no column "pos"/],
    [
      { conditions: { column: 'depth', operator: 'NOT_IN', value: [1, 'ten'] } },
      /"depth" .* "ten": that is not a number/,
    ],
    [{ conditions: { column: 'known', operator: 'EQUAL', value: 'yes' } }, /"known" .* "yes"/],
    [{ conditions: { column: 'af', operator: 'LESS_THAN' } }, /needs one value/],
    [{ conditions: { column: 'af', operator: 'LESS_THAN', value: [1, 2] } }, /needs one value/],
    [{ columns: ['pos'] }, /no column "pos"/],
    [{ conditions: { column: 'af', operator: 'ABOUT' } }, /"conditions.operator" must be one of/],
    [{ conditions: { op: 'OR 1=1 OR', en: [{}] } }, /"conditions.op" must be one of/],
    [{ offset: '1; DROP' }, /"offset" must be a number/],
    [{ conditions: [{ column: 'af', operator: 'EMPTY' }] }, /"conditions" is not valid/],
  ];
  // A body of the wrong shape and a well-formed one that does not fit the table must both end in
  // status 400. As `ids` is async, an error thrown while parsing arrives as a rejection too.
  for (const [body, message] of refusals) await assert.rejects(ids(body), { status: 400, message });
});

test('chromosomes sort by number, and missing values go where they are sent', async () => {
  // The order is 2, 17, 21, X, MT. Sorted as plain text, '17' would come before 'chr2'.
  assert.equal(await ids({ orderByColumns: [{ name: 'chrom' }] }), '21453');
  // Missing values stay last even in a descending sort, unless `nullsLast` is false as in the next
  // case.
  assert.equal(await ids({ orderByColumns: [{ name: 'af', ascending: false }] }), '41235');
  assert.equal(await ids({ orderByColumns: [{ name: 'af', ascending: false, nullsLast: false }] }), '54123');
  // Row 3 precedes row 2 by depth, -3 before 2, among the false ones; likewise row 4 precedes row
  // 1 among the true ones.
  assert.equal(await ids({ orderByColumns: [{ name: 'known' }, { name: 'depth' }] }), '32415');
});

test('a page has the asked columns, and a total only when it is wanted', async () => {
  const page = await table.search({ columns: ['effects', 'depth'], pageSize: 1 });
  // The total counts all matching rows, not those on the page.
  assert.deepEqual(page, { records: [{ effects: ['missense', 'splice'], depth: 10, _row_number: 1 }], totalSize: 5 });
  assert.equal((await table.search({ skipCount: true })).totalSize, undefined);
  assert.equal((await table.byRowIds([4])).records[0]?.['gene'], '7');
  assert.deepEqual(await table.byRowIds([6]), { records: [] });
});

test('distinct values count rows, the missing ones too', async () => {
  const counted = async (column: string, limit: number) =>
    (await table.distinctValues(column, limit)).values.map(({ value, count }) => `${value} ${count}`);
  // Row 3 holds 'stop' twice and still counts once, as the numbers are of rows. Equal counts are
  // ordered by value, with the missing one last.
  assert.deepEqual(await counted('effects', 9), ['missense 2', 'intron 1', 'splice 1', 'stop 1', 'null 1']);
  assert.deepEqual(await counted('known', 2), ['false 2', 'true 2']);
});

test('pages near the start, far in and near the end all cut the same order', async () => {
  const random = seededRandom(5);
  // With only 50 different scores, thousands of rows tie, so pages agree only if the row number
  // settles every tie.
  const scores = Array.from({ length: 150_000 }, () => (random() < 0.1 ? null : Math.floor(random() * 50)));
  const large = await tableOf(
    [
      { name: 'score', type: 'INTEGER' },
      { name: 'n', type: 'INTEGER' },
    ],
    scores.map((score, n) => [score, n]),
  );

  // More orders than are kept, and all at once.
  const checks = [3, 4, 5, 6, 7].map(async (excluded) => {
    const ascending = excluded % 2 === 0;
    // 99 lies beyond every score and its negative, which puts missing values last in both
    // directions.
    const rank = (score: number | null) => (score === null ? 99 : ascending ? score : -score);
    // JavaScript's sort is stable, so equal scores keep their row order, just as the row number
    // does in SQL.
    const expected = scores
      .map((score, n) => ({ score, n, _row_number: n + 1 }))
      .filter(({ score }) => score !== excluded)
      .sort((a, b) => rank(a.score) - rank(b.score));
    const end = expected.length;
    // Up to 2,000 rows from the start the top rows are picked, and as close to the end they are
    // picked in reverse and turned round. 70,000 and 130,000 lie between and need the whole order
    // stored; the last two offsets then repeat earlier ones after that. At `end` the page is
    // empty.
    for (const offset of [0, 1950, end - 30, end - 1000, end - 1, end, 70_000, 130_000, end - 30, 0]) {
      const { records } = await large.search({
        conditions: { column: 'score', operator: 'NOT_EQUAL', value: excluded },
        orderByColumns: [{ name: 'score', ascending }],
        offset,
      });
      assert.deepEqual(records, expected.slice(offset, offset + 100), `offset ${offset}`);
    }
  });
  await Promise.all(checks);
});

test('keys become readable, and keys and labels differ in more than case', () => {
  const names = ['AF', 'af', 'CADD-phred', 'CADD_phred', '1000G', '_row_number', ''].map((name) => ({
    name,
    label: name,
  }));
  // 'af' gets a number because it differs from 'AF' only in case. The two CADD names collide only
  // as keys, so their labels stay, and `_row_number` is already taken by the table's own column.
  assert.deepEqual(
    withUniqueNames(names).map(({ name, label }) => `${name} ${label}`),
    [
      'AF AF',
      'af_2 af (2)',
      'CADD_phred CADD-phred',
      'CADD_phred_2 CADD_phred',
      '_1000G 1000G',
      '_row_number_2 _row_number',
      '_ _',
    ],
  );
});
