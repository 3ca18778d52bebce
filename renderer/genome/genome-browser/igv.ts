/*
 * Starts igv.js once in a container and keeps it in step with the component's inputs. Creation is
 * asynchronous, so tracks and places that arrive early wait in signals; setting `browser` at its
 * end wakes the effects that apply them. Places from the input, from `position` and from direct
 * calls of `navigate` meet in `currentLocus`, from which a single effect searches. Missing
 * sequence, missing genes, an unknown place and trouble with tracks become warnings, and the
 * browser goes on; only an error that escapes `create` shows the failed state.
 */
import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { catchError, firstValueFrom } from 'rxjs';
import { getBrowserData, getGene } from '#shared/api/genes';
import { GENOME_BUILD_HEADER, MISSING_READS, MISSING_READS_HEADER, SERVED_GENOMES } from '#shared/backend-access';
import { ApiHttp, failWithDecodedBody } from '../../frame/api/api-http';
import { causeText } from '../../frame/api/failure-text';
import { API_BASE_URL, DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { elementSize } from '../../frame/browser/element-size';
import { Notice } from '../../frame/widgets/notice';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { IgvTrackConfig } from '../../notebook/tracks/igv-track';
import { EmbeddedBrowser, type FileProbe, notFound } from './embedded-browser';
import { genesTrack, referenceGenome, SEQUENCE_INDEX } from './reference-genome';

/**
 * Bases shown on each side of a single position.
 */
const POSITION_FLANK = 100;
const NO_GENES = 'The genes could not be loaded. Open the genome browser again.';

/** The embedded genome browser, always on GRCh38. It owns no tracks: it shows the list that its host gives it. */
@Component({
  selector: 'app-igv',
  imports: [Notice, ScreenState],
  host: { class: 'flex min-w-0 flex-col', ngSkipHydration: 'true' },
  template: `
    @for (warning of warnings(); track $index) {
      <app-notice tone="warning" icon class="rounded-none! py-1! text-xs">{{ warning }}</app-notice>
    }
    @if (hasFailed()) {
      <app-screen-state state="failed" heading="The genome browser could not be started." />
    } @else if (!browser()) {
      <app-screen-state state="loading" heading="Loading…" />
    }
    <!-- White in both themes: the library draws in fixed colours, and those name the bases. -->
    <div class="isolate bg-white scheme-light" [class]="browser() ? 'grow overflow-auto' : 'h-0 overflow-hidden'">
      <div #container class="min-w-176"></div>
    </div>
  `,
})
export class IgvComponent {
  private readonly http = inject(ApiHttp);
  private readonly baseUrl = inject(API_BASE_URL);
  private readonly bridge = inject(DESKTOP_BRIDGE);
  private readonly destroyRef = inject(DestroyRef);

  readonly tracks = input<readonly IgvTrackConfig[]>([]);
  readonly locus = input<string | null>();
  readonly position = input<{ chr: string; pos?: number }>();
  readonly visible = input(true);

  // Read once, when the browser is created.
  readonly showAllChromosomes = input(true);
  readonly showChromosomeWidget = input(true);
  readonly showNavigation = input(true);
  readonly showIdeogram = input(true);
  readonly showSVGButton = input(true);
  readonly showRuler = input(true);
  readonly showCenterGuide = input(false);
  readonly showCursorTrackGuide = input(false);

  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private readonly size = elementSize(this.container, { width: 0, height: 0 });
  /**
   * Computed apart from the height, so that a change of height alone does not refit the browser.
   */
  private readonly width = computed(() => this.size().width);
  /** The same place again is a change too: the user may have moved away from it. */
  private readonly currentLocus = signal<string | null>(null, { equal: () => false });
  private readonly genomeWarnings = signal<string[]>([]);
  private readonly placeWarning = signal('');
  private readonly trackWarnings = signal<string[]>([]);

  /**
   * Undefined until creation has finished. The effects below treat that as "not yet" and run again
   * once it is set.
   */
  protected readonly browser = signal<EmbeddedBrowser | undefined>(undefined);
  protected readonly hasFailed = signal(false);
  /**
   * Empty strings are dropped, so a source withdraws its warning by setting ''.
   */
  protected readonly warnings = computed(() =>
    [...this.genomeWarnings(), this.placeWarning(), ...this.trackWarnings()].filter(Boolean),
  );

  constructor() {
    // The container must be in the page before the library can draw in it, and this hook does not
    // run on the server.
    afterNextRender(() => void this.create().catch((error: unknown) => this.giveUp(error)));

    effect(() => this.navigate(this.locus()));
    effect(() => {
      const { chr, pos = 0 } = this.position() ?? {};
      // Position 1000 gives 900-1100. Position 50 gives 0-150, as the start is held at 0. Without
      // a `chr` the result is empty, and `navigate` ignores it.
      const locus = chr && `${chr}:${Math.max(0, pos - POSITION_FLANK)}-${pos + POSITION_FLANK}`;
      // `currentLocus` notifies even for an equal value, so a new object for the same place would
      // pull the user back without this test. It is untracked, or every other navigation would run
      // this effect again and return to `position`.
      if (locus !== untracked(this.currentLocus)) this.navigate(locus);
    });
    effect((onCleanup) => {
      const [browser, locus] = [this.browser(), this.currentLocus()];
      // A place that is asked for while the browser is hidden is not lost: `visible` is read here,
      // so the effect runs again when it turns true.
      if (!browser || !locus || !this.visible()) return;
      // A wrapper that has just become visible has no width yet.
      const timer = setTimeout(() => void this.search(browser, locus));
      // Drops a search that has not started yet when a newer place comes or the component goes.
      onCleanup(() => clearTimeout(timer));
    });
    effect(() => {
      const [browser, tracks] = [this.browser(), this.tracks()];
      // Untracked, so that signals read inside `showTracks` cannot run this effect again. Only the
      // browser and the list do.
      untracked(() => browser?.showTracks(tracks));
    });
    effect(() => {
      // A hidden container has width 0 and is not fitted. The browser is read untracked, since
      // only a change of width matters here.
      if (this.width()) void untracked(this.browser)?.fit();
    });
  }

  navigate(locus: string | null | undefined): void {
    // An empty place means "no request" and leaves the last one standing.
    if (locus) this.currentLocus.set(locus);
  }

  private async create(): Promise<void> {
    // The three are independent and run side by side. `checkSequence` answers a failed request
    // with a text instead of a rejection, so a missing sequence does not stop the start. Without a
    // desktop bridge the headers are empty.
    const [{ default: igv }, headers = {}, sequenceWarning] = await Promise.all([
      import('igv/dist/igv.esm.js'),
      this.bridge?.getBackendHeaders(),
      this.checkSequence(),
    ]);
    // The component may have been destroyed during the wait, and then nothing must be created.
    if (this.destroyRef.destroyed) return;

    const service = { baseUrl: this.baseUrl, headers };
    const instance = await igv.createBrowser(this.container().nativeElement, {
      reference: referenceGenome(service, !sequenceWarning),
      loadDefaultGenomes: false,
      search: false,
      queryParametersSupported: false,
      showSequence: !sequenceWarning,
      showAllChromosomes: this.showAllChromosomes(),
      showChromosomeWidget: this.showChromosomeWidget(),
      showNavigation: this.showNavigation(),
      showIdeogram: this.showIdeogram(),
      showSVGButton: this.showSVGButton(),
      showRuler: this.showRuler(),
      showCenterGuide: this.showCenterGuide(),
      showCursorGuide: this.showCursorTrackGuide(),
    });
    // A failed genes track gives undefined, which becomes a warning below instead of ending the
    // creation.
    const genes = await instance.loadTrack(genesTrack(service)).catch(() => undefined);
    this.genomeWarnings.set([sequenceWarning, genes ? '' : NO_GENES]);
    // Awaited before `browser` is set, so the first alias lookup is over when tracks and places
    // reach the library. A rejection here ends in `giveUp`.
    await instance.genome.getAliasRecord('chr1');
    const browser = new EmbeddedBrowser(instance, igv.removeBrowser, {
      service,
      hasSequence: !sequenceWarning,
      findGene: (name) => this.findGene(name),
      probe: (url) => this.probe(url),
      showPlaceWarning: (warning) => this.placeWarning.set(warning),
      showWarnings: (warnings) => this.trackWarnings.set(warnings),
    });
    // Asked again, because the library took its time as well. A browser that nobody will show is
    // released at once; otherwise its release is tied to the component's end.
    if (this.destroyRef.destroyed) return browser.release();
    this.destroyRef.onDestroy(() => browser.release());
    // Last on purpose: this starts the waiting tracks and the waiting place.
    this.browser.set(browser);
    console.debug('IGV browser created successfully');
  }

  private giveUp(error: unknown): void {
    console.error('Failed to initialize IGV browser:', error);
    this.hasFailed.set(true);
  }

  /** Empty when the sequence is there. Without it every read is drawn as if it matched. */
  private async checkSequence(): Promise<string> {
    try {
      await firstValueFrom(this.http.call(getBrowserData, { params: { name: SEQUENCE_INDEX } }));
      return '';
    } catch (error) {
      // For a 404 the cause is told alone; other failures get a sentence before it that says what
      // was being read.
      const isMissing = error instanceof HttpErrorResponse && error.status === HttpStatusCode.NotFound;
      const cause = isMissing ? causeText(error) : `The genome sequence could not be read. ${causeText(error)}`;
      return `${cause} Without it, differences and soft clips are not marked, and CRAM files cannot be read.`;
    }
  }

  /** The browser stays where it was, which must not pass for the place that was asked for. */
  private async search(browser: EmbeddedBrowser, locus: string): Promise<void> {
    this.placeWarning.set('');
    // A search that throws counts as a place that was not found.
    const isFound = await browser.goTo(locus).catch(() => false);
    // A slow search may end after a newer place was asked for. If A fails when B is already
    // current, A's warning would stand over B, so it is dropped.
    if (!isFound && locus === this.currentLocus()) this.placeWarning.set(notFound(locus));
  }

  private async probe(url: string): Promise<FileProbe> {
    // The client takes a path without the base, so the address must begin with `baseUrl`:
    // '/base/api2/x' becomes '/api2/x'. The answer lies in the headers, and one byte is enough to
    // get them.
    const firstByte = this.http.getText(url.slice(this.baseUrl.length), { headers: { Range: 'bytes=0-0' } });
    // A refused request is turned into a result with its reason, so the caller need not catch it.
    return firstValueFrom(firstByte.pipe(catchError(failWithDecodedBody))).then(
      ({ headers }) => ({
        genome: SERVED_GENOMES.find((one) => one === headers.get(GENOME_BUILD_HEADER)),
        missingReads: MISSING_READS.find((one) => one === headers.get(MISSING_READS_HEADER)),
      }),
      (cause: unknown) => ({ refusal: causeText(cause) }),
    );
  }

  private async findGene(key: string): Promise<string | undefined> {
    // Only a key that begins with a letter, a digit or an underscore is sent to the backend. An
    // empty one ends here.
    if (!/^\w/.test(key)) return undefined;
    const { gene } = await firstValueFrom(this.http.call(getGene, { params: { key } }));
    // A gene on chr2 from 10 to 20 gives 'chr2:10-20'; no gene gives no place.
    return gene && `${gene.chr}:${gene.start}-${gene.end}`;
  }
}
