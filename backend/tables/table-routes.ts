import { HttpError } from '../http/http-error.ts';
import { route, type ApiRequest, type Route } from '../http/route.ts';
import { requiredQuery } from '../http/shape.ts';
import { COLUMN_TEMPLATES } from './column-templates.ts';
import { exportTable } from './export-table.ts';
import { MAX_PAGE_ROWS, readQuery } from './read-query.ts';
import type { TableEngine } from './table-engine.ts';
import type { Table } from './table.ts';

const DATABASES = '/api-x/v1/sample/:sample/table/databases';

/** The database id alone names a table: every sample here is the user's own. */
export function tableRoutes(engine: TableEngine, findTable: (databaseId: string) => Promise<Table>): Route[] {
  const tableOf = ({ query }: ApiRequest) => findTable(requiredQuery(query, 'databaseId'));

  return [
    route('GET', '/api-x/v1/table/column-templates/by-keys', ({ query }) => {
      const keys = query.get('keys')?.split(',') ?? [];
      return COLUMN_TEMPLATES.filter(({ key }) => keys.includes(key));
    }),
    route('GET', `${DATABASES}/columns`, async (request) => (await tableOf(request)).config),
    route('POST', `${DATABASES}/records/search`, async (request) =>
      (await tableOf(request)).search(readQuery(request.body), request.signal),
    ),
    route('POST', `${DATABASES}/records/by-row-id`, async (request) =>
      (await tableOf(request)).byRowId(countIn(request.query, 'rowId')),
    ),
    route('POST', `${DATABASES}/records/distinct-values`, async (request) => {
      const { query, signal } = request;
      const limit = Math.min(countIn(query, 'maxDistinctValues', 100), MAX_PAGE_ROWS);
      return (await tableOf(request)).distinctValues(requiredQuery(query, 'column'), limit, signal);
    }),
    ...(['xlsx', 'csv'] as const).map((format) =>
      route('POST', `${DATABASES}/records/export-${format}`, async (request) => {
        const options = { format, force: request.query.get('force') === 'true', signal: request.signal };
        return exportTable(await tableOf(request), readQuery(request.body), engine.newScratchPath(), options);
      }),
    ),
  ];
}

export function countIn(query: URLSearchParams, name: string, fallback?: number): number {
  const text = query.get(name) ?? String(fallback);
  if (!/^\d{1,15}$/.test(text)) throw new HttpError(400, `"${name}" must be a whole number, 0 or more.`);
  return Number(text);
}
