/*
 * Shows the verdict and points of a classification and lets the user switch its criteria to see
 * how they change. The input is copied into a local state; changeLevel rescores that state, and
 * the verdict and the rows follow from it. The input itself is never written, so the parent hears
 * nothing of the changes, and a new classification discards them.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import {
  type AcmgCriterion,
  type Classification,
  type CriterionAssessment,
  DEFAULT_ACMG_TREE,
  DEFAULT_ACMG_VERSION,
} from '#shared/acmg';
import { assessmentOf, rescore, stateOf } from '../core/classification-state';
import { CriterionCatalogService } from '../core/criterion-catalog-service';
import { AcmgCriteriumComponent } from './acmg-criterium';
import { VERDICT_COLORS } from './verdict-colors';

/** A classification to try other choices on. Nothing of it is saved. */
@Component({
  selector: 'app-acmg-classifier',
  imports: [AcmgCriteriumComponent],
  host: { class: 'flex flex-col gap-3' },
  template: `
    @if (incomplete() && !isChanged()) {
      <p class="text-muted">Set the criteria that you find met, and a verdict is counted from them.</p>
    } @else if (state(); as state) {
      <p role="status">
        Our verdict: <b class="text-base" [class]="verdictColors[state.verdict]">{{ state.verdict }}</b>. The variant
        received <b>{{ state.points }}</b> points.
      </p>
    }
    <div class="grid grid-cols-[repeat(auto-fill,minmax(min(19rem,100%),1fr))] gap-2 empty:hidden">
      @for (row of rows(); track row.criterium.rule) {
        <app-acmg-criterium
          [criterium]="row.criterium"
          [assasement]="row.assessment"
          (levelChanged)="changeLevel(row.criterium, $event)"
        />
      }
    </div>
    <button type="button" class="btn self-start btn-sm" (click)="showAll.set(!showAll())">
      {{ showAll() ? 'hide unmet' : 'show all criteria' }}
    </button>
  `,
})
export class AcmgClassifierComponent {
  private readonly criterionCatalogService = inject(CriterionCatalogService);

  readonly classification = input<Classification | null>();
  readonly tree = input<string | null>();
  readonly version = input<string | null>();
  /** Most criteria were not evaluated: until the user adds to them, "uncertain" would only look like a finding. */
  readonly incomplete = input(false);

  protected readonly verdictColors = VERDICT_COLORS;
  protected readonly showAll = signal(false);
  /** None without a classification: one variant's verdict must never stand under another. */
  protected readonly state = linkedSignal(() => {
    const classification = this.classification();
    return classification ? stateOf(classification) : undefined;
  });

  /**
   * Goes back to false with each new classification, so the hint for an incomplete one can appear
   * again.
   */
  protected readonly isChanged = linkedSignal({ source: this.classification, computation: () => false });

  /**
   * Rows come from the catalog, not from the classification, so a criterion that the chosen tree
   * lacks is not shown. An empty or null tree or version means the default. Unless all are shown,
   * a criterion that no longer passes loses its row.
   */
  protected readonly rows = computed(() =>
    this.criterionCatalogService
      .getCriteria(this.tree() || DEFAULT_ACMG_TREE, this.version() || DEFAULT_ACMG_VERSION)
      .map((criterium) => ({ criterium, assessment: assessmentOf(this.state()?.criteria ?? [], criterium.rule) }))
      .filter(({ assessment }) => this.showAll() || assessment?.type === 'PASS'),
  );

  protected changeLevel({ rule, level }: AcmgCriterion, change: CriterionAssessment): void {
    this.isChanged.set(true);
    // The state may be undefined here, when all criteria are shown without a classification. The
    // criterion's own level from the catalog goes along as the last argument, since the change
    // need not be the only source of a level.
    this.state.update((state) => rescore(state, rule, change, level));
  }
}
