/*
 * Drives annotation jobs over HTTP, from submission through waiting, running and cancelling to
 * their end, and checks what remains in the job list, the sample's events and the file's columns.
 * The first four tests share one backend with its files and jobs, so they use file names of their
 * own; the last two start separate services because they need accounts or a process that can be
 * killed. Submissions are often left unawaited on purpose: the answer may come only when the job
 * ends, and the tests must act before that.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { cancelJob, getJob, JOBS_PATH, listJobs, submitJob } from '#shared/api/jobs';
import { getSampleDetails, listSampleEvents } from '#shared/api/samples';
import { isJobActive, type OrchestratorJob } from '#shared/orchestrator-job';
import { Database } from '../database/database.ts';
import { startTestBackend, type TestBackend } from '../backend.fixture.ts';
import { startBackendProcess } from '../files/imports/backend-process.fixture.ts';
import { openImport } from '../files/imports/open-import.fixture.ts';
import { vcfText } from '../files/vcf/judges.fixture.ts';
import { openFolder } from '../samples/open.fixture.ts';
import { storeSample } from '../samples/stored-sample.fixture.ts';
import { TableEngine } from '../tables/table-engine.ts';

// Every file counts as large, so that only a job loads it.
const backend = await startTestBackend({ tierBytes: { MEDIUM: 1, LARGE: 1e9, HUGE: 2e9 } });
after(() => backend.close());

const UNNAMED = vcfText([], [], ['17 7675000 . A C . . .']);
/**
 * The length of the contig is what tells the genome. Without it a job fails because the file does
 * not say which genome it uses, and another length makes it count as hg19, as a later test shows.
 */
const IN_TP53 = UNNAMED.replace('<ID=1>', '<ID=1,length=248956422>');
const jobOf = (samplePublicId: string, type = 'ANNOTATE') => ({ job: { type, samplePublicId } });

function write(path: string, text = IN_TP53): string {
  writeFileSync(path, text);
  return path;
}

/**
 * Asks again every 25 ms until the newest job, which comes first, meets the condition. By default
 * that means it is no longer active, which also holds for a sample without jobs, so an empty list
 * returns at once. Passing Boolean waits until a job exists at all, whatever its state. There is
 * no time limit of its own.
 */
async function jobsOf(
  service: Pick<TestBackend, 'get'>,
  id: string,
  until = (job?: OrchestratorJob) => !isJobActive(job),
) {
  for (;;) {
    const { content } = await service.get<{ content: OrchestratorJob[] }>(`${JOBS_PATH}?samplePublicId=${id}`);
    if (until(content[0])) return content;
    await setTimeout(25);
  }
}

test('a job loads the file and adds the columns, refuses a second one meanwhile, and is told of', async () => {
  const file = await openImport(backend, write(join(backend.filesDir, 'a.vcf')));
  const id = file.samplePublicId;
  const details = () => backend.call(getSampleDetails, { query: { id } });
  // Nothing has loaded the file yet, so there is nothing to count. The same call gives figures
  // after the job.
  assert.equal((await details()).statistics, undefined);

  // Not awaited, since the answer could come after the job's end, when a second submission would
  // no longer be refused.
  const first = backend.post(`/api-x/v1/task/run?sampleId=${id}&sampleTask=REANNOTATE`);
  await jobsOf(backend, id, Boolean);
  const [second, during] = await Promise.all([backend.send('POST', JOBS_PATH, jobOf(id)), details()]);
  assert.deepEqual([second.status, during.summary.computationalStatus], [409, 'Running']);
  await first;

  // That no others exist shows that the refused submission left no record behind.
  const [job, ...others] = await jobsOf(backend, id);
  assert.partialDeepStrictEqual(job, { status: 'SUCCEEDED', pipelineType: 'ANNOTATE', primarySamplePublicId: id });
  assert.deepEqual(others, []);
  assert.partialDeepStrictEqual(await file.rows(), [{ gene_symbol: 'TP53' }]);
  const events = await backend.call(listSampleEvents, { query: { sample: id } });
  assert.deepEqual(
    events.map(({ type }) => type).filter((type) => type.startsWith('job')),
    ['job_queued', 'job_succeeded'],
  );

  // Status and statistics must come from what is stored on disk, not from the memory of the
  // service that ran the job.
  await backend.restart();
  assert.partialDeepStrictEqual(await details(), {
    summary: { computationalStatus: 'Finished' },
    statistics: { Records: 1, Indels: 0 },
  });
  // Once the file has another line, the stored figures no longer describe it and must not be
  // shown.
  write(join(backend.filesDir, 'a.vcf'), `${IN_TP53}17\t7675001\t.\tA\tC\t.\t.\t.\n`);
  assert.equal((await details()).statistics, undefined);
});

test('a job fails with the reason of each file that it could not annotate', async () => {
  const folder = join(backend.filesDir, 'case');
  // Both folders get a file of the same name, so that the message has to tell them apart by
  // folder.
  for (const person of ['mother', 'father']) mkdirSync(join(folder, person), { recursive: true });
  write(join(folder, 'a-old.vcf'), IN_TP53.replace('248956422', '249250621'));
  write(join(folder, 'b-cut.vcf'), IN_TP53.slice(0, -3));
  const good = write(join(folder, 'c.vcf'));
  write(join(folder, 'father', 'calls.vcf'));
  write(join(folder, 'mother', 'calls.vcf'), UNNAMED);
  const { samplePublicId } = await openFolder(backend, folder);
  await backend.post(JOBS_PATH, jobOf(samplePublicId));

  const [job] = await jobsOf(backend, samplePublicId);
  assert.equal(job?.status, 'FAILED');
  // Three of the five files fail, in the order of the list. The father's file and c.vcf succeed,
  // which is why the closing sentence about the other files is added.
  assert.match(
    job.errorMessage ?? '',
    /^a-old.vcf: This file is hg19.*\nb-cut.vcf: Line 4 breaks off.*\nmother\/calls.vcf: .* does not say which genome.*\nThe other files/,
  );
  const { summary } = await backend.call(getSampleDetails, { query: { id: samplePublicId } });
  assert.equal(summary.computationalStatus, 'Failed');
  // Opened by itself, the intact file has its gene column: the failures before it in the same job
  // did not keep it from being annotated.
  assert.partialDeepStrictEqual(await (await openImport(backend, good)).rows(), [{ gene_symbol: 'TP53' }]);
});

test('what cannot run here is refused, and leaves no job', async () => {
  const { samplePublicId: id } = await openImport(backend, write(join(backend.filesDir, 'target.bed'), '1\t1\t5\n'));
  // The path, the body, the expected status and a pattern for the answer's text.
  const refusals: [string, object, number, RegExp][] = [
    [JOBS_PATH, jobOf(id, 'GERMLINE'), 501, /"detail":"The germline pipeline is not part of this installation."/],
    [`/api-x/v1/task/run?sampleId=${id}&sampleTask=PURGE_AND_MAIN`, {}, 501, /not part of/],
    [JOBS_PATH, jobOf(id), 400, /no variant file/],
    [JOBS_PATH, jobOf('unknown'), 404, /not found/],
  ];
  for (const [path, body, status, text] of refusals) {
    const response = await backend.send('POST', path, body);
    assert.equal(response.status, status);
    assert.match(await response.text(), text);
  }
  // These refusals come before anything is queued, so the sample's list is still empty.
  assert.deepEqual(await jobsOf(backend, id), []);
});

test('a cancelled job, waiting or in the middle of a column, stays so and adds nothing half', async (t) => {
  const running = await openImport(backend, write(join(backend.filesDir, 'running.vcf')));
  const waiting = await openImport(backend, write(join(backend.filesDir, 'waiting.vcf')));
  // The statement that writes the gene columns takes for ever, unless it is interrupted.
  const inTheMiddle = Promise.withResolvers<void>();
  // Taken before the mock replaces it, as the mock passes every other statement on to it.
  const query: TableEngine['query'] = Reflect.get(TableEngine.prototype, 'query');
  const slowed = t.mock.method(
    TableEngine.prototype,
    'query',
    function (this: TableEngine, ...[statement, signal]: Parameters<typeof query>) {
      // The s flag lets the dot match line breaks, so a statement written over several lines is
      // recognised too.
      if (typeof statement !== 'string' || !/^CREATE TABLE.*gene_symbol/s.test(statement))
        return query.call(this, statement, signal);
      inTheMiddle.resolve();
      // Rejects as soon as the signal is aborted, as an interrupted statement would. The delay of
      // 1e9 ms, over eleven days, stays below the 2147483647 ms that a timer can hold; a greater
      // one would fire almost at once.
      return setTimeout(1e9, [], { signal });
    },
  );
  const submissions = [backend.post(JOBS_PATH, jobOf(running.samplePublicId))];
  // The second job is submitted only when the first is surely at work, so that it has to wait its
  // turn.
  await inTheMiddle.promise;
  submissions.push(backend.post(JOBS_PATH, jobOf(waiting.samplePublicId)));

  // The waiting job is cancelled first. Were the running one to go first, its end would let the
  // other start, and that one might no longer be queued when it is looked at.
  for (const [{ samplePublicId }, status] of [
    [waiting, 'QUEUED'],
    [running, 'RUNNING'],
  ] as const) {
    const [job] = await jobsOf(backend, samplePublicId, Boolean);
    assert.equal(job?.status, status);
    assert.equal(job.updatedAt, undefined);
    await backend.call(cancelJob, { params: { id: job.publicId } });
    // A cancelled job has ended, so cancelling it again is a conflict.
    assert.equal((await backend.attempt(cancelJob, { params: { id: job.publicId } })).status, 409);
  }
  await Promise.all(submissions);
  // The mock sits on the prototype and so slows every engine in this process. The repeated job
  // below could not finish with it in place.
  slowed.mock.restore();
  const columnsOf = async (file: typeof running) =>
    Object.keys((await file.rows())[0] ?? {}).filter((name) => name === 'clinvar_id' || name === 'gene_symbol');
  // The column finished before the interruption stays, the interrupted one is gone, and the job
  // that never ran has added neither.
  assert.deepEqual([await columnsOf(running), await columnsOf(waiting)], [['clinvar_id'], []]);

  await backend.post(JOBS_PATH, jobOf(running.samplePublicId));
  const statusesOf = async (id: string) => (await jobsOf(backend, id)).map(({ status }) => status);
  // Cancelling does not block a new run, and the new job stands before the old one, which keeps
  // its status.
  assert.deepEqual(await statusesOf(running.samplePublicId), ['SUCCEEDED', 'CANCELLED']);
  assert.deepEqual(await statusesOf(waiting.samplePublicId), ['CANCELLED']);
  assert.partialDeepStrictEqual(await running.rows(), [{ gene_symbol: 'TP53' }]);
  const events = await backend.call(listSampleEvents, { query: { sample: waiting.samplePublicId } });
  assert.equal(events.at(-1)?.type, 'job_cancelled');
});

test("an administrator watches every account's jobs but not a desktop's, and nobody else another's", async () => {
  await using service = await startTestBackend();
  const people = await service.people();
  const [anna, bert, admin] = [people.user('anna'), people.user('bert'), people.administrator()];
  // Jobs that fail at once, as their files name no genome.
  const { publicId: samplePublicId } = storeSample(people, anna.id, 'S1', {
    path: write(join(service.filesDir, 'S1.vcf'), UNNAMED),
  });
  await anna.call(submitJob, { body: { job: { type: 'ANNOTATE', samplePublicId } } });
  // This file is opened without an account, so its job belongs to the desktop's own files.
  const opened = await openImport(service, write(join(service.filesDir, 'local.vcf'), UNNAMED));
  await service.post(JOBS_PATH, jobOf(opened.samplePublicId));
  const [local] = await jobsOf(service, opened.samplePublicId);

  const { content } = await admin.call(listJobs, { query: {} });
  assert.deepEqual(
    content.map((job) => job.primarySamplePublicId),
    [samplePublicId],
  );
  const params = { id: content[0]?.publicId ?? '' };
  // A job that the caller may not see is answered with 404, just like one that does not exist, so
  // the answer does not give away that it is there. The administrator gets the same for the
  // desktop's job.
  const answers = await Promise.all([
    anna.attempt(getJob, { params }),
    admin.attempt(getJob, { params }),
    anna.attempt(listJobs, { query: { samplePublicId: '' } }),
    bert.attempt(getJob, { params }),
    bert.attempt(cancelJob, { params }),
    admin.attempt(getJob, { params: { id: local?.publicId ?? '' } }),
  ]);
  assert.deepEqual(
    answers.map(({ status }) => status),
    [200, 200, 403, 404, 404, 404],
  );
});

test('a job that the service was killed in has failed at the next start, and can be run again', async (t) => {
  const root = mkdtempSync(join(tmpdir(), 'mirevo-jobs-'));
  t.after(() => rmSync(root, { recursive: true, force: true }));
  const path = write(join(root, 'a.vcf'));
  await using killed = await startBackendProcess(root);
  const { samplePublicId: id } = await openImport(killed, path);
  // The expected rejection is attached at once, so that the broken connection does not surface as
  // an unhandled rejection while the kill is awaited.
  const unanswered = assert.rejects(killed.post(JOBS_PATH, jobOf(id)));
  // The job has to be on record before the process dies, or the next start would find nothing to
  // end.
  await jobsOf(killed, id, Boolean);
  await killed.kill();
  await unanswered;

  const database = await Database.open(join(root, 'data'));
  const runBy = (pid = 0) => database.run`UPDATE jobs SET runnerPid = ${pid}`;
  // The id of this test process belongs to a program that is alive, so the next service takes the
  // job for another's work and leaves it active.
  runBy(process.pid);
  {
    // As the portal that is started beside a desktop at work.
    await using second = await startBackendProcess(root);
    assert.ok(isJobActive((await jobsOf(second, id, Boolean))[0]));
  }
  // With the id of the dead process back in place, the next start finds the runner gone and fails
  // the job.
  runBy(killed.pid);
  database.close();

  const [dataDir, cacheDir, tempDir] = ['data', 'cache', 'temp'].map((kind) => join(root, kind));
  await using restarted = await startTestBackend({ dataDir, cacheDir, tempDir });
  // Would be refused with 409 if the abandoned job still counted as active.
  await restarted.post(JOBS_PATH, jobOf(id));
  assert.deepEqual(
    (await jobsOf(restarted, id)).map(({ status }) => status),
    ['SUCCEEDED', 'FAILED'],
  );
  assert.partialDeepStrictEqual(await (await openImport(restarted, path)).rows(), [{ gene_symbol: 'TP53' }]);
});
