import { readFile } from 'node:fs/promises';
import { renderReportTemplate, renderSampleReport, renderSampleReportById } from '#shared/api/reports';
import type { Caller } from '../http/caller.ts';
import { route, type Route } from '../http/route.ts';
import { DOCX_MEDIA_TYPE, type ManagedFiles } from '../managed-files/managed-files.ts';
import { exampleReport } from './example-report.ts';
import { renderReport } from './render-report.ts';

export function reportRoutes(files: ManagedFiles): Route[] {
  const stored = (caller: Caller, id: string) => files.get(caller, id, 'The template').path;
  return [
    route(renderReportTemplate, 'signed-in', ({ caller, params, body }) =>
      filled(stored(caller, params.id), body.data),
    ),
    route(renderSampleReport, 'signed-in', ({ body }) => filled(body.template.path, exampleReport())),
    route(renderSampleReportById, 'signed-in', ({ caller, params }) =>
      filled(stored(caller, params.id), exampleReport()),
    ),
  ];
}

async function filled(templatePath: string, data: object): Promise<Response> {
  const report = await renderReport(await readFile(templatePath), data);
  return new Response(report, { headers: { 'Content-Type': DOCX_MEDIA_TYPE } });
}
