import { Component, ElementRef, inject } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideEllipsis } from '@ng-icons/lucide';

let nextId = 0;

/**
 * The controls of a toolbar that give way into a menu when the nearest `@container` is narrow, so that the bar need
 * not wrap. They are the same elements in both places and keep their state.
 */
@Component({
  selector: 'app-toolbar-overflow',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideEllipsis })],
  host: { class: 'toolbar-overflow' },
  template: `
    <button type="button" class="icon-button" title="More" [attr.popovertarget]="menuId">
      <ng-icon name="lucideEllipsis" size="16" />
    </button>
    <div #menu popover class="popup" [id]="menuId" (click)="closeAfterButton($event, menu)"><ng-content /></div>
  `,
})
export class ToolbarOverflow {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly menuId = `toolbar-overflow-${nextId++}`;

  /** Gives way also where only the line that it stands in is full, by this line's first and last element. */
  fitInto(line: HTMLElement): void {
    this.host.classList.remove('is-crowded');
    const [first, last] = [line.firstElementChild, line.lastElementChild].map((one) => one?.getBoundingClientRect());
    this.host.classList.toggle('is-crowded', Boolean(first && last && last.top >= first.bottom));
  }

  /** A field or a checkbox leaves the menu open. */
  protected closeAfterButton({ target }: Event, menu: HTMLElement): void {
    if (target instanceof Element && target.closest('button')) menu.hidePopover?.();
  }
}
