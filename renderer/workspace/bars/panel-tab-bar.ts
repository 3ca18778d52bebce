/*
 * Draws a panel's row of tabs with a close button and an optional height button. It keeps no state
 * of its own: clicks are emitted, and the host changes `activeTabId`, the height or the visibility
 * in response.
 */
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronUp, lucideX } from '@ng-icons/lucide';
import { RovingFocus } from '../../frame/widgets/roving-focus';

/**
 * The type parameter carries a union of ids through to `tabActivated`, so a host receives its own
 * id type and not just any string.
 */
export interface PanelTab<Id extends string = string> {
  id: Id;
  label: string;
}

/**
 * The template names its icons as texts, so an icon used there must also be listed in
 * `provideIcons`.
 */
@Component({
  selector: 'app-panel-tab-bar',
  imports: [NgIcon, RovingFocus],
  viewProviders: [provideIcons({ lucideChevronUp, lucideX })],
  host: { class: 'pane-bar items-center gap-0.5 border-b pr-1.5' },
  template: `
    <div appRovingFocus class="tab-row h-full flex-1 shadow-none">
      @for (tab of tabs(); track tab.id) {
        <button
          type="button"
          role="tab"
          class="text-xs"
          [attr.aria-selected]="tab.id === activeTabId()"
          (click)="tabActivated.emit(tab.id)"
        >
          {{ tab.label }}
        </button>
      }
    </div>
    @if (showMaximize()) {
      <button type="button" class="icon-button" title="Toggle Panel Height" (click)="maximize.emit()">
        <ng-icon name="lucideChevronUp" size="15" />
      </button>
    }
    <button type="button" class="icon-button" title="Close Panel" (click)="closePanel.emit()">
      <ng-icon name="lucideX" size="15" />
    </button>
  `,
})
export class PanelTabBar<Id extends string = string> {
  readonly tabs = input<readonly PanelTab<Id>[]>([]);
  /**
   * The empty default matches no tab unless one has an empty id, so none is marked as selected.
   */
  readonly activeTabId = input('');
  readonly showMaximize = input(false);
  readonly tabActivated = output<Id>();
  readonly maximize = output();
  readonly closePanel = output();
}
