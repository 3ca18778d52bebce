import { Component, input } from '@angular/core';

/** Beside the editor of a text that somebody else has stored meanwhile: nobody replaces what they could not read. */
@Component({
  selector: 'app-their-text',
  host: { class: 'block empty:hidden' },
  template: `
    @if (text(); as theirs) {
      <p class="text-xs text-warning">Stored meanwhile:</p>
      <p class="max-h-40 overflow-y-auto border-l-2 pl-2 wrap-anywhere whitespace-pre-wrap" [textContent]="theirs"></p>
    }
  `,
})
export class TheirText {
  readonly text = input<string>();
}
