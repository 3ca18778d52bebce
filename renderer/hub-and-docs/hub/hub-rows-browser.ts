/*
 * Lets the user read rows of one database version, either of a region or from its start. The form
 * edits `region`, but nothing is requested until a submit or "Show head" copies a region into
 * `asked`, which drives the request. Each answer carries the region it was asked for, and the
 * columns, page count, visible rows and caption all derive from it. Paging therefore happens
 * within the rows already received and sends no request.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField, FormRoot, min, required } from '@angular/forms/signals';
import { map } from 'rxjs';
import type { HubRow } from '#shared/api/hub';
import { keepingLast } from '../../frame/loading/keeping-last';
import { LoadState } from '../../frame/loading/load-state';
import { Field } from '../../frame/widgets/field';
import { Pager } from '../../frame/widgets/pager';
import { DataframeTable } from '../../table/dataframe/dataframe-table';
import type { HubId } from './hub-id';
import { HubService } from './hub-service';
import { rowColumns, type RowColumn } from './row-columns';

/**
 * A position is null while its number field is empty.
 */
interface Region {
  seq: string;
  start: number | null;
  end: number | null;
}

/** A table of the ten thousand rows that one answer can have would hold up the page for many seconds. */
const PAGE_ROWS = 200;

/**
 * The shared empty region: it clears the form, and a copy of it asks for the head.
 */
const NOWHERE: Region = { seq: '', start: null, end: null };

/** Asks one version of a database for the rows of a region. Make a new one for another version. */
@Component({
  selector: 'app-hub-rows-browser',
  imports: [DataframeTable, Field, FormField, FormRoot, LoadState, Pager],
  host: { class: 'block' },
  template: `
    <h2 class="text-section">Browser</h2>
    <div class="my-2 text-muted">
      <p>Use form below to filter the data or click "Show head".</p>
      <p>_seq is a contig name, without 'chr' prefix. Use M for Mitohondrium.</p>
      <p>_start and _end are zero based. To convert VCF like position to zero based, just substract 1.</p>
      <p>For example VCF region chr1:15000:15100 is seq=1, start=14999, end=15099.</p>
    </div>
    <form class="flex flex-wrap items-end gap-x-2" [formRoot]="form">
      <app-field label="Sequence" class="w-28"><input class="input" [formField]="form.seq" /></app-field>
      <!-- The wheel would change the number under the pointer. -->
      <app-field label="Start" class="w-36">
        <input #start type="number" class="input" [formField]="form.start" (wheel)="start.blur()" />
      </app-field>
      <app-field label="End" class="w-36">
        <input #end type="number" class="input" [formField]="form.end" (wheel)="end.blur()" />
      </app-field>
      <div class="mb-6 flex gap-2">
        <button class="btn btn-primary" [disabled]="form().invalid()">Filter</button>
        <button type="button" class="btn" (click)="showHead()">Show head</button>
      </div>
    </form>
    @if (answer.hasValue()) {
      <div [class.stale]="answer.isLoading()">
        <p class="mb-1 text-muted" role="status">{{ caption() }}</p>
        <app-dataframe-table
          class="max-h-[70dvh] rounded-field border"
          [data]="shownRows()"
          [columnsVisible]="columns()"
          [loading]="false"
          [query]="{}"
        />
        @if (pageCount() > 1) {
          <app-pager class="mt-2" [(page)]="page" [pageCount]="pageCount()">
            <p class="text-muted">Page {{ page() + 1 }} of {{ pageCount() }}</p>
          </app-pager>
        }
      </div>
    } @else {
      <app-load-state failed="The rows could not be loaded." [of]="answer" />
    }
  `,
})
export class HubRowsBrowser {
  private readonly hub = inject(HubService);

  readonly database = input.required<HubId>();

  private readonly region = signal(NOWHERE);
  /**
   * The submit action uses `asked`, a field set up further down. That works because the action
   * runs only on a submit, when all fields exist.
   */
  protected readonly form = form(
    this.region,
    ({ seq, start, end }) => {
      // All three fields must be filled to filter. A query without a region can come only from
      // "Show head", which goes round the form's rules.
      required(seq);
      for (const position of [start, end]) {
        required(position);
        min(position, 0);
      }
    },
    { submission: { action: async () => this.asked.set({ ...this.region() }) } },
  );

  /** A new object for each query, so that the same region can be asked for again. */
  private readonly asked = signal<Region | undefined>(undefined);
  protected readonly answer = keepingLast(
    rxResource({
      params: this.asked,
      // While `asked` is undefined the resource stays idle, so opening the browser requests
      // nothing.
      stream: ({ params: region }) => {
        const { seq, start, end } = region;
        // Empty fields become undefined. The positions need `??`, because 0 is a valid start that
        // `||` would drop.
        const query = { ...this.database(), seq: seq || undefined, start: start ?? undefined, end: end ?? undefined };
        // The region travels with its rows, so that the caption describes the rows on screen even
        // after the form has been edited.
        return this.hub.query(query).pipe(map((rows) => ({ region, rows })));
      },
    }),
  );
  /** An answer without rows names no columns: then the last ones stay. */
  protected readonly columns = linkedSignal<readonly HubRow[] | undefined, RowColumn[]>({
    source: () => this.answer.value()?.rows,
    // Columns come from the rows of the answer, not of the visible page, so they stay the same
    // while paging.
    computation: (rows, previous) => (rows?.length ? rowColumns(rows) : (previous?.value ?? [])),
  });
  /**
   * Counted from 0 and writable by the pager. A new answer sets it back to 0, as the old page
   * might lie beyond the new rows.
   */
  protected readonly page = linkedSignal({ source: () => this.answer.value(), computation: () => 0 });
  /**
   * 450 rows make 3 pages, and no rows make 0, which hides the pager.
   */
  protected readonly pageCount = computed(() => Math.ceil((this.answer.value()?.rows.length ?? 0) / PAGE_ROWS));
  protected readonly shownRows = computed(() => {
    // Page 2 starts at row 400; `slice` stops at the end by itself, so of 450 rows it shows the
    // last 50.
    const start = this.page() * PAGE_ROWS;
    return this.answer.value()?.rows.slice(start, start + PAGE_ROWS) ?? [];
  });
  protected readonly caption = computed(() => {
    const { region, rows = [] } = this.answer.value() ?? {};
    const count = `${rows.length.toLocaleString('en')} ${rows.length === 1 ? 'row' : 'rows'}`;
    // The sequence tells the two kinds of query apart: "1 row at 1, 14999 to 15099" for a region,
    // "The first 1,234 rows" for the head.
    return region?.seq ? `${count} at ${region.seq}, ${region.start} to ${region.end}` : `The first ${count}`;
  });

  protected showHead(): void {
    // Clears the values and the touched state together, so the emptied fields do not count as ones
    // the user left blank.
    this.form().reset(NOWHERE);
    // The copy matters: setting NOWHERE itself a second time would be no change to the signal, and
    // a repeated click would ask for nothing.
    this.asked.set({ ...NOWHERE });
  }
}
