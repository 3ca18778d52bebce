import { Component, input, model, ViewEncapsulation } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NgSelectComponent } from '@ng-select/ng-select';
import { commonLabels, tidyLabels } from '#shared/sample-labels';

/** Offers the common labels, and takes any other that is typed. */
@Component({
  selector: 'app-labels-select',
  imports: [FormsModule, NgSelectComponent],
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
      (ngModelChange)="value.set(tidyLabels($event ?? []))"
    />
  `,
})
export class LabelsSelect {
  readonly value = model<readonly string[]>([]);
  readonly placeholder = input('Add labels...');

  protected readonly commonLabels = commonLabels;
  protected readonly tidyLabels = tidyLabels;
}
