import type { SampleDetails } from '#shared/sample';
import { LOCAL_USER as caller } from '../account/local-user.ts';
import { route, type Route } from '../http/route.ts';
import { requiredQuery } from '../http/shape.ts';
import { analysisContextOf } from './analysis-context.ts';
import type { Samples } from './samples.ts';

export function sampleRoutes(samples: Samples): Route[] {
  return [
    route('GET', '/api-x/v1/sample/:id/analysis-context', ({ params }) =>
      analysisContextOf(samples.get(caller, params.id)),
    ),
    route('GET', '/api2/sample/details', ({ query }): SampleDetails => {
      const { publicId, name, createdDate, path } = samples.get(caller, requiredQuery(query, 'id'));
      return { summary: { publicId, name }, createdDate, path, phenotypeHO: [], organizations: [] };
    }),
    // Quality reports are made by the cloud's pipelines, which a local sample never goes through.
    route('GET', '/api-x/v1/analyses/:id/qc-reports', ({ params }) => {
      samples.get(caller, params.id);
      return { reports: [], warnings: [] };
    }),
  ];
}
