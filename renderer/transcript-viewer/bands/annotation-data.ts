/*
 * Loads what the annotation bands show and keeps it as signals. The region of the input drives
 * both loads of variants and the transcript's id that of the protein, while the scores follow the
 * visible range after a pause. Failed loads of variants and proteins are turned into ordinary
 * values with a sentence in them, so readers find empty data instead of an error, and the
 * sentences are gathered in one list of problems by track.
 */
import { computed, debounced, inject, Injectable, resource } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { catchError, map, type Observable, of } from 'rxjs';
import type { Noted } from '#shared/region-data';
import type { UniprotAnnotation } from '#shared/transcript-structure';
import { causeText } from '../../frame/api/failure-text';
import { MirevoApiService } from '../../frame/api/mirevo-api-service';
import { keepingLast } from '../../frame/loading/keeping-last';
import { sameValues } from '../../genome/region-browser/held-track';
import { BigwigService } from '../../genome/track-kit/bigwig-service';
import { EnsemblApiService } from '../../genome/track-kit/ensembl-api-service';
import { ColumnAxis } from '../viewer/column-axis';
import { TrackChoice } from '../viewer/track-choice';
import { TranscriptView } from '../viewer/transcript-view';

/** A failed load is not repeated. Its track has no marks, and the problem says why. */
interface Variants<Variant> extends Noted {
  regions: readonly Variant[];
  problem?: string;
}

/** Without an annotation when nothing is known, or when the load failed. */
interface Protein {
  annotation?: UniprotAnnotation;
  problem?: string;
}

/**
 * In genomic positions across the view; exactly 1200 still counts as near enough.
 */
const WIDEST_SCORED = 1200;
/**
 * How long the visible range has to stay unchanged before scores are asked for.
 */
const SETTLING_MS = 200;

/** What is known of the transcript: loaded once for all of it, but for the scores, of which only the view's are. */
@Injectable()
export class AnnotationData {
  private readonly view = inject(TranscriptView);
  private readonly axis = inject(ColumnAxis);
  private readonly choice = inject(TrackChoice);
  private readonly regionData = inject(EnsemblApiService);
  private readonly proteins = inject(MirevoApiService);
  private readonly files = inject(BigwigService);

  /**
   * The end is exclusive: an offset of 1000 and 38 bases give 1000 to 1038. Comparing by value
   * matters, because each new input builds a new object here, and without it the same region would
   * be loaded again. With no input there is no region, and the resources stay idle.
   */
  private readonly region = computed(
    () => {
      const input = this.view.inputData();
      return input && { chr: input.chr, start: input.offset, end: input.offset + input.rawWildSeq.length };
    },
    { equal: sameValues },
  );

  readonly clinvar = this.variantsOf(
    (chr, start, end) => this.regionData.pathogenicRegions(chr, start, end),
    'Failed to load ClinVar data:',
  );
  readonly frequencies = this.variantsOf(
    (chr, start, end) => this.regionData.knownRegions(chr, start, end),
    'Failed to load frequency data:',
  );

  readonly uniprot = rxResource({
    // An empty id becomes `undefined`, which keeps the resource idle instead of sending a request
    // without an id.
    params: () => this.view.transcriptId() || undefined,
    stream: ({ params: id }) => {
      console.debug('Loading UniProt data for transcript', id);
      // Only the first annotation is used. An empty list leaves both fields undefined, the same
      // result as a 404, so "nothing known" is not reported as a problem.
      return this.proteins.getUniprotAnnotations(id).pipe(
        map(({ annotations }): Protein => ({ annotation: annotations[0] })),
        catchError((cause: unknown) => {
          const isUnknown = cause instanceof HttpErrorResponse && cause.status === Number(HttpStatusCode.NotFound);
          return of<Protein>({ problem: isUnknown ? undefined : causeText(cause) });
        }),
      );
    },
  });

  /**
   * Both have to agree: the viewer's own setting and the choice of tracks.
   */
  readonly showScores = computed(() => this.view.showPhylop() && this.choice.isOn('phylop'));
  readonly isNearEnoughForScores = computed(() => {
    const range = this.axis.visibleGenomicRange();
    return range !== undefined && range.end - range.start <= WIDEST_SCORED;
  });
  private readonly settledRange = debounced(this.axis.visibleGenomicRange, SETTLING_MS);
  /**
   * Compared by value, so a scroll that leaves the clipped range as it was loads nothing.
   */
  private readonly scoredRange = computed(
    () => {
      const [region, range] = [this.region(), this.settledRange.value()];
      if (!region || !range || !this.showScores() || !this.isNearEnoughForScores()) return undefined;
      // Clipped to the transcript's region: 990 to 1020 in view of a region from 1000 to 1038 asks
      // for 1000 to 1020. Where the two don't overlap, start is not below end and no request is
      // made.
      const [start, end] = [Math.max(region.start, range.start), Math.min(region.end, range.end)];
      return start < end ? { url: this.view.phylopUrl(), chr: region.chr, start, end } : undefined;
    },
    { equal: sameValues },
  );
  private readonly loadedScores = keepingLast(
    resource({
      params: this.scoredRange,
      loader: async ({ params: { url, chr, start, end } }) => {
        // The chromosome travels with the points, so that `scores` can tell whose they are after
        // the input has changed.
        return { chr, points: await this.files.getValues(url, chr, start, end) };
      },
    }),
  );
  /** Those of the last window stay until the next have come, but never for another chromosome. */
  readonly scores = computed(() => {
    const loaded = this.loadedScores.value();
    return loaded && loaded.chr === this.region()?.chr ? loaded.points : [];
  });

  /** Such as a file that is not installed. */
  readonly scoreProblem = computed(() => (this.showScores() ? this.files.problemOf(this.view.phylopUrl()) : undefined));

  /**
   * Tracks without a sentence drop out; the rest keep this order. Reading `value()` is possible
   * here even after a failed load, as the `catchError` of each stream has made a value of the
   * failure.
   */
  readonly problems = computed(() =>
    [
      { title: 'Clinical Significance', sentence: this.clinvar.value()?.problem },
      { title: 'Allele Frequency', sentence: this.frequencies.value()?.problem },
      { title: 'UniProt', sentence: this.uniprot.value()?.problem },
      { title: 'PhyloP 100-way', sentence: this.scoreProblem() },
    ].flatMap(({ title, sentence }) => (sentence ? { title, sentence } : [])),
  );

  /**
   * To be called from a field initialiser below `region`: `rxResource` needs the injection
   * context, and `this.region` is read at once, so above that field it would be undefined.
   */
  private variantsOf<Variant>(
    load: (chr: string, start: number, end: number) => Observable<Variants<Variant>>,
    failure: string,
  ) {
    return rxResource({
      params: this.region,
      stream: ({ params: { chr, start, end } }) =>
        load(chr, start, end).pipe(
          catchError((cause: unknown) => {
            // The log gets the whole cause, the screen only its text.
            console.error(failure, cause);
            return of<Variants<Variant>>({ regions: [], problem: causeText(cause) });
          }),
        ),
    });
  }
}
