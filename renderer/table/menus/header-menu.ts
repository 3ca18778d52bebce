/*
 * Renders the menu of one table column and reports which entry was chosen. The component changes
 * nothing itself: each entry emits its action through `chosen`, and the host has to carry it out.
 * The column supplies the menu's accessible name and the wording of the pin entry, while the host
 * decides through `canTogglePin` whether that entry may be used.
 */
import { CdkMenu, CdkMenuItem } from '@angular/cdk/menu';
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideArrowDownUp,
  lucideArrowLeftToLine,
  lucideArrowRightToLine,
  lucideEyeOff,
  lucideFunnel,
  lucideInfo,
  lucidePin,
} from '@ng-icons/lucide';
import type { TableColumn } from '../../query/columns/table-column';
import { getStickyToggleTooltip } from '../columns/pinned-run';

/**
 * Each value is emitted by exactly one entry of the template. Pinning and unpinning share 'pin',
 * so the receiver has to read the column's `sticky` to know the direction.
 */
export type HeaderAction = 'filter' | 'addToSort' | 'about' | 'pin' | 'hide' | 'first' | 'last';

@Component({
  selector: 'app-header-menu',
  imports: [CdkMenu, CdkMenuItem, NgIcon],
  viewProviders: [
    provideIcons({
      lucideArrowDownUp,
      lucideArrowLeftToLine,
      lucideArrowRightToLine,
      lucideEyeOff,
      lucideFunnel,
      lucideInfo,
      lucidePin,
    }),
  ],
  host: { class: 'block' },
  template: `
    <div cdkMenu cdkFocusInitial class="popup w-40 outline-none" [attr.aria-label]="column().name">
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="chosen.emit('filter')">
        <ng-icon name="lucideFunnel" /> Filter
      </button>
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="chosen.emit('addToSort')">
        <ng-icon name="lucideArrowDownUp" /> Add to sort
      </button>
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="chosen.emit('about')">
        <ng-icon name="lucideInfo" /> About
      </button>
      <button
        cdkMenuItem
        class="popup-item pointer-events-auto aria-disabled:cursor-default"
        [title]="pinTooltip()"
        [cdkMenuItemDisabled]="!canTogglePin()"
        (cdkMenuItemTriggered)="chosen.emit('pin')"
      >
        <ng-icon name="lucidePin" [class.text-warning!]="column().sticky" />
        {{ column().sticky ? 'Unpin column' : 'Pin column' }}
      </button>
      <hr class="my-1" />
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="chosen.emit('hide')">
        <ng-icon name="lucideEyeOff" /> Hide
      </button>
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="chosen.emit('first')">
        <ng-icon name="lucideArrowLeftToLine" /> First
      </button>
      <button cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="chosen.emit('last')">
        <ng-icon name="lucideArrowRightToLine" /> Last
      </button>
    </div>
  `,
})
export class HeaderMenu {
  readonly column = input.required<TableColumn>();
  /**
   * When false, the pin entry stays in the menu but is disabled, and a disabled CDK menu item does
   * not fire its trigger, so 'pin' is not emitted.
   */
  readonly canTogglePin = input.required<boolean>();
  readonly chosen = output<HeaderAction>();

  /**
   * Recomputed when either the column or the permission changes, since the text depends on both.
   */
  protected readonly pinTooltip = computed(() => getStickyToggleTooltip(this.column(), this.canTogglePin()));
}
