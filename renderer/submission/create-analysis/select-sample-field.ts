/*
 * Adapts the sample search to signal forms by binding its selection both ways to the value model
 * that a form control must have. A pick thus reaches the form, and a value set by the form reaches
 * the search.
 */
import { Component, input, model } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import type { SampleSuggestion } from '#shared/sample';
import { SelectSampleComponent } from '../../samples/select-sample';

/** The search for a sample, as a required control of a form. */
@Component({
  selector: 'app-select-sample-field',
  imports: [SelectSampleComponent],
  host: { class: 'flex min-w-0 flex-col gap-1' },
  template: `
    <p class="font-medium">{{ label() }} <span class="text-error" aria-hidden="true">*</span></p>
    <app-select-sample [label]="label()" [(selectedSample)]="value" />
  `,
})
export class SelectSampleField implements FormValueControl<SampleSuggestion | null> {
  readonly label = input.required<string>();
  /**
   * Null means nothing is picked. The star in the template is fixed text; refusing null is up to
   * the form's rules.
   */
  readonly value = model<SampleSuggestion | null>(null);
}
