// What users add to a sample. "id" is its number or its public id.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { calendarDay, filledText, integer, replacing } from '#shared/api/fields';
import { ExperimentType, SampleEventType, SampleSexType } from '#shared/enumerations';
import type { SampleDetails, SampleEvent } from '#shared/sample';

const text = v.optional(v.string());
const flag = v.optional(v.boolean());
const labels = v.array(v.string());
const termIds = v.array(filledText);
const day = v.optional(calendarDay);
/** Null takes the person away. */
const person = v.optional(
  v.pipe(
    v.nullable(integer),
    v.transform((id) => id ?? undefined),
  ),
);
const answer = answers<void>();

/** The whole form: what is left out is cleared. */
export const patchSampleDetails = endpoint('PATCH', '/api-x/v1/analyses/:id/details', {
  body: v.object(
    replacing({
      sequencingId: text,
      sex: v.optional(v.enum(SampleSexType)),
      affected: flag,
      dateOfBirth: day,
      dateOfBirthNotApplicable: flag,
      dateOfCollection: day,
      reportedGeographicOrigin: v.optional(v.object({ geonameId: integer })),
      targetManagedFileId: text,
      useInReferenceSet: flag,
      phenotype: text,
      diagnosis: text,
      phenotypeHO: v.optional(termIds),
      labels: v.optional(labels),
    }),
  ),
  answer,
});

/** Here and in the two assignments, an empty body clears. */
export const patchSampleLabels = endpoint('PATCH', '/api-x/v1/analyses/:id/labels', {
  body: v.object(replacing({ labels: v.optional(labels) })),
  answer,
});

export const patchSampleAssignment = endpoint('PATCH', '/api-x/v1/analyses/:id/assignment', {
  body: v.object(replacing({ assignment: person })),
  answer,
});

export const patchSampleReviewAssignment = endpoint('PATCH', '/api-x/v1/analyses/:id/review-assignment', {
  body: v.object(replacing({ reviewAssignment: person })),
  answer,
});

export const patchSamplePhenotype = endpoint('PATCH', '/api-x/v1/analyses/:id/phenotype', {
  body: v.object(replacing({ phenotypeHO: termIds })),
  answer,
});

/** What is left out stays. */
export const patchSample = endpoint('PATCH', '/api-x/v1/analyze/:id', {
  body: v.object(replacing({ labels: v.optional(labels), assignment: person })),
  answer,
});

/** What the older edit form accepts as a name, a project and a target. */
export const PLAIN_NAME = /^[\w-]*$/;

const plainName = v.pipe(v.string(), v.regex(PLAIN_NAME, 'Use only letters, digits, "-" and "_".'));
const filledName = v.pipe(plainName, v.nonEmpty('This must not be empty.'));

const named = { name: filledName, project: filledName };
const typed = {
  target: v.optional(plainName),
  experimentType: v.pipe(
    v.string(),
    v.enum(ExperimentType, `The type is one of ${Object.values(ExperimentType).join(', ')}.`),
  ),
};

export const editSample = endpoint('POST', '/api2/sample2/edit', {
  body: v.object({
    summary: v.object({ id: v.optional(integer), publicId: filledText, ...named }),
    ...typed,
    seen: replacing({ ...named, ...typed }).seen,
  }),
  answer: answers<SampleDetails>(),
});

/** Its author cannot take it back, and everybody who has the sample must be able to read on. */
export const LONGEST_COMMENT = 20_000;

export const addSampleEvent = endpoint('POST', '/api-events/events', {
  body: v.object({
    type: v.enum(SampleEventType),
    comment: v.optional(v.pipe(v.string(), v.maxLength(LONGEST_COMMENT, 'A comment holds at most 20,000 characters.'))),
    sampleSummaryCarrier: v.optional(v.object({ id: v.optional(integer), publicId: text, name: text })),
  }),
  answer: answers<SampleEvent>(),
});
