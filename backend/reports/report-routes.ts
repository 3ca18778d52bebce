import { randomUUID } from 'node:crypto';
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { ManagedFileType } from '#shared/enumerations';
import type { ManagedFile } from '#shared/managed-file';
import { attachment, fileResponse } from '../http/file-response.ts';
import { found, HttpError } from '../http/http-error.ts';
import { MEGABYTE } from '../http/request-body.ts';
import { route, type ApiRequest, type Route } from '../http/route.ts';
import { object, oneOf, record, satisfying } from '../http/shape.ts';
import type { Records } from '../records/records.ts';
import { openTemplate, renderReport } from './render-report.ts';

const BASE = '/api-x/v1/managed-files';
const DOCX = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';

const form = satisfying((value) => value instanceof FormData, 'an upload');
const upload = object({
  file: satisfying((value) => value instanceof File, 'a file'),
  fileType: oneOf(Object.values(ManagedFileType)),
});

/** The files that the user keeps for later use, and the reports made from the templates among them. */
export function reportRoutes(records: Records, dataDir: string): Route[] {
  const files = records.collection<ManagedFile>('managed-file');
  const folder = join(dataDir, 'managed-files');
  const pathOf = ({ id }: ManagedFile) => join(folder, id);

  async function store({ query, body }: ApiRequest): Promise<ManagedFile> {
    checkPersonal(query);
    const { file, fileType } = upload(Object.fromEntries(form(body)));
    const bytes = await file.bytes();
    if (fileType === 'DOCX_TEMPLATE') openTemplate(bytes);
    const uploadedAt = new Date().toISOString();
    const stored = { id: randomUUID(), originalFilename: file.name, fileType, sizeBytes: file.size, uploadedAt };
    await mkdir(folder, { recursive: true });
    await writeFile(pathOf(stored), bytes, { flush: true });
    files.put(stored.id, stored, fileType);
    return stored;
  }

  return [
    route('GET', BASE, ({ query }) => {
      checkPersonal(query);
      return files.list(query.get('fileType') ?? undefined);
    }),
    route('POST', BASE, store, { maxBodyBytes: 50 * MEGABYTE }),
    route('GET', `${BASE}/:id/download`, async ({ params }) => {
      const file = found(files.get(params.id), 'The file');
      const mediaType = file.fileType === 'DOCX_TEMPLATE' ? DOCX : 'application/octet-stream';
      return attachment(await fileResponse(pathOf(file), mediaType), file.originalFilename ?? file.id);
    }),
    route('DELETE', `${BASE}/:id`, async ({ params }) => {
      const file = found(files.get(params.id), 'The file');
      files.delete(file.id);
      await rm(pathOf(file), { force: true });
    }),
    route('POST', '/api-x/v1/report-templates/:id/render', async ({ params, body }) => {
      const template = await readFile(pathOf(found(files.get(params.id), 'The template')));
      const report = renderReport(template, object({ data: record })(body).data);
      return new Response(report, { headers: { 'Content-Type': DOCX } });
    }),
  ];
}

function checkPersonal(query: URLSearchParams): void {
  if (query.has('organizationId')) throw new HttpError(403, 'You are not a member of this organisation.');
}
