/*
 * Shows one submission: its classification in the matching colour, its review status as stars and
 * text, then date, submitter, accession link and note. Colour and stars are derived from the entry
 * and follow it when the input changes; parts without a value are mostly left out.
 */
import { Component, computed, input } from '@angular/core';
import { clamp } from '../../frame/format/clamp';
import { outside } from '../links/outside-address';
import { MARK_COLORS } from '../values/mark-colors';
import type { ClinvarEntry } from './clinvar-entries';

/**
 * Both the upper limit of the count and the width to which the stars are padded.
 */
const MOST_STARS = 4;

/** One submission. */
@Component({
  selector: 'app-clinvar-entry',
  host: { class: 'block' },
  template: `
    <p class="flex flex-wrap items-baseline gap-x-2">
      <span class="font-medium" [class]="color()">{{ entry().interpretation || 'N/A' }}</span>
      <span class="text-amber" [title]="entry().reviewStatus ?? ''">{{ stars() }}</span>
      <span class="truncate text-xs text-muted" [title]="entry().reviewStatus ?? ''">{{ entry().reviewStatus }}</span>
    </p>
    <p class="text-xs text-muted">
      @if (entry().lastEvaluated) {
        <span title="Last Evaluated">{{ entry().lastEvaluated }}</span> •
      }
      by {{ entry().submitter }}
      @if (entry().accession; as accession) {
        •
        <a class="link link-primary link-hover" target="_blank" rel="noreferrer" [href]="address(accession)">{{
          accession
        }}</a>
      }
    </p>
    @if (entry().comment) {
      <p class="mt-1 text-xs"><span class="font-medium">Note:</span> {{ entry().comment }}</p>
    }
  `,
})
export class ClinvarEntryComponent {
  readonly entry = input.required<ClinvarEntry>();

  protected readonly address = (accession: string) => outside('ncbi')`/clinvar/accession/${accession}`;
  /**
   * Searches the lower-cased text, so 'Likely Pathogenic' takes the colour of 'pathogenic'. Text
   * with none of the three words, or no text at all, is muted.
   */
  protected readonly color = computed(() => {
    const interpretation = this.entry().interpretation?.toLowerCase();
    const mark = (['pathogenic', 'benign', 'uncertain'] as const).find((word) => interpretation?.includes(word));
    return mark ? MARK_COLORS[mark] : 'text-muted';
  });
  /**
   * An unknown count shows nothing, while a count of 0 shows four hollow stars. A count of 3 gives
   * three full stars, padded with one hollow star.
   */
  protected readonly stars = computed(() => {
    const count = this.entry().reviewStars;
    // String.repeat throws on a negative count, hence the lower limit of 0.
    return count === undefined ? '' : '★'.repeat(clamp(count, 0, MOST_STARS)).padEnd(MOST_STARS, '☆');
  });
}
