// Tabs that hold a screen of another part of the application.
import { Component, inject } from '@angular/core';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { TabOverview } from '../../sample-page/overview/tab-overview';
import { TabQc } from '../../sample-page/qc/tab-qc';
import { TabFiles } from '../../samples/files/tab-files';

/**
 * Gives the tab a scroll area of its own, so a long screen moves inside the pane.
 */
const SCROLLING = { class: 'block h-full overflow-auto' };

@Component({
  selector: 'app-workspace-case-editor',
  imports: [TabOverview],
  host: SCROLLING,
  template: `<div class="mx-auto max-w-6xl p-4">
    @defer (on immediate) {
      <app-tab-overview />
    }
  </div>`,
})
export class WorkspaceCaseEditor {}

@Component({
  selector: 'app-workspace-qc-editor',
  imports: [TabQc],
  host: { class: `${SCROLLING.class} on-paper` },
  template: `<div class="mx-auto max-w-6xl p-4"><app-tab-qc /></div>`,
})
export class WorkspaceQcEditor {}

@Component({
  selector: 'app-workspace-files-editor',
  imports: [TabFiles],
  host: SCROLLING,
  template: `
    @if (sample) {
      <div class="mx-auto max-w-6xl p-4">
        @defer (on immediate) {
          <app-tab-files />
        }
      </div>
    } @else {
      <p class="grid h-full place-items-center text-muted">Sample files are not available in this context.</p>
    }
  `,
})
export class WorkspaceFilesEditor {
  /**
   * Null where no sample service is provided. The template then shows a message, and the files
   * screen is never created.
   */
  protected readonly sample = inject(SamplePublicService, { optional: true });
}
