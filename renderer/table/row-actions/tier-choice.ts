/*
 * Draws a captioned row of buttons, one for each option, and marks the chosen one. The choice
 * itself belongs to the parent: a press just emits the option's value, and the mark moves when the
 * parent passes a new chosen value.
 */
import { Component, input, output } from '@angular/core';

/**
 * Values are compared with === and also track the buttons, so they must differ within one list.
 */
export interface TierOption<Tier> {
  value: Tier;
  label: string;
  /** The chosen option is filled with its colour. */
  fill: string;
}

@Component({
  selector: 'app-tier-choice',
  host: { class: 'block' },
  template: `
    <fieldset>
      <legend class="mb-1 text-xs text-muted">{{ caption() }}</legend>
      <div class="grid auto-cols-fr grid-flow-col gap-1">
        @for (option of options(); track option.value) {
          @let isChosen = option.value === chosen();
          <button
            type="button"
            class="btn btn-sm px-0 aria-pressed:border-transparent aria-pressed:text-white"
            [class]="isChosen ? option.fill : ''"
            [attr.aria-pressed]="isChosen"
            (click)="pressed.emit(option.value)"
          >
            {{ option.label }}
          </button>
        }
      </div>
    </fieldset>
  `,
})
export class TierChoice<Tier> {
  readonly caption = input.required<string>();
  readonly options = input.required<readonly TierOption<Tier>[]>();
  readonly chosen = input.required<Tier | undefined>();
  readonly pressed = output<Tier>();
}
