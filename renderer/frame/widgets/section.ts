import { booleanAttribute, Component, input } from '@angular/core';

/** A panel of a page. Whatever is marked `actions` stands beside its heading, a `<footer>` at its foot. */
@Component({
  selector: 'app-section',
  host: { class: 'panel block min-w-0 overflow-clip *:[footer]:border-t *:[footer]:px-4 *:[footer]:py-2' },
  template: `
    @if (heading()) {
      <header class="flex flex-wrap items-center gap-2 border-b px-4 py-2.5">
        <div class="min-w-0 grow basis-32 wrap-anywhere">
          <h2 class="text-section">{{ heading() }}</h2>
          @if (subtitle()) {
            <p class="text-muted">{{ subtitle() }}</p>
          }
        </div>
        <ng-content select="[actions]" />
      </header>
    }
    <div [class]="flush() ? 'overflow-x-auto' : 'p-4'"><ng-content /></div>
    <ng-content select="footer" />
  `,
})
export class Section {
  readonly heading = input<string>();
  readonly subtitle = input<string>();
  /** For a table or list, which runs from edge to edge. */
  readonly flush = input(false, { transform: booleanAttribute });
}
