/*
 * Lays HTML captions over the drawing, using the same layout service as the bands, so that each
 * title stands 18 pixels above the top of its band. The layer lets clicks through to the drawing,
 * except on the filter button and on notes, which need the pointer for their tooltip. A band of no
 * height gets no caption, and a message appears where the marks would be.
 */
import { Component, inject, output } from '@angular/core';
import { BandLayout } from './band-layout';

/** The titles of the annotation bands, and what stands in place of their marks. Not in the drawing, where text can't be cut. */
@Component({
  selector: 'app-band-captions',
  host: { class: 'pointer-events-none absolute inset-x-0 text-2xs' },
  template: `
    @for (band of layout.bands(); track band.name) {
      @if (band.height > 0) {
        <div
          class="absolute flex max-w-full items-baseline gap-2 rounded-field bg-base-100 px-1 whitespace-nowrap"
          [class.left-6]="band.name === 'frequency'"
          [style.top.px]="band.y - 18"
        >
          <span class="font-semibold">{{ band.title }}</span>
          @if (band.name === 'uniprot') {
            <button
              type="button"
              class="pointer-events-auto text-primary hover:underline"
              (click)="filterOpened.emit($event)"
            >
              [filter]
            </button>
          }
          @if (band.note) {
            <span class="pointer-events-auto truncate text-muted" [title]="band.note">{{ band.note }}</span>
          }
        </div>
        @if (band.message) {
          <p class="absolute inset-x-2 text-center text-xs text-muted" [style.top.px]="band.y + 8">
            {{ band.message }}
          </p>
        }
      }
    }
  `,
})
export class BandCaptions {
  protected readonly layout = inject(BandLayout);

  /**
   * Passes on the click on the protein band's button; opening the filter is up to the parent.
   */
  readonly filterOpened = output<MouseEvent>();
}
