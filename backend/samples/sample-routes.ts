/*
 * Binds the sample endpoints to the stores that answer them. Each route hands on the caller, by
 * whom the stores limit what they return, and the two list routes share one way of answering. The
 * open imports are looked up per request, as the status in a list derives from them.
 */
import { getAnalysisContext, listAnalyses, listAnalysesOf, listPublicAnalyses } from '#shared/api/samples';
import type { Imports } from '../files/imports/imports.ts';
import { route, type Route } from '../http/route.ts';
import { analysisContextOf } from './analysis-context.ts';
import type { SampleLinks } from './sample-links.ts';
import type { Samples } from './samples.ts';

export function sampleRoutes(samples: Samples, sampleLinks: SampleLinks, imports: Imports): Route[] {
  return [
    route(listAnalyses, 'signed-in', ({ caller, query }) => samples.list(caller, query, imports.readableBy(caller))),
    route(listPublicAnalyses, 'signed-in', ({ caller, query }) =>
      samples.list(caller, query, imports.readableBy(caller)),
    ),
    route(listAnalysesOf, 'signed-in', ({ caller, body }) => sampleLinks.analysesOf(caller, body.sampleIds)),
    route(getAnalysisContext, 'signed-in', ({ caller, params }) => {
      // Throws if the caller cannot read the sample, so namesakes are looked up only for one that
      // they can.
      const sample = samples.get(caller, params.id);
      return analysisContextOf(sample, samples.namesakesOf(caller, sample));
    }),
  ];
}
