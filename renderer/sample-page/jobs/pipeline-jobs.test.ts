/*
 * Runs the job panel against requests that the tests answer by hand. They cover which buttons can
 * be pressed, how a running job is followed, and what is told on success and failure. Tests that
 * wait for the next request use fake timers, so that no real time passes.
 */
import { ToastrService } from 'ngx-toastr';
import { expect, it, onTestFinished, vi } from 'vitest';
import { JOBS_PATH } from '#shared/api/jobs';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { takeRequests } from '../../frame/api/api.fixture';
import { mount } from '../../query/query.fixture';
import { answer, press, textOf } from '../../screen.fixture';
import { PipelineJobs } from './pipeline-jobs';

/**
 * Takes the place of the sample's service. `trioDetails` is null, so the trio pipeline isn't
 * offered, and the experiment type decides about the germline one.
 */
function open(experimentType: string) {
  const toastr = { success: vi.fn(), error: vi.fn() };
  const readAgain = vi.fn();
  const sample = { sampleId: () => 'S', experimentType: () => experimentType, trioDetails: () => null, readAgain };
  mount(PipelineJobs, {}, [
    { provide: SamplePublicService, useValue: sample },
    { provide: ToastrService, useValue: toastr },
  ]);
  return { ...toastr, readAgain };
}

const job = (pipelineType: string, status: string) => ({ publicId: status, pipelineType, status });
const usable = () => textOf('button:enabled');

it('goes by the newest job of each type', async () => {
  open('ENRICHMENT_FROM_BAM');
  // The first job of a type in the list counts as its newest. Annotation therefore shows FAILED
  // and may run again despite the older RUNNING, while RETRY_PENDING still counts as active and
  // blocks the germline button.
  const content = [job('GERMLINE', 'RETRY_PENDING'), job('ANNOTATE', 'FAILED'), job('ANNOTATE', 'RUNNING')];
  await answer('GET', JOBS_PATH, { content });
  expect([textOf('.tag'), usable()]).toEqual([['FAILED', 'RETRY_PENDING'], ['Run Annotation']]);
});

it('takes no second click until the list with the new job has come', async () => {
  const { success } = open('WGS');
  await answer('GET', JOBS_PATH, { content: [] });
  press('Run Annotation');
  expect(textOf('button:disabled')).toEqual(['Submitting…']);
  expect(await answer('POST', JOBS_PATH, {})).toEqual({ job: { type: 'ANNOTATE', samplePublicId: 'S' } });
  // The job is accepted, but the new list is still on its way, so no button may be usable yet.
  expect([usable(), success.mock.calls]).toEqual([[], [['Annotation job submitted']]]);
  await answer('GET', JOBS_PATH, { content: [job('ANNOTATE', 'SUCCEEDED')] });
  expect(usable()).toEqual(['Run Annotation']);
});

it('follows a running job to its end, through a lost connection, and then reads the sample again', async () => {
  // Set before the panel opens, so that the timer for its next request is a fake one too.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { readAgain } = open('WGS');
  await answer('GET', JOBS_PATH, { content: [job('ANNOTATE', 'RUNNING')] });
  // Both rounds carry the same body. With status 502 it must be ignored and the old list stay, and
  // only the second round ends the job.
  for (const [status, shown] of [
    [502, 'RUNNING'],
    [200, 'SUCCEEDED'],
  ] as const) {
    expect([textOf('.tag'), usable(), readAgain.mock.calls.length]).toEqual([['RUNNING'], [], 0]);
    await vi.advanceTimersByTimeAsync(3000);
    await answer('GET', JOBS_PATH, { content: [job('ANNOTATE', 'SUCCEEDED')] }, status);
    expect(textOf('.tag')).toEqual([shown]);
  }
  // The sample is read again once, for the one change from RUNNING to SUCCEEDED. The first list
  // and the failed request don't count.
  expect([usable(), readAgain.mock.calls.length]).toEqual([['Run Annotation'], 1]);
  await vi.advanceTimersByTimeAsync(60_000);
  // With no active job left, a whole minute brings no further request.
  expect(takeRequests()).toEqual([]);
});

it('asks no more for the jobs of a sample that is gone until the user comes back', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  open('WGS');
  await answer('GET', JOBS_PATH, { content: [job('ANNOTATE', 'RUNNING')] });
  await vi.advanceTimersByTimeAsync(3000);
  // Unlike the 502 above, a 404 ends the polling and shows the error.
  await answer('GET', JOBS_PATH, {}, 404);
  expect(textOf('[role=alert]')).toEqual(['Could not load jobs.']);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(takeRequests()).toEqual([]);

  // Stands for the user's return to the window, which loads the list again after an error.
  dispatchEvent(new Event('focus'));
  await answer('GET', JOBS_PATH, { content: [job('ANNOTATE', 'SUCCEEDED')] });
  expect(textOf('.tag')).toEqual(['SUCCEEDED']);
});

it.each([
  [{ detail: 'It is not installed.' }, 'It is not installed.'],
  [{}, 'Failed to submit germline job'],
])('tells of a list that failed and of a refusal with %j', async (refusal, text) => {
  const { success, error } = open('ENRICHMENT');
  await answer('GET', JOBS_PATH, {}, 500);
  expect(textOf('p')).toEqual(['Could not load jobs.']);
  press('Run Germline');
  await answer('POST', JOBS_PATH, refusal, 501);
  // The server's `detail` is preferred to the general text. Both offered buttons stay usable,
  // although the list could not be loaded.
  expect([error.mock.calls, success.mock.calls, usable().length]).toEqual([[[text]], [], 2]);
});
