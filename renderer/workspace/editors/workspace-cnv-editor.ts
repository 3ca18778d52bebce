/*
 * Shows the CNV page in a tab, passing the tab's `sourceId` as the range and its genome, or `hg38`
 * if it has none, with a notice above when the genome was assumed.
 */
import { Component, inject } from '@angular/core';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { PageCnvComponent } from '../../variant/cnv/page-cnv';
import { AssumedGenomeNotice } from '../panels/assumed-genome-notice';

@Component({
  selector: 'app-workspace-cnv-editor',
  imports: [AssumedGenomeNotice, PageCnvComponent],
  host: { class: 'flex h-full flex-col overflow-auto' },
  template: `
    @if (tab.metadata?.genomeAssumed) {
      <app-assumed-genome-notice class="mx-4 mt-3" />
    }
    <app-page-cnv [range]="tab.sourceId ?? ''" [genome]="tab.metadata?.genome ?? 'hg38'" />
  `,
})
export class WorkspaceCnvEditor {
  /**
   * Provided by the injector that `EditorHost` makes for each tab.
   */
  protected readonly tab = inject(EDITOR_TAB_DATA);
}
