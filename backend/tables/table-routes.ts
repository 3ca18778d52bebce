/*
 * Declares the routes that ask about one table, and one that serves column templates. Apart from
 * that one, each handler gives the caller and the database id to `findTable` before it touches any
 * rows, so a refusal there ends the request. The engine is used directly only for the path of an
 * export; all other reading goes through the table.
 */
import { MAX_PAGE_ROWS } from '#shared/api/structured-query';
import {
  exportRecords,
  getColumnTemplatesByKeys,
  getDatabaseColumns,
  getDistinctValues,
  getRecordByRowId,
  getRecordsByRowIds,
  searchRecords,
} from '#shared/api/tables';
import type { Caller } from '../http/caller.ts';
import { route, type Route } from '../http/route.ts';
import { COLUMN_TEMPLATES } from './column-templates.ts';
import { exportTable } from './export-table.ts';
import type { TableEngine } from './table-engine.ts';
import type { Table } from './table.ts';

/** Refuses a table that is not the caller's. */
type FindTable = (caller: Caller, databaseId: string) => Promise<Table>;

/** The database id names a table and its owner, so the sample in the path is not looked at. */
export function tableRoutes(engine: TableEngine, findTable: FindTable): Route[] {
  return [
    route(getColumnTemplatesByKeys, 'signed-in', ({ query }) => {
      const keys = query.keys.split(',');
      // The answer keeps the order of the templates, not of the keys. A key without a template is
      // left out silently.
      return COLUMN_TEMPLATES.filter(({ key }) => keys.includes(key));
    }),
    route(getDatabaseColumns, 'signed-in', async ({ caller, query }) => {
      const table = await findTable(caller, query.databaseId);
      return table.config;
    }),
    route(searchRecords, 'signed-in', async ({ caller, query, body, signal }) => {
      const table = await findTable(caller, query.databaseId);
      return table.search(body, signal);
    }),
    route(getRecordByRowId, 'signed-in', async ({ caller, query }) => {
      const table = await findTable(caller, query.databaseId);
      // An id that no row has gives empty `records`, not an error.
      return table.byRowIds([query.rowId]);
    }),
    route(getRecordsByRowIds, 'signed-in', async ({ caller, query, body, signal }) => {
      const table = await findTable(caller, query.databaseId);
      return table.byRowIds(body.rowIds, signal);
    }),
    route(getDistinctValues, 'signed-in', async ({ caller, query, signal }) => {
      const table = await findTable(caller, query.databaseId);
      // The number becomes the LIMIT of the statement, so a larger wish is cut to `MAX_PAGE_ROWS`.
      return table.distinctValues(query.column, Math.min(query.maxDistinctValues, MAX_PAGE_ROWS), signal);
    }),
    ...(['xlsx', 'csv'] as const).map((format) =>
      route(exportRecords(format), 'signed-in', async ({ caller, query, body, signal }) => {
        const table = await findTable(caller, query.databaseId);
        // Every call gives a new name, so two exports at once never share a path.
        return exportTable(table, body, engine.newScratchPath(), { format, force: query.force, signal });
      }),
    ),
  ];
}
