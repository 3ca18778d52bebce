/*
 * Shows a list for reading: namespace, name and comment above a browser of its entries, all from
 * the one `list` input. It changes nothing itself, as "Edit List" only tells the parent.
 */
import { Component, input, output } from '@angular/core';
import type { GenesListWithEntries } from '#shared/api/genes-lists';
import { GeneEntriesBrowser } from './gene-entries-browser';

/**
 * `whitespace-pre-line` keeps the line breaks that were typed into the comment.
 */
@Component({
  selector: 'app-genes-list-view',
  imports: [GeneEntriesBrowser],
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
    <app-gene-entries-browser [entries]="list().entries" />
  `,
})
export class GenesListView {
  readonly list = input.required<GenesListWithEntries>();
  readonly editRequested = output();
}
