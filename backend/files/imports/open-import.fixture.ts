/*
 * Opens a file through the test backend and returns its record together with requests bound to
 * that file. The record's status URL, without its ending, is the base for region and work
 * requests. Table requests are built from the sample's public id and a database id instead.
 */
import type { LocalImportStatus, RegionRequest, RegionScope } from '#shared/local-import';
import type { StructuredQuery } from '#shared/query-model';
import type { ColumnConfig, RecordsPage } from '#shared/table-database';
import type { TestBackend } from '../../backend.fixture.ts';
import { openFile, settledStatus } from '../../samples/open.fixture.ts';

export type OpenImport = Awaited<ReturnType<typeof openImport>>;

/** Opens a file as the host does, and asks about it as the page does. */
export async function openImport(backend: Pick<TestBackend, 'get' | 'post'>, path: string) {
  const record = await openFile(backend, path);
  const url = record.statusUrl.replace(/\/status$/, '');
  const status = () => backend.get<LocalImportStatus>(record.statusUrl);
  const settled = () => settledStatus(backend, record.statusUrl);
  // Asks about the opened file unless another database is named. The id is encoded because a `&`
  // or `#` in it would cut the query short.
  const tableUrl = (ending: string, databaseId = record.fileLocation) =>
    `/api-x/v1/sample/${record.samplePublicId}/table/databases/${ending}?databaseId=${encodeURIComponent(databaseId)}`;
  const search = (query: StructuredQuery, databaseId?: string) =>
    backend.post<RecordsPage>(tableUrl('records/search', databaseId), query);

  return {
    ...record,
    url,
    tableUrl,
    status,
    settled,
    search,
    columns: () => backend.get<ColumnConfig>(tableUrl('columns')),
    // A single page, so a table of more than 100,000 rows is not returned whole.
    rows: async (databaseId?: string) => (await search({ pageSize: 100_000, skipCount: true }, databaseId)).records,
    region: (request: RegionRequest) => backend.post<RegionScope>(`${url}/regions`, request),
    async run(work: 'materialize' | 'reindex'): Promise<LocalImportStatus> {
      await backend.post(`${url}/${work}`);
      return settled();
    },
  };
}
