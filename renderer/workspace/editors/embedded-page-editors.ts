// Tabs that hold a screen of another part of the application.
import { Component, inject, ViewEncapsulation } from '@angular/core';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { TabOverview } from '../../sample-page/overview/tab-overview';
import { TabQc } from '../../sample-page/qc/tab-qc';
import { TabFiles } from '../../samples/files/tab-files';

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
  host: SCROLLING,
  template: `<div class="mx-auto max-w-6xl p-4"><app-tab-qc /></div>`,
  // The workspace is as high as the window, so on paper it would cut the report off without a word.
  encapsulation: ViewEncapsulation.None,
  styles: `
    @media print {
      :has(app-workspace-qc-editor),
      app-workspace-qc-editor {
        display: contents !important;
      }
      body:has(app-workspace-qc-editor)
        :not(:has(app-workspace-qc-editor), app-workspace-qc-editor, app-workspace-qc-editor *) {
        display: none !important;
      }
    }
  `,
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
  protected readonly sample = inject(SamplePublicService, { optional: true });
}
