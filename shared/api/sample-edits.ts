// What users add to a sample. "id" is its number or its public id.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { filledText, integer, replacing } from '#shared/api/fields';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import { SampleEventType } from '#shared/enumerations';
import type { SampleDetails, SampleEvent } from '#shared/sample';

const { name, project, target, experimentType, assignment, reviewAssignment, ...detailFacts } = SAMPLE_FACTS;
const { labels, phenotypeHO } = detailFacts;
const answer = answers<void>();

/** The whole form: what is left out is cleared. */
export const patchSampleDetails = endpoint('PATCH', '/api-x/v1/analyses/:id/details', {
  body: v.object(replacing(detailFacts)),
  answer,
});

/** Here and in the two assignments, an empty body clears. */
export const patchSampleLabels = endpoint('PATCH', '/api-x/v1/analyses/:id/labels', {
  body: v.object(replacing({ labels })),
  answer,
});

export const patchSampleAssignment = endpoint('PATCH', '/api-x/v1/analyses/:id/assignment', {
  body: v.object(replacing({ assignment })),
  answer,
});

export const patchSampleReviewAssignment = endpoint('PATCH', '/api-x/v1/analyses/:id/review-assignment', {
  body: v.object(replacing({ reviewAssignment })),
  answer,
});

export const patchSamplePhenotype = endpoint('PATCH', '/api-x/v1/analyses/:id/phenotype', {
  body: v.object(replacing({ phenotypeHO: phenotypeHO.wrapped })),
  answer,
});

/** What is left out stays. */
export const patchSample = endpoint('PATCH', '/api-x/v1/analyze/:id', {
  body: v.object(replacing({ labels, assignment })),
  answer,
});

export const editSample = endpoint('POST', '/api2/sample2/edit', {
  body: v.object({
    summary: v.object({ id: v.optional(integer), publicId: filledText, name, project }),
    target,
    experimentType,
    seen: replacing({ name, project, target, experimentType }).seen,
  }),
  answer: answers<SampleDetails>(),
});

/** Its author cannot take it back, and everybody who has the sample must be able to read on. */
export const LONGEST_COMMENT = 20_000;

export const addSampleEvent = endpoint('POST', '/api-events/events', {
  body: v.object({
    type: v.enum(SampleEventType),
    comment: v.optional(v.pipe(v.string(), v.maxLength(LONGEST_COMMENT, 'A comment holds at most 20,000 characters.'))),
    sampleSummaryCarrier: v.optional(
      v.object({ id: v.optional(integer), publicId: v.optional(v.string()), name: v.optional(v.string()) }),
    ),
  }),
  answer: answers<SampleEvent>(),
});
