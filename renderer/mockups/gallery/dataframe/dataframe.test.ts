/*
 * Checks the pure functions behind the table with three small rows and three columns: filtering
 * and sorting, the cycle of sort directions, and the block of selected cells. The rows differ only
 * in their ids and status, so each expected list can be worked out by hand.
 */
import { expect, it } from 'vitest';
import { blockCells, type DataframeColumn, isInBlock, nextSort, shownRows, withinShown } from './dataframe';

const ROW = { commit_sha: '0a', stage: 'test', branch: 'main', author: '@a', duration: 1, artifacts_mb: 12.5 };
/**
 * 99 stands before 100 here, but as text "100" would come first, so the job_id case fails if
 * numbers are ever compared as strings.
 */
const ROWS = [
  { ...ROW, _id: 1, job_id: 99, status: 'success' as const },
  { ...ROW, _id: 2, job_id: 100, status: 'failed' as const },
  { ...ROW, _id: 3, job_id: 7, status: 'failed' as const },
];
/**
 * Branch is left out on purpose of the cases below: every row has "main" there, yet that filter
 * must find nothing.
 */
const COLUMNS = (['job_id', 'status', 'artifacts_mb'] as const).map((key): DataframeColumn => ({
  key,
  label: key,
  type: 'string',
  width: 100,
  visible: true,
}));

// Rows 2 and 3 tie on status, so the last two cases also pin that equal rows keep their order.
it.each([
  ['', undefined, [1, 2, 3]],
  ['  ', undefined, [1, 2, 3]],
  [' FAILED ', undefined, [2, 3]],
  ['main', undefined, []],
  ['12.5', { key: 'job_id', direction: 'asc' }, [3, 1, 2]],
  ['', { key: 'status', direction: 'desc' }, [1, 2, 3]],
  ['', { key: 'status', direction: 'asc' }, [2, 3, 1]],
] as const)('the filter "%s" sorted by %o shows %j', (filter, sort, ids) => {
  expect(shownRows(ROWS, COLUMNS, filter, sort).map(({ _id }) => _id)).toEqual(ids);
});

it('sorts up, down and not at all, and begins anew with another column', () => {
  const up = nextSort(undefined, 'stage');
  const down = nextSort(up, 'stage');
  expect([up?.direction, down?.direction, nextSort(down, 'stage')]).toEqual(['asc', 'desc', undefined]);
  expect(nextSort(down, 'author')).toEqual({ key: 'author', direction: 'asc' });
});

it('takes the same cells whichever corner was first, and none past the last', () => {
  // With three rows and three columns, row 140 and column 7 both become 2.
  const from = withinShown({ row: 140, col: 7 }, ROWS.length, COLUMNS.length);
  const to = withinShown({ row: 1, col: 1 }, ROWS.length, COLUMNS.length);
  if (!from || !to) throw new Error('Something is shown.');
  const cells = [
    ['failed', 12.5],
    ['failed', 12.5],
  ];
  expect(blockCells(ROWS, COLUMNS, { from, to })).toEqual(cells);
  expect(blockCells(ROWS, COLUMNS, { from: to, to: from })).toEqual(cells);
  expect(isInBlock({ row: 2, col: 1 }, { from, to })).toBe(true);
  expect(isInBlock({ row: 0, col: 1 }, { from, to })).toBe(false);
  expect(withinShown({ row: 0, col: 0 }, 0, 3)).toBeUndefined();
});
