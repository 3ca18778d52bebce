/*
 * Declares the requests that search analyses and read what belongs to one sample. Both lists build
 * on the same `search` fields and answer with the same page type. The public list replaces five of
 * these fields with more lenient ones and turns their values into the internal form, so that
 * repeated labels "a" and "b" become "a,b". A field added to `search` therefore reaches both
 * lists.
 */
import * as v from 'valibot';
import type { SampleAnalysisContext } from '#shared/analysis-context';
import { answers, endpoint } from '#shared/api/endpoint';
import { filledText, instant, integer, listOf, pageIndex, pageSize } from '#shared/api/fields';
import type { QcAnswer } from '#shared/qc-report';
import type { AnalysesListPage, SampleDetails, SampleEvent, SampleSuggestion } from '#shared/sample';

const text = v.optional(v.string());

/** An empty value filters nothing. Labels are joined with ",". */
const search = v.object({
  q: text,
  page: v.optional(v.pipe(pageIndex, v.minValue(1)), 1),
  pageSize: v.optional(pageSize, 20),
  includeDeleted: v.optional(v.boolean()),
  sampleName: text,
  projectName: text,
  sequencingId: text,
  target: text,
  experimentType: text,
  tag: text,
  labels: text,
  labelsExcluded: text,
  assignment: v.optional(integer),
  path: text,
  computationalStatus: text,
  analysisStatus: text,
  organization: v.optional(integer),
  createdBefore: v.optional(instant),
  createdAfter: v.optional(instant),
  qOperator: v.optional(v.picklist(['AND', 'OR'])),
});

/**
 * Without parameters this asks for page 1 with 20 entries. Page 0 is refused by the minimum in
 * `search`.
 */
export const listAnalyses = endpoint('GET', '/api-x/v1/analyses/list', {
  query: search,
  answer: answers<AnalysesListPage>(),
});

/**
 * Turns a plain day into the text of its first moment in UTC: "2024-03-05" becomes
 * "2024-03-05T00:00:00.000Z". As `createdBefore`, a day therefore stands for its start and not its
 * end.
 */
const day = v.pipe(
  v.string(),
  v.isoDate(),
  v.toDate(),
  v.transform((date) => date.toISOString()),
);

/** The same, for the users' own programs: it also takes plain days, repeated labels and Python's "True". */
export const listPublicAnalyses = endpoint('GET', '/api-public/v1/analyses/list', {
  query: v.object({
    ...search.entries,
    includeDeleted: v.optional(
      v.pipe(
        v.picklist(['true', 'True', 'false', 'False']),
        v.transform((flag) => /^t/i.test(flag)),
      ),
    ),
    labels: v.optional(
      v.pipe(
        listOf(v.string()),
        v.transform((labels) => labels.join(',')),
      ),
    ),
    createdBefore: v.optional(v.union([day, instant])),
    createdAfter: v.optional(v.union([day, instant])),
  }),
  answer: answers<AnalysesListPage>(),
});

export const suggestSamples = endpoint('GET', '/api2/samples-suggest', {
  query: v.object({ q: text }),
  answer: answers<{ samples: SampleSuggestion[] }>(),
});

/** The trios, pairs and joint analyses that were made of these samples, as far as the caller may see them. */
export const listAnalysesOf = endpoint('POST', '/api-x/v1/analyses/made-of', {
  body: v.object({ sampleIds: listOf(integer) }),
  answer: answers<{ publicId: string; name: string }[]>(),
});

/**
 * Shared by the three requests below, which differ only in their paths. A change to the query or
 * the answer here changes the public request too, on which users' own programs rely.
 */
const details = { query: v.object({ id: filledText }), answer: answers<SampleDetails>() };

export const getSampleDetails = endpoint('GET', '/api2/sample/details', details);

export const getAnalysis = endpoint('GET', '/api-x/v1/analyses', details);

/** The same, for the users' own programs. */
export const getPublicSampleDetails = endpoint('GET', '/api-public/v1/analyses', details);

/**
 * Here the id is part of the path, while the details requests take it from the query.
 */
export const getAnalysisContext = endpoint('GET', '/api-x/v1/sample/:id/analysis-context', {
  answer: answers<SampleAnalysisContext>(),
});

export const getQcReports = endpoint('GET', '/api-x/v1/analyses/:id/qc-reports', {
  answer: answers<QcAnswer>(),
});

/**
 * The sample is given as `sample`, not as `id`. When `coarseOnly` is left out, it is parsed as
 * false.
 */
export const listSampleEvents = endpoint('GET', '/api-events/events', {
  query: v.object({ sample: filledText, coarseOnly: v.optional(v.boolean(), false) }),
  answer: answers<SampleEvent[]>(),
});
