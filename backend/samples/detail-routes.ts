/*
 * Answers requests for a sample's details and stores edits to them. The edit routes all go through
 * change, which fetches the sample for the caller and hands the new facts to sampleFacts, together
 * with what the page had seen. Reading goes through readDetails, which joins the sample's facts,
 * its members, its status with the reasons for a failure, and its statistics. Editing the sample's
 * main data does both in turn: it changes, tells the notebooks of a new name, and answers with
 * fresh details.
 */
import * as api from '#shared/api/sample-edits';
import { getAnalysis, getPublicSampleDetails, getSampleDetails } from '#shared/api/samples';
import type { MemberRef, PatientFacts, SampleDetails } from '#shared/sample';
import type { Imports } from '../files/imports/imports.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Asked, type Route } from '../http/route.ts';
import type { Facts } from './fact-changes.ts';
import { factsOfPatient } from './facts-of-patient.ts';
import { failureTexts, lackTexts, type FailureSources } from './failures.ts';
import { sampleStatistics } from './qc/sample-statistics.ts';
import { sampleDetails, type DescribeTerm, type FindPlace } from './sample-details.ts';
import type { SampleEvents } from './sample-events.ts';
import type { SampleFacts } from './sample-facts.ts';
import type { SampleLinks } from './sample-links.ts';
import type { LocalSample } from './local-sample.ts';
import type { Notebooks } from './sample-commands.ts';
import type { Samples } from './samples.ts';

interface Stores extends FailureSources {
  samples: Samples;
  sampleFacts: SampleFacts;
  sampleEvents: SampleEvents;
  sampleLinks: SampleLinks;
  imports: Imports;
  workspaces: Notebooks;
}

/**
 * The form's fields come from the request schema, so a field added there is also cleared when a
 * page leaves it out. "seen" is taken away because it is passed to change by itself and is not a
 * fact to store.
 */
const { seen: _, ...formFields } = api.patchSampleDetails.body?.entries ?? {};

/** The page can say "empty" only by leaving a field out. */
const EMPTY_FORM: Partial<Facts> = {
  ...Object.fromEntries(Object.keys(formFields).map((field) => [field, undefined])),
  labels: [],
  phenotypeHO: [],
};

/**
 * For each role the recorded sex that contradicts it. Other roles have no entry and are never
 * remarked on.
 */
const UNLIKELY_SEX: Partial<Record<string, string>> = { mother: 'male', father: 'female' };

type OfSample = { caller: Caller; params: { id: string } };

export function detailRoutes(stores: Stores, describeTerm: DescribeTerm, findPlace: FindPlace): Route[] {
  const { samples, sampleFacts, sampleEvents, sampleLinks, imports, workspaces } = stores;
  // The sample is fetched anew for each change, so access is decided by the caller of that very
  // request. Only the keys present in changes are handed on; a key that is present with undefined
  // differs from one that is absent, which is what EMPTY_FORM relies on.
  const change = ({ caller, params }: OfSample, changes: Partial<Facts>, seen: Partial<Facts> | undefined) =>
    sampleFacts.change(caller, samples.get(caller, params.id), changes, seen);

  // Replaces the stored term ids by their descriptions. Without terms the list is empty rather
  // than missing, and the order is that of the ids, even though they are described at the same
  // time.
  async function patientOf(caller: Caller, sample: LocalSample): Promise<PatientFacts> {
    const { phenotypeHO = [], ...facts } = factsOfPatient(stores, caller, sample);
    return { ...facts, phenotypeHO: await Promise.all(phenotypeHO.map(describeTerm)) };
  }

  async function readDetails({
    caller,
    query,
  }: Pick<Asked<typeof getSampleDetails>, 'caller' | 'query'>): Promise<SampleDetails> {
    const sample = samples.get(caller, query.id);
    // Worked out once, because the status and the failure texts below both need it.
    const open = imports.readableBy(caller);
    const status = samples.statusOf(caller, sample, open);
    const members = sampleLinks.membersOf(caller, sample);
    // A member that was shared may no longer be. The analysis still tells its name.
    const refTo = async (role: string, id: number): Promise<MemberRef> => {
      // find and not get: a member that the caller cannot open must not make the whole page fail.
      const member = samples.find(caller, id);
      const { name = '', lack } = members.find((one) => one.id === id) ?? {};
      // Only the name and what is lacking go out here. Without an id or facts, nothing else about
      // the unreadable member is told.
      if (!member) return { name, lack };
      const { sex } = sampleFacts.of(member);
      // Set only on a contradiction: a mother recorded as male yields "male", one recorded as
      // female or without a sex yields undefined.
      const recordedSex = sex && sex === UNLIKELY_SEX[role] ? sex : undefined;
      // The patient's facts are added for these two roles alone, and are read under the caller's
      // access like the rest.
      const facts = role === 'child' || role === 'modified' ? await patientOf(caller, member) : undefined;
      return { id, publicId: member.publicId, name: member.name, lack, recordedSex, facts };
    };
    // Pairs of folder and lack, for the members that lack something. If two share a folder, the
    // later one wins when the pairs become an object.
    const lacking = members.flatMap(({ folder, lack }) => (lack ? [[folder, lack] as const] : []));
    // What members lack is told whatever the status is; the other failure texts are gathered only
    // for a sample that failed.
    const failures = [
      ...lackTexts(members),
      ...(status === 'QC_FAILED' ? failureTexts(stores, caller, sample, open) : []),
    ];
    return {
      ...(await sampleDetails(sample, status, sampleFacts, describeTerm, findPlace, refTo)),
      ...(lacking.length > 0 && { lackingFolders: Object.fromEntries(lacking) }),
      ...(failures.length > 0 && { failures }),
      statistics: await sampleStatistics(imports, caller, sample),
    };
  }

  return [
    route(getSampleDetails, 'signed-in', readDetails),
    route(getAnalysis, 'signed-in', readDetails),
    route(getPublicSampleDetails, 'signed-in', readDetails),

    route(api.patchSampleDetails, 'signed-in', ({ body: { seen, ...form }, ...asked }) =>
      change(asked, { ...EMPTY_FORM, ...form }, seen),
    ),
    route(api.patchSampleLabels, 'signed-in', ({ body: { seen, labels = [] }, ...asked }) =>
      change(asked, { labels }, seen),
    ),
    route(api.patchSamplePhenotype, 'signed-in', ({ body: { seen, ...terms }, ...asked }) =>
      change(asked, terms, seen),
    ),
    route(api.patchSampleAssignment, 'signed-in', ({ body: { seen, assignment }, ...asked }) =>
      change(asked, { assignment }, seen),
    ),
    route(api.patchSampleReviewAssignment, 'signed-in', ({ body: { seen, reviewAssignment }, ...asked }) =>
      change(asked, { reviewAssignment }, seen),
    ),
    route(api.patchSample, 'signed-in', ({ body: { seen, ...changes }, ...asked }) => change(asked, changes, seen)),
    route(api.editSample, 'signed-in', ({ caller, body: { summary, target, experimentType, seen } }) => {
      const { publicId: id, name, project } = summary;
      // Read before the change, since the message to the notebooks needs the old name.
      const before = samples.get(caller, id);
      // An empty target becomes undefined, the same way of saying "empty" that the form uses.
      change({ caller, params: { id } }, { name, project, target: target || undefined, experimentType }, seen);
      // Fetched again so that the comparison uses the name as it was stored, not as it was sent.
      // If it did not change, the notebooks are told nothing.
      const after = samples.get(caller, id);
      if (after.name !== before.name)
        workspaces.tell(caller, after, `Sample renamed from "${before.name}" to "${after.name}"`);
      return readDetails({ caller, query: { id } });
    }),

    route(api.addSampleEvent, 'signed-in', ({ caller, once, body: { type, comment, sampleSummaryCarrier: named } }) => {
      // The public id goes first; an empty one, or a number of 0, counts as not given.
      const id = named?.publicId || named?.id;
      if (!id) throw new HttpError(400, 'Name the sample that this belongs to.');
      return once(() => sampleEvents.add(caller, samples.get(caller, id), type, comment));
    }),
  ];
}
