/*
 * Shows a value beside a copy button but does not copy: a click goes out to the parent, which
 * answers through `isCopied`.
 */
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucideCopy } from '@ng-icons/lucide';

/** A value with its copy button, which shows while the pointer is over the `group` around it. */
@Component({
  selector: 'app-copy-chip',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideCheck, lucideCopy })],
  host: { class: 'flex min-w-0 items-center gap-1' },
  template: `
    <code class="truncate rounded-selector bg-base-300 px-1.5 font-mono text-xs leading-5">{{ text() }}</code>
    <button
      type="button"
      class="icon-button group-hover:opacity-100 focus-visible:opacity-100 print:hidden"
      title="Copy value"
      [class.opacity-0]="!isCopied()"
      (click)="copyClicked.emit($event)"
    >
      <ng-icon [name]="isCopied() ? 'lucideCheck' : 'lucideCopy'" />
    </button>
  `,
})
export class CopyChip {
  readonly text = input.required<string | number | undefined>();
  /**
   * While true, the icon is a check mark and the button stays visible without the pointer. The
   * chip never resets it; that is up to the parent.
   */
  readonly isCopied = input.required<boolean>();
  readonly copyClicked = output<Event>();
}
