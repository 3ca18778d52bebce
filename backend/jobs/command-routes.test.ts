/*
 * Sends sample commands to a running test backend and checks what they did through the other
 * routes: lists, events, file addresses, jobs and carriers. The backend and its users are set up
 * once, before the first test, and shared by all of them. Each test therefore works on samples and
 * files with names of its own, so that searches and job lists do not pick up what another test
 * left. Some tests act as one of the named users, others as the backend's own caller.
 */
import assert from 'node:assert/strict';
import { existsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { findSamplesByVariant } from '#shared/api/carriers';
import { listJobs } from '#shared/api/jobs';
import type { BodyOf } from '#shared/api/outgoing';
import { getImportedStatus, removeSampleVariants } from '#shared/api/population';
import { executeSampleCommand } from '#shared/api/sample-commands';
import { getAnalysis, listAnalyses, listSampleEvents } from '#shared/api/samples';
import { createWorkspace } from '#shared/api/workspaces';
import { isJobActive } from '#shared/orchestrator-job';
import { startTestBackend } from '../backend.fixture.ts';
import { vcfText } from '../files/vcf/judges.fixture.ts';
import { openFile, settledStatus } from '../samples/open.fixture.ts';
import { storeSample } from '../samples/stored-sample.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();
const [anna, ben, stranger] = [people.user('anna'), people.user('ben'), people.user('stranger')];
/**
 * Anna and Ben share `lab`, while the stranger belongs to `other` alone, so one call each shows
 * the view of an owner, a member and an outsider.
 */
const lab = people.organization('lab', anna, ben);
people.organization('other', stranger);

type Command = BodyOf<typeof executeSampleCommand>;

/**
 * Gives back 'done' or the status of the refusal, so a test can compare either in one assertion. A
 * result that is not compared is not checked: a refused command shows up only in the assertions
 * after it.
 */
async function send(
  who: Pick<typeof anna, 'attempt'>,
  name: Command['name'],
  sampleId: number,
  rest: Partial<Command> = {},
) {
  const { status } = await who.attempt(executeSampleCommand, { body: { name, sampleId, ...rest } });
  return status < 300 ? 'done' : status;
}

const statusOf = async ({ headers }: typeof anna, path: string) => (await fetch(people.url(path), { headers })).status;

function writeVcf(name: string): string {
  const path = join(backend.filesDir, `${name}.vcf`);
  writeFileSync(path, vcfText([], [], ['17 7675000 . A C . . .']).replace('<ID=1>', '<ID=1,length=248956422>'));
  return path;
}

const annasSample = (name: string) => storeSample(people, anna.id, name, { path: writeVcf(name) });

test('a removed sample is listed only on request, keeps its file, and comes back', async () => {
  const { id, path } = annasSample('removed');
  const listed = async (includeDeleted: boolean) =>
    (await anna.call(listAnalyses, { query: { q: 'removed', includeDeleted } })).analysis;

  // An outsider gets 404, the answer for a sample that is not there, and not 403.
  assert.equal(await send(stranger, 'SAMPLE_REMOVE', id), 404);
  // The second removal has to change nothing: its comment "Again" is missing from the events
  // checked below.
  for (const comment of ['Mixed up', 'Again']) await send(anna, 'SAMPLE_REMOVE', id, { comment, labels: ['x'] });
  assert.deepEqual(await listed(false), []);
  assert.ok((await listed(true))[0]?.deletedDate && existsSync(path));

  await send(anna, 'SAMPLE_RESTORE', id);
  assert.deepEqual(
    (await listed(false)).map(({ deletedDate, labels }) => [deletedDate, labels]),
    [[undefined, []]],
  );
  const events = await anna.call(listSampleEvents, { query: { sample: `${id}` } });
  // The first event is older than the removal and is skipped. Two remain, although three commands
  // were sent after it.
  assert.deepEqual(
    events.slice(1).map(({ comment }) => comment),
    ['Removed. Mixed up', 'Restored.'],
  );
});

test("labels join those that are there, and the dialog's commands find them", async () => {
  const { id } = annasSample('labelled');
  await send(anna, 'SAMPLE_ADD_LABELS', id, { labels: ['CITO'] });
  // The space before `rare` is trimmed and the repeated `CITO` is not added twice, which leaves
  // `CITO` and `rare`. A label that is blank after trimming is refused with 400.
  await send(anna, 'SAMPLE_ADD_LABELS', id, { labels: [' rare', 'CITO'] });
  assert.equal(await send(anna, 'SAMPLE_ADD_LABELS', id, { labels: [' '] }), 400);
  // Makes `includeDeleted` matter: the queries below have to ask for removed samples to find this
  // one.
  await send(anna, 'SAMPLE_REMOVE', id);

  // Two spellings of one question: the labels as repeated parameters or joined by an encoded
  // comma, and the flag as `true` or `True`.
  for (const query of ['includeDeleted=true&labels=CITO&labels=rare', 'includeDeleted=True&labels=CITO%2Crare']) {
    const url = people.url(`/api-public/v1/analyses/list?page=1&createdAfter=2024-03-05&${query}`);
    const answer = await fetch(url, { headers: people.keyOf(anna).headers });
    assert.partialDeepStrictEqual(await answer.json(), { size: 1, analysis: [{ id, labels: ['CITO', 'rare'] }] });
  }
});

test("an organisation's members reach a sample, its file and its notebooks while it is shared", async () => {
  const { id, publicId, files } = annasSample('shared');
  const unshared = annasSample('unshared');
  const notebook = await anna.call(createWorkspace, { body: { samplePublicId: publicId } });
  // The sample, a notebook made from it and the status of its file. Access to all three must come
  // and go together.
  const addresses = [`/api-x/v1/analyses?id=${id}`, `/api-x/v1/workspace/${notebook.id}`, `${files[0]?.statusUrl}`];
  const statuses = (who: typeof ben) => Promise.all(addresses.map((path) => statusOf(who, path)));

  // Anna owns the sample but is not in `other`, so she cannot share it there.
  assert.equal(await send(anna, 'ORGANIZATION_ADD', id, { organization: 'other' }), 403);
  await send(anna, 'ORGANIZATION_ADD', id, { organization: 'lab' });
  assert.deepEqual(
    [await statuses(ben), await statuses(stranger)],
    [
      [200, 200, 200],
      [404, 404, 404],
    ],
  );
  // Sharing one sample opens no other file of the same owner.
  assert.equal(await statusOf(ben, `${unshared.files[0]?.statusUrl}`), 404);
  assert.partialDeepStrictEqual(await ben.call(getAnalysis, { query: { id: publicId } }), {
    organizations: [{ id: lab }],
  });

  // Ben is a member and not the owner, yet he may end the sharing with an organisation he belongs
  // to. He loses access by it and Anna keeps hers.
  await send(ben, 'ORGANIZATION_REMOVE', id, { organization: 'lab' });
  assert.deepEqual(
    [await statuses(anna), await statuses(ben)],
    [
      [200, 200, 200],
      [404, 404, 404],
    ],
  );
  assert.equal(
    await send(ben, 'ORGANIZATION_REMOVE', storeSample(people, lab, 'theirs').id, { organization: 'lab' }),
    409,
  );
});

test('a member cannot pass a sample on, and its owner can take it back from an organisation they have left', async () => {
  const { id } = annasSample('passed-on');
  people.organization('bens-own', ben);
  const ward = people.organization('ward', ben, anna);
  await send(anna, 'ORGANIZATION_ADD', id, { organization: 'ward' });
  // Ben belongs to the target organisation, so the refusal comes from his not owning the sample.
  // Adding it to `ward`, where it already is, passes because nothing new is shared.
  assert.equal(await send(ben, 'ORGANIZATION_ADD', id, { organization: 'bens-own' }), 403);
  assert.equal(await send(ben, 'ORGANIZATION_ADD', id, { organization: 'ward' }), 'done');
  people.organization('annas-own', anna);
  await send(anna, 'ORGANIZATION_ADD', id, { organization: 'annas-own' });
  assert.equal(await send(ben, 'ORGANIZATION_REMOVE', id, { organization: 'annas-own' }), 403);

  // Empties the staff of `ward` directly in the database, so that Anna has left it while the
  // sample is still shared there.
  people.stores.database.run`DELETE FROM organization_staff WHERE organizationId = ${ward}`;
  // The sample was never in `other`, and Anna is no member of it. For `ward` she is no member
  // either, but her own sample is there, and that is enough to take it back.
  assert.equal(await send(anna, 'ORGANIZATION_REMOVE', id, { organization: 'other' }), 403);
  assert.equal(await send(anna, 'ORGANIZATION_REMOVE', id, { organization: 'ward' }), 'done');
  assert.equal(await statusOf(ben, `/api-x/v1/analyses?id=${id}`), 404);
});

test('a removed sample says so and is no carrier, until its file is opened again', async () => {
  const path = join(backend.filesDir, 'carrier.vcf');
  // The genotype 0/1 makes P1 a heterozygous carrier of A to C at 1:5000, the variant that `state`
  // looks up.
  const genotyped = vcfText(['FORMAT GT 1 String Genotype'], ['P1'], ['1 5000 . A C . PASS . GT 0/1']);
  writeFileSync(path, genotyped.replace('ID=1>', 'ID=1,length=248956422>'));
  const { samplePublicId: id, statusUrl } = await openFile(backend, path);
  await settledStatus(backend, statusUrl);
  const summary = async () => (await backend.call(getAnalysis, { query: { id } })).summary;
  // Reads three separate answers after each step, since the sample's page, the list and the
  // carrier search could disagree about a removal.
  const state = async () => ({
    isRemoved: Boolean((await summary()).deletedDate),
    listed: (await backend.call(listAnalyses, { query: { q: id } })).size,
    carriers: (await backend.call(findSamplesByVariant, { body: { chr: '1', pos: 5000, ref: 'A', alt: 'C' } })).othHetHq
      ?.size,
  });

  // Opening a file gives the public id, while commands take the numeric one, which the summary
  // holds.
  await send(backend, 'SAMPLE_REMOVE', Number((await summary()).id));
  assert.deepEqual(await state(), { isRemoved: true, listed: 0, carriers: 0 });
  // The same path brings back the same sample: `state` still asks by the id from the first
  // opening.
  await openFile(backend, path);
  assert.deepEqual(await state(), { isRemoved: false, listed: 1, carriers: 1 });
});

test('"continue" starts a job only after one that did not succeed, and "recompute" always', async () => {
  // The sample points to a file that has not been written yet, which is what makes its first job
  // fail.
  const { id, publicId } = storeSample(people, anna.id, 'late', { path: join(backend.filesDir, 'late.vcf') });
  async function jobsAfter(name: Command['name']): Promise<string> {
    assert.equal(await send(anna, name, id), 'done');
    // Looks at once and then every 25 ms until no job is active. The loop has no limit of its own,
    // so a job that never settles would keep it waiting.
    for (; ; await setTimeout(25)) {
      const { content } = await anna.call(listJobs, { query: { samplePublicId: publicId } });
      if (!content.some(isJobActive)) return content.map(({ status }) => status).join(' ');
    }
  }
  const listed = async () => (await anna.call(listAnalyses, { query: { q: publicId } })).analysis[0]?.status;
  assert.deepEqual([await jobsAfter('SAMPLE_CONTINUE_COMPUTATIONS'), await listed()], ['FAILED', 'QC_FAILED']);
  writeVcf('late');
  // The newest job comes first: the success now stands before the earlier failure.
  assert.deepEqual([await jobsAfter('SAMPLE_CONTINUE_COMPUTATIONS'), await listed()], ['SUCCEEDED FAILED', 'READY']);
  // The command is still accepted after a success, but the list of jobs stays as it was.
  // Recomputing then adds a third one.
  assert.equal(await jobsAfter('SAMPLE_CONTINUE_COMPUTATIONS'), 'SUCCEEDED FAILED');
  assert.equal(await jobsAfter('SAMPLE_RECOMPUTE_FROM_BEGINNING'), 'SUCCEEDED SUCCEEDED FAILED');
});

test('an opened sample joins no organisation, and losing its tables leaves its file', async () => {
  const path = writeVcf('opened');
  const { samplePublicId: id, statusUrl } = await openFile(backend, path);
  await settledStatus(backend, statusUrl);
  const { summary } = await backend.call(getAnalysis, { query: { id } });
  people.connectDesktop(anna);
  // Anna is in `lab`, and the same command works for her stored samples; for a sample opened from
  // a file it is refused with 400.
  assert.equal(await send(backend, 'ORGANIZATION_ADD', Number(summary.id), { organization: 'lab' }), 400);

  const isImported = async () => (await backend.call(getImportedStatus, { query: { id } })).imported;
  assert.equal(await isImported(), true);
  await backend.call(removeSampleVariants, { body: { id, forceFullTableScan: false } });
  assert.equal(await isImported(), false);
  // Opening the path again can fill the tables only if the file was left in place. The job has to
  // settle before the status is asked, or the import might still be running.
  await settledStatus(backend, (await openFile(backend, path)).statusUrl);
  assert.equal(await isImported(), true);
});
