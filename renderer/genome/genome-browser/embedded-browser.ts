import type { Browser, CoverageTrack, Track, TrackOptions } from 'igv/dist/igv.esm.js';
import type { MissingReads, ServedGenome } from '#shared/backend-access';
import { escapeHtml } from '#shared/escape-html';
import { mayBeOn } from '#shared/genome-build';
import { isRecord } from '#shared/json';
import { causeText } from '../../frame/api/failure-text';
import type { IgvTrackConfig } from '../../notebook/tracks/igv-track';

const TRACK_LOOK = { withCredentials: true, height: 300, autoHeight: true, maxHeight: 500 };
const NOT_ITS_OWN =
  'The genes and the sequence here are those of GRCh38, so they and the marked differences do not apply to it.';
const GENOME_WARNINGS: Partial<Record<ServedGenome, string>> = {
  hg19: `is on GRCh37. ${NOT_ITS_OWN}`,
  other: `is on another genome. ${NOT_ITS_OWN}`,
  assumed: 'does not say which genome it is on. If that is not GRCh38, the genes here are not those of its places.',
};

const MISSING_READS_WARNINGS: Record<MissingReads, string> = {
  cut: 'is cut short, so reads may be missing. Copy or download it again.',
  index: 'lies beside an index that was made for another file, so reads may be missing. Index it again.',
};

const UNREADABLE_PLACES = 'could not be read at every place, so parts of it may be missing. Copy or download it again.';

/** Where our own service is, and what a request to it must carry. */
export interface ServiceAccess {
  baseUrl: string;
  headers: Record<string, string>;
}

/** What the service says of the file at an address. */
export interface FileProbe {
  /** Why it will not give the file. */
  refusal?: string;
  genome?: ServedGenome;
  /** Of an index. */
  missingReads?: MissingReads;
}

export interface BrowserHost {
  service: ServiceAccess;
  hasSequence: boolean;
  findGene(name: string): Promise<string | undefined>;
  probe(url: string): Promise<FileProbe>;
  /** Why the browser did not go where the user asked it to. Empty once it did. */
  showPlaceWarning(warning: string): void;
  /** Sentences for the wanted tracks that are not shown, not on their own genome or not whole. */
  showWarnings(warnings: string[]): void;
}

/** Keeps one instance of the library in step with a list of tracks, which it tells apart by their addresses. */
export class EmbeddedBrowser {
  private wanted = new Map<string, IgvTrackConfig>();
  private readonly loading = new Set<string>();
  private readonly warnings = new Map<string, string[]>();
  private readonly search: Browser['search'];
  private loadCount = 0;
  private isReleased = false;

  constructor(
    private readonly browser: Browser,
    private readonly removeBrowser: (browser: Browser) => void,
    private readonly host: BrowserHost,
  ) {
    // It resets what it would inherit, and in the dark theme would write white on white.
    Object.assign(browser.root.style, { colorScheme: 'light', color: 'var(--color-black)' });

    // The library's own gene search sends no headers, and would log the address with the token when it fails.
    const searchPlace = browser.search.bind(browser);
    this.search = async (text) => {
      if (await searchPlace(text)) return true;
      const place = await host.findGene(text.trim());
      return place !== undefined && searchPlace(place);
    };
    browser.search = async (text) => {
      // As the name of a track's chromosome the library knows it. Typed, it would lead to another place of GRCh38.
      const found = mayBeOn('hg38', text.trim().replace(/:.*/, '')) ? this.search(text) : Promise.resolve(false);
      const warning = await found.then((isFound) => (isFound ? '' : notFound(text)), causeText);
      host.showPlaceWarning(warning);
      // The library would open a dialog of its own.
      return true;
    };
    this.keepTypedPlace();
    const present = browser.alert.present.bind(browser.alert);
    browser.alert.present = (alert, callback) => {
      if (!this.noteFailedRead(alert)) present(alert, callback);
    };
    browser.root.querySelector('select[name=chromosome-select-widget]')?.setAttribute('aria-label', 'Chromosome');
  }

  showTracks(tracks: readonly IgvTrackConfig[]): void {
    this.wanted = new Map(tracks.map((track) => [this.access(track.url).url, track]));
    this.settle();
    for (const [url, track] of this.wanted) {
      if (this.tracksOf(url).length === 0 && !this.loading.has(url))
        void this.load(url, this.optionsOf(track), track.name);
    }
  }

  /** False for a place that the genome does not have. */
  goTo(locus: string): Promise<boolean> {
    console.debug('IGV navigating to locus:', locus);
    return this.search(locus);
  }

  /** The library notices only the window's size, not that of its pane. */
  fit(): Promise<void> {
    return this.browser.layoutChange();
  }

  release(): void {
    this.isReleased = true;
    this.removeBrowser(this.browser);
    // The library forgets this listener, which would keep every closed browser in memory.
    document.removeEventListener('keyup', this.browser.keyUpHandler);
  }

  /** A dialog for each place that cannot be read, with the file's address in it, would stand over those that can. */
  private noteFailedRead(alert: unknown): boolean {
    const cause = alert instanceof Error ? alert.cause : undefined;
    const url = isRecord(cause) ? String(cause['url']) : '';
    const track = this.wanted.get(url);
    if (!track) return false;
    if (!this.warnings.get(url)?.length) this.warnings.set(url, [`"${track.name}" ${UNREADABLE_PLACES}`]);
    this.settle();
    return true;
  }

  /** The library writes the present place into its search field after every load, also over what is being typed. */
  private keepTypedPlace(): void {
    const { browser } = this;
    const field = browser.root.querySelector<HTMLInputElement>('.igv-search-input');
    if (!field) return;
    let isTyping = false;
    field.addEventListener('input', () => (isTyping = true));
    for (const end of ['change', 'blur']) field.addEventListener(end, () => (isTyping = false));

    const writePlace = browser.updateLocusSearchWidget.bind(browser);
    browser.updateLocusSearchWidget = () => {
      const { value, selectionStart, selectionEnd } = field;
      writePlace();
      if (!isTyping) return;
      field.value = value;
      field.setSelectionRange(selectionStart, selectionEnd);
    };
  }

  private async load(url: string, options: TrackOptions, name: string): Promise<void> {
    console.debug('IGV loading track:', name);
    this.loading.add(url);
    this.warnings.delete(url);
    const { refusal, genome, missingReads } = await this.probe(options);
    const failure = refusal ?? (await this.add(url, options));
    const warnings = failure
      ? [`is not shown. ${failure}`]
      : [missingReads && MISSING_READS_WARNINGS[missingReads], genome && GENOME_WARNINGS[genome]];
    this.warnings.set(
      url,
      warnings.flatMap((warning) => (warning ? `"${name}" ${warning}` : [])),
    );
    this.loading.delete(url);
    // It may have left the list meanwhile.
    if (!this.isReleased) this.settle();
  }

  /** Asked first, since the library would report a missing index as a missing file, and only once reads are drawn. */
  private async probe({ url, indexURL, format, headers }: TrackOptions): Promise<FileProbe> {
    if (format === 'cram' && !this.host.hasSequence) return { refusal: 'A CRAM file needs the reference sequence.' };
    if (!headers || typeof url !== 'string') return {};
    const file = await this.host.probe(url);
    if (file.refusal || !indexURL) return file;
    const { refusal, missingReads } = await this.host.probe(indexURL);
    return { ...file, refusal, missingReads };
  }

  private async add(url: string, options: TrackOptions): Promise<string> {
    // It also rejects when another track fails to draw: what counts is whether this one is there.
    if (!this.isReleased) await this.browser.loadTrack(options).catch(() => undefined);
    const [track] = this.tracksOf(url);
    if (track?.coverageTrack) allowEmptyClicks(track.coverageTrack);
    return track ? '' : 'The file could not be read.';
  }

  private tracksOf(url: string): Track[] {
    return this.browser.findTracks((track) => addressOf(track) === url);
  }

  private settle(): void {
    const unwanted = this.browser.findTracks((track) => {
      const url = addressOf(track);
      return url !== undefined && !this.wanted.has(url);
    });
    for (const track of unwanted) this.browser.removeTrack(track);
    this.host.showWarnings([...this.wanted.keys()].flatMap((url) => this.warnings.get(url) ?? []));
  }

  private optionsOf({ url, indexURL, format, name }: IgvTrackConfig): TrackOptions {
    return {
      ...TRACK_LOOK,
      ...this.access(url),
      ...(indexURL && { indexURL: this.access(indexURL).url }),
      format,
      // Without a sequence the library fails at the first soft-clipped base, and draws no read at all.
      showSoftClips: this.host.hasSequence,
      // The library writes a label as HTML.
      name: escapeHtml(name),
      order: ++this.loadCount,
    };
  }

  /** The library shows a failing address on the screen, so the token travels in a header, and only to our service. */
  private access(url: string): { url: string; headers?: Record<string, string> } {
    const { baseUrl, headers } = this.host.service;
    return url.startsWith(`${baseUrl}/`) ? { url: url.replace(/[?&]token=[^&]*$/, ''), headers } : { url };
  }
}

export const notFound = (locus: string) => `The browser could not go to "${locus}".`;

/** The library fails at a click where no read is. */
function allowEmptyClicks(coverage: CoverageTrack): void {
  const popupData = coverage.popupData.bind(coverage);
  coverage.popupData = async (click) => (coverage.getClickedObject(click) ? popupData(click) : undefined);
}

function addressOf({ config }: Track): string | undefined {
  return typeof config?.url === 'string' ? config.url : undefined;
}
