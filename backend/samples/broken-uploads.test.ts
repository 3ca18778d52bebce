/*
 * Breaks uploads at chosen points and checks that the service tells the same about them
 * everywhere. Samples are made with `submit`, files go out with `send`, and `told` gathers the
 * answers of several routes into one object to compare with `NOTHING`, `LOST` or `THERE`. The
 * tests share one backend, which one case restarts, so each makes samples of its own. The later
 * tests cover refused files, reads that lack a file, and files that arrive cut short.
 */
import assert from 'node:assert/strict';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { request } from 'node:http';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { gzipSync } from 'node:zlib';
import { forgetAwaitedFile, listAwaitedFiles, settleUpload, UPLOAD_HEADER } from '#shared/api/awaited-files';
import { outgoing } from '#shared/api/outgoing';
import * as files from '#shared/api/sample-files';
import { getSampleDetails, listAnalyses, listSampleEvents, suggestSamples } from '#shared/api/samples';
import { createAnalysis, linkSamples } from '#shared/api/submission';
import { DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import { startTestBackend, TEST_TOKEN } from '../backend.fixture.ts';
import { compressBlocks, END_BLOCK, MISSING_END } from '../files/compression/bgzf.ts';
import { BROKEN_LINE } from '../files/vcf/last-line.ts';
import { randomVcf } from '../files/vcf/random-vcf.fixture.ts';
import { bamOf } from './bam.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

const NAME = 'calls.vcf';
const VCF = randomVcf({ records: 50, samples: ['A'] });

const submit = (analysisName: string, experimentType: 'VCF' | 'ENRICHMENT' = 'VCF') =>
  backend.call(createAnalysis, { body: { analysisName, experimentType } });

/** An upload as the page sends it. */
function uploadOf(id: string, upload: string, name = NAME, content: string | Buffer<ArrayBuffer> = VCF) {
  // The id of the press travels in a header with the sample and the name, as
  // "id=...&name=...&upload=...", apart from the form that may break off.
  const body = { file: new File([content], name), analysisPublicId: id, uploadType: 'SAMPLE_INPUT' };
  return { body, headers: { [UPLOAD_HEADER]: `${new URLSearchParams({ id, name, upload })}` } };
}

const send = (...upload: Parameters<typeof uploadOf>) => backend.attempt(files.uploadInputFile, uploadOf(...upload));

async function inputsOf(id: string) {
  const { inputFiles } = await backend.call(files.listAnalysisFiles, { query: { id } });
  return inputFiles.map(({ name }) => name);
}

/** What list, page, picker and files say. The first three must agree at every moment. */
async function told(id: string) {
  const { summary } = await backend.call(getSampleDetails, { query: { id } });
  const { analysis } = await backend.call(listAnalyses, { query: { sampleName: summary.name } });
  const { samples } = await backend.call(suggestSamples, { query: { q: summary.name } });
  const awaited = await backend.call(listAwaitedFiles, { query: { id } });
  const status = summary.computationalStatus;
  const text =
    analysis[0]?.status === 'QC_FAILED' ? 'Failed' : analysis[0]?.status === 'READY' ? 'Finished' : undefined;
  // The list gives codes and the others texts, so the codes are translated first. `IN_COMPUTE` has
  // no text here: a sample that is still running would fail this assertion.
  assert.deepEqual([text, samples[0]?.computationalStatus], [status, status]);
  const { size } = await backend.call(listAnalyses, {
    query: { sampleName: summary.name, computationalStatus: 'READY' },
  });
  assert.equal(size, status === 'Finished' ? 1 : 0);
  const lost = awaited.filter(({ isOnItsWay }) => !isOnItsWay);
  return { status, files: await inputsOf(id), lost: lost.map(({ name }) => name) };
}

const NOTHING = { status: undefined, files: [], lost: [] };
const LOST = { status: 'Failed', files: [], lost: [NAME] };
const THERE = { status: 'Finished', files: [NAME], lost: [] };

/**
 * The share is that of the whole form as it is sent, not of the VCF alone. The rows must hold the
 * very object `THERE`, because the test compares by identity.
 */
const BREAKS: [when: string, share: number, end: 'cut' | 'restart', outcome: object][] = [
  ['before the first byte', 0, 'cut', LOST],
  ['half-way', 0.5, 'cut', LOST],
  ['before the last byte', 1 - 1 / VCF.length, 'cut', LOST],
  ['after the last byte', 1, 'cut', THERE],
  ['half-way, with the service', 0.5, 'restart', LOST],
];

/**
 * Has its file from the start, so a pair made with it can lack only what the other member lacks.
 */
const partner = await submit('Sample_Partner');
await send(partner.publicId, 'partner');
const statusOf = async (id: number) =>
  (await backend.call(getSampleDetails, { query: { id: String(id) } })).summary.computationalStatus;

for (const [when, share, end, outcome] of BREAKS) {
  test(`an upload that ends ${when} is told alike everywhere, and complete after the next press`, async () => {
    // The random name lets `told` find this sample alone, also when it counts the finished ones.
    // Without dashes it fits the `\w+` that is matched further down.
    const { id: number, publicId: id } = await submit(`Sample_${randomUUID().replaceAll('-', '')}`);
    const notice = { id, name: NAME, upload: randomUUID() };
    const pair = { experimentType: 'PAIR', wildId: partner.id, modifiedId: number } as const;
    let linkedMeanwhile: number | undefined;
    assert.deepEqual(await told(id), NOTHING);

    const { body, headers } = uploadOf(id, notice.upload);
    const { body: form } = outgoing(files.uploadInputFile, { body });
    assert.ok(form instanceof FormData);
    // Serialises the form. The boundary in the content type is made anew for each `Response`, so
    // type and bytes must come from the same one.
    const whole = new Response(form);
    const type = String(whole.headers.get('content-type'));
    const bytes = Buffer.from(await whole.arrayBuffer());
    const sending = request(backend.url(files.uploadInputFile.path), {
      method: 'POST',
      headers: {
        ...headers,
        [DESKTOP_TOKEN_HEADER]: TEST_TOKEN,
        'Content-Type': type,
        'Content-Length': bytes.length,
      },
    });
    // Breaking the connection makes the request emit an error, which Node throws when nobody
    // listens.
    sending.on('error', () => {});
    // With a share of 0 no byte of the body follows, yet the service must hear of the upload.
    sending.flushHeaders();
    if (share < 1) {
      sending.write(bytes.subarray(0, Math.floor(bytes.length * share)));
      // Cutting before the service has entered the file as awaited would leave nothing to be lost.
      while (!(await backend.call(listAwaitedFiles, { query: { id } })).length) await setTimeout(5);
      assert.deepEqual(await told(id), NOTHING);
      // Linking works while the file is on its way. Once it is lost, the same request is refused
      // with 409.
      linkedMeanwhile = (await backend.call(linkSamples, { body: pair })).id;
    } else {
      sending.end(bytes);
      await once(sending, 'finish');
      // The break then comes after the file is in the sample, so at most the answer is lost.
      while (!(await inputsOf(id)).length) await setTimeout(5);
    }
    if (end === 'restart') await backend.restart();
    else sending.destroy();

    const isThere = outcome === THERE;
    assert.deepEqual(await backend.call(settleUpload, { body: notice }), { hasArrived: isThere });
    assert.deepEqual(await told(id), outcome);
    if (linkedMeanwhile) {
      assert.equal(await statusOf(linkedMeanwhile), 'Failed');
      const [missed] = await backend.call(listAwaitedFiles, { query: { id: String(linkedMeanwhile) } });
      assert.match(missed?.name ?? '', /^tumour Sample_\w+\/calls.vcf$/);
      await assert.rejects(backend.call(linkSamples, { body: pair }), /409.*has no file yet/s);
    }

    // Whoever presses twice has it once.
    for (const _ of ['again', 'and again']) assert.equal((await send(id, notice.upload)).status, 204);
    assert.deepEqual(await told(id), THERE);
    if (linkedMeanwhile) assert.equal(await statusOf(linkedMeanwhile), 'Finished');
    // A new press id under a name that the sample already holds is a second file, not a repeat,
    // and is refused.
    assert.equal((await send(id, randomUUID())).status, 409);
    assert.deepEqual(await told(id), THERE);
    assert.deepEqual(await backend.call(listAwaitedFiles, { query: { id } }), []);
  });
}

test('a file that was refused is named with the reason, until another one comes', async () => {
  const { publicId: id } = await submit('Sample_Refused');
  const refusal = 'The server answered with error 413.';
  // By a gateway, so that the service has never heard of it.
  await backend.call(settleUpload, { body: { id, name: NAME, upload: 'big', refusal } });
  assert.partialDeepStrictEqual(await backend.call(listAwaitedFiles, { query: { id } }), [{ name: NAME, refusal }]);
  assert.deepEqual(await told(id), LOST);
  const { failures } = await backend.call(getSampleDetails, { query: { id } });
  assert.deepEqual(failures, [`"${NAME}" was refused: ${refusal} Send it again.`]);
  // In this VCF sample a file of another name clears the lost one. With the reads of the next test
  // it does not: there "R3.fastq" stays lost when "R2.fastq" comes.
  assert.equal((await send(id, 'other', 'other.vcf')).status, 204);
  assert.deepEqual(await told(id), { ...THERE, files: ['other.vcf'] });
});

test('reads that lack one file are not finished, until it comes or nobody needs it', async () => {
  const { publicId: id } = await submit('Sample_Reads', 'ENRICHMENT');
  const lose = (name: string) => backend.call(settleUpload, { body: { id, name, upload: 'lost' } });
  await send(id, 'a', 'R1.fastq', 'ACGT');
  for (const name of ['R2.fastq', 'R3.fastq']) await lose(name);
  assert.deepEqual(await told(id), { status: 'Failed', files: ['R1.fastq'], lost: ['R2.fastq', 'R3.fastq'] });
  await send(id, 'b', 'R2.fastq', 'ACGT');
  assert.deepEqual((await told(id)).lost, ['R3.fastq']);
  await backend.call(forgetAwaitedFile, { query: { id, name: 'R3.fastq' } });
  // No pipeline will ever run for raw reads alone.
  assert.deepEqual(await told(id), { status: undefined, files: ['R1.fastq', 'R2.fastq'], lost: [] });
  // A letter changes nothing: ".pdf" is among the endings that do not count as results, so the
  // sample still has no status.
  await send(id, 'c', 'letter.pdf', '%PDF-');
  assert.equal((await told(id)).status, undefined);
  const events = await backend.call(listSampleEvents, { query: { sample: id } });
  assert.match(JSON.stringify(events), /R3.fastq.*is not needed/);
});

test('a file that is cut short is told at once, and no whole one for lacking an end marker', async () => {
  const blocks = compressBlocks(Buffer.from(VCF));
  const reads = Buffer.from(bamOf('A'));
  // The last value is the fault that must be told, empty where there is none. What `gzipSync`
  // packs is plain gzip, which has no end block to lack. The last row does lack one, but for
  // packed reads no fault is expected.
  const cases = [
    ['VCF', 'cut.vcf.gz', blocks, MISSING_END],
    ['VCF', 'whole.vcf.gz', Buffer.concat([blocks, END_BLOCK]), ''],
    ['VCF', 'plain-gzip.vcf.gz', gzipSync(VCF), ''],
    ['VCF', 'cut.vcf', VCF.slice(0, VCF.lastIndexOf('\t')), BROKEN_LINE],
    ['VCF', 'without-its-last-line-break.vcf', VCF.trimEnd(), ''],
    ['ENRICHMENT', 'cut.bam', reads.subarray(0, -1), MISSING_END],
    ['ENRICHMENT', 'cut-in-its-header.bam', reads.subarray(0, 40), MISSING_END],
    ['ENRICHMENT', 'whole.bam', reads, ''],
    ['ENRICHMENT', 'cut.fastq.gz', compressBlocks(Buffer.from('@r1')), ''],
  ] as const;
  for (const [type, name, content, fault] of cases) {
    const { publicId: id } = await submit(`Sample_${name.replace(/\W/g, '_')}`, type);
    // Cut files are taken in all the same; the fault shows in the status and the failures.
    assert.equal((await send(id, randomUUID(), name, Buffer.from(content))).status, 204);
    const unfailed = name === 'cut.fastq.gz' ? undefined : 'Finished';
    assert.equal((await told(id)).status, fault ? 'Failed' : unfailed, name);
    const { failures = [] } = await backend.call(getSampleDetails, { query: { id } });
    // Without a fault both sides are the empty string: an empty list joins to it, and `fault &&`
    // stops at it.
    assert.equal(failures.join(), fault && `"${name}": ${fault}`);
  }
});
