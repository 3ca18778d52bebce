/*
 * Lists label and text pairs in a section of their own, in the order given, without changing or
 * loading anything.
 */
import { Component, input } from '@angular/core';
import { Section } from '../../frame/widgets/section';

/** What the system knows of a sample by itself. */
@Component({
  selector: 'app-system-info',
  imports: [Section],
  host: { class: 'block' },
  template: `
    <app-section heading="System Info">
      <dl class="grid grid-cols-[auto_minmax(0,1fr)] gap-x-3 gap-y-1.5">
        @for (fact of facts(); track fact.label) {
          <dt class="text-label leading-5 text-muted">{{ fact.label }}</dt>
          <dd class="text-right text-data wrap-anywhere" [class]="fact.tone">{{ fact.text || 'N/A' }}</dd>
        }
      </dl>
    </app-section>
  `,
})
export class SystemInfo {
  /**
   * The label is also the tracking key of the loop, so it should be unique in the list. An empty,
   * null or absent text shows as N/A, and tone is a CSS class for the value.
   */
  readonly facts = input.required<readonly { label: string; text?: string | null; tone?: string }[]>();
}
