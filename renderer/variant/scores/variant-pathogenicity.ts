/*
 * Shows predictor scores as a grid with one row per entry of the bound list. The input feeds a
 * single computed list that adds a rounded score and the looks for the points, and the template
 * reads nothing else, so a newly bound array refreshes the whole grid. Both forms of the score are
 * in the page at once and the container width picks one by CSS: the score as it came when narrow,
 * the rounded one when wide. Rows are tracked by name, so two rows should not share one.
 */
import { Component, computed, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleHelp, lucideExternalLink, lucideInfo } from '@ng-icons/lucide';
import { TippyDirective } from '@ngneat/helipopper';
import { formatCompactDecimal } from '../../frame/format/compact-number';
import { DEMO_SCORES } from './demo-scores';
import { pointsLook } from './genetic-score';

/** Predictors with their ACMG points. Left unbound it shows invented rows: a real page must bind a list. */
@Component({
  selector: 'app-variant-pathogenicity',
  imports: [NgIcon, TippyDirective],
  viewProviders: [provideIcons({ lucideCircleHelp, lucideExternalLink, lucideInfo })],
  host: { class: '@container block' },
  template: `
    <div class="grid grid-cols-[1fr_auto] gap-x-3 gap-y-1 @2xl:grid-cols-[240px_120px_1fr_100px]">
      @if (rows().length > 0) {
        <div class="col-span-full grid grid-cols-subgrid px-3 text-label text-muted @max-2xl:hidden">
          <span>Scorer</span>
          <span class="text-center">Score</span>
          <span>Interpretation</span>
          <span class="text-right">ACMG Points</span>
        </div>
      }
      @for (row of rows(); track row.name) {
        <div
          class="col-span-full grid grid-cols-subgrid items-center gap-y-1 rounded-field px-3 py-1.5"
          [class]="row.look.row"
        >
          <span class="flex items-center font-medium wrap-anywhere">
            {{ row.name }}
            @if (row.description; as description) {
              <button type="button" class="icon-button" [attr.aria-label]="description" [tp]="description">
                <ng-icon name="lucideInfo" size="14" />
              </button>
            }
            @if (row.link) {
              <a
                class="icon-button"
                target="_blank"
                rel="noopener noreferrer"
                [href]="row.link"
                [attr.aria-label]="'About ' + row.name"
              >
                <ng-icon name="lucideExternalLink" size="14" />
              </a>
            }
          </span>
          <span
            class="min-w-14 justify-self-end rounded-selector px-1.5 text-center font-medium @2xl:justify-self-center"
            [class]="row.look.scoreCell"
          >
            <span class="@max-2xl:hidden">{{ row.rounded ?? 'N/A' }}</span>
            <span class="@2xl:hidden">{{ row.score ?? 'N/A' }}</span>
          </span>
          <div class="min-w-0 wrap-anywhere">
            {{ row.interpretation }}
            @if (row.comment) {
              <p class="text-xs italic @2xl:truncate" [title]="row.comment">{{ row.comment }}</p>
            }
          </div>
          <span class="flex items-center justify-end font-semibold" [class]="row.look.color">
            {{ row.look.text }}
            <button type="button" class="icon-button @2xl:hidden" aria-label="About ACMG Points" tp="About ACMG Points">
              <ng-icon name="lucideCircleHelp" size="14" />
            </button>
          </span>
        </div>
      } @empty {
        <p class="col-span-full text-faint">No pathogenicity scores to display.</p>
      }
    </div>
  `,
})
export class VariantPathogenicityComponent {
  /**
   * The type of the input is inferred from DEMO_SCORES, so a change to the shape of the demo rows
   * also changes what a parent may bind. The default stands only while nothing is bound: an empty
   * array shows the text for no scores, not the demo rows.
   */
  readonly geneticScores = input(DEMO_SCORES);

  /**
   * Each row is copied before fields are added, so the bound objects stay as they were. Only a
   * numeric score is formatted; a text score passes through unchanged, and null or undefined
   * reaches the template, where ?? turns it into N/A. A score of 0 is a number, so the narrow view
   * prints 0 and not N/A.
   */
  protected readonly rows = computed(() =>
    this.geneticScores().map((row) => ({
      ...row,
      rounded: typeof row.score === 'number' ? formatCompactDecimal(row.score, 0) : row.score,
      look: pointsLook(row.points),
    })),
  );
}
