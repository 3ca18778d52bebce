/*
 * Checks the search, the cancelling and the value texts against the shared job list, which the
 * tests read but do not change.
 */
import { expect, it } from 'vitest';
import { elapsed } from '../../samples/jobs/job-display';
import { cancelJob, filterMockupJobs, MOCKUP_JOBS, type StatusFilter, valueRows } from './mock-jobs';

it.each<[StatusFilter, string, string]>([
  ['ALL', ' E2E ', 'run-e2e-tests'],
  ['ALL', 'job-9', 'build-caller-image sync-db-schema'],
  ['ALL', '#9f8e', ''],
  ['PENDING', '', 'sync-db-schema'],
  ['PENDING', 'e2e', ''],
])('under %s, "%s" finds "%s"', (status, search, found) => {
  const jobs = filterMockupJobs(MOCKUP_JOBS, status, search);
  expect(jobs.map(({ pipeline }) => pipeline).join(' ')).toBe(found);
});

it('stops one job, whose time is then fixed if it ever started', () => {
  const ids = ['job-5e6f7g8h', 'job-9i0j1k2l'];
  // Each step hands its new list to the next, so both jobs end up cancelled in one result.
  const jobs = ids.reduce(cancelJob, [...MOCKUP_JOBS]);
  // The two just stopped, and the one that was cancelled from the start.
  expect(filterMockupJobs(jobs, 'CANCELLED')).toHaveLength(3);
  const times = ids.map((id) => jobs.find((job) => job.id === id));
  // The first job started 14 minutes before the module loaded, so just the seconds vary; the
  // second has no start to count from.
  expect(times.map((job) => elapsed(job?.startedAt, job?.completedAt))).toEqual([
    expect.stringMatching(/^14m \d+s$/),
    '---',
  ]);
});

it('writes lists as JSON, and all else as plain text', () => {
  expect(valueRows({ force: false, retries: 3, recipients: ['a', 'b'] })).toEqual([
    ['force', 'false'],
    ['retries', '3'],
    ['recipients', '["a","b"]'],
  ]);
});
