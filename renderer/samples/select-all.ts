import { Directive, input } from '@angular/core';

/** The box above rows that are ticked one by one. */
@Directive({
  selector: 'input[appSelectAll]',
  host: {
    type: 'checkbox',
    class: 'checkbox checkbox-xs',
    '[checked]': 'ticked() === "all"',
    '[indeterminate]': 'ticked() === "some"',
  },
})
export class SelectAll {
  /** What `shownSelected` tells of the rows. */
  readonly ticked = input.required<'none' | 'some' | 'all'>({ alias: 'appSelectAll' });
}
