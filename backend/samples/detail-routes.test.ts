/*
 * Exercises the edit, event and listing routes of samples through a running test backend,
 * comparing what a user reads before and after a change. All tests share that backend and its
 * people, so each creates samples of its own, and the list test narrows its queries by name. Order
 * matters in two places: the ontology that one test puts in place stays for those after it, and
 * the restart comes last because the people must be fetched anew after it.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { deleteManagedFile, listManagedFiles, uploadManagedFile } from '#shared/api/managed-files';
import type { QueryOf } from '#shared/api/outgoing';
import { executeSampleCommand } from '#shared/api/sample-commands';
import * as api from '#shared/api/sample-edits';
import { getSampleDetails, listAnalyses, listSampleEvents } from '#shared/api/samples';
import type { ManagedFile } from '#shared/managed-file';
import { startTestBackend } from '../backend.fixture.ts';
import { putOntology } from '../genes/terms/hpo-files.fixture.ts';
import { storeSample } from './stored-sample.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();
const [anna, bert, stranger] = [people.user('anna'), people.user('bert'), people.user('stranger')];
/**
 * Both members can open what the lab owns. The stranger stays outside, for the refusals.
 */
const lab = people.organization('lab', anna, bert);

/**
 * Stores a sample directly, without an upload. With the default owner only anna can open it; tests
 * that need bert pass the lab. Changes go by the public id in params and details are read by the
 * number, so both ways of naming a sample are used. As the result holds params, it can be spread
 * into a call.
 */
function newSample(name: string, ownerId = anna.id) {
  const { id, publicId } = storeSample(people, ownerId, name);
  return {
    params: { id: publicId },
    number: id,
    details: () => anna.call(getSampleDetails, { query: { id: String(id) } }),
    events: () => anna.call(listSampleEvents, { query: { sample: publicId, coarseOnly: true } }),
  };
}

test('the form is stored whole, and what a later one leaves out is cleared', async () => {
  const { params, details, events } = newSample('form', lab);
  const file = new File(['chr1\t1\t2\n'], 'exome.bed');
  const target = await anna.call(uploadManagedFile, { query: {}, body: { file, fileType: 'BED_TARGET' } });
  // Set before the baseline is read, because the assignment is no part of the form and has to
  // survive the empty form at the end.
  await anna.call(api.patchSampleAssignment, { params, body: { assignment: bert.id } });
  const empty = await details();
  const facts = { sex: 'female', affected: false, diagnosis: 'Dravet', targetManagedFileId: target.id } as const;

  // Labels are trimmed, then blanks and duplicates dropped, which leaves one "A" of three. The
  // birth date keeps the day as written: in UTC this moment is already 04:00 on March 6, but March
  // 5 must be stored.
  const body = { ...facts, sequencingId: 'R7', dateOfBirth: '2010-03-05T23:00:00-05:00', labels: [' A', 'A ', ' '] };
  await anna.call(api.patchSampleDetails, { params, body });
  assert.deepEqual(await details(), {
    ...empty,
    ...facts,
    summary: { ...empty.summary, sequencingId: 'R7', labels: ['A'] },
    dateOfBirth: '2010-03-05',
    targetManagedFileName: 'exome.bed',
  });

  // A colleague keeps a target file that is not theirs.
  await bert.call(api.patchSampleDetails, { params, body: { ...body, affected: undefined, useInReferenceSet: false } });
  // An empty form brings back the baseline exactly, so each field that was filled above is cleared
  // by being left out.
  await anna.call(api.patchSampleDetails, { params, body: {} });
  assert.deepEqual(await details(), empty);
  assert.partialDeepStrictEqual(empty, { assignment: { name: 'bert' }, organizations: [{ id: lab, name: 'lab' }] });
  // Each change is logged under the user who sent it. Bert's form left out the affected state,
  // which is reported as a removal.
  assert.partialDeepStrictEqual(await events(), [
    { type: 'sample_created' },
    { type: 'sample_edit', comment: 'Responsible: bert.', user: { displayName: 'anna' } },
    { type: 'sample_edit', comment: 'Affected removed.', user: { displayName: 'bert' } },
  ]);
});

test('only a BED becomes a target, and a deleted one keeps its name with its samples', async () => {
  const upload = (name: string, text: string) =>
    anna.attempt(uploadManagedFile, { query: {}, body: { file: new File([text], name), fileType: 'BED_TARGET' } });
  // The file is declared as a BED target, yet the upload is refused with a message about what it
  // looks like.
  const refused = await upload('letter.pdf', '%PDF-');
  assert.equal(refused.status, 400);
  assert.match(await refused.text(), /does not look like a BED file/);

  const { id }: ManagedFile = await (await upload('panel.bed', 'chr1\t1\t2\n')).json();
  // Gives undefined both for a file that is not listed and for one without a count.
  const countedUses = async () =>
    (await anna.call(listManagedFiles, { query: {} })).find((file) => file.id === id)?.sampleCount;
  // A file that no sample uses has no count, rather than a count of 0.
  assert.equal(await countedUses(), undefined);
  const samples = [newSample('tested'), newSample('tested too')];
  for (const { params } of samples)
    await anna.call(api.patchSampleDetails, { params, body: { targetManagedFileId: id } });
  assert.equal(await countedUses(), 2);
  // Deleted while two samples still refer to it; the deletion goes through all the same.
  await anna.call(deleteManagedFile, { params: { id } });
  for (const { params, details } of samples) {
    // The form sends the id again, whatever else it changes.
    await anna.call(api.patchSampleDetails, { params, body: { targetManagedFileId: id, diagnosis: 'Dravet' } });
    // The id of the deleted file was accepted again along with the new diagnosis, and its name now
    // tells that it is gone.
    assert.equal((await details()).targetManagedFileName, 'panel.bed (deleted)');
  }
});

test('terms keep their ids and their order, and are named where there is data', async () => {
  const { params, details } = newSample('terms');
  // A phenotype term, a gene, a panel and a term that nothing describes. The last two have no name
  // to be found, so their ids stand in for names, and none of the four is dropped or moved.
  const phenotypeHO = ['HP:0002279', 'HGNC:11998', 'PANEL:285', 'HP:9999999'];
  await anna.call(api.patchSamplePhenotype, { params, body: { phenotypeHO } });
  const names = async () => (await details()).phenotypeHO?.map(({ name }) => name);
  assert.deepEqual(await names(), ['Seizure', 'TP53', 'PANEL:285', 'HP:9999999']);

  // The ontology arrives while the backend runs. The stored id stays the same, and the next read
  // describes it with a definition, without a restart or another edit.
  putOntology(backend.settings);
  const [first] = (await details()).phenotypeHO ?? [];
  assert.deepEqual(first, { id: 'HP:0002279', name: 'Seizure', definition: 'A passing disturbance.' });
});

test('a change of labels or of one person leaves the others', async () => {
  const { params, details } = newSample('people', lab);
  // Reads all three values together, so that each step also shows what it left alone. A person who
  // is not set reads as undefined.
  const held = async () => {
    const { summary, assignment, reviewAssignment } = await details();
    return [summary.labels, assignment?.name, reviewAssignment?.name];
  };
  await anna.call(api.patchSample, { params, body: { assignment: anna.id } });
  await anna.call(api.patchSampleReviewAssignment, { params, body: { reviewAssignment: bert.id } });
  // The labels come back as Z, A: their order is kept, not sorted.
  await anna.call(api.patchSample, { params, body: { labels: ['Z', 'A'] } });
  assert.deepEqual(await held(), [['Z', 'A'], 'anna', 'bert']);
  // On this route null clears a person, whereas a field that is left out stays as it was, as the
  // labels and the reviewer show.
  await anna.call(api.patchSample, { params, body: { assignment: null } });
  assert.deepEqual(await held(), [['Z', 'A'], undefined, 'bert']);
  // On the route for a single person there is nothing else to change, so an empty body clears that
  // person.
  await anna.call(api.patchSampleReviewAssignment, { params, body: {} });
  assert.deepEqual(await held(), [['Z', 'A'], undefined, undefined]);
});

// The sample belongs to anna alone at first, so bert has no access until it is shared with the
// lab.
test('a case is given only to who can open it, and says so when they no longer can', async () => {
  const { params, number, details } = newSample('given');
  // Tries each of the three routes that can give a case to someone, since all must apply the same
  // rule.
  const give = () =>
    Promise.all([
      anna.attempt(api.patchSample, { params, body: { assignment: bert.id } }),
      anna.attempt(api.patchSampleAssignment, { params, body: { assignment: bert.id } }),
      anna.attempt(api.patchSampleReviewAssignment, { params, body: { reviewAssignment: bert.id } }),
    ]);
  const run = (name: 'ORGANIZATION_ADD' | 'ORGANIZATION_REMOVE') =>
    anna.call(executeSampleCommand, { body: { name, sampleId: number, organization: 'lab' } });

  for (const refusal of await give()) {
    assert.equal(refusal.status, 400);
    // The refusal also names the organization through which bert could get access.
    assert.match(await refusal.text(), /"bert cannot open this sample\. Share it with lab first\."/);
  }
  await run('ORGANIZATION_ADD');
  for (const { ok } of await give()) assert.ok(ok);
  // Taking the lab away does not erase the assignments; they only show that bert has no access.
  // Sharing again restores the plain name without a new assignment.
  for (const [command, name] of [
    ['ORGANIZATION_REMOVE', 'bert (no access)'],
    ['ORGANIZATION_ADD', 'bert'],
  ] as const) {
    await run(command);
    const held = { assignment: { id: bert.id, name }, reviewAssignment: { id: bert.id, name } };
    assert.partialDeepStrictEqual(await details(), held);
    assert.partialDeepStrictEqual(await anna.call(listAnalyses, { query: { sampleName: 'given' } }), {
      analysis: [held],
    });
  }
});

test('a refused change stores nothing', async () => {
  const { params, details, events } = newSample('refused');
  // The events are compared as well, so a refused change may not leave a trace in the log either.
  const before = [await details(), await events()];
  // The first request pairs valid labels with a person who cannot be given the case, so storing
  // the labels alone would show. The others name an unknown reviewer, a day that February does not
  // have, an unknown target file, and no sample at all.
  const answers = await Promise.all([
    anna.attempt(api.patchSample, { params, body: { labels: ['A'], assignment: stranger.id } }),
    anna.attempt(api.patchSampleReviewAssignment, { params, body: { reviewAssignment: 9999 } }),
    anna.attempt(api.patchSampleDetails, { params, body: { dateOfBirth: '2010-02-30' } }),
    anna.attempt(api.patchSampleDetails, { params, body: { targetManagedFileId: 'unknown' } }),
    anna.attempt(api.addSampleEvent, { body: { type: 'comment', comment: 'Whose?' } }),
  ]);
  // As a set, the statuses shrink to a single 400 only if each of the five requests was refused
  // with it.
  assert.deepEqual(new Set(answers.map(({ status }) => status)), new Set([400]));
  assert.deepEqual([await details(), await events()], before);
});

test('the list shows what was entered, and filters by it', async (t) => {
  const [one, two] = [newSample('listed one', lab), newSample('listed two', lab)];
  await anna.call(api.patchSampleDetails, { ...one, body: { sequencingId: 'Run-Ü7', labels: ['TUMOR', 'CITO'] } });
  await anna.call(api.patchSample, { ...two, body: { labels: ['CITO'], assignment: bert.id } });
  // The name keeps out the samples of the other tests, which share this backend; a query may add
  // further filters.
  const list = (query: QueryOf<typeof listAnalyses>) =>
    anna.call(listAnalyses, { query: { sampleName: 'listed', ...query } });

  // The sample that was created later comes first.
  assert.partialDeepStrictEqual((await list({})).analysis, [
    { id: two.number, status: 'READY', experimentType: 'VCF', assignment: { id: bert.id, name: 'bert' } },
    { id: one.number, labels: ['TUMOR', 'CITO'], sequencingId: 'Run-Ü7' },
  ]);
  // Each query stands with the samples it must find, in order. Labels must all be present:
  // "CITO,TUMOR" leaves out the second sample, which has only CITO. One excluded label is enough
  // to drop a sample, so TUMOR removes the first. "ü7" finds "Run-Ü7" regardless of case and from
  // the middle, and q searches that id too. A project name is not matched against sample names.
  const searches: [QueryOf<typeof listAnalyses>, { number: number }[]][] = [
    [{ labels: 'CITO', experimentType: 'VCF', computationalStatus: 'READY' }, [two, one]],
    [{ labels: 'CITO,TUMOR' }, [one]],
    [{ labelsExcluded: 'HEALTHY,TUMOR' }, [two]],
    [{ assignment: bert.id }, [two]],
    [{ sequencingId: 'ü7' }, [one]],
    [{ q: 'run-' }, [one]],
    [{ computationalStatus: 'IN_COMPUTE' }, []],
    [{ projectName: 'listed' }, []],
  ];
  for (const [query, samples] of searches) {
    await t.test(JSON.stringify(query), async () => {
      const found = (await list(query)).analysis.map(({ id }) => id);
      assert.deepEqual(
        found,
        samples.map(({ number }) => number),
      );
    });
  }
});

test('a comment is kept letter by letter under its real author, also over a restart', async () => {
  const { params, number } = newSample('discussed');
  // Markup and the line break at the end must come back unchanged, neither escaped nor trimmed.
  const comment = 'NM_000059.4:c.68_69del <b>\n';
  // The body claims bert as the author, but the stored event names anna, who sent it.
  const body = {
    type: 'comment',
    comment,
    sampleSummaryCarrier: { id: number },
    user: { displayName: 'bert' },
  } as const;
  const stored = await anna.call(api.addSampleEvent, { body });
  assert.partialDeepStrictEqual(stored, { comment, user: { displayName: 'anna' } });
  // One character more than the 20,000 that are allowed.
  const endless = { ...body, comment: 'x'.repeat(20_001) };
  await assert.rejects(anna.call(api.addSampleEvent, { body: endless }), /400.*at most 20,000 characters/s);

  await backend.restart();
  const again = await backend.people();
  // Anna is connected as the desktop user, so the call below, made on the backend itself and not
  // on a person, can read her sample.
  again.connectDesktop(anna);
  // The newest event is the last one, and it equals the answer given before the restart, author
  // included.
  assert.deepEqual((await backend.call(listSampleEvents, { query: { sample: params.id } })).at(-1), stored);
});
