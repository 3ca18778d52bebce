import type { SampleDetails } from '#shared/sample';
import { isWorkspaceEventDetail } from '#shared/workspace-history';
import { route, type Route } from '../http/route.ts';
import { requiredQuery } from '../http/shape.ts';
import type { Workspaces } from '../workspaces/workspaces.ts';
import { analysisContextOf } from './analysis-context.ts';
import type { Samples } from './samples.ts';

export function sampleRoutes(samples: Samples, workspaces: Workspaces): Route[] {
  return [
    route('GET', '/api-x/v1/sample/:id/analysis-context', ({ params }) => analysisContextOf(samples.get(params.id))),
    route('GET', '/api2/sample/details', ({ query }): SampleDetails => {
      const { publicId, name, createdDate, path } = samples.get(requiredQuery(query, 'id'));
      return { summary: { publicId, name }, createdDate, path, phenotypeHO: [], organizations: [] };
    }),
    route('GET', '/api-events/events', ({ query }) => {
      const { publicId, createdDate, path } = samples.get(requiredQuery(query, 'sample'));
      const history = workspaces.historyOfSample(publicId).map((event) => ({
        ...event,
        type: isWorkspaceEventDetail(event.workspaceEventType) ? 'workspace_detail' : 'workspace_coarse',
        user: { publicId: event.actor?.userPublicId, displayName: event.actor?.displayName },
        comment: event.description,
      }));
      return [
        { type: 'sample_created', date: createdDate, comment: path },
        ...history.filter(({ type }) => type === 'workspace_coarse' || query.get('coarseOnly') !== 'true'),
      ];
    }),
    // Quality reports are made by the cloud's pipelines, which a local sample never goes through.
    route('GET', '/api-x/v1/analyses/:id/qc-reports', ({ params }) => {
      samples.get(params.id);
      return { reports: [], warnings: [] };
    }),
  ];
}
