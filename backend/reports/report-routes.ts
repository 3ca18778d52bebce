import { readFile } from 'node:fs/promises';
import { renderReportTemplate } from '#shared/api/reports';
import { route, type Route } from '../http/route.ts';
import { DOCX_MEDIA_TYPE, type ManagedFiles } from '../managed-files/managed-files.ts';
import { renderReport } from './render-report.ts';

export function reportRoutes(files: ManagedFiles): Route[] {
  return [
    route(renderReportTemplate, 'signed-in', async ({ caller, params, body }) => {
      const template = await readFile(files.get(caller, params.id, 'The template').path);
      return new Response(renderReport(template, body.data), { headers: { 'Content-Type': DOCX_MEDIA_TYPE } });
    }),
  ];
}
