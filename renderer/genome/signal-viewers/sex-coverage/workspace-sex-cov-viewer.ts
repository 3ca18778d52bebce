/*
 * Shows the sex coverage comparison in an editor tab, starting with the sample and file location
 * that the tab data carries, or with null for whichever it lacks.
 */
import { Component, inject } from '@angular/core';
import { EDITOR_TAB_DATA } from '../../../notebook/editors/editor-tab-data';
import { SexCovVisualisation } from './sex-cov-visualisation';

@Component({
  selector: 'app-workspace-sex-cov-viewer',
  imports: [SexCovVisualisation],
  host: { class: 'block h-full overflow-hidden' },
  template: `
    <app-sex-cov-visualisation
      [initialSamplePublicId]="tab.samplePublicId ?? null"
      [initialFileName]="tab.fileLocation ?? null"
    />
  `,
})
export class WorkspaceSexCovViewer {
  protected readonly tab = inject(EDITOR_TAB_DATA);
}
