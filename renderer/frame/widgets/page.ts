import { Component, computed, input } from '@angular/core';

const WIDTHS = { form: 'max-w-md', text: 'max-w-4xl', table: 'max-w-7xl' };

/** An ordinary page: its heading, whatever is marked `actions` beside it, and its sections one below the other. */
@Component({
  selector: 'app-page',
  host: { class: 'mx-auto flex w-full flex-col gap-4 p-4 sm:p-6', '[class]': 'maxWidth()' },
  template: `
    <header class="flex flex-wrap items-center gap-2">
      <div class="min-w-0 grow basis-48 wrap-anywhere">
        <h1 class="text-title">{{ heading() }}</h1>
        @if (subtitle()) {
          <p class="text-muted">{{ subtitle() }}</p>
        }
      </div>
      <ng-content select="[actions]" />
    </header>
    <ng-content />
  `,
})
export class Page {
  readonly heading = input.required<string>();
  readonly subtitle = input<string>();
  /** By what the page mainly holds. */
  readonly width = input<keyof typeof WIDTHS>('text');

  protected readonly maxWidth = computed(() => WIDTHS[this.width()]);
}
