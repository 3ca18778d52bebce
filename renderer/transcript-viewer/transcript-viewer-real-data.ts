/*
 * Loads a transcript in two steps, first its structure and then the reference sequence for its
 * span plus flanks, and converts the pair into the viewer's input. Changing the transcript or a
 * flank starts the loading again, while changing the mutations only repeats the conversion. A
 * failed request and a failed conversion are shown by different branches of the template.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map, switchMap } from 'rxjs';
import { errorMessage } from '#shared/error-message';
import { ApiService } from '../frame/api/api-service';
import { InlineError } from '../frame/loading/inline-error';
import { keepingLast } from '../frame/loading/keeping-last';
import { LoadState } from '../frame/loading/load-state';
import { Notice } from '../frame/widgets/notice';
import type { SequenceMutation, TranscriptMutationInput } from './mutation-effect-engine';
import { convertTranscriptToGenomicData } from './transcript-input';
import { TranscriptMutationEffectViewer } from './viewer/transcript-mutation-effect-viewer';

const FLANK = 50;

/** Fetches a transcript with the reference sequence around it, and opens the viewer on them. */
@Component({
  selector: 'app-transcript-viewer-real-data',
  imports: [InlineError, LoadState, Notice, TranscriptMutationEffectViewer],
  host: { class: 'flex min-w-0 flex-col gap-3' },
  template: `
    @if (showHeader()) {
      <h2 class="text-section">Mutation in Transcript Viewer</h2>
    }
    @if (!transcriptId()) {
      <p class="py-8 text-center text-muted">Loading...</p>
    } @else if (answers.hasValue()) {
      @let opened = genomicData();
      @if (answers.value()?.transcript?.note; as note) {
        <app-notice tone="warning" icon>{{ note }}</app-notice>
      }
      @if (opened.data; as data) {
        <!-- Until the next transcript has come, the last one stays under its own name. -->
        <app-transcript-mutation-effect-viewer
          [class.stale]="answers.isLoading()"
          [inputData]="data"
          [geneSymbol]="featureName() || data.featureName || '--'"
          [showPhylop]="true"
          [transcriptId]="data.featureSubname"
          [viewStrandInput]="data.geneStrand"
          [allowMutations]="allowMutations() ?? initialMutations().length > 0"
          [hideIntronsInput]="hideIntronsInput()"
          [possibleTranscriptIds]="possibleTranscriptIds()"
          (transcriptSelected)="transcriptId.set($event)"
        />
      } @else {
        <app-inline-error [text]="opened.error" />
      }
    } @else {
      <app-load-state class="*:[p]:p-0 *:[p]:text-left" [of]="answers" failed="The transcript could not be loaded." />
    }
  `,
})
export class TranscriptViewerRealDataComponent {
  private readonly api = inject(ApiService);

  readonly showHeader = input(true);
  readonly initialTranscriptId = input<string>();
  /** Otherwise the record's. */
  readonly featureName = input<string>();
  readonly possibleTranscriptIds = input<readonly string[]>([]);
  /** In bases. */
  readonly initialUpstream = input(FLANK);
  readonly initialDownstream = input(FLANK);
  /**
   * Read by the conversion and not by the request, so a new list is applied to the answers already
   * held.
   */
  readonly initialMutations = input<readonly SequenceMutation[]>([]);
  readonly hideIntronsInput = input(false);
  /** Unless it is given, what comes with variants can be edited. */
  readonly allowMutations = input<boolean>();

  /** The host's, until the user chooses another one in the viewer. */
  protected readonly transcriptId = linkedSignal({
    // A change to any of the three inputs builds a new array and so discards the user's choice,
    // even if only a flank changed.
    source: () => [this.initialTranscriptId(), this.initialUpstream(), this.initialDownstream()] as const,
    // A blank id becomes an empty string, which counts as no transcript in the template and in the
    // request.
    computation: ([id]) => id?.trim(),
  });

  /**
   * The template relies on the previous value remaining while the next one loads; otherwise the
   * viewer would vanish at every change of transcript.
   */
  protected readonly answers = keepingLast(
    rxResource({
      // Returning undefined leaves the resource idle, so nothing is requested without an id.
      params: () => {
        const id = this.transcriptId();
        return id ? { id, upstream: this.initialUpstream(), downstream: this.initialDownstream() } : undefined;
      },
      // Emits only when both answers are in, so a transcript is never paired with another one's
      // sequence. New parameters drop the whole chain, including a sequence request under way.
      stream: ({ params: { id, upstream, downstream } }) =>
        this.api.transcriptDetalisViewer(id, false, true).pipe(
          switchMap((transcript) => {
            const { chr, strand, transcriptStart, transcriptEnd } = transcript;
            // Genomic order, not reading order: with 3 upstream and 1 downstream, a transcript at
            // 1001 to 1009 needs 998 to 1010 on strand 1, but 1000 to 1012 otherwise.
            const [before, after] = strand === 1 ? [upstream, downstream] : [downstream, upstream];
            return this.api
              .fetchReferenceSequence(chr, transcriptStart - before, transcriptEnd + after)
              .pipe(map((reference) => ({ transcript, reference })));
          }),
        ),
    }),
  );

  /**
   * Holds either `data` or `error`, or neither while there are no answers. The template tests
   * `data` first and shows the error in its place.
   */
  protected readonly genomicData = computed((): { data?: TranscriptMutationInput; error?: string } => {
    const answers = this.answers.value();
    if (!answers) return {};
    try {
      return { data: convertTranscriptToGenomicData(answers.transcript, answers.reference, this.initialMutations()) };
    } catch (error) {
      // Caught here because an exception leaving the computed would break the rendering of the
      // template that reads it.
      console.error('Error converting transcript data:', error);
      return { error: errorMessage(error) };
    }
  });
}
