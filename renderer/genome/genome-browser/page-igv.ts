/*
 * Shows the embedded browser for the tracks and the place in the page's inputs. The list of paths
 * is turned into configurations by a linked signal that remembers its last good tracks, so a
 * faulty link adds a message without emptying the browser. The place goes to the browser
 * unchanged.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { errorMessage } from '#shared/error-message';
import { API_BASE_URL } from '../../frame/boot/runtime-tokens';
import { InlineError } from '../../frame/loading/inline-error';
import { Page } from '../../frame/widgets/page';
import type { IgvTrackConfig } from '../../notebook/tracks/igv-track';
import { IgvComponent } from './igv';
import { linkedTracks } from './linked-tracks';

/** The genome browser as a page of its own, on the files and the place that its address names. */
@Component({
  selector: 'app-page-igv',
  imports: [IgvComponent, InlineError, Page, RouterLink],
  template: `
    <app-page heading="Genome browser" class="max-w-none!">
      @if (sampleId(); as id) {
        <a actions class="btn btn-sm" [routerLink]="['/sample', id, 'files']">Back to sample</a>
      }
      <app-inline-error [text]="shown().failure" />
      <app-igv class="panel min-h-96 overflow-hidden" [tracks]="shown().tracks" [locus]="mzlocus()" />
    </app-page>
  `,
})
export class PageIgvComponent {
  private readonly baseUrl = inject(API_BASE_URL);

  readonly sampleId = input<string>();
  readonly mztracks = input<string>();
  readonly mzlocus = input<string>();

  protected readonly shown = linkedSignal<string | undefined, { tracks: IgvTrackConfig[]; failure?: string }>({
    source: this.mztracks,
    computation: (paths, last) => {
      // Only the tracks are carried over, not the failure, so an old message goes with the next
      // good link. The same array is handed on, and the browser sees no change of its input.
      const kept = last?.value.tracks ?? [];
      if (!paths) return { tracks: kept };
      try {
        // Throws if one path is bad, so a link is opened as a whole or not at all.
        const tracks = linkedTracks(paths, this.baseUrl);
        console.debug('tracks are', tracks);
        return { tracks };
      } catch (error) {
        return { tracks: kept, failure: `The files of this link were not opened: ${errorMessage(error)}` };
      }
    },
  });
}
