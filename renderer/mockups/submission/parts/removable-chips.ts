/*
 * Draws texts as chips, each with a button that reports its text for removal. The host has no box
 * of its own, so the chips flow directly in the parent's layout.
 */
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';

@Component({
  selector: 'app-removable-chips',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideX })],
  host: { class: 'contents' },
  template: `
    @for (text of texts(); track text) {
      <span class="tag max-w-full pr-0.5 text-primary">
        <span class="truncate" [title]="text">{{ text }}</span>
        <button
          type="button"
          class="icon-button size-4"
          [title]="'Remove ' + text"
          [attr.aria-label]="'Remove ' + text"
          (click)="removed.emit(text)"
        >
          <ng-icon name="lucideX" size="12" />
        </button>
      </span>
    }
  `,
})
export class RemovableChips {
  /**
   * Must be distinct, as chips are tracked by text. A chip goes once the parent drops its text.
   */
  readonly texts = input.required<readonly string[]>();
  readonly removed = output<string>();
}
