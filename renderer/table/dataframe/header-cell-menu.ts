/*
 * Draws a small button for a column heading that opens a menu with an item to hide the column. The
 * component hides nothing itself and only passes the request on.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideEllipsisVertical } from '@ng-icons/lucide';
import type { ColumnDescription } from '../in-memory/row-query';

/**
 * The button holds just an icon, so its label names the column for screen readers. The menu sits
 * in a template and is built only when opened.
 */
@Component({
  selector: 'app-header-cell-menu',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, NgIcon],
  viewProviders: [provideIcons({ lucideEllipsisVertical })],
  host: { class: 'flex' },
  template: `
    <button
      type="button"
      class="icon-button w-4"
      [attr.aria-label]="'Menu of ' + column().name"
      [cdkMenuTriggerFor]="menu"
    >
      <ng-icon name="lucideEllipsisVertical" />
    </button>
    <ng-template #menu>
      <div cdkMenu class="popup">
        <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="hideColumn.emit(column())">Hide column</button>
      </div>
    </ng-template>
  `,
})
export class HeaderCellMenu {
  readonly column = input.required<ColumnDescription>();
  /**
   * Emits the same object that came in as column.
   */
  readonly hideColumn = output<ColumnDescription>();
}
