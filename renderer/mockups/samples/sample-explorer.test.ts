/*
 * Checks the explorer's filtering, its sorting and the query it builds, on four samples made to
 * differ in just the fields under test. The same filter names feed both the local filter and the
 * query.
 */
import { describe, expect, it } from 'vitest';
import { type ExplorerFilters, type ExplorerSample, filterSamples, samplesQuery, sortSamples } from './sample-explorer';

/**
 * That these keys are present matters, even with empty values: with them, the search text no
 * longer looks at labels, and deleted samples are hidden.
 */
const SECOND_DESIGN = { labelFilter: '', includeDeletedFilter: false };

const sample = (id: number, news: Partial<ExplorerSample>): ExplorerSample => ({
  id,
  name: 'SMPL-0001',
  project: 'PopGen_EU',
  sequencingId: 'SEQ-2024-5',
  type: 'Trio',
  status: 'Ready',
  assignedTo: 'Bioinfo Team',
  assigneeId: 102,
  createdAt: new Date(2024, 4, 10, 12),
  labels: [],
  metadata: { meanCoverage: 30, reads: 100 },
  selected: false,
  ...news,
});

/**
 * The times lie just inside and just outside 10 May in local time, to test both ends of a day
 * range. The fourth status differs from the second in case alone.
 */
const SAMPLES = [
  sample(1, { createdAt: new Date(2024, 4, 9, 23, 59, 59), labels: ['urgent'] }),
  sample(2, { createdAt: new Date(2024, 4, 10), labels: ['trio-setup'], status: 'Archived' }),
  sample(3, { createdAt: new Date(2024, 4, 10, 23, 59, 59), type: 'Single', assigneeId: 101 }),
  sample(4, { createdAt: new Date(2024, 4, 11), deleted: true, status: 'archived' }),
];

describe('the sample explorer', () => {
  // The search ignores case but keeps spaces, so a trailing one finds nothing. Both day bounds are
  // inclusive: from and to 10 May finds the samples at midnight and at 23:59:59. The status
  // filter, unlike the sort, tells Archived from archived.
  it.each<[ExplorerFilters, number[]]>([
    [{}, [1, 2, 3, 4]],
    [{ searchQuery: 'smpl' }, [1, 2, 3, 4]],
    [{ searchQuery: 'SMPL ' }, []],
    [{ searchQuery: 'URGENT' }, [1]],
    [{ searchQuery: 'urgent', ...SECOND_DESIGN }, []],
    [{ ...SECOND_DESIGN }, [1, 2, 3]],
    [{ ...SECOND_DESIGN, includeDeletedFilter: true }, [1, 2, 3, 4]],
    [{ ...SECOND_DESIGN, labelFilter: 'TRIO' }, [2]],
    [{ statusFilter: 'Archived' }, [2]],
    [{ typeFilter: 'Trio', assignmentFilter: 102 }, [1, 2, 4]],
    [{ createdAfterFilter: '2024-05-10', createdBeforeFilter: '2024-05-10' }, [2, 3]],
    [{ createdAfterFilter: '2024-05-11', createdBeforeFilter: '2024-05-10' }, []],
  ])('finds for %o the samples %o', (filters, ids) => {
    expect(filterSamples(SAMPLES, filters).map(({ id }) => id)).toEqual(ids);
  });

  it('keeps the order of equal rows in both directions', () => {
    expect(sortSamples(SAMPLES, 'status', 'asc').map(({ id }) => id)).toEqual([2, 4, 1, 3]);
    // Turning the ascending list round would give 3, 1, 4, 2; equal rows must stay in their first
    // order instead.
    expect(sortSamples(SAMPLES, 'status', 'desc').map(({ id }) => id)).toEqual([1, 3, 2, 4]);
  });

  it('asks only for what is filtered, with days as midnight UTC', () => {
    expect(samplesQuery({ searchQuery: '', assignmentFilter: null }, 1, 10)).toEqual({
      page: 1,
      pageSize: 10,
      includeDeleted: false,
    });
    const filters = { searchQuery: ' A', assignmentFilter: 102, createdBeforeFilter: '2024-05-10' };
    // Compared as JSON text, which also pins the order of the keys and the form of the date.
    // Spaces in the search text and the label are passed on as typed.
    expect(JSON.stringify(samplesQuery({ ...filters, labelFilter: 'b ', includeDeletedFilter: true }, 2, 25))).toBe(
      '{"page":2,"pageSize":25,"includeDeleted":true,"q":" A","assignment":102,"labels":["b "],' +
        '"createdBefore":"2024-05-10T00:00:00.000Z"}',
    );
  });
});
