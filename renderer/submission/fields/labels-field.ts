/*
 * Wraps the tags input with a label and a fixed list of suggestions. The chosen labels pass
 * through value in both directions, so the host owns them.
 */
import { booleanAttribute, Component, input, model } from '@angular/core';
import { TagsInput } from '../tags/tags-input';

const SUGGESTIONS = [
  'mother',
  'father',
  'cardio',
  'neuro',
  'oncology',
  'pediatric',
  'prenatal',
  'urgent',
  'research',
  'cohort_a',
  'cohort_b',
];

/** The labels of a new sample or trio. */
@Component({
  selector: 'app-labels-field',
  imports: [TagsInput],
  host: { class: 'flex min-w-0 flex-col gap-1' },
  template: `
    <label [class]="isLabelHidden() ? 'sr-only' : 'font-medium'" [for]="inputId()">{{ label() }}</label>
    <app-tags-input
      [inputId]="inputId()"
      [placeholder]="placeholder()"
      [availableTags]="suggestions"
      [(selectedTags)]="value"
    />
  `,
})
export class LabelsField {
  readonly value = model.required<readonly string[]>();
  /**
   * Ties the label to the input inside the tags component, so it must be unique on the page. A
   * hidden label stays available to screen readers.
   */
  readonly inputId = input.required<string>();
  readonly label = input.required<string>();
  /** Under a column's heading. */
  readonly isLabelHidden = input(false, { transform: booleanAttribute });
  readonly placeholder = input('Type a label and press Enter...');

  protected readonly suggestions = SUGGESTIONS;
}
