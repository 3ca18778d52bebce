import * as v from 'valibot';
import type { SampleAnalysisContext } from '#shared/analysis-context';
import { answers, endpoint } from '#shared/api/endpoint';
import { filledText } from '#shared/api/fields';
import type { QcReport, SampleDetails, SampleEvent } from '#shared/sample';

export const getSampleDetails = endpoint('GET', '/api2/sample/details', {
  query: v.object({ id: filledText }),
  answer: answers<SampleDetails>(),
});

export const getAnalysisContext = endpoint('GET', '/api-x/v1/sample/:id/analysis-context', {
  answer: answers<SampleAnalysisContext>(),
});

export const getQcReports = endpoint('GET', '/api-x/v1/analyses/:id/qc-reports', {
  answer: answers<{ reports?: QcReport[]; warnings?: string[] }>(),
});

export const listSampleEvents = endpoint('GET', '/api-events/events', {
  query: v.object({ sample: filledText, coarseOnly: v.optional(v.boolean(), false) }),
  answer: answers<SampleEvent[]>(),
});
