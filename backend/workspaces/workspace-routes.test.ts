/*
 * Drives the workspace endpoints of a started test backend and compares their answers with the
 * stored workspace and its history. Each test starts a backend of its own, so that none depends on
 * another, and disposes of it when its block ends. Within a test the steps build on each other:
 * later expectations count on the revisions, events and report entries that earlier writes left
 * behind. Accepted writes go through helpers that hand back the parsed answer, while expected
 * refusals use calls that expose status and message. A revision read before some change is what
 * signatures and removals are later sent with, which makes the order of reads and writes matter.
 */
import assert from 'node:assert/strict';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { test } from 'node:test';
import type { Method } from '#shared/api/endpoint';
import { executeSampleCommand } from '#shared/api/sample-commands';
import { getSampleDetails } from '#shared/api/samples';
import { linkSamples } from '#shared/api/submission';
import { createAnalysis } from '#shared/api/submission';
import * as api from '#shared/api/workspaces';
import { PAGE_HEADER } from '#shared/backend-access';
import type { Workspace, WorkspaceHistoryEvent } from '#shared/workspace';
import { LOCAL_USER } from '../account/local-user.ts';
import { startTestBackend } from '../backend.fixture.ts';
import { DATABASE_FILE } from '../database/database.ts';
import { writeRandomVcf } from '../files/vcf/random-vcf.fixture.ts';
import { openFile } from '../samples/open.fixture.ts';

const BASE = '/api-x/v1/workspace';
/** Every write claims to come from somebody else. */
const actor = { userPublicId: 'u1', displayName: 'Dr Okafor' };
/**
 * Whom the backend records instead, whatever `actor` a body carries. Comment authors, hypotheses
 * and events are compared with this one.
 */
const me = { userPublicId: LOCAL_USER.publicId, displayName: LOCAL_USER.displayName };

/**
 * `id` names the entry in the notebook and `key` the row of the file. They differ where a test
 * needs two entries for one row, or one id for two rows. As `key` is also the display name,
 * `variant('b', 'row')` appears in the history as "BRCA1 row".
 */
const variant = (id: string, key = id, sourceId = 'file') => ({
  id,
  variantRef: { type: 'NUCLEAR_SNV', sourceId, variantId: key },
  variantSnapshot: { gene: { symbol: 'BRCA1' }, variantDisplay: key, observations: [{ vaf: 0.5 }] },
});

/**
 * Opens a small random file, which gives the notebook that the helpers write to. Callers must take
 * it with `await using`, since its disposal is what closes the backend.
 */
async function openNotebook() {
  const backend = await startTestBackend();
  const path = writeRandomVcf(join(backend.filesDir, 'patient.vcf'), { records: 5 });
  const { workspaceId, samplePublicId } = await openFile(backend, path);
  const url = `${BASE}/${workspaceId}`;
  return {
    backend,
    path,
    url,
    workspaceId,
    samplePublicId,
    // `action` is spread last, so a body may bring an `actor` of its own in place of the usual
    // one.
    write: (method: Method, part: string, action = {}) =>
      backend.ask<Workspace>(method, `${url}/${part}`, { actor, ...action }),
    // Flattens each event to its type and description. The trim takes off the space that an empty
    // description leaves, as with WORKSPACE_CREATED.
    history: async () => {
      const events = await backend.get<WorkspaceHistoryEvent[]>(`${url}/history`);
      return events.map(({ workspaceEventType, description }) => `${workspaceEventType} ${description}`.trim());
    },
    [Symbol.asyncDispose]: backend.close,
  };
}

test('findings, report and their history outlive a restart and a cleared cache', async () => {
  await using notebook = await openNotebook();
  const { backend, url, write } = notebook;
  await write('POST', 'variants', { variant: variant('a'), initialTier: 'TIER_2', initialComment: 'Seen twice' });
  // The variant in the path counts, not the one in the body: the change lands on `a`. The empty
  // reason adds no parentheses to the line of history.
  await write('PUT', 'variants/a/tier', { variantId: 'another', newTier: 'TIER_1', reason: '' });
  await write('PUT', 'variants/a/hypothesis', { hypothesis: { summary: 'Causative', actor } });
  await write('POST', 'report/variants', { variantId: 'a' });
  // Asking again for what is already so. `addToReport` returns before it logs, hence the single
  // entry in the report and the single REPORT_VARIANT_ADDED below.
  await write('POST', 'report/variants', { variantId: 'a' });
  await write('PUT', 'report/variants/a/comment', { commentText: 'Confirm by Sanger' });
  const written = await write('PUT', 'report/text', { reportText: 'Positive' });

  // The cache goes first and the process second, so whatever is read afterwards can have come
  // neither from cached files nor from memory.
  await backend.ask('DELETE', '/api-x/v1/desktop/cache');
  await backend.restart();
  const stored = await backend.get<Workspace>(url);
  assert.deepEqual(stored, written);
  assert.deepEqual(stored.report, { variants: [{ variantId: 'a' }], reportText: 'Positive' });
  // Compared in part, because comments also carry a generated id and a time. The hypothesis was
  // sent with another actor, yet is held under the local user.
  assert.partialDeepStrictEqual(stored.variants, [
    {
      ...variant('a'),
      currentTier: 'TIER_1',
      comments: [{ text: 'Seen twice', author: { id: me.userPublicId, displayName: me.displayName } }],
      hypothesis: { summary: 'Causative', actor: me },
      reportComment: { text: 'Confirm by Sanger' },
    },
  ]);
  // The order is part of the expectation. One add with tier and comment logs three events: the
  // variant, its tier, then the comment. Every line about a variant begins with its title, which
  // `narrowed` puts there.
  assert.deepEqual(await notebook.history(), [
    'WORKSPACE_CREATED',
    'VARIANT_ADDED BRCA1 a',
    'TIER_CHANGE BRCA1 a: no tier → Tier 2',
    'COMMENT_ADDED BRCA1 a: Seen twice',
    'TIER_CHANGE BRCA1 a: Tier 2 → Tier 1',
    'HYPOTHESIS_SET BRCA1 a: Causative',
    'REPORT_VARIANT_ADDED BRCA1 a',
    'REPORT_COMMENT_UPDATED BRCA1 a: Confirm by Sanger',
    'REPORT_TEXT_UPDATED Positive',
  ]);
});

// Twenty adds go to ten rows: `v3` and `v13` both stand for `row3`, for example. Whichever arrives
// first creates the entry, and the other finds it held and adds its comment there.
test('writes sent at once all arrive, and a row added twice is held once', async () => {
  await using notebook = await openNotebook();
  const adds = Array.from({ length: 20 }, (_, n) => ({
    variant: variant(`v${n}`, `row${n % 10}`),
    initialComment: 'x',
  }));
  await Promise.all(adds.map((action) => notebook.write('POST', 'variants', action)));
  const { variants = [] } = await notebook.backend.get<Workspace>(notebook.url);
  // Ten entries with two comments each. If one write had overwritten another, a count would be 1;
  // if the row were not recognised, there would be twenty entries.
  assert.deepEqual(
    variants.map(({ comments }) => comments?.length),
    Array(10).fill(2),
  );

  // The same variant of a parent is another finding, and only a second add of the row itself brings its tier along.
  await notebook.write('POST', 'variants', { variant: variant('parents', 'row0', 'other'), initialTier: 'TIER_3' });
  // `row0` of `file` is already held without a tier, so TIER_2 goes to that entry and the id `x`
  // is dropped. Had the entry a tier already, that one would stay.
  const again = await notebook.write('POST', 'variants', { variant: variant('x', 'row0'), initialTier: 'TIER_2' });
  // Entries keep the order in which they were added, so the one from `file` precedes that from
  // `other`.
  const tiersOfRow0 = again.variants?.filter(({ variantRef }) => variantRef.variantId === 'row0');
  assert.deepEqual(
    tiersOfRow0?.map(({ variantRef, currentTier }) => [variantRef.sourceId, currentTier]),
    [
      ['file', 'TIER_2'],
      ['other', 'TIER_3'],
    ],
  );
});

test('a removed variant leaves the report, takes no more edits, and comes back with what was written', async () => {
  await using notebook = await openNotebook();
  const { backend, url, write } = notebook;
  await write('POST', 'variants', {
    variant: variant('a', 'row'),
    initialTier: 'TIER_1',
    initialComment: 'Seen twice',
  });
  await write('PUT', 'variants/a/hypothesis', { hypothesis: { summary: 'Causative', actor } });
  await write('POST', 'report/variants', { variantId: 'a' });
  await write('PUT', 'report/variants/a/comment', { commentText: 'Confirm by Sanger' });
  // A soft removal: the entry stays in the list, marked as removed, and from there a later add of
  // the same row fetches its notes.
  await write('DELETE', 'variants/a', { hardDelete: false });
  // `variantEdit` treats a removed entry like an unknown one, so nothing can be written to it
  // under its old id.
  assert.equal((await backend.send('POST', `${url}/variants/a/comments`, { commentText: 'Lost?' })).status, 404);

  // A new id for the same row. The add finds `a` as the former entry and takes over its tier,
  // comments, hypothesis and report comment.
  const { variants, report } = await write('POST', 'variants', { variant: variant('b', 'row') });
  const written = {
    currentTier: 'TIER_1',
    comments: [{ text: 'Seen twice' }],
    hypothesis: { summary: 'Causative' },
    reportComment: { text: 'Confirm by Sanger' },
  };
  assert.partialDeepStrictEqual(variants, [
    { id: 'a', isRemoved: true, status: 'REMOVED', ...written },
    { id: 'b', isRemoved: false, ...written },
  ]);
  // The place in the report is not restored along with the notes. It has to be asked for again.
  assert.deepEqual(report?.variants, []);

  await write('DELETE', 'variants/b');
  // A tier that comes with the add wins over the former one: the entry then starts at TIER_NA, and
  // `changeTier` sets TIER_3. Without it, the former TIER_1 would have been carried over.
  const again = await write('POST', 'variants', { variant: variant('c', 'row'), initialTier: 'TIER_3' });
  // Index 2, because `a` and `b` are both still in the list as removed entries.
  assert.partialDeepStrictEqual(again.variants?.[2], { id: 'c', ...written, currentTier: 'TIER_3' });
});

// The bulk route is tried twice, first with a list that fails at its very end and then with the
// same list without that last addition.
test('rows enter together or not at all, with one event for each', async () => {
  await using notebook = await openNotebook();
  const { backend, url, write } = notebook;
  // More than a request may hold by default.
  const genes = Array.from({ length: 20_000 }, (_, n) => ({ symbol: `GENE${n}` }));
  // Twenty variants with 20,000 genes each make 400,000 symbols in one body. Just the first has a
  // comment, which shows in the history where comment events fall.
  const additions = Array.from({ length: 20 }, (_, n) => ({
    variant: { ...variant(`v${n}`), variantSnapshot: { genes } },
    initialComment: n === 0 ? 'x' : undefined,
  }));
  // The id `v3` returns for a different row, which is a conflict. It is found at the last
  // addition, when the twenty before it have already been worked through.
  const twice = [...additions, { variant: variant('v3', 'other row') }];
  assert.equal((await backend.send('POST', `${url}/variants/all`, { additions: twice })).status, 409);
  // `addVariants` alters the workspace in place, so an empty list here means that the half-done
  // change was dropped as a whole.
  assert.deepEqual((await backend.get<Workspace>(url)).variants, []);

  assert.equal((await write('POST', 'variants/all', { additions })).variants?.length, 20);
  const events = (await notebook.history()).map((event) => event.split(' ')[0]);
  // Nothing of the refused attempt is in the history. The comment's event follows directly on that
  // of its own variant, not after all twenty additions.
  assert.deepEqual(events, ['WORKSPACE_CREATED', 'VARIANT_ADDED', 'COMMENT_ADDED', ...Array(19).fill('VARIANT_ADDED')]);
});

test('a variant is on the genome of its file, also when its page had not learnt that yet', async () => {
  await using notebook = await openNotebook();
  // The contig length tells the genome: 81,195,210 is that of chromosome 17 in hg19.
  const header = '##fileformat=VCFv4.2\n##contig=<ID=17,length=81195210>\n';
  const path = join(notebook.backend.filesDir, 'hg19.vcf');
  await writeFile(path, `${header}#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n17\t7577120\t.\tC\tT\t.\t.\t.\n`);
  const { sourceId } = await openFile(notebook.backend, path);
  // The snapshot that is sent names no genome. `onItsGenome` looks it up by `sourceId`, so the
  // variant must carry the id of the opened file and not the default one.
  const { variants } = await notebook.write('POST', 'variants', { variant: variant('a', 'a', sourceId) });
  assert.equal(variants?.[0]?.variantSnapshot?.genome, 'hg19');
});

test('a refused write changes nothing', async () => {
  await using notebook = await openNotebook();
  const { backend, url, write } = notebook;
  const before = await write('POST', 'variants', { variant: variant('a') });
  const history = await notebook.history();
  // The third case reuses the id `a` for another row and therefore conflicts. With the same row it
  // would have been an accepted second add.
  const refused: [Method, string, unknown, number][] = [
    ['PUT', 'variants/a/tier', { newTier: 'TIER_9' }, 400],
    ['POST', 'variants/a/comments', { commentText: ' ' }, 400],
    ['POST', 'variants', { variant: variant('a', 'other row') }, 409],
    ['POST', 'report/variants', { variantId: 'unknown' }, 404],
    ['PUT', 'report/text', {}, 400],
  ];
  for (const [method, part, action, status] of refused) {
    assert.equal((await backend.send(method, `${url}/${part}`, action)).status, status, part);
  }
  // Checked after all refusals together. Comparing the history as well shows that none of them
  // left an event behind.
  assert.deepEqual([await backend.get(url), await notebook.history()], [before, history]);
});

test('a final notebook can only be archived, and its file then opens in none', async () => {
  await using notebook = await openNotebook();
  const { backend, url, write } = notebook;
  await write('POST', 'variants', { variant: variant('a') });
  // Review does not close a notebook: the next line opens the file and still lands in the same
  // one.
  assert.ok((await write('POST', 'move-to-review')).reviewAt);
  assert.equal((await openFile(backend, notebook.path)).workspaceId, notebook.workspaceId);
  const { finalAt } = await write('POST', 'move-to-final');
  assert.ok(finalAt);

  // Covers content, status and deletion. Going back to DRAFT is refused too, so a final notebook
  // cannot be reopened by its status.
  const refused: [Method, string, unknown][] = [
    ['PUT', '/report/text', { reportText: 'Changed' }],
    ['PUT', '/variants/a/tier', { newTier: 'TIER_4' }],
    ['POST', '/variants', { variant: variant('b') }],
    ['DELETE', '/variants/a', {}],
    ['PUT', '/status', { status: 'DRAFT' }],
    ['DELETE', '', {}],
  ];
  // The parts bring their own slash here, since the empty one addresses the notebook itself.
  for (const [method, part, action] of refused) {
    assert.equal((await backend.send(method, url + part, action)).status, 409, `${method} ${part}`);
  }
  // Archiving keeps the time of the signature, as `finalAt` still equals the one given before.
  assert.partialDeepStrictEqual(await write('POST', 'archive'), { status: 'ARCHIVED', finalAt });

  // The page makes the next one, and says so.
  assert.equal((await openFile(backend, notebook.path)).workspaceId, undefined);
});

test("a copy is a draft of its own, and the sample's activity remembers it after its deletion", async () => {
  await using notebook = await openNotebook();
  const { backend, url, write, samplePublicId } = notebook;
  // Attached twice below, although it is to be held once: the copy is later compared with a list
  // of length 1.
  const attach = { fileRef: { location: 'qc.html' }, fileType: 'HTML', label: 'no-label' };
  await write('POST', 'files', attach);
  const { files } = await write('POST', 'files', attach);
  await write('POST', 'move-to-final');

  const copy = await write('POST', 'copy');
  // The copy takes the files along but neither the status nor the time of signature of its
  // original.
  assert.deepEqual([copy.status, copy.finalAt, copy.files, files?.length], ['DRAFT', undefined, files, 1]);
  // The deletion claims a nameless actor. The last event expected below bears the local user all
  // the same.
  await backend.ask('DELETE', `${BASE}/${copy.id}`, { actor: { userPublicId: '', displayName: '' } });
  assert.equal((await backend.send('GET', `${BASE}/${copy.id}`)).status, 404);
  assert.equal((await backend.get<Workspace>(url)).status, 'FINAL');

  // Asked for by sample and not by notebook, as the copy's own address answers 404 by now. Its
  // cloning and its deletion are still listed here.
  assert.partialDeepStrictEqual(await backend.get(`/api-events/events?sample=${samplePublicId}`), [
    { type: 'sample_created' },
    { type: 'workspace_coarse', workspaceEventType: 'WORKSPACE_CREATED' },
    { type: 'workspace_detail', description: 'qc.html', actor: me },
    { type: 'workspace_coarse', description: 'DRAFT → FINAL', actor: me },
    { workspaceEventType: 'WORKSPACE_CLONED', workspaceId: copy.id },
    { description: 'Deleted', actor: me },
  ]);
});

test('nobody replaces what they never saw, and does so on purpose the second time', async () => {
  await using notebook = await openNotebook();
  const { backend, url, write } = notebook;
  await write('POST', 'variants', { variant: variant('a') });
  const ada = { userPublicId: 'ada', displayName: 'Ada' };
  // Each row holds one part, two rival values and what a page had read before either was written.
  // An empty `seen` stands for a value that was not there yet, which is different from sending no
  // `seen` at all.
  const places: [part: string, mine: Record<string, unknown>, theirs: Record<string, unknown>, seen: object][] = [
    ['name', { name: 'Mine' }, { name: 'Theirs' }, { name: 'Workspace' }],
    ['metadata', { description: 'Mine' }, { description: 'Theirs' }, {}],
    ['phenotype', { phenotype: { description: 'Mine' } }, { phenotype: { description: 'Ours' } }, {}],
    ['assignment', { assignedTo: ada }, { assignedTo: me }, {}],
    ['variants/a/tier', { newTier: 'TIER_1' }, { newTier: 'TIER_4' }, { newTier: 'TIER_NA' }],
    ['variants/a/hypothesis', { hypothesis: { summary: 'Mine' } }, { hypothesis: { summary: 'Theirs' } }, {}],
    ['report/variants/a/comment', { commentText: 'Mine' }, { commentText: 'Theirs' }, { commentText: '' }],
    ['report/text', { reportText: 'Mine' }, { reportText: 'Theirs' }, { reportText: '' }],
  ];
  for (const [part, mine, theirs, seen] of places) {
    // Sent without `seen`, so it is compared with nothing and replaces whatever is there.
    const stored = await write('PUT', part, theirs);
    // `seen` still describes the state before their write, which makes this a clash. The answer
    // brings the current value in `now`.
    const refused = await backend.send('PUT', `${url}/${part}`, { ...mine, seen });
    const { message, now } = await refused.json();
    assert.equal(refused.status, 409, part);
    assert.match(message, /^This has changed meanwhile: .+ \(now ".+"\)\. Save again to replace it\.$/);
    assert.partialDeepStrictEqual(now, theirs);
    assert.deepEqual(await backend.get(url), stored);
    // The second attempt puts `now` over the old `seen` and so admits to knowing their value. It
    // must pass, and differ from what was stored.
    assert.notDeepEqual(await write('PUT', part, { ...mine, seen: { ...seen, ...now } }), stored);
  }

  // Removal is checked like replacement. By now the hypothesis reads "Mine" while this request
  // claims to have seen "Theirs", hence the 409.
  const removal = { seen: { hypothesis: { summary: 'Theirs' } } };
  assert.equal((await backend.send('DELETE', `${url}/variants/a/hypothesis`, removal)).status, 409);
  // Row `a` ended the loop on TIER_1, so the TIER_2 of this add is passed over while its comment
  // is kept. The untouched row `c` does take its TIER_2.
  const again = { variant: variant('b', 'a'), initialTier: 'TIER_2', initialComment: 'Mine' };
  const other = { variant: variant('c'), initialTier: 'TIER_2' };
  assert.partialDeepStrictEqual((await write('POST', 'variants/all', { additions: [again, other] })).variants, [
    { currentTier: 'TIER_1', comments: [{ text: 'Mine' }], hypothesis: { summary: 'Mine' } },
    { currentTier: 'TIER_2' },
  ]);
});

test('a signature is refused when notebook or sample have changed since they were read', async () => {
  await using notebook = await openNotebook();
  const { backend, url, write, samplePublicId } = notebook;
  const details = `/api-x/v1/analyses/${samplePublicId}/details`;
  // Gives the message of a refusal, or an empty string if the signature was accepted, so both
  // outcomes can be compared as text.
  const sign = async (part: string, body: object) => {
    const response = await backend.send(part === 'status' ? 'PUT' : 'POST', `${url}/${part}`, body);
    return response.ok ? '' : (await response.json()).message;
  };
  // The second is the first one's old code.
  const phenotypeHO = ['HP:0001250', 'HP:0002279'];
  await backend.ask('PATCH', details, { sex: 'female', diagnosis: 'PV', phenotypeHO });
  await write('POST', 'variants', { variant: variant('a') });
  // The revision is taken after TIER_1 was set. That change thus counts as read, and the refusals
  // below name just the two writes that follow it.
  const { revision } = await write('PUT', 'variants/a/tier', { newTier: 'TIER_1' });
  // What a page would have shown of the sample: the two codes have become one term, and the
  // missing collection date reads "Unknown".
  const subject = {
    patientSex: 'female',
    primaryDiagnosis: 'PV',
    hpoTerms: ['Seizure (HP:0001250)'],
    collectionDate: 'Unknown',
  };

  await write('PUT', 'variants/a/tier', { newTier: 'TIER_4' });
  await write('PUT', 'report/text', { reportText: 'Nothing found' });
  const changes = [
    'You have changed this report in another window. Read it again before you sign it.',
    `${me.displayName}: BRCA1 a: Tier 1 → Tier 4.`,
    `${me.displayName}: Summary: Nothing found.`,
  ].join('\n');
  // Four ways to the same end, each held to the same check. They can run in turn with one
  // revision, because a refused signature changes nothing.
  for (const [part, status] of [['move-to-final'], ['archive'], ['status', 'FINAL'], ['status', 'ARCHIVED']] as const) {
    assert.equal(await sign(part, { revision, subject, status }), changes);
  }

  // Deletion goes through the same check with another purpose, which alters one word of the
  // message.
  const deletion = await backend.send('DELETE', url, { revision });
  assert.equal((await deletion.json()).message, changes.replace('sign it', 'delete it'));

  const read = await backend.get<Workspace>(url);
  // An attached file leaves the revision as it was. Otherwise whoever had just looked at one could
  // no longer sign with what they had read.
  const attached = await write('POST', 'files', { fileRef: { location: 'qc.html' } });
  assert.equal(attached.revision, read.revision, 'looking at a file is no change');
  // Changes the sample and not the notebook. The revision still fits, so the refusal consists of
  // the line on the diagnosis alone.
  await backend.ask('PATCH', details, { sex: 'female', diagnosis: 'ET', phenotypeHO });
  assert.equal(
    await sign('move-to-final', { revision: read.revision, subject }),
    'The sample has changed since you read this report: Diagnosis (now "ET"). Read it again before you sign it.',
  );
  assert.equal((await backend.get<Workspace>(url)).status, 'DRAFT');

  const signed = { ...subject, primaryDiagnosis: 'ET' };
  // Same revision, but with the diagnosis as it is now: this passes.
  assert.equal(await sign('move-to-final', { revision: read.revision, subject: signed }), '');
  await backend.ask('PATCH', details, { sex: 'male' });
  // The sex was changed after the signature. The archived report still holds what was signed,
  // "female" included.
  assert.deepEqual((await write('POST', 'archive')).subject, signed);
});

test('what an administrator does as somebody else bears both names, and is no signature', async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const [ben, operator] = [people.user('ben'), people.administrator('operator')];
  const body = { analysisName: 'Sample_1', experimentType: 'VCF' } as const;
  const { publicId: samplePublicId } = await ben.call(createAnalysis, { body });
  // Read before the administrator writes, so that Ben's later signature has something unread to
  // stumble over.
  const { id: workspaceId, revision } = await ben.call(api.createWorkspace, { body: { samplePublicId } });
  const params = { workspaceId };
  // From here on the operator's calls count as made for Ben, and are recorded as "operator as
  // ben".
  people.impersonate(operator, ben);
  await operator.call(api.updateReportText, { params, body: { reportText: 'Nothing found' } });

  const refusal = /403.*You are acting as .*ben.*\. Nobody can sign or archive a report for somebody else/;
  await assert.rejects(operator.call(api.moveToFinal, { params, body: {} }), refusal);
  await assert.rejects(operator.call(api.archive, { params, body: {} }), refusal);
  await assert.rejects(operator.call(api.updateStatus, { params, body: { status: 'FINAL' } }), refusal);
  // Ben is told that others made the change, though it was made in his name: `checkRead` compares
  // the author of the event, which is not the same for an impersonated caller.
  const unread = ben.call(api.moveToFinal, { params, body: { revision } });
  await assert.rejects(unread, /Others have changed this report.*operator as ben: Summary: Nothing found/s);
  // Without a revision there is nothing to compare with, and the signature goes through.
  assert.equal((await ben.call(api.moveToFinal, { params, body: {} })).status, 'FINAL');
  const history = await ben.call(api.getWorkspaceHistory, { params });
  // Creation, report text and signature. The refused attempts of both left no event.
  assert.deepEqual(
    history.map(({ actor }) => actor?.displayName),
    ['ben', 'operator as ben', 'ben'],
  );
});

test('who signs is told of what came from elsewhere, and of nothing that their own page has changed', async () => {
  await using notebook = await openNotebook();
  const { backend, url, workspaceId } = notebook;
  const params = { workspaceId };
  // The header tells the backend which page a request comes from, so two windows of one user can
  // be told apart.
  const from = (page: string) => ({ params, headers: { [PAGE_HEADER]: page } });
  const summary = (page: string, reportText: string) =>
    backend.call(api.updateReportText, { ...from(page), body: { reportText } });
  const { revision = 0 } = await backend.get<Workspace>(url);
  const elsewhere = await summary('other window', 'Theirs');
  const own = await summary('this window', 'Mine');
  // `othersRevision` is the latest revision that this page did not make itself. If the other
  // window's write gave revision 2, this page's own gave 3, and the answer holds 3 and 2.
  assert.deepEqual([own.revision, own.othersRevision], [(elsewhere.revision ?? 0) + 1, elsewhere.revision]);

  const sign = (read: number) => backend.attempt(api.moveToFinal, { ...from('this window'), body: { revision: read } });
  const refusal = await sign(revision);
  assert.equal(refusal.status, 409);
  // The lookahead makes sure that the page's own summary is not held against it. The pattern runs
  // over the raw JSON, where line breaks are escaped, so `.` crosses them without the `s` flag.
  assert.match(
    await refusal.text(),
    /You have changed this report in another window\..*Summary: Theirs\.(?!.*Summary: Mine)/,
  );
  // Signed with the revision of the other window's write, one behind the current one. This is
  // enough, as the newer change is the page's own.
  assert.equal((await sign(elsewhere.revision ?? 0)).status, 200);
});

test('a variant is not taken out over what was done to it unseen, whatever was done to others', async () => {
  await using notebook = await openNotebook();
  const { backend, workspaceId } = notebook;
  const from = (page: string, variantId: string) => ({
    params: { workspaceId, variantId },
    headers: { [PAGE_HEADER]: page },
  });
  const judge = (page: string, variantId: string) =>
    backend.call(api.changeVariantTier, { ...from(page, variantId), body: { newTier: 'TIER_1' } });
  // The name of the second begins with that of the first.
  for (const id of ['a', 'ab']) {
    await notebook.write('POST', 'variants', { variant: variant(id) });
    await notebook.write('POST', 'report/variants', { variantId: id });
  }
  // Both variants are read here, before either is judged. This one revision serves as the outdated
  // default for all removals below.
  const { revision } = await backend.get<Workspace>(notebook.url);
  await judge('this window', 'a');
  const { revision: now } = await judge('other window', 'ab');

  // Out of the report first, then out of the notebook. The other way round the second removal
  // would find no variant, since a removed one takes no edits.
  for (const removal of [api.removeVariantFromReport, api.removeVariant]) {
    const remove = (variantId: string, read = revision) =>
      backend.attempt(removal, { ...from('this window', variantId), body: { revision: read } });
    // Passes with the old revision: the tier of `a` came from this very window, and what the other
    // window did concerned `ab`.
    assert.equal((await remove('a')).status, 200);
    const refusal = await remove('ab');
    assert.equal(refusal.status, 409);
    assert.equal(
      (await refusal.json()).message,
      'You have changed this variant in another window. Read it again before you remove it.\n' +
        `${me.displayName}: BRCA1 ab: no tier → Tier 1.`,
    );
    // `now` includes the other window's change. It still serves in the second round, as the only
    // writes since then are this page's own removals.
    assert.equal((await remove('ab', now)).status, 200);
  }
});

test('the removal of a sample, also of one in a pair, is told to whoever signs its report', async () => {
  await using notebook = await openNotebook();
  const { backend, url, samplePublicId } = notebook;
  const normal = await openFile(backend, writeRandomVcf(join(backend.filesDir, 'normal.vcf'), { records: 5 }));
  // Finds a sample by its public id as well as by its number written as text, which is how the
  // pair is looked up below.
  const summaryOf = async (id: string) => (await backend.call(getSampleDetails, { query: { id } })).summary;
  const { id: sampleId = 0 } = await summaryOf(samplePublicId);
  const { id: wildId = 0 } = await summaryOf(normal.samplePublicId);
  const pair = await backend.call(linkSamples, { body: { experimentType: 'PAIR', wildId, modifiedId: sampleId } });
  const ofPair = await backend.post<Workspace>(BASE, { samplePublicId: (await summaryOf(`${pair.id}`)).publicId });
  // Both notebooks are read before the removal, so their revisions do not cover it yet.
  const open = [await backend.get<Workspace>(url), ofPair];
  await backend.call(executeSampleCommand, { body: { name: 'SAMPLE_REMOVE', sampleId, comment: 'Sample swap' } });

  const refusals = open.map(async ({ id, revision }) => {
    const answer = await backend.attempt(api.moveToFinal, { params: { workspaceId: id }, body: { revision } });
    // Cuts out the change itself: what stands before the first colon is the general refusal and
    // the name of who did it.
    return (await answer.json()).message.split(': ')[1];
  });
  // The sample's own notebook gives the comment on the removal, while that of the pair says which
  // of its two samples is gone.
  assert.deepEqual(await Promise.all(refusals), [
    'The sample was removed. Sample swap.',
    'tumour patient was removed.',
  ]);
});

test("a report follows its sample's new name until it is signed, and its history says so", async () => {
  await using notebook = await openNotebook();
  const { backend, url, write, samplePublicId: publicId } = notebook;
  // A copy that is signed before the renaming, to set a closed report against the open one.
  const signed = `${BASE}/${(await write('POST', 'copy')).id}`;
  await backend.post(`${signed}/move-to-final`, {});
  await write('POST', 'move-to-review');
  const { revision = 0 } = await backend.get<Workspace>(url);
  const summary = { publicId, name: 'Ada', project: 'P' };
  await backend.post('/api2/sample2/edit', { summary, experimentType: 'VCF' });
  const renamed = await backend.get<Workspace>(url);
  assert.equal(renamed.sampleName, 'Ada');
  assert.equal((await backend.get<Workspace>(signed)).sampleName, 'patient');
  // The new name counts as a change of the report and raises its revision, even in review.
  assert.ok(renamed.revision && renamed.revision > revision);
  assert.equal((await notebook.history()).at(-1), 'METADATA_UPDATED Sample renamed from "patient" to "Ada"');
  // A copy of the signed report is a new draft and takes the sample's present name, not the
  // "patient" that its original keeps.
  assert.equal((await backend.post<Workspace>(`${signed}/copy`, {})).sampleName, 'Ada');
  await write('POST', 'move-to-final');
  await backend.post('/api2/sample2/edit', { summary: { ...summary, name: 'Eve' }, experimentType: 'VCF' });
  assert.equal((await backend.get<Workspace>(url)).sampleName, 'Ada');
});

test('a report that was signed without what its sample says keeps what it says at the next start', async () => {
  await using notebook = await openNotebook();
  const { backend, url, write, samplePublicId } = notebook;
  const details = `/api-x/v1/analyses/${samplePublicId}/details`;
  await backend.ask('PATCH', details, { sex: 'female', diagnosis: 'Dravet syndrome', phenotypeHO: ['HP:0001250'] });
  const signed = await write('POST', 'move-to-final');
  assert.ok(signed.subject);
  // An unsigned notebook of the same sample, which must come through the restart without being
  // given a subject.
  const draft = await backend.post<Workspace>(BASE, { samplePublicId });

  using records = new DatabaseSync(join(backend.settings.dataDir, DATABASE_FILE));
  // Takes the subject out of all stored notebooks, which leaves the signed one in the state that
  // the test is named for.
  records.exec("UPDATE workspaces SET document = json_remove(document, '$.subject')");
  // The restart has to come before the sample is changed: the subject is filled in from what the
  // sample says at this start. With the order reversed the report would show "Healthy".
  await backend.restart();
  await backend.ask('PATCH', details, { sex: 'male', diagnosis: 'Healthy', phenotypeHO: [] });
  assert.deepEqual(await backend.get(url), signed);
  assert.deepEqual(await backend.get(`${BASE}/${draft.id}`), draft);
});
