import { Component, input } from '@angular/core';
import { NotBuiltYet } from '../../frame/widgets/not-built-yet';

/** The mutation effect viewer of both gene pages. It loads when it scrolls into view. */
@Component({
  selector: 'app-gene-mutation-viewer',
  imports: [NotBuiltYet],
  host: { class: 'block' },
  template: `
    @defer (on viewport) {
      <app-not-built-yet class="panel" [screenName]="'Mutation effect viewer for ' + transcriptId()" />
    } @placeholder {
      <p class="py-8 text-center text-muted">Loading mutation effect viewer...</p>
    }
  `,
})
export class GeneMutationViewer {
  readonly transcriptId = input.required<string>();
}
