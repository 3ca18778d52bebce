/*
 * Drives the routes that submit, fill, link, join and remove samples over HTTP, against one
 * backend that the tests share. submit makes a sample, send puts an input file into it, and
 * inputsOf and contentOf read back what was kept, while refusals are recognised by the status in
 * the message of the rejected call. Samples and stored copies stay from one test to the next, so
 * copies are counted against a number taken beforehand. Anna is the usual owner, the stranger
 * shows what others are refused, and the backend itself is the sender where files of this computer
 * are opened.
 */
import assert from 'node:assert/strict';
import { cpSync, existsSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { getFileIndex } from '#shared/api/local-files';
import type { BodyOf, RequestOf } from '#shared/api/outgoing';
import { MISSING_READS_HEADER } from '#shared/backend-access';
import * as files from '#shared/api/sample-files';
import { patchSampleDetails } from '#shared/api/sample-edits';
import { executeSampleCommand } from '#shared/api/sample-commands';
import { getAnalysisContext, getQcReports, getSampleDetails, listAnalyses } from '#shared/api/samples';
import { ATTEMPT_HEADER, createAnalysis, joinSamples, linkSamples } from '#shared/api/submission';
import { createWorkspace } from '#shared/api/workspaces';
import { searchRecords } from '#shared/api/tables';
import type { Person } from '../account/people.fixture.ts';
import { startTestBackend } from '../backend.fixture.ts';
import { randomVcf } from '../files/vcf/random-vcf.fixture.ts';
import { bamOf } from './bam.fixture.ts';
import { openFile, openFolder } from './open.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();
const anna = people.user('anna');
const stranger = people.user('stranger');

/**
 * Equal names must give equal bytes, as the tests call this again to get the content that they
 * expect.
 */
const vcfOf = (name: string) => randomVcf({ records: 5, samples: [name] });
/**
 * Uploads are received in the "unfinished" folder. It is left out, so that the count is of whole
 * files.
 */
const copies = (kind = 'sample-files') =>
  readdirSync(join(backend.settings.dataDir, kind)).filter((name) => name !== 'unfinished');

type Sender = Pick<Person, 'call'>;

/**
 * The others are spread last, so a test can replace the experiment type, as with ENRICHMENT for a
 * sample that takes several files.
 */
function submit(sender: Sender, analysisName: string, others: Partial<RequestOf<typeof createAnalysis>['body']> = {}) {
  return sender.call(createAnalysis, { body: { analysisName, experimentType: 'VCF', ...others } });
}

/**
 * Text and binary content both become plain bytes here, so a BAM arrives unchanged. With force, a
 * file of the same name is replaced instead of refused.
 */
function send(sender: Sender, analysisPublicId: string, name: string, content: string | Buffer, force?: boolean) {
  const file = new File([new Uint8Array(Buffer.from(content))], name);
  return sender.call(files.uploadInputFile, { body: { file, analysisPublicId, uploadType: 'SAMPLE_INPUT', force } });
}

/**
 * The id may be the public one or the number as text; the tests pass both.
 */
const inputsOf = async (sender: Sender, id: string) =>
  (await sender.call(files.listAnalysisFiles, { query: { id } })).inputFiles;

/**
 * In a sample of its own the location is the file's name. In a linked one the role and the member
 * come first, as in "mother Sample_Mum/calls.vcf".
 */
async function contentOf(sender: Sender, sampleId: string, location: string) {
  return (await sender.call(files.getInputFile, { params: { sampleId, location } })).text();
}

test('a submitted VCF keeps every byte and its name, and its rows open for its owner alone', async () => {
  // Letters outside ASCII and a space have to survive the form's file name, the listing and the
  // location in the URL.
  const { publicId, id } = await submit(anna, 'Sample_Łódź', { projectName: 'P-1' });
  const vcf = vcfOf('PATIENT');
  await send(anna, publicId, 'Łódź nr 7.vcf', vcf);
  const [input] = await inputsOf(anna, publicId);
  assert.partialDeepStrictEqual(input, { name: 'Łódź nr 7.vcf', length: Buffer.byteLength(vcf), extension: 'vcf' });
  assert.equal(await contentOf(anna, String(id), 'Łódź nr 7.vcf'), vcf);

  const context = await anna.call(getAnalysisContext, { params: { id: publicId } });
  const [artifact] = context.analysisRuns?.[0]?.artifacts ?? [];
  // The address of the rows comes from the analysis context, as a client would get it, and is not
  // put together here.
  const databaseId = artifact?.file?.location ?? '';
  const query = { databaseId };
  const search = { params: { sampleId: publicId }, query, body: {} };
  assert.equal((await anna.call(searchRecords, search)).records.length, 5);
  await anna.call(createWorkspace, { body: { samplePublicId: publicId } });
  // This is the very search that has just worked for the owner, so the 404 comes from who asks and
  // not from a wrong address.
  await assert.rejects(stranger.call(searchRecords, search), /answered 404/);
  await assert.rejects(inputsOf(stranger, publicId), /answered 404/);
  await assert.rejects(send(stranger, publicId, 'other.vcf', vcf), /answered 404/);

  // How a copy is stored must not show in these answers. Searching their whole JSON also catches a
  // field that nobody thought to check.
  const answers = [input, context, await anna.call(getSampleDetails, { query: { id: publicId } })];
  assert.doesNotMatch(JSON.stringify(answers), /kept-|sample-files/);
});

test('a request that comes again, its answer lost, gets the sample that it has made', async () => {
  // The same header value from the same sender marks a repetition, which has to return the first
  // answer and make nothing new.
  const headers = { [ATTEMPT_HEADER]: 'one press of the button' };
  const body = { analysisName: 'Sample_Once', experimentType: 'VCF' } as const;
  const made = await anna.call(createAnalysis, { body, headers });
  assert.deepEqual(await anna.call(createAnalysis, { body, headers }), made);
  // Neither of these is a repetition. The stranger sends the same value but is another sender, and
  // submit sends no such header, though the sample's name is the same.
  const others = [await stranger.call(createAnalysis, { body, headers }), await submit(anna, 'Sample_Once')];
  // Nobody would look for the patient among the removed.
  await anna.call(executeSampleCommand, { body: { name: 'SAMPLE_REMOVE', sampleId: made.id } });
  others.push(await anna.call(createAnalysis, { body, headers }));
  // The four are the first sample, the stranger's, the one sent without the header and the one
  // made after the removal. A fifth call, the true repetition, was compared above and adds none.
  assert.equal(new Set([made, ...others].map(({ id }) => id)).size, 4);
});

test('a second file of one name, and of a VCF sample any second file, is refused until the first is gone', async () => {
  const vcfSample = await submit(anna, 'Sample_V');
  const reads = await submit(anna, 'Sample_R', { experimentType: 'ENRICHMENT' });
  const before = copies().length;
  await send(anna, vcfSample.publicId, 'calls.vcf', vcfOf('A'));
  // A name in use answers 409, which force overrides. Force does not help a file of another name,
  // since it would be a second one in a VCF sample, and that is a 400.
  await assert.rejects(send(anna, vcfSample.publicId, 'calls.vcf', vcfOf('B')), /answered 409/);
  await assert.rejects(send(anna, vcfSample.publicId, 'other.vcf', vcfOf('B'), true), /400.*Delete that file/s);
  await send(anna, vcfSample.publicId, 'calls.vcf', vcfOf('B'), true);
  assert.equal(await contentOf(anna, vcfSample.publicId, 'calls.vcf'), vcfOf('B'));

  for (const name of ['a.fastq', 'b.fastq']) await send(anna, reads.publicId, name, name);
  await assert.rejects(send(anna, reads.publicId, 'a.fastq', 'new'), /answered 409/);
  // One VCF and two FASTQ files make three. The replaced VCF and the refused uploads must have
  // left no copy behind.
  assert.equal(copies().length, before + 3);

  const [{ id: rawId = '' } = {}] = await inputsOf(anna, vcfSample.publicId);
  await assert.rejects(stranger.call(files.removeInputFile, { params: { rawId } }), /answered 404/);
  // The rows are found by databaseId alone, so the sample in the path can be any word. After the
  // removal the same search must answer 410, gone, and not 404.
  const search = { params: { sampleId: 'any' }, query: { databaseId: `local-vcf:${rawId}` }, body: {} };
  assert.equal((await anna.call(searchRecords, search)).records.length, 5);
  await anna.call(files.removeInputFile, { params: { rawId } });
  await assert.rejects(anna.call(searchRecords, search), /answered 410/);
  assert.equal(copies().length, before + 2);
  // With the first file deleted there is room again, even for another name and without force.
  await send(anna, vcfSample.publicId, 'other.vcf', vcfOf('C'));
});

test('what is no VCF is refused for a VCF sample, and what breaks off leaves nothing', async () => {
  const { publicId } = await submit(anna, 'Sample_X');
  const before = copies().length;
  // The message must hold both the file's name and the status, in whichever order. The s flag lets
  // the dots run across line breaks.
  await assert.rejects(
    send(anna, publicId, 'letter.vcf', 'Dear colleague'),
    /letter.vcf.*answered 400|answered 400.*letter.vcf/s,
  );
  // This is a BAM made by the fixture and not damaged text, so it is refused for its type.
  await assert.rejects(send(anna, publicId, 'reads.bam', bamOf('X')), /answered 400/);

  // The head promises a million bytes, but the connection is cut after the form's head and one
  // line of VCF. A raw request is needed for that, as send passes on a whole file.
  const started = request(people.url(files.uploadInputFile.path), {
    method: 'POST',
    headers: { ...anna.headers, 'Content-Type': 'multipart/form-data; boundary=x', 'Content-Length': 1_000_000 },
  });
  // Destroying the request makes it emit an error, and Node throws an error event that has no
  // listener.
  started.on('error', () => {});
  started.write('--x\r\nContent-Disposition: form-data; name="file"; filename="a.vcf"\r\n\r\n##fileformat=VCFv4.2\n');
  started.destroy();
  // Two refusals and one broken upload lie behind this, and none of them may have added an input
  // or a stored copy.
  assert.deepEqual(await inputsOf(anna, publicId), []);
  assert.equal(copies().length, before);
});

test('the edit page gets what was submitted, and a field that its form leaves out is cleared', async () => {
  const { publicId } = await submit(anna, 'Sample_F', {
    sequencingId: '2026-03-01',
    sampleSexType: 'female',
    samplePhenotype: { hpos: ['HP:0001250', 'MONDO:0010192'], description: 'Seizures' },
    affected: false,
    dateOfBirth: '1999-12-31',
    dateOfBirthNotApplicable: true,
    labels: ['urgent'],
    enrichment: 'EXOME_CODING',
  });
  const details = () => anna.call(getSampleDetails, { query: { id: publicId } });
  // The terms are compared apart and by id, so whatever else the answer says of each term does not
  // matter.
  const { phenotypeHO, ...submitted } = await details();
  // Submission and edit page name some fields differently: sampleSexType comes back as sex,
  // enrichment as target, and the description within samplePhenotype as phenotype.
  assert.partialDeepStrictEqual(submitted, {
    summary: { name: 'Sample_F', sequencingId: '2026-03-01', experimentType: 'VCF', labels: ['urgent'] },
    phenotype: 'Seizures',
    sex: 'female',
    affected: false,
    dateOfBirth: '1999-12-31',
    dateOfBirthNotApplicable: true,
    target: 'EXOME_CODING',
  });
  assert.deepEqual(
    phenotypeHO?.map(({ id }) => id),
    ['HP:0001250', 'MONDO:0010192'],
  );

  // Each patch stands for the whole form. The first leaves out phenotype and date of birth and so
  // clears them; the second leaves out the diagnosis that the first has set. A false that was sent
  // must stay false and not pass for an empty field, and the name outlives both.
  await anna.call(patchSampleDetails, { params: { id: publicId }, body: { diagnosis: 'Rett', affected: false } });
  await anna.call(patchSampleDetails, { params: { id: publicId }, body: { affected: false } });
  const { summary, affected, diagnosis, phenotype, dateOfBirth } = await details();
  assert.deepEqual(
    [summary.name, affected, diagnosis, phenotype, dateOfBirth],
    ['Sample_F', false, undefined, undefined, undefined],
  );
});

test("an organisation's members share a case, and nobody submits for one that is not theirs", async () => {
  const bert = people.user('bert');
  const clinic = people.organization('clinic', anna, anna, bert);
  const { id: sampleId, publicId } = await submit(anna, 'Sample_O', { organizationIds: [clinic] });
  // Bert has not submitted this sample. Being in the organisation is enough to send a file to it.
  await send(bert, publicId, 'calls.vcf', vcfOf('O'));
  assert.equal((await inputsOf(anna, publicId)).length, 1);
  await assert.rejects(inputsOf(stranger, publicId), /answered 404/);
  // The number is taken before the refused submission, so that a sample stored ahead of the check
  // would be noticed.
  const { size } = await stranger.call(listAnalyses);
  await assert.rejects(submit(stranger, 'Sample_S', { organizationIds: [clinic] }), /answered 403/);
  assert.equal((await stranger.call(listAnalyses)).size, size);

  const other = await submit(bert, 'Sample_P', { organizationIds: [clinic] });
  await send(bert, other.publicId, 'calls.vcf', vcfOf('P'));
  // Public id and number are mixed on purpose, as linking takes both. No name is given, so the
  // pair is called after its wildId sample: Sample_O gives Pair_O. Anna can open it although Bert
  // has made it.
  const pair = { experimentType: 'PAIR', wildId: publicId, modifiedId: other.id } as const;
  const linked = await bert.call(linkSamples, { body: pair });
  const id = String(linked.id);
  assert.equal((await anna.call(getSampleDetails, { query: { id } })).summary.name, 'Pair_O');

  const own = await submit(bert, 'Sample_B');
  await send(bert, own.publicId, 'calls.vcf', vcfOf('B'));
  // One source is Bert's own and the other belongs to the clinic. Removing the sources would take
  // Sample_O from Anna and leave her a joined sample that she would not see, hence the 403.
  const join = { ids: [own.id, sampleId], removeSources: true };
  await assert.rejects(bert.call(joinSamples, { body: join }), /403.*Sample_O.*would not see/s);
  assert.ok((await anna.call(listAnalyses)).analysis.some(({ name }) => name === 'Sample_O'));

  // A forced replacement by a colleague has to drop the earlier copy, so the count stays as it
  // was.
  const kept = copies().length;
  await send(bert, publicId, 'calls.vcf', vcfOf('O'), true);
  assert.equal(copies().length, kept);

  const location = 'normal Sample_O/calls.vcf';
  assert.equal(await contentOf(bert, id, location), vcfOf('O'));
  // Anna takes her half out of the clinic. The location that has just opened for Bert must now
  // answer 404, although the pair stays his.
  const command = { name: 'ORGANIZATION_REMOVE', organization: 'clinic', sampleId } as const;
  await anna.call(executeSampleCommand, { body: command });
  await assert.rejects(contentOf(bert, id, location), /answered 404/);
  const documents = await bert.call(files.listSampleDocuments, { query: { id } });
  assert.equal(documents.files.length, 1, 'his own half of the pair, and no address of the other');
  // Anna now changes her half, which Bert no longer sees. His pair must keep its name and list his
  // own calls.vcf, without a trace of later.vcf.
  const [input] = await inputsOf(anna, publicId);
  await anna.call(files.removeInputFile, { params: { rawId: String(input?.id) } });
  await send(anna, publicId, 'later.vcf', vcfOf('O'));
  assert.equal((await bert.call(getSampleDetails, { query: { id } })).summary.name, 'Pair_O');
  const { files: left } = await bert.call(files.listAnalysisFiles, { query: { id } });
  assert.deepEqual(
    left.map(({ name }) => name),
    ['calls.vcf'],
  );
});

test('a trio names its members and opens their files; one sample in two roles is refused', async () => {
  const [child, mother, father] = await Promise.all(
    ['Kid', 'Mum', 'Dad'].map((name) => submit(anna, `Sample_${name}`, { projectName: 'Family' })),
  );
  assert.ok(child && mother && father);
  // Each VCF carries the public id of its sample, so the files differ although all are called
  // calls.vcf, and a mix-up of members would show.
  for (const { publicId } of [child, mother, father]) await send(anna, publicId, 'calls.vcf', vcfOf(publicId));
  const trio = { experimentType: 'TRIO', childId: child.id, motherId: mother.id, fatherId: father.id } as const;
  // The later fatherId wins over the one from the spread, which puts Sample_Mum in two roles.
  const twins = anna.call(linkSamples, { body: { ...trio, fatherId: mother.id } });
  await assert.rejects(twins, /400.*Sample_Mum.*mother.*father/s);

  // Empty texts count as not given. The name then comes from the child, Sample_Kid giving
  // Trio_Kid, and the project from the members.
  const id = String((await anna.call(linkSamples, { body: { ...trio, name: '', projectName: '' } })).id);
  const details = await anna.call(getSampleDetails, { query: { id } });
  assert.partialDeepStrictEqual(details, {
    summary: { name: 'Trio_Kid', project: 'Family' },
    mother: { id: mother.id },
  });
  const listed = await anna.call(files.listAnalysisFiles, { query: { id } });
  const names = ['child Sample_Kid/calls.vcf', 'mother Sample_Mum/calls.vcf', 'father Sample_Dad/calls.vcf'];
  // A trio has no input files of its own. Those of its members stand among the other files, in the
  // order child, mother, father.
  assert.deepEqual([listed.inputFiles, listed.files.map(({ name }) => name)], [[], names]);
  const { reports } = await anna.call(getQcReports, { params: { id } });
  assert.deepEqual(
    reports?.map(({ title }) => title),
    names,
  );
  assert.equal(await contentOf(anna, id, 'mother Sample_Mum/calls.vcf'), vcfOf(mother.publicId));

  // The trio is not linked again after these changes, so it must look up its members' files
  // afresh: the mother's is replaced under the same name, the father's is deleted and sent under a
  // new one.
  await send(anna, mother.publicId, 'calls.vcf', vcfOf('the right one'), true);
  const [early] = await inputsOf(anna, father.publicId);
  await anna.call(files.removeInputFile, { params: { rawId: String(early?.id) } });
  await send(anna, father.publicId, 'late.vcf', vcfOf(father.publicId));
  assert.equal(await contentOf(anna, id, 'mother Sample_Mum/calls.vcf'), vcfOf('the right one'));
  assert.equal(await contentOf(anna, id, 'father Sample_Dad/late.vcf'), vcfOf(father.publicId));
});

test('a join keeps the files of both, and removes the sources only with itself stored', async () => {
  const sources = [await submit(anna, 'Sample_1', { projectName: 'J' }), await submit(anna, 'Sample_2')];
  for (const { publicId } of sources) await send(anna, publicId, 'calls.vcf', vcfOf(publicId));
  const ids = sources.map(({ id }) => id);
  // The sources are to be removed unless a test says otherwise, so even the refused joins below
  // put them at stake.
  const join = (body: { ids: number[]; newName?: string }) =>
    anna.call(joinSamples, { body: { target: '', removeSources: true, ...body } });
  await assert.rejects(join({ ids: [...ids, 999_999] }), /answered 404/);
  await assert.rejects(join({ ids: [Number(ids[0]), Number(ids[0])] }), /answered 400/);
  const names = async () =>
    (await anna.call(listAnalyses, { query: { q: 'Sample_ J' } })).analysis.map(({ name }) => name);
  // Sample_1 must have outlived both refused joins. Sample_2 was given no project and does not
  // match the J in the search.
  assert.deepEqual(await names(), ['Sample_1']);

  const id = String((await join({ ids, newName: '' })).id);
  // Both files are called calls.vcf. The first sample's keeps its name, and the second one's gets
  // its sample's name in front.
  assert.deepEqual(
    (await inputsOf(anna, id)).map(({ name }) => name),
    ['calls.vcf', 'Sample_2_calls.vcf'],
  );
  assert.equal(await contentOf(anna, id, 'Sample_2_calls.vcf'), vcfOf(String(sources[1]?.publicId)));
  // The joined sample has taken over project J and is alone in it, which also shows that Sample_1
  // has left the list.
  const listed = await anna.call(listAnalyses, { query: { projectName: 'J' } });
  assert.deepEqual(
    listed.analysis.map((one) => one.id),
    [Number(id)],
  );
  // The sources are gone by now, so the same join is a conflict and not a second sample.
  await assert.rejects(join({ ids }), /409.*Sample_1.*removed/s);
});

test('joined runs know of their patient what any of them does, and the first has the last word', async () => {
  const runs = [await submit(anna, 'Sample_Topup'), await submit(anna, 'Sample_Kim'), await submit(anna, 'Sample_Old')];
  const told = {
    sex: 'female',
    affected: false,
    diagnosis: 'Rett',
    dateOfBirth: '2019-05-03',
    reportedGeographicOrigin: { geonameId: 756135 },
  } as const;
  // The first run says nothing definite with "unknown" and an empty diagnosis, so the second one's
  // answers count. The third contradicts them on sex and affected and comes too late, but its
  // phenotype is the first one told and is kept.
  const bodies = [
    { sex: 'unknown', diagnosis: '', phenotypeHO: ['HP:0001250'] },
    { ...told, dateOfCollection: '2026-01-01', phenotypeHO: ['HP:0001251', 'HP:0001250'] },
    { sex: 'male', affected: true, dateOfBirthNotApplicable: true, phenotype: 'Regression', phenotypeHO: [] },
  ] satisfies BodyOf<typeof patchSampleDetails>[];
  for (const [index, { publicId: id }] of runs.entries()) {
    await send(anna, id, 'calls.vcf', vcfOf('Kim'));
    await anna.call(patchSampleDetails, { params: { id }, body: bodies[index] ?? {} });
  }
  const joined = await anna.call(joinSamples, { body: { ids: runs.map(({ id }) => id) } });
  const { phenotypeHO = [], ...details } = await anna.call(getSampleDetails, { query: { id: String(joined.id) } });
  assert.partialDeepStrictEqual(details, { ...told, phenotype: 'Regression', summary: { name: 'Sample_Topup' } });
  // The second run's date of birth stands, so the third's "not applicable" is dropped. The date of
  // collection is not carried over, though a single run has one.
  assert.deepEqual([details.dateOfBirthNotApplicable, details.dateOfCollection], [undefined, undefined]);
  // The terms of all runs are put together in the order of their first mention, and HP:0001250,
  // told twice, stands once.
  assert.deepEqual(
    phenotypeHO.map(({ id }) => id),
    ['HP:0001250', 'HP:0001251'],
  );
});

test('a file of joined samples is deleted only once a single one of them has it', async () => {
  const sources = [await submit(anna, 'Sample_3'), await submit(anna, 'Sample_4')];
  for (const { publicId } of sources) await send(anna, publicId, 'calls.vcf', vcfOf(publicId));
  // Without removeSources the sources stay, so each file now belongs to its source and to the
  // joined sample.
  const joined = await anna.call(joinSamples, { body: { ids: sources.map(({ id }) => id), newName: 'Sample_34' } });
  const [{ id: rawId = '' } = {}] = await inputsOf(anna, String(joined.id));
  const remove = () => anna.call(files.removeInputFile, { params: { rawId } });
  // The refusal names both samples that hold the file, so the user knows where to look.
  await assert.rejects(remove(), /409.*Sample_34.*Sample_3/s);

  // Nor by a colleague who sees only one of them.
  const nurse = people.user('nurse');
  people.organization('ward', anna, nurse);
  // The nurse comes to see Sample_3 through the ward, but not Sample_34, which holds the same
  // file.
  const share = { name: 'ORGANIZATION_ADD', organization: 'ward', sampleId: Number(sources[0]?.id) } as const;
  await anna.call(executeSampleCommand, { body: share });
  await assert.rejects(nurse.call(files.removeInputFile, { params: { rawId } }), /409.*Sample_3.*you cannot see/s);
  // A forced replacement would delete the old file too, so it has to meet the same refusal as a
  // deletion.
  const replacing = send(nurse, String(sources[0]?.publicId), 'calls.vcf', vcfOf('N'), true);
  await assert.rejects(replacing, /409.*Sample_3.*you cannot see/s);

  // Once the joined sample is removed, Sample_3 alone has the file, and the deletion refused above
  // goes through.
  await anna.call(executeSampleCommand, { body: { name: 'SAMPLE_REMOVE', sampleId: joined.id } });
  await remove();
  assert.deepEqual(await inputsOf(anna, String(sources[0]?.id)), []);
});

test('what takes in an opened file stays on this computer', async () => {
  const path = join(backend.filesDir, 'opened.vcf');
  writeFileSync(path, vcfOf('OPENED'));
  const { samplePublicId } = await openFile(backend, path);
  // From here on Anna sees what the backend submits, as the count of inputs below shows. The
  // opened file stays hidden from her all the same.
  people.connectDesktop(anna);
  const { publicId } = await submit(backend, 'Sample_Mine');
  await send(backend, publicId, 'calls.vcf', vcfOf('MINE'));
  assert.equal((await inputsOf(anna, publicId)).length, 1);
  // One half is the opened file and the other a sample that Anna can see. She can neither link the
  // two nor open the pair that the backend makes of them.
  const pair = { experimentType: 'PAIR', wildId: samplePublicId, modifiedId: publicId } as const;
  await assert.rejects(anna.call(linkSamples, { body: pair }), /answered 404/);
  const id = String((await backend.call(linkSamples, { body: pair })).id);
  assert.equal((await backend.call(files.listAnalysisFiles, { query: { id } })).files.length, 2);
  await assert.rejects(inputsOf(anna, id), /answered 404/);
});

test('a file sent to an opened folder stays when the folder is opened again', async () => {
  const folder = join(backend.filesDir, 'case');
  mkdirSync(folder);
  writeFileSync(join(folder, 'notes.txt'), 'notes');
  const { samplePublicId } = await openFolder(backend, folder);
  await send(backend, samplePublicId, 'reads.fastq', 'ACGT');
  // A new file in the folder shows that the second opening reads it again. The same sample must
  // come back, with reads.fastq still among its inputs.
  writeFileSync(join(folder, 'more.txt'), 'more');
  assert.equal((await openFolder(backend, folder)).samplePublicId, samplePublicId);
  const { inputFiles, files: results } = await backend.call(files.listAnalysisFiles, { query: { id: samplePublicId } });
  assert.deepEqual(
    [inputFiles, results].map((list) => list.map(({ name }) => name)),
    [['reads.fastq'], ['more.txt', 'notes.txt']],
  );
});

test('reads are served with the index that was sent for them', async () => {
  const { publicId } = await submit(anna, 'Sample_B', { experimentType: 'ENRICHMENT' });
  await send(anna, publicId, 'reads.bam', bamOf('B'));
  const [{ id = '' } = {}] = await inputsOf(anna, publicId);
  // No file of this name was sent. The location stands for the index of reads.bam, and while there
  // is none the answer says what to upload.
  await assert.rejects(contentOf(anna, publicId, 'reads.bam.bai'), /404.*Upload its .bai/s);
  // A .crai belongs to a CRAM, so it must not be taken for the index of this BAM, though the rest
  // of the name fits.
  await send(anna, publicId, 'reads.crai', "another's");
  await send(anna, publicId, 'reads.bai', 'the index');
  // The index was sent as reads.bai and is found under the longer name as well.
  assert.equal(await contentOf(anna, publicId, 'reads.bam.bai'), 'the index');
  const byId = await anna.attempt(getFileIndex, { params: { id: String(id) } });
  assert.equal(await byId.text(), 'the index');
  assert.equal(byId.headers.get(MISSING_READS_HEADER), 'index');
});

test('an index is a file like any other: alone, beside its reads and below a family', async () => {
  const { publicId, id } = await submit(anna, 'Sample_I', { experimentType: 'ENRICHMENT' });
  // reads.bam stands last, so the slice below leaves the three indexes. They are sent before any
  // reads are there, and each holds its own name as content, which shows later which one was
  // served.
  const names = ['calls.vcf.gz.tbi', 'reads.bai', 'reads.bam.csi', 'reads.bam'];
  for (const name of names) await send(anna, publicId, name, name === 'reads.bam' ? bamOf('I') : name);
  const other = await submit(anna, 'Sample_Other');
  await send(anna, other.publicId, 'calls.vcf', vcfOf('Other'));
  const family = await anna.call(linkSamples, {
    body: { experimentType: 'PAIR', wildId: id, modifiedId: other.id, name: 'Pair', projectName: '' },
  });
  const listed = await anna.call(files.listAnalysisFiles, { query: { id: String(family.id) } });
  for (const name of names.slice(0, -1)) {
    // The location is taken from the family's list, where each file of a member has an address of
    // its own.
    const location = listed.files.find((file) => file.name === name)?.fileRef?.location ?? '';
    assert.equal(await contentOf(anna, publicId, name), name);
    assert.equal(await contentOf(anna, String(family.id), location), name);
  }
  // The genome browser asks by the file alone.
  const reads = (await inputsOf(anna, publicId)).find(({ name }) => name === 'reads.bam');
  // Both reads.bai and reads.bam.csi would fit these reads. The content shows that the .bai is
  // chosen.
  const index = await anna.call(getFileIndex, { params: { id: String(reads?.id) } });
  assert.equal(await index.text(), 'reads.bai');
});

test('an attachment is not input, and its name stands once', async () => {
  const { publicId } = await submit(anna, 'Sample_A');
  // Quotes, an umlaut, spaces and brackets in the name must pass through the form and later
  // through the URL.
  const attach = (sender: Sender, text: string) =>
    sender.call(files.uploadArtFile, {
      params: { sampleId: publicId },
      body: { file: new File([text], 'Ärztin "A" (2).pdf') },
    });
  // The stranger goes first. Had his refused upload kept the name, Anna's own would meet a 409.
  await assert.rejects(attach(stranger, 'a'), /answered 404/);
  await attach(anna, 'a letter');
  await assert.rejects(attach(anna, 'another'), /answered 409/);
  const params = { sampleId: publicId, name: 'Ärztin "A" (2).pdf' };
  assert.equal(await (await anna.call(files.downloadArtFile, { params })).text(), 'a letter');
  assert.deepEqual(await inputsOf(anna, publicId), []);
});

test('the next start clears what was being received, and never a whole file', async () => {
  const { publicId } = await submit(anna, 'Sample_K');
  await send(anna, publicId, 'calls.vcf', vcfOf('K'));
  // As after an older database was put back: no record names it.
  writeFileSync(join(backend.settings.dataDir, 'attachments', 'kept-letter'), 'the only copy');
  const kept = copies();
  // Each of the three stores has its own "unfinished" folder, and the start has to clear them all.
  const folders = ['sample-files', 'attachments', 'managed-files'].map((kind) =>
    join(backend.settings.dataDir, kind, 'unfinished/4194305'),
  );
  for (const folder of folders) {
    mkdirSync(folder, { recursive: true });
    writeFileSync(join(folder, 'kept-half'), 'half a genome');
  }
  await backend.restart();
  // The whole files must be the very same by name, not just as many.
  assert.deepEqual(copies(), kept);
  assert.ok(copies('attachments').includes('kept-letter'));
  assert.deepEqual(
    folders.filter((folder) => existsSync(folder)),
    [],
  );
});

test('what was sent opens again when the data directory has moved', async () => {
  const { publicId } = await submit(backend, 'Sample_M');
  await send(backend, publicId, 'calls.vcf', vcfOf('M'));
  const dataDir = join(backend.filesDir, 'moved');
  cpSync(backend.settings.dataDir, dataDir, { recursive: true });
  // This second backend works on the copied directory, so it has to find both the record and the
  // file there. It is closed when the test ends, even if the comparison fails.
  await using moved = await startTestBackend({ dataDir });
  assert.equal(await contentOf(moved, publicId, 'calls.vcf'), vcfOf('M'));
});
