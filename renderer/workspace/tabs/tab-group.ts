/*
 * Shows one group of tabs with its editor and passes the user's actions to the shared layout
 * store. The group is known by its id alone: its tabs, active tab and standing as the active group
 * are all looked up from the store, so a change made there by any other part appears here without
 * copying.
 */
import { Component, computed, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideColumns2, lucideRows2 } from '@ng-icons/lucide';
import { ScreenState } from '../../frame/widgets/screen-state';
import { LayoutStore } from '../../notebook/layout/layout-store';
import type { SplitDirection } from '../../notebook/layout/tab-layout';
import { WorkspaceLoadFailure } from '../../notebook/record/load-failure';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { EditorHost } from '../editors/editor-host';
import { EditorStoreCache } from '../editors/editor-store-cache';
import { TabBar } from './tab-bar';

@Component({
  selector: 'app-tab-group',
  imports: [EditorHost, NgIcon, ScreenState, TabBar, WorkspaceLoadFailure],
  viewProviders: [provideIcons({ lucideColumns2, lucideRows2 })],
  host: { class: 'flex h-full flex-col' },
  templateUrl: './tab-group.component.html',
})
export class TabGroupComponent {
  protected readonly layout = inject(LayoutStore);
  protected readonly workspaceStore = inject(WorkspaceStore);
  private readonly editorStores = inject(EditorStoreCache);

  readonly groupId = input.required<string>();

  protected readonly isActive = computed(() => this.layout.activeGroupId() === this.groupId());
  protected readonly tabs = computed(() => this.layout.tabsOf(this.groupId()));
  /**
   * A group that is no longer in the layout gives an empty id instead of failing.
   */
  protected readonly activeTabId = computed(() => this.layout.groups().get(this.groupId())?.activeTabId ?? '');
  protected readonly activeTab = computed(() => this.layout.tabRegistry().get(this.activeTabId()));
  /**
   * The const assertion keeps each direction a literal, as split requires, rather than a general
   * string.
   */
  protected readonly splits = [
    { direction: 'horizontal', title: 'Split Right', icon: 'lucideColumns2' },
    { direction: 'vertical', title: 'Split Down', icon: 'lucideRows2' },
  ] as const;

  protected activate(): void {
    // The guard spares the store a repeated activation of the same group.
    if (!this.isActive()) this.layout.activateGroup(this.groupId());
  }

  protected close(tabId: string): void {
    // The editor's cached store is kept by tab id outside this component, so it has to be dropped
    // explicitly along with the tab.
    this.editorStores.clearEditorStore(tabId);
    this.layout.closeTab(tabId);
  }

  protected split(direction: SplitDirection): void {
    // The layout splits whichever group is active and takes no group id, so this one is made
    // active first.
    this.activate();
    this.layout.splitActiveView(direction);
  }
}
