/*
 * Wraps a native select as a form control whose value is a plain string. Its first entry stands
 * for no filter and has the empty string as its value.
 */
import { Component, input, model } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';

interface Choice {
  value: string;
  label: string;
}

/**
 * A plain string serves as value and label alike: "A" becomes a choice with both set to "A".
 */
const toChoices = (options: readonly (string | Choice)[]): Choice[] =>
  options.map((option) => (typeof option === 'string' ? { value: option, label: option } : option));

/** A filter above a list of samples. Empty lets every sample pass. */
@Component({
  selector: 'app-filter-select',
  host: { class: 'block min-w-0' },
  template: `
    <label class="flex flex-col gap-1">
      <span class="text-label text-muted">{{ caption() }}</span>
      <select #select class="select w-full" (input)="value.set(select.value)">
        <option value="">{{ any() }}</option>
        @for (option of options(); track option.value) {
          <option [value]="option.value" [selected]="option.value === value()">{{ option.label }}</option>
        }
      </select>
    </label>
  `,
})
export class FilterSelect implements FormValueControl<string> {
  readonly caption = input.required<string>();
  readonly any = input.required<string>();
  /**
   * Converted on the way in, so the template deals with one shape only.
   */
  readonly options = input.required({ transform: toChoices });
  /**
   * Signal forms bind to this model by its name, as FormValueControl demands.
   */
  readonly value = model('');
}
