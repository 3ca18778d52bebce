/*
 * Turns the text inputs of a page into the starting values of the transcript viewer nested in it:
 * a transcript id, two flank lengths and a list of mutations. flankLength converts the flanks as
 * they arrive, and a computed signal parses the mutations, which also decides whether the hint
 * about the help message appears.
 */
import { Component, computed, inject, input } from '@angular/core';
import { AppSignalStateService } from '../frame/session/app-signal-state-service';
import { Notice } from '../frame/widgets/notice';
import { parseMutations } from './transcript-input';
import { TranscriptViewerRealDataComponent } from './transcript-viewer-real-data';

const FLANK = 50;

/**
 * Leading digits are enough: "120bp" gives 120, "-5" is raised to 0, and text without a number
 * falls back to 50.
 */
function flankLength(text: unknown): number {
  const length = Number.parseInt(String(text), 10);
  return Number.isNaN(length) ? FLANK : Math.max(0, length);
}

/** One transcript with the variants that the address names. */
@Component({
  selector: 'app-page-mutation-effect-viewer',
  imports: [Notice, TranscriptViewerRealDataComponent],
  host: { class: 'flex min-w-0 flex-col gap-3 p-3 sm:p-4' },
  template: `
    <h1 class="sr-only">Mutation effect viewer</h1>
    <app-notice tone="info" icon>
      <p>
        This is an experimental feature. You can see effect of the variant on the transcript. See aminoacid changing
        when applying frameshift variants, apply exon skipping variants, etc. The viewer is still in early stages of
        development, so expect some rough edges and missing features.
      </p>
      @if (parsedMutations().length > 0) {
        <p>Read the help message at the bottom of this page to see how to apply mutations.</p>
      }
    </app-notice>
    <app-transcript-viewer-real-data
      [initialTranscriptId]="transcript()"
      [initialUpstream]="upstream()"
      [initialDownstream]="downstream()"
      [initialMutations]="parsedMutations()"
    />
  `,
})
export class PageMutationEffectViewer {
  readonly transcript = input.required<string>();
  readonly upstream = input(FLANK, { transform: flankLength });
  readonly downstream = input(FLANK, { transform: flankLength });
  readonly mutations = input<string>();

  /**
   * One entry between commas may yield several mutations, and each carries that entry, trimmed, as
   * `writtenAs`.
   */
  protected readonly parsedMutations = computed(() =>
    (this.mutations() ?? '')
      .split(',')
      .flatMap((text) => parseMutations(text).map((mutation) => ({ ...mutation, writtenAs: text.trim() }))),
  );

  constructor() {
    // `inject` works only in an injection context such as this constructor.
    inject(AppSignalStateService).setTopTitle(undefined);
  }
}
