/*
 * Shows what became of a pasted text in one warning: the terms whose words the user should check,
 * and the pieces that added nothing. All of it is drawn from one required input, part of a
 * resolution. With no remarks and an empty notFound the template renders nothing, and the host
 * hides itself. The sentence about columns or people stands within that warning, and the columns'
 * one goes first.
 */
import { Component, computed, input } from '@angular/core';
import { Notice } from '../../frame/widgets/notice';
import type { Resolution } from './resolve-terms';

/** What the user must know of a text that was pasted: what to check, and what was left out. */
@Component({
  selector: 'app-pasted-outcome',
  imports: [Notice],
  host: { class: 'block empty:hidden' },
  template: `
    @if (of().notFound.length > 0 || remarks()) {
      <app-notice tone="warning" icon>
        @if (remarks()) {
          <p class="max-h-32 overflow-y-auto">Added, please check: {{ remarks() }}</p>
        }
        @if (of().hasSeveralTickedColumns) {
          <p>Ticks stand in several columns. Paste the patient's column alone.</p>
        } @else if (of().hasSeveralPeople) {
          <p>This text has the findings of several people. Paste the patient's alone.</p>
        }
        @if (of().notFound.length > 0) {
          <p class="max-h-32 overflow-y-auto">Not added: “{{ of().notFound.join('”, “') }}”</p>
          <p class="text-xs text-muted">
            Only codes and full names add terms. A line adds none if it denies something, as with “no” or “absent”,
            speaks of a relative, or has no tick where others beside it do.
          </p>
        }
      </app-notice>
    }
  `,
})
export class PastedOutcome {
  readonly of =
    input.required<Pick<Resolution, 'remarks' | 'notFound' | 'hasSeveralTickedColumns' | 'hasSeveralPeople'>>();

  /**
   * Grouped by term name, so a term stands once with its different texts: "focal" twice and "mild"
   * once for Seizure give Seizure ("focal", "mild"). Without remarks this is an empty string,
   * which the template takes as false.
   */
  protected readonly remarks = computed(() =>
    [...Map.groupBy(this.of().remarks, ({ termName }) => termName)]
      .map(([name, remarks]) => `${name} (${[...new Set(remarks.map(({ text }) => `"${text}"`))].join(', ')})`)
      .join(', '),
  );
}
