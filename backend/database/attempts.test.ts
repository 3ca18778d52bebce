/*
 * Checks through a running backend that a request repeated under the same attempt id makes nothing
 * new and that a new id does. Ada first makes the workspace that the variants go into, then sends
 * five kinds of additions under repeated and new ids. The lists read at the end show how often
 * each was really made.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { listSavedClassifications, saveClassification } from '#shared/api/acmg';
import { addSampleEvent } from '#shared/api/sample-edits';
import { listSampleEvents } from '#shared/api/samples';
import { ATTEMPT_HEADER } from '#shared/api/submission';
import * as api from '#shared/api/workspaces';
import { startTestBackend } from '../backend.fixture.ts';
import { storeSample } from '../samples/stored-sample.fixture.ts';

test('what is asked for again, its answer lost, is made once, and equal words that are meant twice are kept twice', async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const [ada, ben] = [people.user('ada'), people.user('ben')];
  const { publicId } = storeSample(people, people.organization('lab', ada, ben), 'patient');
  const attempt = (id: string) => ({ headers: { [ATTEMPT_HEADER]: id } });

  const create = (id: string) => ada.call(api.createWorkspace, { ...attempt(id), body: { samplePublicId: publicId } });
  const { id: workspaceId } = await create('1');
  // The repeat is answered with the first workspace. Only the id 2 makes another, hence two in the
  // list.
  assert.equal((await create('1')).id, workspaceId);
  await create('2');
  const { workspaces = [] } = await ada.call(api.listWorkspacesBySample, { params: { sampleId: publicId } });
  assert.equal(workspaces.length, 2);

  const params = { workspaceId, variantId: 'a' };
  const addition = (id: string) => {
    const variantRef = { type: 'NUCLEAR_SNV', sourceId: 'file', variantId: id } as const;
    return { variant: { id, variantRef }, initialComment: 'Seen' };
  };
  const event = { type: 'comment', comment: 'Seen', sampleSummaryCarrier: { publicId } } as const;
  const judged = { chr: '1', pos: 1, ref: 'A', alt: 'C', classificationResult: { verdict: 'Benign' } } as const;
  // The second 1 stands for a request whose answer was lost, the 2 for the same words meant anew,
  // so each addition is made twice. The five kinds share their ids, and the workspaces used them
  // before, so an id must hold only for its own kind of request.
  for (const id of ['1', '1', '2']) {
    await ada.call(api.addVariant, { ...attempt(id), params, body: addition('a') });
    await ada.call(api.addVariants, { ...attempt(id), params, body: { additions: [addition('b'), addition('c')] } });
    await ada.call(api.addVariantComment, { ...attempt(id), params, body: { commentText: 'Ask the lab' } });
    await ada.call(addSampleEvent, { ...attempt(id), body: event });
    await ada.call(saveClassification, { ...attempt(id), body: judged });
  }
  // Ada has used this id for the same comment, but attempts are kept for each caller, so Ben's is
  // written as well.
  await ben.call(api.addVariantComment, { ...attempt('1'), params, body: { commentText: 'Ask the lab' } });

  const notebook = await ada.call(api.getWorkspace, { params });
  const texts = notebook.variants?.map(({ comments }) => comments?.map(({ text }) => text).join());
  // Adding a variant that is already there gives no second one but appends its first comment
  // again. The variant a thus has two comments from each of Ada's two attempts and one from Ben,
  // while b and c have one from each attempt.
  assert.deepEqual(texts, ['Seen,Ask the lab,Seen,Ask the lab,Ask the lab', 'Seen,Seen', 'Seen,Seen']);
  const events = await ada.call(listSampleEvents, { query: { sample: publicId } });
  assert.equal(events.filter(({ type }) => type === 'comment').length, 2);
  assert.equal((await ada.call(listSavedClassifications, { query: {} })).length, 2);
});
