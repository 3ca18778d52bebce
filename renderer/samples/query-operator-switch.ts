/*
 * Shows the two operators as a pair of buttons and tells the parent which one was pressed. It
 * keeps no state: a press only emits `chosen`, and the pressed look follows once the parent has
 * passed the new value back as `operator`.
 */
import { Component, input, output } from '@angular/core';
import { HelpIconComponent } from '../frame/widgets/help-icon';

export type QueryOperator = 'AND' | 'OR';

/**
 * `as const` keeps the operators as literal types, without which `chosen` would not accept them.
 * The order here is the order of the buttons.
 */
const CHOICES = [
  { operator: 'AND', hint: 'All terms must match (e.g. sample name AND project)' },
  { operator: 'OR', hint: 'Any term may match (e.g. list of IDs: 333 334 335)' },
] as const;

/** Whether every word of a sample search must match, or one is enough. */
@Component({
  selector: 'app-query-operator-switch',
  imports: [HelpIconComponent],
  host: { class: 'flex flex-wrap items-center gap-2', role: 'group', 'aria-label': 'Space-delimited query logic' },
  template: `
    <span>Space-delimited query logic</span>
    <app-help-icon>
      <p>
        AND (default): every word must match each result — e.g. "SampleA ProjectX" finds samples named SampleA in
        project ProjectX.
      </p>
      <p class="mt-1">OR: any word is enough — e.g. "333 334 335" finds samples with any of those IDs.</p>
    </app-help-icon>
    <div class="segments">
      @for (choice of choices; track choice.operator) {
        <button
          type="button"
          [title]="choice.hint"
          [attr.aria-pressed]="choice.operator === operator()"
          (click)="chosen.emit(choice.operator)"
        >
          {{ choice.operator }}
        </button>
      }
    </div>
  `,
})
export class QueryOperatorSwitch {
  readonly operator = input.required<QueryOperator>();
  /**
   * Emits on every press, also on that of the operator already in force.
   */
  readonly chosen = output<QueryOperator>();

  protected readonly choices = CHOICES;
}
