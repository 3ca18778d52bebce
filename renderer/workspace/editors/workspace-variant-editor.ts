/*
 * Shows the variant page in a tab, passing the tab's `sourceId` as the query, or an empty one
 * without it, and `hg38` where no genome is given; an assumed genome adds a notice above.
 */
import { Component, inject } from '@angular/core';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { PageVariantComponent } from '../../variant/page-variant';
import { AssumedGenomeNotice } from '../panels/assumed-genome-notice';

@Component({
  selector: 'app-workspace-variant-editor',
  imports: [AssumedGenomeNotice, PageVariantComponent],
  host: { class: 'flex h-full flex-col overflow-auto' },
  template: `
    @if (tab.metadata?.genomeAssumed) {
      <app-assumed-genome-notice class="mx-4 mt-3" />
    }
    <app-page-variant [query]="tab.sourceId ?? ''" [genome]="tab.metadata?.genome ?? 'hg38'" />
  `,
})
export class WorkspaceVariantEditor {
  /**
   * Fixed for this editor's life: another descriptor makes `EditorHost` build a new injector.
   */
  protected readonly tab = inject(EDITOR_TAB_DATA);
}
