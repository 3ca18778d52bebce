import { Component, input } from '@angular/core';

/** The line above an editor's content. What has `slot="status"` follows the title; other content stands at the end. */
@Component({
  selector: 'app-editor-title-bar',
  host: {
    // The empty last element ends the first row.
    class: 'flex shrink-0 flex-wrap items-center gap-x-3 border-b px-3 after:order-1 after:w-full',
    '[attr.title]': 'null',
  },
  template: `
    <h2 class="max-w-fit flex-[1_1_3rem] truncate py-2.5 text-section select-none" [title]="title()">{{ title() }}</h2>
    @if (subtitle()) {
      <span class="text-muted" aria-hidden="true">/</span>
      <span class="tag text-muted">{{ subtitle() }}</span>
    }
    <ng-content select="[slot=status]" />
    <div class="ml-auto flex max-w-full flex-wrap items-center justify-end gap-x-3 gap-y-1 py-1 select-none">
      <ng-content />
    </div>
  `,
})
export class EditorTitleBar {
  readonly title = input('');
  readonly subtitle = input<string>();
}
