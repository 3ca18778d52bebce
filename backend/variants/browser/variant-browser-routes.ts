/*
 * Serves a sample's variant table page by page, and as an xlsx file. Both routes look the sample
 * up for the caller, open the table of the file asked for and view it through browserColumn and
 * browserFacts, so a filter that works on the page works in the export too.
 */
import { browseVariants, exportBrowsedVariants } from '#shared/api/variant-browser';
import type { Imports } from '../../files/imports/imports.ts';
import type { Caller } from '../../http/caller.ts';
import { route, type Route } from '../../http/route.ts';
import type { Samples } from '../../samples/samples.ts';
import { exportTable } from '../../tables/export-table.ts';
import type { TableEngine } from '../../tables/table-engine.ts';
import { DEFAULT_PAGE_ROWS } from '../../tables/table.ts';
import { browsedTable } from './browsed-table.ts';
import { browsedCalls, browserColumn, fieldOf } from './browser-columns.ts';
import { browserFacts } from './browser-facts.ts';

export function variantBrowserRoutes(samples: Samples, imports: Imports, engine: TableEngine): Route[] {
  const tableOf = (caller: Caller, { sampleId, filename }: Record<'sampleId' | 'filename', string>) =>
    browsedTable(imports, caller, samples.get(caller, sampleId), filename);

  return [
    route(browseVariants, 'signed-in', async ({ caller, params, query, body, signal }) => {
      // Kept apart from the view, because browsedCalls reads the config as stored, before columns
      // are renamed and facts added.
      const stored = await tableOf(caller, params);
      const table = stored.viewedAs(browserColumn, browserFacts);
      // The query wins over the body. The size that was used goes back in the answer, so a caller
      // that named none learns it.
      const pageSize = query.pageSize ?? body.pageSize ?? DEFAULT_PAGE_ROWS;
      const { records, totalSize } = await table.search({ ...body, pageSize }, signal);
      const fields = table.columnsOf(body).map(fieldOf);
      return {
        fields,
        // The lists behind a transcript's cells are only for filtering, and would end up in a copied page.
        records: records.map((record) => ({
          ...Object.fromEntries(fields.map(({ name }) => [name, record[name]])),
          _row_number: record._row_number,
        })),
        totalSize,
        pageSize,
        offset: body.offset ?? 0,
        calls: browsedCalls(stored.config),
      };
    }),
    route(exportBrowsedVariants, 'signed-in', async ({ caller, params, body, signal }) => {
      // Must be viewed just as in browsing, or the column names in the body would not fit.
      const table = (await tableOf(caller, params)).viewedAs(browserColumn, browserFacts);
      return exportTable(table, body, engine.newScratchPath(), { format: 'xlsx', force: true, signal });
    }),
  ];
}
