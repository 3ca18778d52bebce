import { Component, inject } from '@angular/core';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { PageCnvComponent } from '../../variant/cnv/page-cnv';

@Component({
  selector: 'app-workspace-cnv-editor',
  imports: [PageCnvComponent],
  host: { class: 'flex h-full flex-col overflow-auto' },
  template: `<app-page-cnv [range]="tab.sourceId ?? ''" [genome]="tab.metadata?.genome ?? 'hg38'" />`,
})
export class WorkspaceCnvEditor {
  protected readonly tab = inject(EDITOR_TAB_DATA);
}
