/*
 * Answers three requests with a filled report: a stored template with the data of the request, a
 * template sent in the body with the example report, or a stored one with that example. All three
 * end in `filled`, which hands path and data to a reader job and returns the result as a DOCX.
 */
import { renderReportTemplate, renderSampleReport, renderSampleReportById } from '#shared/api/reports';
import type { Caller } from '../http/caller.ts';
import { route, type Route } from '../http/route.ts';
import { DOCX_MEDIA_TYPE, type ManagedFiles } from '../managed-files/managed-files.ts';
import type { Readers } from '../reader/readers.ts';
import { exampleReport } from './example-report.ts';
import { fillTemplate } from './template-jobs.ts';

export function reportRoutes(files: ManagedFiles, readers: Readers): Route[] {
  // It runs before `filled` is called, so if this lookup throws, no job starts.
  const stored = (caller: Caller, id: string) => files.get(caller, id, 'The template').path;

  async function filled(caller: Caller, path: string, data: object): Promise<Response> {
    const report = await readers.run(fillTemplate, { path, data }, caller);
    return new Response(report, { headers: { 'Content-Type': DOCX_MEDIA_TYPE } });
  }

  return [
    route(renderReportTemplate, 'signed-in', ({ caller, params, body }) =>
      filled(caller, stored(caller, params.id), body.data),
    ),
    route(renderSampleReport, 'signed-in', ({ caller, body }) => filled(caller, body.template.path, exampleReport())),
    route(renderSampleReportById, 'signed-in', ({ caller, params }) =>
      filled(caller, stored(caller, params.id), exampleReport()),
    ),
  ];
}
