/*
 * Puts together the details page of a sample from its stored row, the facts users entered and the
 * holders of the sample. Account numbers, term ids, a place id and member ids are turned into
 * something readable, partly through functions the caller passes in. The raw facts are laid down
 * first and the readable values replace them.
 */
import type { MemberRef, SampleDetails, SampleTerm } from '#shared/sample';
import { STATUS_TEXTS, type StatusCode } from './computational-status.ts';
import { labelsIn } from './file-places.ts';
import type { SampleFacts } from './sample-facts.ts';
import type { LocalSample } from './local-sample.ts';

export type DescribeTerm = (id: string) => Promise<SampleTerm>;
export type FindPlace = (geonameId: number) => Promise<{ canonicalName: string; countryName: string } | undefined>;

/** What nobody has entered is absent. */
export async function sampleDetails(
  sample: LocalSample,
  status: StatusCode | undefined,
  facts: SampleFacts,
  describeTerm: DescribeTerm,
  findPlace: FindPlace,
  refTo: (role: string, id: number) => Promise<MemberRef>,
): Promise<SampleDetails> {
  const { id, publicId, createdDate, deletedDate, path } = sample;
  // What is taken out by name here does not reach the answer through the spread of entered. Most
  // of it goes into the summary instead.
  const { name, experimentType, project, sequencingId, labels, members = {}, ...entered } = facts.of(sample);
  const { owner, organizations } = facts.holdersOf(sample);
  const people = {
    assignment: facts.assignee(sample, entered.assignment),
    reviewAssignment: facts.assignee(sample, entered.reviewAssignment),
  };
  const computationalStatus = status && STATUS_TEXTS[status];
  const summary = { id, publicId, name, project, owner, computationalStatus, sequencingId, experimentType };
  const origin = entered.reportedGeographicOrigin;
  // A place that is not found leaves both names undefined, and the rest of the origin is kept.
  const place = origin && (await findPlace(origin.geonameId));
  // Starts all lookups at once; they are awaited below. The role becomes the key in the answer, so
  // members of { father: 12 } give a father that holds the reference to sample 12.
  const memberRefs = Object.entries(members).map(async ([role, member]) => [role, await refTo(role, member)] as const);
  // The order matters: entered still holds assignment and reviewAssignment as account numbers, and
  // people has to come later to replace them.
  return {
    ...entered,
    ...people,
    summary: { ...summary, ...people, labels: [...labels], deletedDate },
    createdDate,
    path: path || undefined,
    organizations,
    reads: readSetsOf(sample, { project, sequencingId }),
    ...Object.fromEntries(await Promise.all(memberRefs)),
    reportedGeographicOrigin: origin && {
      ...origin,
      canonicalName: place?.canonicalName,
      countryName: place?.countryName,
    },
    targetManagedFileName: facts.targetFileName(entered.targetManagedFileId),
    phenotypeHO: await Promise.all(entered.phenotypeHO.map(describeTerm)),
  };
}

/**
 * Files without reads are skipped, and a sample with no read set gives undefined instead of an
 * empty list. Reads that do not say otherwise count as deduplicated and have an empty target.
 */
function readSetsOf(sample: LocalSample, { project = '', sequencingId = '' }): SampleDetails['reads'] {
  const labelOf = labelsIn(sample);
  const sets = sample.files.flatMap((file) => {
    if (!file.reads) return [];
    const { deduplicate = true, target = '' } = file.reads;
    return { sequencingId, projectName: project, name: labelOf(file), target, deduplicate };
  });
  return sets.length > 0 ? sets : undefined;
}
