/*
 * Words the outcome of the classification: the verdict with its points, or, if missingData reports
 * that data set, a sentence saying that there is no automated verdict. The verdict opens a popup
 * with the thermometer on hover or focus, and its tabindex is what lets the keyboard reach it. The
 * chips and the summary text stand outside this choice, so the criteria that were met are shown
 * even without a verdict.
 */
import { Component, computed, input } from '@angular/core';
import type { AcmgCriterion } from '#shared/acmg';
import type { AcmgStrength } from '#shared/enumerations';
import type { VariantSearchResult } from '#shared/variant-record';
import { parseCriterium } from '../../acmg/core/criterion-catalog';
import { AcmgThermometerComponent } from '../../acmg/widgets/acmg-thermometer';
import { VERDICT_COLORS } from '../../acmg/widgets/verdict-colors';
import { ClickableLinksPipe } from '../literature/clickable-links';
import { missingData } from '../missing-data';

/**
 * Tailwind finds classes by scanning the source for whole names, so each is written out; names
 * joined from parts at run time would get no styles. Strength shows as opacity, from 30 through 55
 * and 80 to full. A pair without an entry, such as Pathogenic with STAND_ALONE, yields undefined
 * and the chip gets no background class.
 */
const CHIP_COLORS: Record<AcmgCriterion['significance'], Partial<Record<AcmgStrength, string>>> = {
  Pathogenic: {
    SUPPORTING: 'bg-met-pathogenic/30',
    MODERATE: 'bg-met-pathogenic/55',
    STRONG: 'bg-met-pathogenic/80',
    VERY_STRONG: 'bg-met-pathogenic',
  },
  Benign: {
    SUPPORTING: 'bg-met-benign/30',
    MODERATE: 'bg-met-benign/55',
    STRONG: 'bg-met-benign/80',
    VERY_STRONG: 'bg-met-benign',
    STAND_ALONE: 'bg-met-benign',
  },
};

/** The verdict and the criteria that were met. A few criteria out of many give no verdict. */
@Component({
  selector: 'app-verdict-summary',
  imports: [AcmgThermometerComponent, ClickableLinksPipe],
  host: { class: 'relative block' },
  template: `
    @let classification = variant().details?.classification;
    @let verdict = classification?.verdict;
    <h2>Variant summary</h2>
    <div>
      @if (missing(); as dataSet) {
        <span [title]="dataSet.note"
          >No automated verdict{{ classification ? ' (' + classification.classificationLabel + ')' : '' }}.</span
        >
      } @else {
        Our verdict is
        <span class="group" tabindex="0"
          ><b class="text-base underline" [class]="verdict && verdictColors[verdict]">{{
            verdict?.replace('_', ' ')
          }}</b
          ><span
            class="popup absolute left-0 z-10 mt-5 hidden w-xl max-w-full p-3 group-hover:inline-block group-focus:inline-block"
            ><app-acmg-thermometer mode="detailed" [score]="classification?.points ?? 0" /></span></span
        >. The variant received <b>{{ classification?.points }}</b> classification points ({{
          classification?.classificationLabel
        }}).
      }
      @for (chip of chips(); track $index) {
        <span
          class="ml-1 inline-block rounded-full border px-2 text-xs font-bold"
          [class]="chip.color"
          [title]="chip.description"
          >{{ chip.text }}</span
        >
      }
    </div>
    @if (classification?.summary; as summary) {
      <p class="mt-1 whitespace-pre-line text-muted" [innerHTML]="summary | clickableLinks"></p>
    }
  `,
})
export class VerdictSummary {
  readonly variant = input.required<VariantSearchResult>();

  /**
   * Looked up with the verdict as it is in the record; the underscore is replaced by a space only
   * in the displayed text.
   */
  protected readonly verdictColors = VERDICT_COLORS;
  /**
   * Goes before the verdict: as long as this returns a data set, a verdict in the record is not
   * shown, only the classification label in brackets.
   */
  protected readonly missing = computed(() => missingData(this.variant(), 'classification'));
  /**
   * Empty entries are removed before parsing. An entry that parses without a criterium or a level
   * still becomes a chip, in the neutral color, so nothing that was reported disappears; without a
   * criterium its tooltip is empty. A Benign criterium at level STRONG gets bg-met-benign/80.
   */
  protected readonly chips = computed(() =>
    (this.variant().details?.classification?.classification ?? [])
      .filter(Boolean)
      .map(parseCriterium)
      .map(({ criterium, level, text }) => ({
        text,
        description: criterium?.description ?? '',
        color: criterium && level ? CHIP_COLORS[criterium.significance][level] : 'bg-base-300',
      })),
  );
}
