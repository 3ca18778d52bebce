/*
 * Serves an imported BigBed file in two ways: as raw bytes, for which the caller may name a range,
 * and as a region made of rows that the caller sends along. Both routes get the file through
 * `bigBed`, which refuses other formats. The second turns the rows into typed columns, reads the
 * same stretch on this side, and adds the region only if that reading did not throw.
 */
import { getBigBedContent, loadBigBedWindow } from '#shared/api/imports';
import { bedValue } from '#shared/bed-fields';
import type { Caller } from '../../http/caller.ts';
import { fileResponse } from '../../http/file-response.ts';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import { RowWriter } from '../../tables/row-writer.ts';
import type { Span } from '../compression/region-index.ts';
import { assertUnchanged } from '../compression/source-file.ts';
import type { OpenedFile } from '../imports/file-format.ts';
import type { Imports } from '../imports/imports.ts';
import { spanOf } from '../imports/region-span.ts';
import { bedColumnConfig } from './bed-columns.ts';

export function bigBedRoutes(imports: Imports): Route[] {
  async function bigBed(caller: Caller, id: string) {
    const open = await imports.get(caller, id);
    if (open.opened.format !== 'bigbed') throw new HttpError(400, 'This is not a BigBed file.');
    return open;
  }

  return [
    route(getBigBedContent, 'signed-in', async ({ caller, params, headers }) => {
      const { file } = (await bigBed(caller, params.id)).opened;
      await assertUnchanged(file);
      return fileResponse(file.path, 'application/octet-stream', headers.range);
    }),
    route(loadBigBedWindow, 'signed-in', async ({ caller, params, body: { fields, rows, ...region } }) => {
      const open = await bigBed(caller, params.id);
      const writer = new RowWriter();
      // Cells go in by the order of `fields`, the same list that `bedColumnConfig` gets below, so
      // values and columns stay matched whatever the key order of a row.
      for (const row of rows) writer.addRow(fields.map(({ name, type }) => bedValue(cellText(row[name]), type)));
      await checkIntact(open.opened, spanOf('bed', region));
      return open.addRegionOf(region, bedColumnConfig(fields), [writer.batch()]);
    }),
  ];
}

/** The page's reader takes damaged blocks for good ones. Reading the same stretch here fails on them. */
async function checkIntact({ rows }: OpenedFile, span: Span): Promise<void> {
  const index = 'relation' in rows ? undefined : await rows.findIndex('');
  // The rows themselves are dropped: draining the iterator is what makes each block get read.
  // Without an index there is nothing to drain, and the check passes.
  await Array.fromAsync(index?.rows(span) ?? []);
}

function cellText(value: unknown): string | undefined {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;
}
