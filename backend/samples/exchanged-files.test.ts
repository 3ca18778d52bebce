/*
 * Follows a notebook's variants while the file they came from is deleted, exchanged or annotated
 * anew, through the same routes that a page would call. sampleWith builds the common start, a
 * sample with one file and a notebook with one variant of it, and each test then changes the file
 * and reads where the variant points. What decides the outcome is whether the new file holds the
 * same patient's variants, and whether the notebook was already signed.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import * as files from '#shared/api/sample-files';
import { createAnalysis } from '#shared/api/submission';
import * as notebooks from '#shared/api/workspaces';
import { startTestBackend } from '../backend.fixture.ts';
import { randomVcf } from '../files/vcf/random-vcf.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const anna = (await backend.people()).user('anna');

const MEYER = randomVcf({ records: 50, samples: ['SAMPLE'] });
/**
 * The same records with one more header line: other bytes, but the same patient.
 */
const MEYER_ANNOTATED = MEYER.replace('#CHROM', '##annotated=again\n#CHROM');
/**
 * Another seed gives other records under the same sample name, so only the variants tell the two
 * patients apart.
 */
const SCHULZ = randomVcf({ records: 50, samples: ['SAMPLE'], seed: 2 });

/** A sample whose notebook has one variant of its file. */
async function sampleWith(content: string) {
  const { publicId } = await anna.call(createAnalysis, { body: { analysisName: 'Sample', experimentType: 'VCF' } });
  const send = (name: string, sent: string, force?: boolean) => {
    const body = { file: new File([sent], name), analysisPublicId: publicId, uploadType: 'SAMPLE_INPUT', force };
    return anna.call(files.uploadInputFile, { body });
  };
  // Asked anew on each call, because a file that is sent later has an id of its own. A test that
  // needs the old id must keep it before the removal.
  const fileId = async () => {
    const { inputFiles } = await anna.call(files.listAnalysisFiles, { query: { id: publicId } });
    return String(inputFiles[0]?.id);
  };
  await send('variants.vcf', content);
  const { id: workspaceId } = await anna.call(notebooks.createWorkspace, { body: { samplePublicId: publicId } });
  const params = { workspaceId };
  const variantRef = { type: 'NUCLEAR_SNV', sourceId: await fileId(), variantId: 'row' } as const;
  // This revision is the one from before any deletion; the first test uses it to act as someone
  // with an outdated page.
  const { revision } = await anna.call(notebooks.addVariant, { params, body: { variant: { id: 'a', variantRef } } });
  return {
    publicId,
    params,
    revision,
    send,
    fileId,
    remove: async () => anna.call(files.removeInputFile, { params: { rawId: await fileId() } }),
    // Reads the sample's own notebook unless given another id, such as that of a copy.
    variant: async (id = workspaceId) => {
      const { variants } = await anna.call(notebooks.getWorkspace, { params: { workspaceId: id } });
      return { source: variants?.[0]?.variantRef.sourceId, deletedFrom: variants?.[0]?.fileDeletedFrom };
    },
  };
}

test("a deleted file's variants are marked, and signed only by who knows of it", async () => {
  const { publicId, params, revision, send, remove, variant, fileId } = await sampleWith(MEYER);
  const source = await fileId();
  await remove();
  // The same name but another patient's records, so the variant must keep its old source and its
  // mark and not move over to this file.
  await send('variants.vcf', SCHULZ);
  assert.deepEqual(await variant(), { source, deletedFrom: publicId });
  // From a page that still shows the deleted file.
  const late = { id: 'b', variantRef: { type: 'NUCLEAR_SNV', sourceId: source, variantId: 'other' } } as const;
  const { variants } = await anna.call(notebooks.addVariant, { params, body: { variant: late } });
  assert.equal(variants?.[1]?.fileDeletedFrom, publicId);
  // Signs with the revision from before the deletion unless told otherwise. That is refused with
  // 409 and the reason; reading the notebook again gives a current revision, with which signing
  // works.
  const sign = (read = revision) => anna.call(notebooks.moveToFinal, { params, body: { revision: read } });
  await assert.rejects(sign(), /409.*File removed: \\"variants.vcf\\" was deleted/s);
  await sign((await anna.call(notebooks.getWorkspace, { params })).revision);
});

test('what was signed stays, but what is begun from it knows of a deleted file', async () => {
  const { publicId, params, remove, variant, fileId } = await sampleWith(MEYER);
  const source = await fileId();
  await anna.call(notebooks.moveToFinal, { params, body: {} });
  await remove();
  // The signed notebook shows no mark, although its file is gone by now.
  assert.deepEqual(await variant(), { source, deletedFrom: undefined });
  const { id } = await anna.call(notebooks.copyWorkspace, { params });
  // The copy still points to the deleted file and is marked with the sample that the file was
  // deleted from.
  assert.deepEqual(await variant(id), { source, deletedFrom: publicId });
});

for (const isReplaced of [true, false]) {
  test(`a patient's newly annotated file takes the variants over, ${isReplaced ? 'in one step' : 'in two'}`, async () => {
    const { send, remove, variant, fileId } = await sampleWith(MEYER);
    if (!isReplaced) await remove();
    // In one step the new file takes the old one's name and is forced over it. In two, the old
    // file is already gone and the new one has another name, so the match cannot rest on the name.
    await send(isReplaced ? 'variants.vcf' : 'annotated.vcf', MEYER_ANNOTATED, isReplaced);
    // The variant now points to the new file's id, and a mark left by the deletion is gone again.
    assert.deepEqual(await variant(), { source: await fileId(), deletedFrom: undefined });
  });
}
