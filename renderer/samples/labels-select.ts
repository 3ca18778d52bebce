import { booleanAttribute, Component, input, model, ViewEncapsulation } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NgSelectComponent } from '@ng-select/ng-select';
import { tidyLabels } from '#shared/sample-labels';
import { TypedText } from '../frame/directives/typed-text';

/** Offered wherever a label can be typed. */
export const commonLabels: readonly string[] = ['CITO', 'TUMOR', 'HEALTHY'];

/** Offers the common labels, and takes any other that is typed. */
@Component({
  selector: 'app-labels-select',
  imports: [FormsModule, NgSelectComponent, TypedText],
  styleUrl: '../frame/widgets/ng-select.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'block min-w-0' },
  template: `
    <ng-select
      ariaLabel="Labels"
      notFoundText="Type a label"
      addTagText="Add label"
      [multiple]="true"
      [addTag]="true"
      [hideSelected]="true"
      [items]="commonLabels"
      [placeholder]="placeholder()"
      [ngModel]="value()"
      (ngModelChange)="choose($event ?? [])"
      (appTypedText)="ignoresTyped() || choose(value().concat($event))"
    />
  `,
})
export class LabelsSelect {
  readonly value = model<readonly string[]>([]);
  readonly placeholder = input('Add labels...');
  /** Only for a search: half a label would find nothing. */
  readonly ignoresTyped = input(false, { transform: booleanAttribute });

  protected readonly commonLabels = commonLabels;

  protected choose(labels: readonly string[]): void {
    this.value.set(tidyLabels(labels));
  }
}
