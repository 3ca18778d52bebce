// New samples, and samples made of existing ones. Wherever a sample is named, its number or its public id will do.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { calendarDay, filledText, integer, listOf, shortText } from '#shared/api/fields';
import { ExperimentType, SampleSexType, SampleSourceType } from '#shared/enumerations';

/** A request that is sent again, as its answer was lost, has the same one: it gets the sample that is there already. */
export const ATTEMPT_HEADER = 'X-Mirevo-Attempt';

const text = v.optional(v.string());
const short = v.optional(shortText);
const flag = v.optional(v.boolean());
const sampleId = v.union([integer, filledText]);

export const createAnalysis = endpoint('POST', '/api-x/v1/analyze', {
  body: v.object({
    analysisName: v.pipe(shortText, filledText),
    projectName: short,
    sequencingId: short,
    experimentType: v.enum(ExperimentType),
    sampleSexType: v.optional(v.enum(SampleSexType)),
    sampleSourceType: v.optional(v.enum(SampleSourceType)),
    samplePhenotype: v.optional(v.object({ hpos: v.optional(listOf(filledText)), description: text })),
    affected: flag,
    dateOfBirth: v.optional(calendarDay),
    dateOfBirthNotApplicable: flag,
    dateOfCollection: v.optional(calendarDay),
    labels: v.optional(listOf(shortText)),
    reportedGeographicOrigin: v.optional(v.object({ geonameId: integer })),
    targetManagedFileId: text,
    /** Their members work on the sample too. */
    organizationIds: v.optional(listOf(integer)),
    /** The name of a capture target. */
    enrichment: short,
  }),
  answer: answers<{ id: number; publicId: string }>(),
});

const named = { name: short, projectName: short, sequencingId: short, target: short };

/** Links samples that stay as they are. */
export const linkSamples = endpoint('POST', '/api2/create-analysis', {
  body: v.variant('experimentType', [
    v.object({
      experimentType: v.literal('TRIO'),
      childId: sampleId,
      motherId: sampleId,
      fatherId: sampleId,
      ...named,
    }),
    v.object({ experimentType: v.literal('PAIR'), wildId: sampleId, modifiedId: sampleId, ...named }),
    v.object({
      experimentType: v.picklist(['JOINT', 'MULTI']),
      sampleIds: v.pipe(listOf(sampleId), v.minLength(2)),
      ...named,
    }),
  ]),
  answer: answers<{ id: number }>(),
});

/** One sample with the files of all. The first gives it its name, unless a new one is given, and its project. */
export const joinSamples = endpoint('POST', '/api-x/join', {
  body: v.object({
    ids: v.pipe(listOf(sampleId), v.minLength(2)),
    newName: short,
    target: short,
    removeSources: flag,
  }),
  answer: answers<{ id: number }>(),
});
