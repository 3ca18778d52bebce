import { bedValue } from '#shared/bed-fields';
import { fileResponse } from '../../http/file-response.ts';
import { HttpError } from '../../http/http-error.ts';
import { MEGABYTE } from '../../http/request-body.ts';
import { route, type ApiRequest, type Route } from '../../http/route.ts';
import { filledText, listOf, object, oneOf, optional, record, text } from '../../http/shape.ts';
import { RowWriter } from '../../tables/row-writer.ts';
import type { Span } from '../compression/region-index.ts';
import { assertUnchanged } from '../compression/source-file.ts';
import type { OpenedFile } from '../imports/file-format.ts';
import { IMPORT_PATHS } from '../imports/file-identity.ts';
import { regionRequest, spanOf } from '../imports/import-routes.ts';
import type { Imports } from '../imports/imports.ts';
import { bedColumnConfig } from './bed-columns.ts';

const windowContent = object({
  fields: listOf(
    object({ name: filledText, type: oneOf(['INTEGER', 'FLOAT', 'STRING']), description: optional(text) }),
  ),
  rows: listOf(record),
});

/** The page reads a BigBed's regions itself, by range, and sends the rows back to be made a table. */
export function bigBedRoutes(imports: Imports): Route[] {
  async function bigBed(id: string) {
    const open = await imports.get(id);
    if (open.opened.format !== 'bigbed') throw new HttpError(400, 'This is not a BigBed file.');
    return open;
  }

  async function addWindow({ params, body }: ApiRequest<'id'>) {
    const { fields, rows } = windowContent(body);
    if (fields.length < 3) throw new HttpError(400, 'A window has at least a chromosome, a start and an end.');
    const writer = new RowWriter();
    for (const row of rows) writer.addRow(fields.map(({ name, type }) => bedValue(cellText(row[name]), type)));
    const open = await bigBed(params.id);
    const region = regionRequest(body);
    await checkIntact(open.opened, spanOf('bed', region));
    return open.addRegionOf(region, bedColumnConfig(fields), [writer.batch()]);
  }

  return [
    route('GET', `${IMPORT_PATHS.bed}/:id/content`, async ({ params, headers }) => {
      const { file } = (await bigBed(params.id)).opened;
      await assertUnchanged(file);
      return fileResponse(file.path, 'application/octet-stream', headers.range);
    }),
    route('POST', `${IMPORT_PATHS.bed}/:id/windows`, addWindow, { maxBodyBytes: 256 * MEGABYTE }),
  ];
}

/** The page's reader takes damaged blocks for good ones. Reading the same stretch here fails on them. */
async function checkIntact({ rows }: OpenedFile, span: Span): Promise<void> {
  const index = typeof rows === 'string' ? undefined : await rows.findIndex('');
  await Array.fromAsync(index?.rows(span) ?? []);
}

function cellText(value: unknown): string | undefined {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;
}
