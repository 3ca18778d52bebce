/*
 * Shows one section of criteria as a title with a dot and a badge for each rule. The badges are
 * computed from the rules and the assessments, and the dot is filled as soon as one badge counts
 * as met.
 */
import { Component, computed, input } from '@angular/core';
import type { CriterionAssessment } from '#shared/acmg';
import { assessmentOf } from '../core/classification-state';

/**
 * Keyed by the first letter of the rule, so PVS1 gets the P class and BA1 the B class.
 */
const MET_BADGES: Partial<Record<string, string>> = { P: 'badge-warning', B: 'badge-secondary' };

@Component({
  selector: 'app-stepper-element',
  host: { class: 'grid grid-cols-[auto_1fr] items-center gap-x-2 gap-y-1' },
  template: `
    <span class="size-2.5 rounded-full border border-line-strong" [class.bg-line-strong]="hasMet()"></span>
    <h3 class="font-medium">{{ title() }}</h3>
    <span class="col-start-2 flex flex-wrap gap-1">
      @for (badge of badges(); track badge.rule) {
        <span
          class="badge px-1.5 badge-sm text-2xs"
          [class]="badge.met ?? 'border-line text-muted'"
          [attr.aria-label]="badge.met && badge.rule + ' met'"
          >{{ badge.rule }}</span
        >
      }
    </span>
  `,
})
export class StepperElementComponent {
  readonly title = input.required<string>();
  readonly criteria = input.required<readonly string[]>();
  readonly assasements = input<readonly CriterionAssessment[]>([]);

  protected readonly badges = computed(() =>
    this.criteria().map((rule) => {
      // A rule without an assessment counts as not met, just like one of type NOT_MET.
      const isMet = assessmentOf(this.assasements(), rule)?.type === 'PASS';
      return { rule, met: isMet ? MET_BADGES[rule.charAt(0)] : undefined };
    }),
  );
  /**
   * Relies on met being a class name for a met rule and undefined otherwise.
   */
  protected readonly hasMet = computed(() => this.badges().some(({ met }) => met));
}
