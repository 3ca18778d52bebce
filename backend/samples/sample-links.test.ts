/*
 * Tests analyses that are linked from other samples, through the API of a running test backend.
 * They cover what an analysis says when a member is lost and comes back, who is told which
 * analyses use a sample, parents whose recorded sex does not fit their role, and the patient's
 * facts in a signed report. All tests share one backend and the same people, so samples pile up
 * from test to test and are told apart by their ids.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { BodyOf } from '#shared/api/outgoing';
import { executeSampleCommand } from '#shared/api/sample-commands';
import { patchSampleDetails } from '#shared/api/sample-edits';
import * as files from '#shared/api/sample-files';
import { getSampleDetails, listAnalyses, listAnalysesOf, listSampleEvents } from '#shared/api/samples';
import { createAnalysis, joinSamples, linkSamples } from '#shared/api/submission';
import { createWorkspace, moveToFinal } from '#shared/api/workspaces';
import { patientFacts } from '#shared/patient-facts';
import { reportSubject } from '#shared/report-subject';
import type { Person } from '../account/people.fixture.ts';
import { startTestBackend } from '../backend.fixture.ts';
import { randomVcf } from '../files/vcf/random-vcf.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();
/**
 * Anna and Bert share the clinic. The stranger is left out of it, to show what an outsider gets.
 */
const [anna, bert, stranger] = [people.user('anna'), people.user('bert'), people.user('stranger')];
const clinic = people.organization('clinic', anna, bert);

interface Made {
  id: number;
  publicId: string;
}

/**
 * Shares the sample with the clinic from the start, so that Bert can link samples of Anna. Without
 * a sex none is sent.
 */
async function submit(owner: Person, name: string, sampleSexType?: 'male' | 'female'): Promise<Made> {
  const body = { analysisName: name, experimentType: 'VCF', organizationIds: [clinic], sampleSexType } as const;
  const sample = await owner.call(createAnalysis, { body });
  await send(owner, sample);
  return sample;
}

/**
 * Apart from submit because a test also uses it to give a sample a file again after its only one
 * was deleted.
 */
async function send(owner: Person, { publicId }: Made): Promise<void> {
  const file = new File([randomVcf({ records: 2, samples: [publicId] })], 'calls.vcf');
  await owner.call(files.uploadInputFile, {
    body: { file, analysisPublicId: publicId, uploadType: 'SAMPLE_INPUT' },
  });
}

/**
 * Acts as Anna, so it suits samples she owns. It returns a function of the sample, which lets a
 * command stand in WAYS as it is. The organisation and the comment are sent with every command,
 * also with removing and restoring.
 */
const command = (name: BodyOf<typeof executeSampleCommand>['name']) => (sample: Made) =>
  anna.call(executeSampleCommand, { body: { name, sampleId: sample.id, organization: 'clinic', comment: 'a mix-up' } });

/**
 * Deletes the first file listed. That leaves none, since submit uploads a single one.
 */
async function deleteFile({ publicId: id }: Made): Promise<void> {
  const { inputFiles } = await anna.call(files.listAnalysisFiles, { query: { id } });
  await anna.call(files.removeInputFile, { params: { rawId: String(inputFiles[0]?.id) } });
}

/**
 * Joining with removeSources removes the sample as a side effect, which is why SAMPLE_RESTORE
 * undoes it. A new partner is submitted on each call. The joined sample itself must not count its
 * removed sources as lacking.
 */
async function joinIntoAnother(sample: Made): Promise<void> {
  const other = await submit(anna, 'Sample_Second_run');
  const joined = await anna.call(joinSamples, { body: { ids: [other.id, sample.id], removeSources: true } });
  assert.deepEqual(
    await told(anna, joined),
    { status: 'READY Finished', failures: undefined },
    'has its sources whole',
  );
}

/** What the list and the page say, which must agree. */
async function told(person: Person, { id }: { id: number }) {
  // The search may find other samples too, so the right one is picked by its id. The result sets
  // the list's status before the page's, as in "READY Finished".
  const { analysis } = await person.call(listAnalyses, { query: { q: String(id) } });
  const { summary, failures } = await person.call(getSampleDetails, { query: { id: String(id) } });
  return { status: `${analysis.find((one) => one.id === id)?.status} ${summary.computationalStatus}`, failures };
}

type Link = BodyOf<typeof linkSamples>;

/**
 * The role is the one that the third sample, dad, gets in the analysis. A pair has no use for the
 * second sample. In a joint or multi analysis members are numbered from one, so the third is
 * "sample 3".
 */
const KINDS: [role: string, linkOf: (kid: number, mum: number, dad: number) => Link][] = [
  ['father', (childId, motherId, fatherId) => ({ experimentType: 'TRIO', childId, motherId, fatherId })],
  ['tumour', (wildId, _, modifiedId) => ({ experimentType: 'PAIR', wildId, modifiedId })],
  ['sample 3', (...sampleIds) => ({ experimentType: 'JOINT', sampleIds })],
  ['sample 3', (...sampleIds) => ({ experimentType: 'MULTI', sampleIds })],
];

type Act = (sample: Made) => Promise<unknown>;

/**
 * Each row has a way to lose a member, the act that undoes it, the text that must follow the
 * member's name in the failure, and the text that must end the event.
 */
const WAYS: [way: string, lose: Act, giveBack: Act, text: RegExp, event: string][] = [
  ['is removed', command('SAMPLE_REMOVE'), command('SAMPLE_RESTORE'), /was removed.*new analysis/, 'was removed.'],
  ['loses its only file', deleteFile, (sample) => send(anna, sample), /has no file/, 'has no file.'],
  [
    'leaves the organisation',
    command('ORGANIZATION_REMOVE'),
    command('ORGANIZATION_ADD'),
    /is no longer shared/,
    'was taken out of clinic.',
  ],
  ['is joined into another', joinIntoAnother, command('SAMPLE_RESTORE'), /was removed/, 'was removed.'],
];

// The ids 1, 2 and 3 only serve to read the experiment type for the title; nothing is sent with
// them.
for (const [role, linkOf] of KINDS) {
  test(`a ${linkOf(1, 2, 3).experimentType} analysis says which member it lacks, until that comes back`, async () => {
    // These two belong to Bert, and only dad belongs to Anna. Her acts therefore touch a single
    // member, and exactly one failure is expected.
    const others = [await submit(bert, 'Sample_Kid'), await submit(bert, 'Sample_Mum')] as const;
    // The slash in the name is deliberate: the event below must show it as an underscore.
    const dad = await submit(anna, 'Sample_Dad/1');
    const made = await bert.call(linkSamples, { body: linkOf(others[0].id, others[1].id, dad.id) });
    // Whoever takes in the analysis lacks the same.
    const outer = await bert.call(linkSamples, {
      body: { experimentType: 'JOINT', sampleIds: [made.id, others[1].id], name: 'Joint_Outer' },
    });
    const whole = { status: 'READY Finished', failures: undefined };

    // The ways run one after another on the same dad, so each has to leave him whole. The first
    // check of a round shows whether the round before did.
    for (const [way, lose, giveBack, text, event] of WAYS) {
      assert.deepEqual(await told(bert, made), whole, `before it ${way}`);
      await lose(dad);
      for (const analysis of [made, outer]) {
        const { status, failures = [] } = await told(bert, analysis);
        assert.deepEqual([status, failures.length], ['QC_FAILED Failed', 1], way);
        assert.match(failures[0] ?? '', new RegExp(`^${role} Sample_Dad.1 ${text.source}`), way);
      }
      // Events come oldest first, so the last one is that of the loss. It has to be read before
      // the member is given back.
      const events = await bert.call(listSampleEvents, { query: { sample: String(made.id) } });
      assert.equal(events.at(-1)?.comment, `${role} Sample_Dad_1 ${event}`);
      await giveBack(dad);
      assert.deepEqual(await told(bert, outer), whole, `after it ${way}`);
    }
  });
}

// Bert sees his own pair and the trio, Anna only the trio once the pair has left the clinic, and
// the stranger nothing.
test('a member is marked wherever its name stands, and the question names only what its asker may see', async () => {
  const [kid, mum, dad] = [
    await submit(anna, 'Sample_K'),
    await submit(anna, 'Sample_M'),
    await submit(anna, 'Sample_F'),
  ];
  const body = { experimentType: 'TRIO', childId: kid.id, motherId: mum.id, fatherId: dad.id } as const;
  const trio = await anna.call(linkSamples, { body });
  const own = await submit(bert, 'Sample_B');
  const pair = { experimentType: 'PAIR', wildId: own.id, modifiedId: dad.id } as const;
  const berts = await bert.call(linkSamples, { body: pair });
  // Until this the clinic has the pair, and Anna could see it as a member.
  await bert.call(executeSampleCommand, {
    body: { name: 'ORGANIZATION_REMOVE', sampleId: berts.id, organization: 'clinic' },
  });
  const namedTo = async (person: Person, ...sampleIds: number[]) =>
    (await person.call(listAnalysesOf, { body: { sampleIds } })).map(({ name }) => name);
  assert.deepEqual(await namedTo(anna, dad.id, mum.id), ['Trio_K']);
  assert.deepEqual(await namedTo(bert, dad.id), ['Pair_B', 'Trio_K']);
  assert.deepEqual(await namedTo(stranger, dad.id), []);
  // The trio is itself among the samples asked about, so it is not named as an analysis that would
  // be left behind.
  assert.deepEqual(await namedTo(anna, dad.id, trio.id), [], 'it goes, too');

  await command('SAMPLE_REMOVE')(dad);
  // The loss shows at the father and as a mark on his folder, whose name is made of the role and
  // the sample name. The mother stays unmarked.
  const { father, mother, lackingFolders } = await anna.call(getSampleDetails, { query: { id: String(trio.id) } });
  assert.partialDeepStrictEqual(father, { name: 'Sample_F', publicId: dad.publicId, lack: 'removed' });
  assert.equal(mother?.lack, undefined);
  assert.deepEqual(lackingFolders, { 'father Sample_F': 'removed' });
  await command('SAMPLE_RESTORE')(dad);
  // The same question is now asked of a file instead of a sample, and must name the same analyses
  // to each person. Dad is restored first.
  const { inputFiles } = await anna.call(files.listAnalysisFiles, { query: { id: dad.publicId } });
  const asked = { params: { rawId: String(inputFiles[0]?.id) } };
  assert.deepEqual(await anna.call(files.listAnalysesWith, asked), ['Trio_K']);
  assert.deepEqual((await bert.call(files.listAnalysesWith, asked)).toSorted(), ['Pair_B', 'Trio_K']);
  const { files: listed } = await anna.call(files.listAnalysisFiles, { query: { id: String(trio.id) } });
  assert.ok(listed.some(({ name }) => name === 'father Sample_F/calls.vcf'));
});

test('parents who were taken for each other are marked', async () => {
  const kid = await submit(anna, 'Sample_K2');
  const [mum, dad] = [await submit(anna, 'Sample_M2', 'female'), await submit(anna, 'Sample_F2', 'male')];
  // Gives the mother's recorded sex first and then the father's. It is present only where it
  // contradicts the role: in the right places both are undefined, and when swapped the mother
  // reads male and the father female.
  const sexesIn = async (motherId: number, fatherId: number) => {
    const body = { experimentType: 'TRIO', childId: kid.id, motherId, fatherId } as const;
    const { id } = await anna.call(linkSamples, { body });
    const { mother, father } = await anna.call(getSampleDetails, { query: { id: String(id) } });
    return [mother?.recordedSex, father?.recordedSex];
  };
  assert.deepEqual(await sexesIn(mum.id, dad.id), [undefined, undefined]);
  assert.deepEqual(await sexesIn(dad.id, mum.id), ['male', 'female']);
});

test("the report of a trio and of a pair tells its patient's facts, on the page as in the signature", async () => {
  const [patient, second, third] = [
    await submit(anna, 'Sample_P', 'female'),
    await submit(anna, 'Sample_Q', 'male'),
    await submit(anna, 'Sample_R', 'male'),
  ];
  const tell = ({ publicId: id }: { publicId: string }, body: BodyOf<typeof patchSampleDetails>) =>
    anna.call(patchSampleDetails, { params: { id }, body });
  await tell(patient, { sex: 'female', diagnosis: 'Rett', phenotypeHO: ['HP:0001250'] });
  // The second sample gets a diagnosis of its own, so that facts taken from the wrong member would
  // show. The patient is the child of the trio but the modified sample of the pair.
  await tell(second, { diagnosis: 'Healthy' });
  const trio = { experimentType: 'TRIO', childId: patient.id, motherId: second.id, fatherId: third.id } as const;
  const pair = { experimentType: 'PAIR', wildId: second.id, modifiedId: patient.id } as const;
  // Builds the subject from what the page shows this person and sends it along when the notebook
  // is made final. The backend must return the very same subject, which ties the signature to the
  // page.
  const signedBy = async (person: Person, { id }: { id: number }) => {
    const details = await person.call(getSampleDetails, { query: { id: String(id) } });
    const samplePublicId = details.summary.publicId;
    const { id: workspaceId, ...notebook } = await person.call(createWorkspace, { body: { samplePublicId } });
    const subject = reportSubject({ id: workspaceId, ...notebook }, patientFacts(details));
    const { subject: signed } = await person.call(moveToFinal, { params: { workspaceId }, body: { subject } });
    assert.deepEqual(signed, subject);
    return subject;
  };

  // Hides the function of the same name inside this test.
  const told = { patientSex: 'female', primaryDiagnosis: 'Rett', hpoTerms: ['Seizure (HP:0001250)'] };
  for (const body of [trio, pair]) {
    const analysis = await anna.call(linkSamples, { body });
    assert.deepEqual(await signedBy(anna, analysis), { ...told, collectionDate: 'Unknown' });

    const own = await anna.call(getSampleDetails, { query: { id: String(analysis.id) } });
    // The patient's facts are only looked up for the report. They are not copied into the
    // analysis, whose own fields stay empty.
    assert.deepEqual([own.sex, own.diagnosis, own.phenotypeHO], [undefined, undefined, []], 'its own page stays');
    // What is entered at the analysis itself wins over the patient's diagnosis and terms. The sex
    // is not entered there, so it still comes from the patient.
    await tell(own.summary, { phenotypeHO: ['HP:0001251'], diagnosis: 'CDKL5' });
    const overruled = { primaryDiagnosis: 'CDKL5', hpoTerms: ['Ataxia (HP:0001251)'] };
    assert.deepEqual(await signedBy(anna, analysis), { ...told, ...overruled, collectionDate: 'Unknown' });
  }

  // Bert links the trio while the patient is still shared, and only then does she leave the
  // clinic. Each fact must then say that she is not shared, even the collection date, which would
  // otherwise read Unknown.
  const berts = await bert.call(linkSamples, { body: trio });
  await command('ORGANIZATION_REMOVE')(patient);
  const closed = '"Sample_P" is not shared';
  assert.deepEqual(await signedBy(bert, berts), {
    patientSex: closed,
    primaryDiagnosis: closed,
    hpoTerms: [closed],
    collectionDate: closed,
  });
});
