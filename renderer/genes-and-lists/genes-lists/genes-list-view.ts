import { DecimalPipe } from '@angular/common';
import { Component, computed, input, linkedSignal, output, signal } from '@angular/core';
import type { GenesListWithEntries } from '#shared/api/genes-lists';
import { Pager } from '../../frame/widgets/pager';
import { Section } from '../../frame/widgets/section';
import { GeneEntriesTable } from './gene-entries-table';

@Component({
  selector: 'app-genes-list-view',
  imports: [DecimalPipe, GeneEntriesTable, Pager, Section],
  host: { class: 'flex flex-col gap-4 p-4 sm:p-6' },
  template: `
    <header class="flex items-start gap-3">
      <div class="min-w-0 grow wrap-anywhere">
        <h2 class="text-title">
          <span class="font-light text-muted">{{ list().namespace }} / </span>{{ list().name }}
        </h2>
        <p class="whitespace-pre-line text-muted">{{ list().comment }}</p>
      </div>
      <button type="button" class="btn" (click)="editRequested.emit()">Edit List</button>
    </header>
    <app-section flush [heading]="(list().entries.length | number) + ' Genes Total'">
      <form actions class="flex gap-1" (submit)="$event.preventDefault(); geneFilter.set(search.value); page.set(0)">
        <input #search class="input input-sm" aria-label="Search genes in list" placeholder="Search genes in list..." />
        <button class="btn btn-sm">Search</button>
      </form>
      <app-gene-entries-table
        symbolHeading="Gene Symbol"
        emptyText="No genes found matching your search."
        [entries]="shown()"
      />
      @if (filteredGenes().length; as total) {
        <footer>
          <app-pager
            [hasNext]="pageStart() + shown().length < total"
            [pageSizes]="[10, 25, 50, 100]"
            [(page)]="page"
            [pageSize]="pageSize()"
            (pageSizeChange)="pageSize.set($event)"
          >
            <p class="text-muted">
              Showing {{ pageStart() + 1 }} to {{ pageStart() + shown().length }} of {{ total }} results
            </p>
            <span class="-mr-2 text-muted" aria-hidden="true">Page size:</span>
          </app-pager>
        </footer>
      }
    </app-section>
  `,
})
export class GenesListView {
  readonly list = input.required<GenesListWithEntries>();
  readonly editRequested = output();

  protected readonly geneFilter = signal('');
  protected readonly filteredGenes = computed(() => {
    const wanted = this.geneFilter().toLowerCase();
    return this.list().entries.filter(({ symbol, hgncId, comment }) =>
      [symbol, hgncId?.toString(), comment].some((text) => text?.toLowerCase().includes(wanted)),
    );
  });

  protected readonly pageSize = signal(50);
  protected readonly page = linkedSignal({ source: this.pageSize, computation: () => 0 });
  protected readonly pageStart = computed(() => this.page() * this.pageSize());
  protected readonly shown = computed(() =>
    this.filteredGenes().slice(this.pageStart(), this.pageStart() + this.pageSize()),
  );
}
