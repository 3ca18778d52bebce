import { Component, input } from '@angular/core';

/** The one grey line in place of a value: `@if (missingData(record, 'scores'); as set) { <app-not-installed [dataSet]="set" /> }`. */
@Component({
  selector: 'app-not-installed',
  host: { class: 'block text-faint', '[title]': 'dataSet().note' },
  template: '<ng-content>Not part of this installation</ng-content>',
})
export class NotInstalled {
  readonly dataSet = input.required<{ note: string }>();
}
