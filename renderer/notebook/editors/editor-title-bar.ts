import { Component, input } from '@angular/core';

/** The line above an editor's content. The editor's own controls are projected to its end. */
@Component({
  selector: 'app-editor-title-bar',
  host: { class: 'flex min-h-9 shrink-0 items-center gap-2 border-b px-3 py-1 select-none', '[attr.title]': 'null' },
  template: `
    <h2 class="min-w-12 truncate font-semibold" [title]="title()">{{ title() }}</h2>
    @if (subtitle()) {
      <span class="text-muted" aria-hidden="true">/</span>
      <span class="tag text-muted">{{ subtitle() }}</span>
    }
    <div class="ml-auto flex max-w-[calc(100%-3.5rem)] shrink-0 flex-wrap items-center justify-end gap-x-3 gap-y-1">
      <ng-content />
    </div>
  `,
})
export class EditorTitleBar {
  readonly title = input('');
  readonly subtitle = input<string>();
}
