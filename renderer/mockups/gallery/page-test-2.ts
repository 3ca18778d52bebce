import { NgComponentOutlet } from '@angular/common';
import { Component, resource, signal } from '@angular/core';
import { LoadState } from '../../frame/loading/load-state';
import { GALLERY_ENTRIES, type GalleryEntry } from './gallery-entries';

/** Shows one widget or design at a time, each under its own button. */
@Component({
  selector: 'app-page-test-2',
  imports: [LoadState, NgComponentOutlet],
  host: { class: 'flex flex-col items-start gap-2 p-4 print:p-0' },
  template: `
    <h1 class="text-title print:hidden">Test widgets</h1>
    @for (entry of entries; track entry.key) {
      <button
        type="button"
        class="btn w-80 justify-start print:hidden"
        [attr.aria-expanded]="entry === current()"
        (click)="current.set(entry)"
      >
        {{ entry.label }}
      </button>
      @if (entry === current()) {
        <div class="w-full">
          @if (shown.hasValue()) {
            <ng-container *ngComponentOutlet="shown.value(); inputs: entry.inputs" />
          } @else {
            <app-load-state [of]="shown" failed="This widget could not be loaded." />
          }
        </div>
      }
    }
  `,
})
export class PageTest2 {
  protected readonly entries = GALLERY_ENTRIES;
  protected readonly current = signal<GalleryEntry | undefined>(undefined);
  /** Of the current entry only: one that arrives late is dropped. */
  protected readonly shown = resource({
    params: this.current,
    loader: async ({ params: { component } }) => ('load' in component ? component.load() : component),
  });
}
