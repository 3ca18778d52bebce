/*
 * Shows a ClinVar summary as one line: overall classification, review status, then a count for
 * each class that has any. The inputs only switch parts on or off or shorten the labels; without a
 * summary the line stays empty.
 */
import { Component, input } from '@angular/core';
import type { ClinvarSummary } from '#shared/variant-record';
import { Mark } from '../../frame/genetics/mark';

/**
 * Gives the order on screen and pairs each label with the summary field that holds its count. The
 * literal types let the template index the summary by that field. The four initials differ, so the
 * short form stays unambiguous.
 */
const CLASSES = [
  { name: 'Pathogenic', count: 'countPathogenic', color: 'text-pathogenic' },
  { name: 'Uncertain', count: 'countUncertain', color: 'text-uncertain' },
  { name: 'Benign', count: 'countBenign', color: 'text-benign' },
  { name: 'Other', count: 'countOther', color: 'text-muted' },
] as const;

/** ClinVar's record in one line. */
@Component({
  selector: 'app-clinvar-summary-histogram',
  imports: [Mark],
  host: { class: 'flex flex-wrap items-baseline gap-x-2' },
  template: `
    @if (clinvar(); as clinvar) {
      @if (significance()) {
        <app-mark kind="significance" absent="" [value]="clinvar.clinicalSignificance" />
      }
      @if (review()) {
        <span class="text-xs text-muted">{{ clinvar.reviewStatus }}</span>
      }
      @for (class of classes; track class.name) {
        @if (clinvar[class.count]; as count) {
          <span class="font-medium" [class]="class.color" [title]="class.name"
            >{{ abbr() ? class.name[0] : class.name }}:{{ count }}</span
          >
        }
      }
    }
  `,
})
export class ClinvarSummaryHistogramComponent {
  readonly clinvar = input<ClinvarSummary>();
  /**
   * With 12 pathogenic entries, true shows 'P:12' and false 'Pathogenic:12'. A count of 0 is left
   * out either way.
   */
  readonly abbr = input(true);
  readonly significance = input(true);
  readonly review = input(true);

  protected readonly classes = CLASSES;
}
