import { readFile } from 'node:fs/promises';
import { LOCAL_USER as caller } from '../account/local-user.ts';
import { route, type Route } from '../http/route.ts';
import { object, record } from '../http/shape.ts';
import { DOCX_MEDIA_TYPE, type ManagedFiles } from '../managed-files/managed-files.ts';
import { renderReport } from './render-report.ts';

export function reportRoutes(files: ManagedFiles): Route[] {
  return [
    route('POST', '/api-x/v1/report-templates/:id/render', async ({ params, body }) => {
      const template = await readFile(files.get(caller, params.id, 'The template').path);
      const report = renderReport(template, object({ data: record })(body).data);
      return new Response(report, { headers: { 'Content-Type': DOCX_MEDIA_TYPE } });
    }),
  ];
}
