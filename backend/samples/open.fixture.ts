/*
 * Lets tests open a file or folder over HTTP on a test backend, wait until its import has ended,
 * and read the table. An open call answers with the status URL that `settledStatus` polls, and
 * `tableOf` asks for columns and rows by database id.
 */
import { setTimeout } from 'node:timers/promises';
import type { LocalFileOpenResult } from '#shared/desktop-api';
import type { LocalImportStatus } from '#shared/local-import';
import type { StructuredQuery } from '#shared/query-model';
import type { ColumnConfig, RecordsPage } from '#shared/table-database';
import type { TestBackend } from '../backend.fixture.ts';

export const IMPORT = '/api-x/v1/desktop/local-files/import';

/**
 * `Required` spares tests the checks for optional fields. It is a matter of types only: nothing is
 * verified at run time.
 */
export type OpenResult = Required<LocalFileOpenResult>;

export const openFile = (backend: Pick<TestBackend, 'post'>, path: string) =>
  backend.post<OpenResult>(IMPORT, { path, liftover: false });

export const openFolder = (backend: Pick<TestBackend, 'post'>, path: string) =>
  backend.post<OpenResult>(`${IMPORT}-folder`, { path });

/** The status once nothing runs any more. */
export async function settledStatus(backend: Pick<TestBackend, 'get'>, statusUrl: string): Promise<LocalImportStatus> {
  // There is no limit on the tries: it ends with the first status that has no `phase`.
  for (;;) {
    const status = await backend.get<LocalImportStatus>(statusUrl);
    if (!status.phase) return status;
    await setTimeout(20);
  }
}

/** Asks a table what the page would. */
export function tableOf(backend: TestBackend, databaseId: string) {
  const url = (part: string) => `/api-x/v1/sample/any/table/databases/${part}?databaseId=${databaseId}`;
  return {
    config: () => backend.get<ColumnConfig>(url('columns')),
    /** The cells of every matching row, without the row number. */
    async rows(query: StructuredQuery = {}) {
      // Reads one page of up to 10,000 rows. `query` is spread last, so its fields win over the
      // default.
      const { records } = await backend.post<RecordsPage>(url('records/search'), { pageSize: 10_000, ...query });
      return records.map(({ _row_number, ...cells }) => Object.values(cells));
    },
  };
}
