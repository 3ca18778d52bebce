/*
 * Loads the coverage file of a notebook tab and shows a loading state, a failure or the table. The
 * address arrives first as a signal, and only then are the bytes fetched and read into genes. A
 * place chosen in the table is opened in the notebook together with the origin of the calls.
 */
import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { switchMap, tap } from 'rxjs';
import { ScreenState } from '../../frame/widgets/screen-state';
import { injectTabFileUrl } from '../../notebook/editors/tab-file-url';
import { LocusOpener } from '../../notebook/view/locus-opener';
import { injectCallsOrigin } from './calls-origin';
import { readCoverageFile } from './coverage-file';
import { TranscriptCoverageVisualisation } from './transcript-coverage-visualisation';

@Component({
  selector: 'app-workspace-transcript-coverage-viewer',
  imports: [ScreenState, TranscriptCoverageVisualisation],
  providers: [LocusOpener],
  host: { class: 'block h-full' },
  template: `
    @if (file.isResolving() || content.isLoading()) {
      <app-screen-state state="loading" heading="Loading…" />
    } @else if (file.hasFailed() || content.error()) {
      <app-screen-state state="failed" heading="Could not load this file. It may have been moved or deleted." />
    } @else {
      <app-transcript-coverage-visualisation [genes]="content.value()" (igvNavigate)="openLocus($event)" />
    }
  `,
})
export class WorkspaceTranscriptCoverageViewer {
  private readonly http = inject(HttpClient);

  private readonly locusOpener = inject(LocusOpener);
  private readonly originOfCalls = injectCallsOrigin();

  protected readonly file = injectTabFileUrl();
  protected readonly content = rxResource({
    // An empty address becomes undefined, which keeps the resource idle with its default list, so
    // the table is shown empty and not as failed.
    params: () => this.file.url() || undefined,
    defaultValue: [],
    // Asked for as raw bytes, since the file is compressed. Logging does not swallow the error,
    // which still reaches the template.
    stream: ({ params: url }) =>
      this.http.get(url, { responseType: 'arraybuffer' }).pipe(switchMap(readCoverageFile), tap({ error: logFailure })),
  });

  protected async openLocus(locus: string): Promise<void> {
    // If the origin cannot be found, the place is opened without it.
    this.locusOpener.open(locus, await this.originOfCalls().catch(() => undefined));
  }
}

function logFailure(error: unknown): void {
  // A failed request names its address, which is a secret.
  const cause = error instanceof HttpErrorResponse ? `HTTP ${error.status}` : error;
  // A missing file is logged as "HTTP 404", but an error from reading the content is logged whole.
  console.error('Failed to load transcript coverage file', cause);
}
