import { Component, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown } from '@ng-icons/lucide';

/** The name of a row that opens on a click, for the keyboard's sake a button. The row itself takes the click. */
@Component({
  selector: 'button[appRowOpener]',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown })],
  host: { type: 'button', class: 'flex items-center gap-1', '[attr.aria-expanded]': 'isOpen()' },
  template: `
    <span class="truncate"><ng-content /></span>
    <ng-icon name="lucideChevronDown" class="text-muted!" [class.rotate-180]="isOpen()" />
  `,
})
export class RowOpener {
  readonly isOpen = input.required<boolean>({ alias: 'appRowOpener' });
}
