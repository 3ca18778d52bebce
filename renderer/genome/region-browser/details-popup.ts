/*
 * Lists the details of a picked item as names and values, under a heading made from its type. The
 * details are filtered, turned into text and sorted before the template reads them. Closing is
 * left to the parent, which is told by an output.
 */
import { Component, computed, input, output } from '@angular/core';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import type { Described } from './selection';

/**
 * A detail named exactly `Link` becomes a link with its value as the target.
 */
@Component({
  selector: 'app-details-popup',
  imports: [ExternalLinkComponent],
  host: { role: 'dialog', class: 'popup block w-80 max-w-full p-3', '[attr.aria-label]': 'heading()' },
  template: `
    <header class="mb-2 flex items-center justify-between">
      <h3 class="text-section">{{ heading() }}</h3>
      <button type="button" class="icon-button" aria-label="Close" (click)="closeOutput.emit()">×</button>
    </header>
    <dl class="grid max-h-96 grid-cols-[fit-content(45%)_1fr] gap-x-3 gap-y-1 overflow-y-auto">
      @for (field of fields(); track field.name) {
        <dt class="truncate text-muted" [title]="field.name">{{ field.name }}:</dt>
        <dd class="wrap-anywhere">
          @if (field.name === 'Link') {
            <app-external-link [href]="field.value">Link</app-external-link>
          } @else {
            {{ field.value }}
          }
        </dd>
      }
    </dl>
    @if (note()) {
      <p class="mt-2 text-2xs text-muted">{{ note() }}</p>
    }
  `,
})
export class DetailsPopup {
  readonly item = input.required<Described>();
  readonly note = input<string>();
  readonly closeOutput = output();

  protected readonly heading = computed(() => `${this.item().type} Details`);
  /**
   * Undefined values are dropped, while null, 0 and false are shown as text. The comparison goes
   * by character code, so capitals come before small letters.
   */
  protected readonly fields = computed(() =>
    Object.entries(this.item().details)
      .flatMap(([name, value]) => (value === undefined ? [] : { name, value: String(value) }))
      .sort((a, b) => (a.name < b.name ? -1 : 1)),
  );
}
