/*
 * Fills an editor tab with the copy number viewer, handing it the sample and file that the
 * injected tab data name, or null for whichever is absent.
 */
import { Component, inject } from '@angular/core';
import { EDITOR_TAB_DATA } from '../../../notebook/editors/editor-tab-data';
import { CnvVisualisationBw } from './cnv-visualisation-bw';

@Component({
  selector: 'app-workspace-bigwig-viewer',
  imports: [CnvVisualisationBw],
  host: { class: 'block h-full overflow-hidden' },
  template: `
    <app-cnv-visualisation-bw
      [initialSamplePublicId]="tab.samplePublicId ?? null"
      [initialFileName]="tab.fileLocation ?? null"
    />
  `,
})
export class WorkspaceBigwigViewer {
  protected readonly tab = inject(EDITOR_TAB_DATA);
}
