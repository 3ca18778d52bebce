import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { JOBS_PATH } from '#shared/api/jobs';
import { getSampleDetails, listSampleEvents } from '#shared/api/samples';
import { isJobActive, type OrchestratorJob } from '#shared/orchestrator-job';
import { startTestBackend, type TestBackend } from '../backend.fixture.ts';
import { startBackendProcess } from '../files/imports/backend-process.fixture.ts';
import { openImport } from '../files/imports/open-import.fixture.ts';
import { vcfText } from '../files/vcf/judges.fixture.ts';
import { openFolder } from '../samples/open.fixture.ts';

// Every file counts as large, so that only a job loads it.
const backend = await startTestBackend({ tierBytes: { MEDIUM: 1, LARGE: 1e9, HUGE: 2e9 } });
after(() => backend.close());

const IN_TP53 = vcfText([], [], ['17 7675000 . A C . . .']);
const jobOf = (samplePublicId: string, type = 'ANNOTATE') => ({ job: { type, samplePublicId } });

function write(path: string, text = IN_TP53): string {
  writeFileSync(path, text);
  return path;
}

async function jobsOf(
  service: Pick<TestBackend, 'get'>,
  id: string,
  until = (job?: OrchestratorJob) => !isJobActive(job),
) {
  for (;;) {
    const { content } = await service.get<{ content: OrchestratorJob[] }>(`${JOBS_PATH}?samplePublicId=${id}`);
    if (until(content[0])) return content;
    await setTimeout(5);
  }
}

test('a job loads the file and adds the columns, refuses a second one meanwhile, and is told of', async () => {
  const file = await openImport(backend, write(join(backend.filesDir, 'a.vcf')));
  const id = file.samplePublicId;
  const details = () => backend.call(getSampleDetails, { query: { id } });
  assert.equal((await details()).statistics, undefined);

  const first = backend.post(`/api-x/v1/task/run?sampleId=${id}&sampleTask=REANNOTATE`);
  await jobsOf(backend, id, Boolean);
  const [second, during] = await Promise.all([backend.send('POST', JOBS_PATH, jobOf(id)), details()]);
  assert.deepEqual([second.status, during.summary.computationalStatus], [409, 'Running']);
  await first;

  const [job, ...others] = await jobsOf(backend, id);
  assert.partialDeepStrictEqual(job, { status: 'SUCCEEDED', pipelineType: 'ANNOTATE', primarySamplePublicId: id });
  assert.deepEqual(others, []);
  assert.partialDeepStrictEqual(await file.rows(), [{ gene_symbol: ['TP53'] }]);
  const events = await backend.call(listSampleEvents, { query: { sample: id } });
  assert.deepEqual(
    events.map(({ type }) => type).filter((type) => type.startsWith('job')),
    ['job_queued', 'job_succeeded'],
  );

  await backend.restart();
  assert.partialDeepStrictEqual(await details(), {
    summary: { computationalStatus: 'Finished' },
    statistics: { Records: 1, Indels: 0 },
  });
  write(join(backend.filesDir, 'a.vcf'), `${IN_TP53}17\t7675001\t.\tA\tC\t.\t.\t.\n`);
  assert.equal((await details()).statistics, undefined);
});

test('a job fails with the reason of each file that it could not annotate', async () => {
  const folder = join(backend.filesDir, 'case');
  mkdirSync(folder);
  write(join(folder, 'a-old.vcf'), IN_TP53.replace('<ID=1>', '<ID=1,length=249250621>'));
  write(join(folder, 'b-cut.vcf'), IN_TP53.slice(0, -3));
  const good = write(join(folder, 'c.vcf'));
  const { samplePublicId } = await openFolder(backend, folder);
  await backend.post(JOBS_PATH, jobOf(samplePublicId));

  const [job] = await jobsOf(backend, samplePublicId);
  assert.equal(job?.status, 'FAILED');
  assert.match(
    job.errorMessage ?? '',
    /^a-old.vcf: This file is hg19.*\nb-cut.vcf: Line 4 breaks off.*\nThe other files/,
  );
  assert.partialDeepStrictEqual(await (await openImport(backend, good)).rows(), [{ gene_symbol: ['TP53'] }]);
});

test('what cannot run here is refused, and leaves no job', async () => {
  const { samplePublicId: id } = await openImport(backend, write(join(backend.filesDir, 'target.bed'), '1\t1\t5\n'));
  const refusals: [string, object, number, RegExp][] = [
    [JOBS_PATH, jobOf(id, 'GERMLINE'), 501, /"detail":"The germline pipeline is not installed on this computer."/],
    [`/api-x/v1/task/run?sampleId=${id}&sampleTask=PURGE_AND_MAIN`, {}, 501, /not installed/],
    [JOBS_PATH, jobOf(id), 400, /no variant file/],
    [JOBS_PATH, jobOf('unknown'), 404, /not found/],
  ];
  for (const [path, body, status, text] of refusals) {
    const response = await backend.send('POST', path, body);
    assert.equal(response.status, status);
    assert.match(await response.text(), text);
  }
  assert.deepEqual(await jobsOf(backend, id), []);
});

test('a job that the service was killed in has failed at the next start, and can be run again', async (t) => {
  const root = mkdtempSync(join(tmpdir(), 'mirevo-jobs-'));
  t.after(() => rmSync(root, { recursive: true, force: true }));
  const path = write(join(root, 'a.vcf'));
  await using killed = await startBackendProcess(root);
  const { samplePublicId: id } = await openImport(killed, path);
  const unanswered = assert.rejects(killed.post(JOBS_PATH, jobOf(id)));
  await jobsOf(killed, id, Boolean);
  await killed.kill();
  await unanswered;

  await using restarted = await startBackendProcess(root);
  await restarted.post(JOBS_PATH, jobOf(id));
  assert.deepEqual(
    (await jobsOf(restarted, id)).map(({ status }) => status),
    ['SUCCEEDED', 'FAILED'],
  );
  assert.partialDeepStrictEqual(await (await openImport(restarted, path)).rows(), [{ gene_symbol: ['TP53'] }]);
});
