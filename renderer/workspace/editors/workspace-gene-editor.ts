/*
 * Shows the gene page in a tab, with the tab's `sourceId` as the query and `hg38` where its
 * metadata names no genome.
 */
import { Component, inject } from '@angular/core';
import { PageGeneComponent } from '../../genes-and-lists/gene-page/page-gene';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';

@Component({
  selector: 'app-workspace-gene-editor',
  imports: [PageGeneComponent],
  host: { class: 'block h-full overflow-auto bg-canvas' },
  template: `<app-page-gene [query]="tab.sourceId ?? ''" [genome]="tab.metadata?.genome ?? 'hg38'" />`,
})
export class WorkspaceGeneEditor {
  /**
   * One fixed descriptor, not a signal.
   */
  protected readonly tab = inject(EDITOR_TAB_DATA);
}
