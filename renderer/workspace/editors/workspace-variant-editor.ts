import { Component, inject } from '@angular/core';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { PageVariantComponent } from '../../variant/page-variant';

@Component({
  selector: 'app-workspace-variant-editor',
  imports: [PageVariantComponent],
  host: { class: 'flex h-full flex-col overflow-auto' },
  template: `<app-page-variant [query]="tab.sourceId ?? ''" [genome]="tab.metadata?.genome ?? 'hg38'" />`,
})
export class WorkspaceVariantEditor {
  protected readonly tab = inject(EDITOR_TAB_DATA);
}
