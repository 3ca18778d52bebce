import * as api from '#shared/api/sample-edits';
import { getAnalysis, getPublicSampleDetails, getSampleDetails } from '#shared/api/samples';
import type { SampleDetails } from '#shared/sample';
import type { Imports } from '../files/imports/imports.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Asked, type Route } from '../http/route.ts';
import type { Facts } from './fact-changes.ts';
import { sampleStatistics } from './qc/sample-statistics.ts';
import { sampleDetails, type DescribeTerm, type FindPlace } from './sample-details.ts';
import type { SampleEvents } from './sample-events.ts';
import type { SampleFacts } from './sample-facts.ts';
import type { LocalSample, Samples } from './samples.ts';

interface Stores {
  samples: Samples;
  sampleFacts: SampleFacts;
  sampleEvents: SampleEvents;
  imports: Imports;
  workspaces: { followRename(caller: Caller, sample: LocalSample): void };
}

/** The page can say "empty" only by leaving a field out. */
const EMPTY_FORM: Partial<Facts> = {
  ...Object.fromEntries(Object.keys(api.patchSampleDetails.body?.entries ?? {}).map((field) => [field, undefined])),
  labels: [],
  phenotypeHO: [],
};

export function detailRoutes(stores: Stores, describeTerm: DescribeTerm, findPlace: FindPlace): Route[] {
  const { samples, sampleFacts, sampleEvents, imports, workspaces } = stores;
  const change = ({ caller, params }: { caller: Caller; params: { id: string } }, changes: Partial<Facts>) =>
    sampleFacts.change(caller, samples.get(caller, params.id), changes);

  async function readDetails({
    caller,
    query,
  }: Pick<Asked<typeof getSampleDetails>, 'caller' | 'query'>): Promise<SampleDetails> {
    const sample = samples.get(caller, query.id);
    // A member that was shared may no longer be.
    const refTo = (id: number) => {
      const member = samples.find(caller, id);
      return member && { id, publicId: member.publicId, name: member.name };
    };
    const status = samples.statusOf(sample, imports.readableBy(caller));
    const details = await sampleDetails(sample, status, sampleFacts, describeTerm, findPlace, refTo);
    return { ...details, statistics: await sampleStatistics(imports, caller, sample) };
  }

  return [
    route(getSampleDetails, 'signed-in', readDetails),
    route(getAnalysis, 'signed-in', readDetails),
    route(getPublicSampleDetails, 'signed-in', readDetails),

    route(api.patchSampleDetails, 'signed-in', (asked) => change(asked, { ...EMPTY_FORM, ...asked.body })),
    route(api.patchSampleLabels, 'signed-in', (asked) => change(asked, { labels: asked.body.labels ?? [] })),
    route(api.patchSamplePhenotype, 'signed-in', (asked) => change(asked, asked.body)),
    route(api.patchSampleAssignment, 'signed-in', (asked) =>
      change(asked, { assignment: asked.body.assignment ?? undefined }),
    ),
    route(api.patchSampleReviewAssignment, 'signed-in', (asked) =>
      change(asked, { reviewAssignment: asked.body.reviewAssignment ?? undefined }),
    ),
    route(api.patchSample, 'signed-in', ({ body: { assignment, ...others }, ...asked }) =>
      change(asked, assignment === undefined ? others : { ...others, assignment: assignment ?? undefined }),
    ),
    route(api.editSample, 'signed-in', ({ caller, body: { summary, target, experimentType } }) => {
      const { publicId: id, name, project } = summary;
      change({ caller, params: { id } }, { name, project, target: target || undefined, experimentType });
      workspaces.followRename(caller, samples.get(caller, id));
      return readDetails({ caller, query: { id } });
    }),

    route(api.addSampleEvent, 'signed-in', ({ caller, body: { type, comment, sampleSummaryCarrier: named } }) => {
      const id = named?.publicId || named?.id;
      if (!id) throw new HttpError(400, 'Name the sample that this belongs to.');
      return sampleEvents.add(caller, samples.get(caller, id), type, comment);
    }),
  ];
}
