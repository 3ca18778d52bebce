/*
 * Fetches one page of a file's variants and feeds it to the table, which hands back new queries
 * and page sizes. Those go into signals that `answer` reads as its parameters, so setting one
 * sends a new request. `shown` lays each outcome over the one before, and the columns are derived
 * from its fields. The table is thus never cleared merely because a request is under way.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { of } from 'rxjs';
import { type BrowsedPage, browseVariants } from '#shared/api/variant-browser';
import type { StructuredQuery } from '#shared/query-model';
import type { RecordField } from '#shared/table-database';
import { ApiHttp } from '../../frame/api/api-http';
import { path } from '../../frame/api/api-path';
import { failureText } from '../../frame/api/failure-text';
import { plainColumn, type TableColumn } from '../../query/columns/table-column';
import { DEFAULT_PAGE_SIZE } from '../../table/footer/table-footer';
import { WhoseCalls } from '../../table/dataframe/whose-calls';
import type { SelectedRowsAction } from '../../table/row-actions/workspace-events';
import { VariantsTableComponent } from './variants-table';

/**
 * In a `Partial` of this, a missing key means that the earlier value stays, while a key set to
 * undefined clears it.
 */
type Outcome = BrowsedPage & { error?: string };

/** The variants of one file of a sample, full screen. */
@Component({
  selector: 'app-page-vbrowser2',
  imports: [VariantsTableComponent, WhoseCalls],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <h1 class="sr-only">{{ filename() || 'Variants' }}</h1>
    @if (shown().calls; as calls) {
      <app-whose-calls class="border-b px-3 py-1" [calls]="calls" />
    }
    <app-variants-table
      class="flex-1"
      [rowData]="shown().records"
      [columnsAvailableInput]="columns()"
      [isLoading]="answer.isLoading()"
      [fetchError]="shown().error"
      [sampleId]="sampleId()"
      [bam]="bamLocation()"
      (structuredQueryChanged)="query.set($event)"
      (pageSizeChanged)="changePageSize($event)"
      (selectedRowsAction)="logAction($event)"
    />
  `,
})
export class PageVbrowser2 {
  private readonly api = inject(ApiHttp);

  readonly sampleId = input<string>();
  readonly filename = input<string>();
  readonly bam = input<string>();

  protected readonly query = signal<StructuredQuery>({});
  private readonly pageSize = signal(DEFAULT_PAGE_SIZE);

  protected readonly answer = rxResource({
    // A change to any of these four values starts a new request and drops one that is still
    // running.
    params: () => ({
      sampleId: this.sampleId(),
      filename: this.filename(),
      query: this.query(),
      pageSize: this.pageSize(),
    }),
    stream: ({ params: { sampleId, filename, query, pageSize } }) => {
      // Without both a sample and a file there is nothing to ask for, so the result is empty and
      // no request goes out.
      if (!sampleId || !filename) return of<Outcome>({ records: [], fields: [] });
      return this.api.call(browseVariants, { params: { sampleId, filename }, query: { pageSize }, body: query });
    },
  });

  /** The last outcome stays under the veil until the next arrives. A failure keeps the columns, to filter by again. */
  protected readonly shown = linkedSignal<Partial<Outcome>, Outcome>({
    source: () => {
      // Read before `value()`, which can throw while the resource is in its error state.
      const failure = this.answer.error();
      // While a request runs, `value()` is undefined and spreads to nothing: the old records and
      // fields stay, but the old error and `calls` are cleared at once. A good answer then
      // overwrites what it brings.
      if (!failure) return { error: undefined, calls: undefined, ...this.answer.value() };
      // Angular wraps a thrown value that is not an error and keeps it as `cause`, so the cause is
      // read first. `fields` is left out, so the earlier ones stay.
      return { records: [], error: failureText(failure.cause ?? failure, 'Failed to load records. Please try again.') };
    },
    // Later spreads win. The empty list serves only the first run; after a failure `records` is
    // empty while `fields` still comes from the last good answer.
    computation: (news, before) => ({ records: [], ...before?.value, ...news }),
  });

  /** A new column list would wipe the user's layout, so it is made only for other fields. */
  private readonly fields = computed(() => this.shown().fields ?? [], {
    // Compared by content, since each answer brings a new array. For equal content the old array
    // is kept, and `columns` is not computed again.
    equal: (a, b) => JSON.stringify(a) === JSON.stringify(b),
  });
  protected readonly columns = computed(() => this.fields().map(columnOf));

  protected readonly bamLocation = computed(() => {
    const [sampleId, bam] = [this.sampleId(), this.bam()];
    // Undefined unless both the sample and the file are known.
    return sampleId && bam ? path`${sampleId}/file/${bam}` : undefined;
  });

  protected changePageSize(pageSize: number): void {
    console.log('Page size changed to:', pageSize);
    this.pageSize.set(pageSize);
  }

  protected logAction({ action, rowIds }: SelectedRowsAction): void {
    console.log('Selected rows action:', action);
    console.log('Selected row IDs:', [...rowIds]);
  }
}

/**
 * Only 'Integer' and 'Float' become numeric columns. Any other type, such as 'Boolean', gets the
 * defaults of `plainColumn`.
 */
function columnOf({ name, type }: RecordField): TableColumn {
  if (type === 'Integer') return plainColumn(name, { columnType: 'INTEGER', format: 'INTEGER' });
  return plainColumn(name, type === 'Float' ? { columnType: 'FLOAT', format: 'DECIMAL' } : {});
}
