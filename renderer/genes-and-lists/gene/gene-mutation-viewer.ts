/*
 * Puts the transcript viewer behind a deferred block, so its code is loaded separately and a
 * placeholder or an error text can stand in its place.
 */
import { Component, input } from '@angular/core';
import { TranscriptViewerRealDataComponent } from '../../transcript-viewer/transcript-viewer-real-data';

/** The mutation effect viewer of both gene pages. It loads when it scrolls into view. */
@Component({
  selector: 'app-gene-mutation-viewer',
  imports: [TranscriptViewerRealDataComponent],
  host: { class: 'block min-w-0' },
  template: `
    @defer (on viewport) {
      <app-transcript-viewer-real-data
        [initialTranscriptId]="transcriptId()"
        [showHeader]="!codingOnly()"
        [hideIntronsInput]="codingOnly()"
      />
    } @placeholder {
      <p class="py-8 text-center text-muted">Loading mutation effect viewer...</p>
    } @error {
      <p role="alert" class="py-8 text-center text-error">The mutation effect viewer could not be loaded.</p>
    }
  `,
})
export class GeneMutationViewer {
  readonly transcriptId = input.required<string>();
  /**
   * Works on two inputs at once: true hides the viewer's header and sets hideIntronsInput, false
   * does the reverse.
   */
  readonly codingOnly = input(false);
}
