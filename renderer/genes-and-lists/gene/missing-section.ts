import { Component, input } from '@angular/core';

/** In place of a panel where its data is not installed: the heading and one quiet line. */
@Component({
  selector: 'app-missing-section',
  host: { class: 'block' },
  template: `
    <h2 class="text-section">{{ heading() }}</h2>
    <p class="flex flex-wrap items-baseline gap-x-3 text-muted"><ng-content /></p>
  `,
})
export class MissingSection {
  readonly heading = input.required<string>();
}
