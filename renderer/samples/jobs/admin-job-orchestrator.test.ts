/*
 * Drives the jobs page as a user would, through tabs, search, refresh and the panel of a job,
 * while answering its requests by hand. The cases check that messages match what has really been
 * loaded, and that a late or failed answer does not spoil the rows. The last one tests the
 * duration text on its own.
 */
import { ToastrService } from 'ngx-toastr';
import { expect, it, vi } from 'vitest';
import { JOBS_PATH } from '#shared/api/jobs';
import { expectRequest } from '../../frame/api/api.fixture';
import { mount, pageText } from '../../query/query.fixture';
import { answer, buttons, press, rendered, textOf, type } from '../../screen.fixture';
import { AdminJobOrchestratorComponent } from './admin-job-orchestrator';
import { getDuration } from './job-display';

const createdAt = '2025-03-05T10:00:00Z';
/**
 * Without a sample the job can be found only by its other fields.
 */
const job = (publicId: string, status: string, primarySamplePublicId?: string) => ({
  publicId,
  status,
  primarySamplePublicId,
  pipeline: 'local',
  pipelineType: 'ANNOTATE',
  retryCount: 0,
  createdAt,
});
const RUNNING = job('job-0123456789', 'RUNNING', 'Patient-7');
const FAILED = job('short', 'FAILED');

function show() {
  const error = vi.fn();
  mount(AdminJobOrchestratorComponent, {}, [{ provide: ToastrService, useValue: { error } }]);
  return error;
}

it('filters by tab and search, while the counts ignore the search', async () => {
  show();
  await answer('GET', JOBS_PATH, { content: [RUNNING, FAILED] });
  // Spaces and case must not matter: this finds `Patient-7`, and the job without a sample drops
  // out.
  type('Filter jobs', ' pATIENT ');
  // A button shows the last eight characters of the id; a shorter id such as `short` appears
  // whole.
  expect(textOf('tbody button')).toEqual(['…23456789']);
  // The counts of all tabs in one string: 2 for the whole list and 1 for the status of each job,
  // though the search leaves one row.
  expect(textOf('[role=tab] .tag').join('')).toBe('210000010');
  press('Failed 1');
  expect(pageText()).toContain('No jobs found matching your filters.');
  // Both jobs are of the type `ANNOTATE`, so it is the tab that keeps the running one out.
  type('Filter jobs', 'annot');
  expect(textOf('tbody button')).toEqual(['…short']);
});

it('says that no job passes the filters only once the list has come', async () => {
  show();
  await answer('GET', JOBS_PATH, { content: [RUNNING] });
  press('Failed 0');
  press('Refresh');
  await rendered();
  // The second request is still open, so nothing can be said yet about what it holds.
  expect(pageText()).not.toContain('No jobs found');
  await answer('GET', JOBS_PATH, { content: [RUNNING] });
  expect(pageText()).toContain('No jobs found matching your filters.');
  press('Refresh');
  await answer('GET', JOBS_PATH, { content: [] });
  expect(pageText()).toContain('There are no jobs yet.');
});

it('never tells a failed load as no jobs, and takes only the newest answer', async () => {
  show();
  await answer('GET', JOBS_PATH, { detail: 'Not for you.' }, 403);
  expect(pageText()).toContain('The jobs could not be loaded. Not for you.');
  expect(pageText()).not.toContain('No jobs found');

  press('Refresh');
  await rendered();
  const slow = expectRequest('GET', JOBS_PATH);
  press('Refresh');
  await answer('GET', JOBS_PATH, { content: [FAILED] });
  // A new refresh cancels the one before, so an old answer cannot overwrite a newer one.
  expect(slow.cancelled).toBe(true);
  press('Refresh');
  await answer('GET', JOBS_PATH, {}, 500);
  // After a failed refresh the rows of the last good answer stay.
  expect(textOf('tbody button')).toEqual(['…short']);
});

it('tells a failed cancel, and shows the new status in the open panel after one that worked', async () => {
  const error = show();
  await answer('GET', JOBS_PATH, { content: [RUNNING] });
  press('…23456789');
  press('Cancel Job');
  // Disabled while the request runs, which prevents a second cancel; the failure below makes the
  // button usable again.
  expect(buttons('Cancel Job')[0]?.disabled).toBe(true);
  await answer('DELETE', `${JOBS_PATH}/${RUNNING.publicId}`, { detail: 'Busy.' }, 503);
  expect(error.mock.calls).toEqual([['The job was not cancelled. Busy.']]);

  press('Cancel Job');
  await answer('DELETE', `${JOBS_PATH}/${RUNNING.publicId}`, null, 204);
  // A cancel that worked is followed by a fresh list, and the open panel takes its status from
  // there.
  await answer('GET', JOBS_PATH, { content: [{ ...RUNNING, status: 'CANCELLED' }] });
  expect(textOf('[role=dialog] dd')[0]).toBe('CANCELLED');
  expect(buttons('Cancel Job')).toEqual([]);
});

// Fractions are cut off, not rounded, and minutes run past 60 without hours. An update stamped
// before the creation gives the plain distance of 10 seconds.
it.each([
  ['10:00:59.900', '59s'],
  ['10:01:00', '1m 0s'],
  ['11:02:05', '62m 5s'],
  ['09:59:50', '10s'],
])('a job of 10:00:00 that was updated at %s took %s', (time, duration) => {
  expect(getDuration({ createdAt, updatedAt: `2025-03-05T${time}Z` })).toBe(duration);
});
