import { browseResultFiles } from '#shared/api/sample-files';
import { getAnalysisContext, getQcReports, getSampleDetails, listAnalyses } from '#shared/api/samples';
import { route, type Route } from '../http/route.ts';
import { analysisContextOf } from './analysis-context.ts';
import { folderListing } from './folder-listing.ts';
import type { Samples } from './samples.ts';

export function sampleRoutes(samples: Samples): Route[] {
  return [
    route(listAnalyses, 'signed-in', ({ caller, query }) => samples.list(caller, query)),
    route(getAnalysisContext, 'signed-in', ({ caller, params }) => analysisContextOf(samples.get(caller, params.id))),
    route(getSampleDetails, 'signed-in', ({ caller, query }) => {
      const { id, publicId, name, createdDate, path } = samples.get(caller, query.id);
      return { summary: { id, publicId, name }, createdDate, path, phenotypeHO: [], organizations: [] };
    }),
    route(browseResultFiles, 'signed-in', ({ caller, query }) =>
      folderListing(samples.get(caller, query.id), query.path),
    ),
    // Quality reports are made by the cloud's pipelines, which a local sample never goes through.
    route(getQcReports, 'signed-in', ({ caller, params }) => {
      samples.get(caller, params.id);
      return { reports: [], warnings: [] };
    }),
  ];
}
