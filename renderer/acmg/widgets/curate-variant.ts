/*
 * Shows the criteria of one section beside a list of all sections, with a running verdict and
 * point total on top. A change in a row first rescores the local state, which refreshes the
 * summary, badges and rows, and is then emitted to the parent. The parent's classification stays
 * the source: a new one replaces the local state.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import type { Classification, CriterionAssessment } from '#shared/acmg';
import { AcmgService } from '../core/acmg-service';
import { assessmentOf, rescore, stateOf } from '../core/classification-state';
import { SingleCriteriumComponent } from './single-criterium';
import { StepperElementComponent } from './stepper-element';
import { VERDICT_COLORS } from './verdict-colors';

/**
 * The title stands in the list of sections and the heading above the rows. They are the same
 * unless a fourth argument is given, as for "De novo variant" and "De novo data".
 */
const section = (key: string, title: string, rules: string[], heading = title) => ({ key, title, heading, rules });

/**
 * The order here is the order on screen, for sections and for the rules within them. Keys must be
 * unique, since they track the list and identify the selected section.
 */
const SECTIONS = [
  section('population', 'Population data', ['PS4', 'PM2', 'BA1', 'BS1', 'BS2']),
  section('predictive', 'Predictive data', ['PVS1', 'PS1', 'PM4', 'PM5', 'BP1', 'BP3', 'BP7']),
  section('computational', 'Computational data', ['PP3', 'BP4']),
  section('functional', 'Functional data', ['PS3', 'PM1', 'PP2', 'BS3']),
  section('segregation', 'Segregation data', ['PP1', 'BS4']),
  section('de_novo', 'De novo variant', ['PM6', 'PS2'], 'De novo data'),
  section('trans_cis', 'Trans/Cis variants', ['PM3', 'BP2'], 'Trans / cis data'),
  section('other_databases', 'Other databases', ['PP5', 'BP6']),
  section('phenotype', 'Observed phenotype', ['PP4', 'BP5'], 'Phenotype'),
];

/** The germline criteria by kind of evidence, one section at a time. */
@Component({
  selector: 'app-curate-variant',
  imports: [SingleCriteriumComponent, StepperElementComponent],
  host: { class: '@container block' },
  template: `
    @let state = classificationState();
    <div class="grid gap-4 @xl:grid-cols-[17rem_minmax(0,1fr)]">
      <div>
        <p role="status" class="mb-2 px-2">
          Summary:
          <b class="font-semibold" [class]="verdictColors[state.verdict]">{{ state.verdict }} ({{ state.points }})</b>
        </p>
        <ol class="border-r">
          @for (section of sectionsCriteria; track section.key) {
            <li>
              <button
                type="button"
                class="w-full rounded-l-field border-r-4 border-transparent px-2 py-1.5 text-left hover:bg-base-200 aria-[current]:border-primary aria-[current]:bg-selected"
                [attr.aria-current]="section.key === sectionSelected() ? 'step' : null"
                (click)="sectionSelected.set(section.key)"
              >
                <app-stepper-element
                  [title]="section.title"
                  [criteria]="section.rules"
                  [assasements]="state.criteria"
                />
              </button>
            </li>
          }
        </ol>
      </div>
      <div class="flex flex-col gap-2">
        <h3 class="text-section">{{ shown()?.heading }}</h3>
        @for (row of rows(); track row.criterium.rule) {
          <app-single-criterium
            [criterium]="row.criterium"
            [assasement]="row.assessment"
            [editable]="editable()"
            (levelChanged)="changeLevel($event)"
          />
        }
      </div>
    </div>
  `,
})
export class CurateVariantComponent {
  private readonly acmgService = inject(AcmgService);

  readonly classification = input<Classification>();
  readonly editable = input(false);
  readonly levelChanged = output<CriterionAssessment>();

  protected readonly verdictColors = VERDICT_COLORS;
  protected readonly sectionsCriteria = SECTIONS;
  /**
   * Has to be a key of SECTIONS; with an unknown key there would be no heading and no rows.
   */
  protected readonly sectionSelected = signal('population');
  /**
   * Writable, so that changeLevel can apply a change at once, yet computed afresh when the input
   * receives another classification object. Local changes are dropped at that point, so the
   * parent's object must already contain those to be kept.
   */
  protected readonly classificationState = linkedSignal(() => stateOf(this.classification()));

  protected readonly shown = computed(() => SECTIONS.find(({ key }) => key === this.sectionSelected()));
  /**
   * Depends on the selected section and on the local state, so a rescored criterion reaches its
   * row as a new assessment without waiting for the parent.
   */
  protected readonly rows = computed(() =>
    (this.shown()?.rules ?? []).flatMap((rule) => {
      const criterium = this.acmgService.getAcmgCriterium(rule);
      // flatMap drops the empty array, so a rule that the service does not know gets no row
      // instead of one without a criterion.
      return criterium ? { criterium, assessment: assessmentOf(this.classificationState().criteria, rule) } : [];
    }),
  );

  /**
   * Runs for switch and strength even when editable is false, because that input restricts only
   * the comment.
   */
  protected changeLevel(change: CriterionAssessment): void {
    const defaultLevel = this.acmgService.getAcmgCriterium(change.rule)?.level;
    // The state is updated before the event goes out, so by the time the parent hears of the
    // change the summary already includes it.
    this.classificationState.update((state) => rescore(state, change.rule, change, defaultLevel));
    this.levelChanged.emit(change);
  }
}
