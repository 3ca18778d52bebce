/*
 * Stacks a title bar, the content projected by the parent and the tab's table in one column.
 * Content marked for the status slot goes on into the title bar; everything else lands between bar
 * and table.
 */
import { Component, inject } from '@angular/core';
import { EDITOR_TAB_DATA } from '../editors/editor-tab-data';
import { EditorTitleBar } from '../editors/editor-title-bar';
import { injectTabTitle } from '../editors/tab-title';
import { TabTable } from './tab-table';

@Component({
  selector: 'app-workspace-dataframe-editor',
  imports: [EditorTitleBar, TabTable],
  host: { class: 'flex h-full min-h-0 flex-col' },
  template: `
    <app-editor-title-bar [title]="title() || tab.toolLabel || 'Table'">
      <ng-content select="[slot=status]" ngProjectAs="[slot=status]" />
    </app-editor-title-bar>
    <ng-content />
    <app-tab-table />
  `,
})
export class WorkspaceDataframeEditor {
  protected readonly tab = inject(EDITOR_TAB_DATA);
  protected readonly title = injectTabTitle();
}
