/*
 * Filters the entries of a list, cuts one page out of the result and hands it to the table. The
 * data runs one way, from `entries` and `geneFilter` through `filteredGenes` to `shown`, and the
 * pager moves `page` and `pageSize`. The filter changes when the search form is submitted, not
 * while typing, and the same submit returns to the first page. The heading counts all entries, the
 * line by the pager only those that match.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, input, linkedSignal, model, signal } from '@angular/core';
import { Pager } from '../../frame/widgets/pager';
import { Section } from '../../frame/widgets/section';
import { GeneEntriesTable, type GeneEntry } from './gene-entries-table';

/** The genes of a list, to search and to page through. */
@Component({
  selector: 'app-gene-entries-browser',
  imports: [DecimalPipe, GeneEntriesTable, Pager, Section],
  host: { class: 'block' },
  template: `
    <app-section flush [heading]="(entries().length | number) + ' Genes Total'">
      <form actions class="flex gap-1" (submit)="$event.preventDefault(); geneFilter.set(search.value); page.set(0)">
        <label class="input input-sm">
          <ng-content select="[fieldIcon]" />
          <input #search aria-label="Search genes in list" placeholder="Search genes in list..." />
        </label>
        <button class="btn btn-sm">Search</button>
      </form>
      <app-gene-entries-table
        symbolHeading="Gene Symbol"
        emptyText="No genes found matching your search."
        [entries]="shown()"
        [(expanded)]="expanded"
      />
      @if (filteredGenes().length; as total) {
        <div class="border-t px-4 py-2">
          <app-pager
            [hasNext]="pageStart() + shown().length < total"
            [pageSizes]="[10, 25, 50, 100]"
            [(page)]="page"
            [(pageSize)]="pageSize"
          >
            <p class="text-muted">
              Showing {{ pageStart() + 1 }} to {{ pageStart() + shown().length }} of {{ total }} results
            </p>
            <span class="-mr-2 text-muted" aria-hidden="true">Page size:</span>
          </app-pager>
        </div>
      }
    </app-section>
  `,
})
export class GeneEntriesBrowser {
  readonly entries = input.required<readonly GeneEntry[]>();
  readonly pageSize = model(50);
  readonly expanded = model<readonly string[]>([]);

  protected readonly geneFilter = signal('');
  protected readonly filteredGenes = computed(() => {
    const wanted = this.geneFilter().toLowerCase();
    // An empty search is contained in any symbol, so it keeps all entries. The number is compared
    // as bare digits: "110" finds 1100, but "HGNC:1100" does not match it.
    return this.entries().filter(({ symbol, hgncId, comment }) =>
      [symbol, hgncId?.toString(), comment].some((text) => text?.toLowerCase().includes(wanted)),
    );
  });

  /**
   * Counts from 0. A new page size starts again at the first page, since the old page number would
   * point to other rows.
   */
  protected readonly page = linkedSignal({ source: this.pageSize, computation: () => 0 });
  protected readonly pageStart = computed(() => this.page() * this.pageSize());
  /**
   * `slice` stops at the end by itself: with 51 genes and a size of 50, page 1 takes 50 to 100 and
   * shows one row.
   */
  protected readonly shown = computed(() =>
    this.filteredGenes().slice(this.pageStart(), this.pageStart() + this.pageSize()),
  );
}
