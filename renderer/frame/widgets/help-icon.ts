/*
 * A round button that shows the caller's projected content in a popper. The `help` template hands
 * that content to the tooltip directive, and the `aria-label` names a button whose only text is a
 * question mark.
 */
import { Component } from '@angular/core';
import { TippyDirective } from '@ngneat/helipopper';

@Component({
  selector: 'app-help-icon',
  imports: [TippyDirective],
  template: `
    <button
      type="button"
      class="inline-flex size-4 items-center justify-center rounded-full border border-muted align-text-bottom text-2xs text-muted"
      aria-label="Help"
      [tp]="help"
      tpVariation="popper"
      [tpHideOnEscape]="true"
      tpMaxWidth="min(22rem, 90vw)"
    >
      ?
    </button>
    <ng-template #help><ng-content /></ng-template>
  `,
})
export class HelpIconComponent {}
