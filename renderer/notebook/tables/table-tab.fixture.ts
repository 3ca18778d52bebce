/*
 * Opens a table tab against a test HTTP backend and helps tests to answer its requests.
 * openTableTab sets up the providers, starts the data store, then answers the side loads and the
 * columns. The first page stays unanswered, so a test goes on from there with answerPage or
 * nextRequest.
 */
import type { TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ToastrService } from 'ngx-toastr';
import { vi } from 'vitest';
import type { ColumnConfig, TableRecord } from '#shared/table-database';
import { expectRequest, provideTestApi, settle } from '../../frame/api/api.fixture';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { answer, answeredRequest } from '../../screen.fixture';
import { WorkspaceStore } from '../record/workspace-store';
import { WorkspaceViewStore } from '../view/workspace-view-store';
import { DataStore } from './data-store';
import { VariantStore } from './variant-store';

export const TABLE = '/api-x/v1/sample/S/table/databases';
export const DESCRIPTOR = { authority: 'local', contentType: 'vcf-preview', semanticVersion: '1' };

const CONFIG: ColumnConfig = {
  columns: [
    { name: 'chrom', role: 'CHROMOSOME' },
    { name: 'pos', role: 'POSITION' },
    { name: 'gene', role: 'GENE_SYMBOL' },
  ],
  viewPresets: [],
  identifierColumnIds: ['pos', 'chrom'],
};

/**
 * row(3) lies at chr1, position 300. It has no gene value, although CONFIG has a gene column.
 */
export const row = (id: number): TableRecord => ({ _row_number: id, chrom: 'chr1', pos: id * 100 });

/**
 * Settling first lets pending work send its request before it is looked for.
 */
export async function nextRequest(method: string, path: string): Promise<TestRequest> {
  await settle();
  return expectRequest(method, path);
}

export const answerPage = (...records: TableRecord[]) =>
  answeredRequest('POST', `${TABLE}/records/search`, { records });

export async function answerColumns(): Promise<void> {
  await answer('GET', `${TABLE}/columns`, CONFIG);
  await answer('GET', '/api-x/v1/table/column-templates/by-keys', []);
}

/** A table tab that has all it asks for but its first page. A side load that is not given fails. */
export async function openTableTab(sideLoads: { filters?: object; views?: object; settings?: object } = {}) {
  // error and info return different ids, 2 and 1, so a test can tell which toast a call to remove
  // was for.
  const toastr = {
    error: vi.fn(() => ({ toastId: 2 })),
    success: vi.fn(),
    info: vi.fn(() => ({ toastId: 1 })),
    remove: vi.fn(),
  };
  const saveBlob = vi.fn(async () => true);
  // Keeps the logging of failed side loads out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  TestBed.configureTestingModule({
    providers: [
      provideTestApi(),
      [DataStore, VariantStore, WorkspaceStore, WorkspaceViewStore],
      { provide: ToastrService, useValue: toastr },
      { provide: FileExporter, useValue: { saveBlob } },
    ],
  });
  const data = TestBed.inject(DataStore);
  data.initialize({ sampleId: 'S', sourceId: 'source', fileLocation: 'file', semanticDescriptor: DESCRIPTOR });

  // Any object given, even an empty one, is answered with 200. Without one the answer is 500, so
  // openTableTab() alone runs with all three side loads failing.
  const sideLoad = (path: string, body?: object) => answer('GET', path, body ?? {}, body ? 200 : 500);
  await sideLoad('/api-x/sql-queries', sideLoads.filters);
  await sideLoad('/api-x/selected-columns', sideLoads.views);
  await sideLoad('/api-x/v1/user-settings', sideLoads.settings);
  await answerColumns();
  return { data, toastr, saveBlob };
}
