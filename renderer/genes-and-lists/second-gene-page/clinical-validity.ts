/*
 * Lists statements about the gene's diseases, with a coloured tag for each classification. It only
 * displays: the parent supplies the entries, whose order is kept, and the text that stands in for
 * an empty list. Details that an entry lacks are left out of its row.
 */
import { Component, input } from '@angular/core';
import { Section } from '../../frame/widgets/section';

export interface ClinicalValidityEntry {
  diseaseTitle?: string;
  submitterTitle?: string;
  submittedAsNotes?: string;
  inheritance?: string;
  /**
   * The codes must differ within one entry, since the template tracks the tags by them. The
   * entries themselves are tracked by position and may repeat.
   */
  classifications: readonly string[];
}

/**
 * Looked up by the exact text, so case matters: "STRONG" has a colour of its own, "Strong" does
 * not.
 */
const BADGE_COLOURS = new Map([
  ['DEFINITIVE', 'text-success'],
  ['STRONG', 'text-success'],
  ['MODERATE', 'text-primary'],
  ['SUPPORTIVE', 'text-primary'],
  ['LIMITED', 'text-warning'],
]);

/** What GenCC's submitters say of the gene's diseases. */
@Component({
  selector: 'app-clinical-validity',
  imports: [Section],
  host: { class: 'block min-w-0' },
  template: `
    <app-section heading="Clinical Validity (GenCC)" flush>
      <ul class="divide-y">
        <!-- Many submissions name the same disease. -->
        @for (entry of entries(); track $index) {
          <li class="flex flex-wrap items-start gap-x-2 gap-y-1 px-4 py-2.5">
            <div class="min-w-0 grow basis-56">
              <p>
                <strong class="font-semibold">{{ entry.diseaseTitle }}</strong>
                @if (entry.submitterTitle) {
                  <span class="text-muted"> — {{ entry.submitterTitle }}</span>
                }
              </p>
              @if (entry.submittedAsNotes) {
                <p class="text-xs text-muted">{{ entry.submittedAsNotes }}</p>
              }
            </div>
            <div class="flex flex-wrap gap-2">
              @if (entry.inheritance) {
                <span class="tag text-muted">{{ entry.inheritance }}</span>
              }
              @for (code of entry.classifications; track code) {
                <span class="tag" [class]="getClassificationBadge(code)">{{ code }}</span>
              }
            </div>
          </li>
        } @empty {
          <li class="p-4 text-muted">{{ emptyText() }}</li>
        }
      </ul>
    </app-section>
  `,
})
export class ClinicalValidity {
  readonly entries = input.required<readonly ClinicalValidityEntry[]>();
  /**
   * Required, so that each parent has to say what an empty list means in its place.
   */
  readonly emptyText = input.required<string>();

  protected getClassificationBadge(code: string): string {
    // A code without a colour is still shown, only muted.
    return BADGE_COLOURS.get(code) ?? 'text-muted';
  }
}
