import { Component, input, output } from '@angular/core';

export interface ScreenPoint {
  x: number;
  y: number;
}

/** The frame of the cards that tell of one position. Its blocks are `<li>`s; what has `footer` stands under them. */
@Component({
  selector: 'app-position-card',
  host: {
    role: 'dialog',
    class: 'popup z-50 flex max-h-[80vh] max-w-[calc(100vw-1rem)] flex-col p-0 text-xs wrap-anywhere',
    '[attr.aria-label]': 'heading()',
    '[class.fixed]': 'position()',
    '[style.left.px]': 'position()?.x',
    '[style.top.px]': 'position()?.y',
    // The host closes the card on any click that reaches the page.
    '(click)': '$event.stopPropagation()',
  },
  template: `
    <header class="flex items-start justify-between gap-2 py-2 pr-1.5 pl-3">
      <div>
        <h3 class="text-section">{{ heading() }}</h3>
        <p class="text-muted">{{ summary() }}</p>
      </div>
      <button
        type="button"
        class="icon-button text-base"
        [title]="closeLabel()"
        [attr.aria-label]="closeLabel()"
        (click)="closed.emit()"
      >
        ×
      </button>
    </header>
    <ul class="max-h-96 min-h-0 overflow-y-auto *:space-y-1.5 *:border-t *:px-3 *:py-2.5">
      <ng-content />
    </ul>
    <ng-content select="[footer]" />
    @if (note()) {
      <p class="border-t px-3 py-2 text-2xs text-muted first-letter:uppercase">{{ note() }}</p>
    }
  `,
})
export class PositionCard {
  readonly heading = input.required<string>();
  readonly summary = input.required<string>();
  /** Which part of a data set the answer is from. */
  readonly note = input<string>();
  /** Of the window. Without one, whoever shows the card places it. */
  readonly position = input<ScreenPoint>();
  readonly closeLabel = input('Close popup');
  readonly closed = output();
}
