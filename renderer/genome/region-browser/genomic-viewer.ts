/*
 * Shows a window of the genome as a stack of tracks that the user can pan, zoom and drag.
 * Chromosome, start and end are the shared state: from them come `region`, then `view`, then the
 * shapes made for `drawnView`. Loading runs beside this: an effect copies the window to `settled`
 * once it has rested, and `regionTracks` works from that value. What it has loaded feeds the
 * shapes and the layout. Moves by the user end in `show`, which closes the popup before it sets
 * the new window.
 */
import { Component, computed, effect, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { chromosomeKey } from '#shared/chromosome-key';
import { environment } from '../../frame/boot/environment';
import { API_BASE_URL } from '../../frame/boot/runtime-tokens';
import { CopyService } from '../../frame/browser/copy-service';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { IdeogramHorizontalComponent } from '../ideogram/ideogram-horizontal';
import { BigbedTrack } from '../track-kit/bigbed-track';
import { BigwigLollypopTrack, type LollypopClick } from '../track-kit/bigwig-lollypop-track';
import { BigwigService } from '../track-kit/bigwig-service';
import { BigwigTrack } from '../track-kit/bigwig-track';
import { ALPHAGENOME_COLOR_RANGES, CADD_COLOR_RANGES, PHYLOP_COLOR_RANGES } from '../track-kit/color-ranges';
import { BoxTrack } from './box-track';
import { bigBedBoxes, domainBoxes, regulatoryBoxes } from './feature-boxes';
import { type HeldTrack, sameValues } from './held-track';
import { ItemKeys } from './item-keys';
import { MeasuredArea, type Stretch } from './measured-area';
import { MissingTracks } from './missing-tracks';
import { rowCount } from './pack-features';
import { PanZoom } from './pan-zoom';
import { RegionControls } from './region-controls';
import { RegionPopup } from './region-popup';
import { regionTracks, type SettledWindow } from './region-tracks';
import { describeClinvarCnv, describeLollypop, type ItemClick } from './selection';
import { SequenceTrack } from './sequence-track';
import { conservationBars, gcContentLine } from './simulated-tracks';
import { TrackCaption } from './track-caption';
import {
  RULER_Y,
  SEQUENCE_BELOW,
  SEQUENCE_Y,
  stackBands,
  TRACK_NAMES,
  type TrackName,
  TRACKS,
  TRANSCRIPT_ROW_HEIGHT,
  transcriptsY,
} from './track-layout';
import { packTranscripts } from './transcript-shapes';
import { TranscriptTrack } from './transcript-track';
import {
  clinvarMarks,
  FREQUENCY_AXIS,
  frequencyMarks,
  sampleMarks,
  SAMPLES_AXIS,
  SIGNIFICANCE_AXIS,
} from './variant-marks';
import { VariantTrack } from './variant-track';
import {
  axisTicks,
  boxOf,
  moved,
  positionAt,
  type Region,
  type Span,
  type View,
  viewOf,
  widthOf,
  withWidth,
  xOf,
  zoomed,
} from './view-window';

/**
 * The tests advance their clock by the same number, so both change together.
 */
const SETTLING_MS = 300;
const COPIED_MS = 2000;

const SCORE_AXES = {
  phylop: { min: -3, max: 10, colors: PHYLOP_COLOR_RANGES },
  cadd: { min: 0, max: 50, colors: CADD_COLOR_RANGES },
  alphagenome: { min: 0, max: 50, colors: ALPHAGENOME_COLOR_RANGES },
};

/** The tracks of the kit write their own titles. */
const SELF_TITLED: readonly TrackName[] = ['phylop', 'clinvarCnv', 'cadd', 'alphagenome', 'cbioportal'];

/** A window of hg38 with its genes, known variants and scores. It is large: embed it under `@defer`. */
@Component({
  selector: 'app-genomic-viewer',
  imports: [
    BigbedTrack,
    BigwigLollypopTrack,
    BigwigTrack,
    BoxTrack,
    IdeogramHorizontalComponent,
    InlineError,
    ItemKeys,
    MeasuredArea,
    MissingTracks,
    PanZoom,
    RegionControls,
    RegionPopup,
    SequenceTrack,
    TrackCaption,
    TranscriptTrack,
    VariantTrack,
  ],
  host: { class: '@container block min-w-0 select-none', '[attr.aria-busy]': 'isLoading()' },
  templateUrl: './genomic-viewer.component.html',
})
export class GenomicViewerComponent {
  /**
   * Stands before the inputs because their default addresses read it, and fields are initialised
   * in the order they are written.
   */
  private readonly browserData = `${inject(API_BASE_URL)}/public-browser-data`;
  private readonly clipboard = inject(CopyService);
  private readonly files = inject(BigwigService);

  readonly chr = input.required<string>();
  readonly start = input.required<number>();
  /** A window without width is widened to 40 bases on each side. */
  readonly end = input.required<number>();
  /**
   * The highlight needs both ends: null in either one switches it off.
   */
  readonly roiStart = input<number | null>(null);
  /** One past the last highlighted base. */
  readonly roiEnd = input<number | null>(null);
  readonly onlyManeTranscriptsInput = input(true);
  readonly showIdeogram = input(false);
  readonly showSamples = input(true);
  /** Simulated, as are the regulatory features and the line plot: switch them off beside a patient's data. */
  readonly showConservation = input(true);
  readonly showFeatures = input(true);
  readonly showLinePlot = input(false);
  readonly showFrequency = input(true);
  readonly showClinicalSignificance = input(true);
  readonly showBigBeds = input(false);
  /**
   * While this is empty, a BigBed track that is switched on shows its prompt.
   */
  readonly bigBedUrls = input('');
  readonly showPhylop = input(false);
  readonly phylopUrl = input(`${this.browserData}/hg38.phyloP100way.bw`);
  readonly showClinvarCnvBb = input(false);
  readonly caddUrl = input(`${this.browserData}/cadd.bw`);
  readonly showAlphagenome = input(true);
  readonly alphagenomeUrl = input(`${this.browserData}/alphagenome_avi_phred.bw`);
  readonly showCbioportalSamples = input(false);
  readonly cbioportalUrl = input(`${this.browserData}/cbioportal.bw`);
  readonly cbioportalChrPrefix = input('');
  /** Absent: no track of protein features. Null: the track asks for a transcript. */
  readonly transcriptIdForDomains = input<string | null>();

  /**
   * Can be read once the view has been created, so not in the constructor.
   */
  private readonly popup = viewChild.required(RegionPopup);

  // The window. Each of its values follows its own input, until the user changes it.

  private readonly hostChr = computed(() => chromosomeKey(this.chr()));
  /**
   * Follows the key and not the raw input: a host that changes "chr1" to "1" does not undo the
   * user's choice, since the key stays "1".
   */
  protected readonly viewChr = linkedSignal(() => this.hostChr());
  private readonly viewStart = linkedSignal(() => this.start());
  private readonly viewEnd = linkedSignal(() => this.end());
  protected readonly showOnlyManeTranscripts = linkedSignal(() => this.onlyManeTranscriptsInput());

  protected readonly svgWidth = signal(800);
  protected readonly near = signal<Stretch>({ top: 0, bottom: 2000 }, { equal: sameValues });
  protected readonly isDragging = signal(false);
  protected readonly hoverLineX = signal<number | undefined>(undefined);

  /**
   * Start and end can be fractions, since a pan by pixels need not land on a whole base.
   */
  protected readonly region = computed<Region>(() => ({
    chr: this.viewChr(),
    ...withWidth({ start: this.viewStart(), end: this.viewEnd() }),
  }));
  protected readonly view = computed(() => viewOf(this.region(), this.svgWidth()));

  /** What the shapes are made for. A drag leaves them as they are, and moves them by `shift`. */
  protected readonly drawnView = linkedSignal<{ view: View; isDragging: boolean }, View>({
    source: () => ({ view: this.view(), isDragging: this.isDragging() }),
    computation: ({ view, isDragging }, last) => {
      // Outside a drag, the shapes follow the view at once.
      if (!isDragging || !last) return view;
      const isOnlyMoved = Math.abs(last.value.scale / view.scale - 1) < 1e-6;
      // During a drag the old shapes stay while the scale is the same to within a millionth and
      // their start lies less than two widths away. On 800 pixels, they are made anew from a
      // distance of 1600 on. The tolerance is there because start and end are rounded separately
      // as floating-point numbers.
      return isOnlyMoved && Math.abs(xOf(view, last.value.start)) < 2 * view.pixels ? last.value : view;
    },
  });
  /**
   * Outside a drag both views are the same and this is 0. At 2 pixels a base, a window moved back
   * by 50 bases gives 100.
   */
  protected readonly shift = computed(() => xOf(this.view(), this.drawnView().start));
  private readonly viewWidth = computed(() => widthOf(this.drawnView()));

  // What is loaded.

  private readonly wholeWindow = computed<SettledWindow>(
    () => {
      // Whole bases and pixels, compared by value: a move from 950.2 to 950.7 gives an equal
      // window and starts no new loading.
      const { chr, start, end } = this.region();
      return { chr, start: Math.floor(start), end: Math.floor(end), pixels: Math.ceil(this.svgWidth()) };
    },
    { equal: sameValues },
  );
  /**
   * Undefined until the first window has rested. The effect in the constructor is what sets it.
   */
  private readonly settled = signal<SettledWindow | undefined>(undefined);

  /**
   * The loader and the layout share these switches. They are functions so that signals are read
   * anew at each call, and the `Record` type demands an entry for any name added to `TrackName`.
   */
  private readonly isOn: Record<TrackName, () => boolean> = {
    clinvar: this.showClinicalSignificance,
    frequency: this.showFrequency,
    samples: this.showSamples,
    conservation: this.showConservation,
    gcContent: this.showLinePlot,
    domains: () => this.transcriptIdForDomains() !== undefined,
    features: this.showFeatures,
    bigBed: this.showBigBeds,
    phylop: this.showPhylop,
    clinvarCnv: this.showClinvarCnvBb,
    // The environment decides this one, so a host has no input for it.
    cadd: () => environment.kwt,
    alphagenome: this.showAlphagenome,
    cbioportal: this.showCbioportalSamples,
  };

  private readonly tracks = regionTracks({
    chr: this.viewChr,
    settled: this.settled,
    isOn: this.isOn,
    urls: {
      bigBed: this.bigBedUrls,
      phylop: this.phylopUrl,
      cadd: this.caddUrl,
      alphagenome: this.alphagenomeUrl,
      cbioportal: this.cbioportalUrl,
    },
    cbioportalChrPrefix: this.cbioportalChrPrefix,
    onlyMane: this.showOnlyManeTranscripts,
    // Uses the host's chromosome, because the transcript came from the host and the user may have
    // gone to another chromosome. A null or empty id gives no transcript.
    transcript: () => {
      const id = this.transcriptIdForDomains();
      return id ? { id, chr: this.hostChr() } : undefined;
    },
  });
  protected readonly loaded = this.tracks.loaded;
  protected readonly clinvarCnvBbUrl = `${this.browserData}/clinvar-cnv.bb`;
  protected readonly clinvarCnvBbRowCount = signal(0);

  /**
   * Includes the delay before loading, when no request is open yet. Without it, the viewer would
   * look finished right after a move.
   */
  protected readonly isLoading = computed(
    () =>
      !sameValues(this.settled(), this.wholeWindow()) || Object.values(this.loaded).some((track) => track.isLoading()),
  );

  // What is drawn.

  protected readonly ticks = computed(() => axisTicks(this.view()));
  protected readonly hoverGenomicPos = computed(() => {
    const x = this.hoverLineX();
    // A base covers the stretch up to the next one, so 100.9 still belongs to base 100.
    return x === undefined ? undefined : Math.floor(positionAt(this.view(), x));
  });
  protected readonly highlight = computed(() => {
    const [start, end] = [this.roiStart(), this.roiEnd()];
    // The marked region lies on the host's chromosome and would be wrong on any other.
    if (start === null || end === null || this.viewChr() !== this.hostChr()) return undefined;
    // At least one base wide: 100 to 100 is drawn as 100 to 101.
    return boxOf(this.view(), { start, end: Math.max(end, start + 1) });
  });

  /**
   * A sequence that the server does not have gives up its row, and `layout` finds the top of the
   * transcripts from this answer.
   */
  protected readonly showNucleotides = computed(
    () => this.viewWidth() < SEQUENCE_BELOW && !this.loaded.sequence.state().unavailable,
  );
  /**
   * Made from `drawnView`, so that the steps of a drag do not pack the rows again. The boxes and
   * simulated tracks below do the same.
   */
  protected readonly packedTranscripts = computed(() =>
    packTranscripts(this.loaded.transcripts.items(), this.drawnView(), !this.showOnlyManeTranscripts()),
  );
  /**
   * These marks come from the loaded items without the view, so a pan alone does not recompute
   * them.
   */
  protected readonly variantTracks = {
    clinvar: {
      type: 'Clinical Variant',
      axis: SIGNIFICANCE_AXIS,
      marks: computed(() => clinvarMarks(this.loaded.clinvar.items())),
    },
    frequency: {
      type: 'Known Variant',
      axis: FREQUENCY_AXIS,
      marks: computed(() => frequencyMarks(this.loaded.frequency.items())),
    },
    samples: { type: 'Samples', axis: SAMPLES_AXIS, marks: computed(() => sampleMarks(this.loaded.samples.items())) },
  } as const;
  protected readonly conservation = computed(() => conservationBars(this.tracks.conservation(), this.drawnView()));
  protected readonly gcContent = computed(() => gcContentLine(this.tracks.gcContent(), this.drawnView()));
  /**
   * The keys are track names, by which `rowsOf` looks up the boxes.
   */
  protected readonly boxes = {
    domains: computed(() => domainBoxes(this.loaded.domains.items(), this.drawnView())),
    features: computed(() => regulatoryBoxes(this.tracks.features(), this.drawnView())),
    bigBed: computed(() => bigBedBoxes(this.loaded.bigBed.items(), this.drawnView())),
  };

  protected readonly layout = computed(() => {
    const top = transcriptsY(this.showNucleotides());
    // The block is at least 15 high, with 5 below it, so the tracks begin no less than 20 under
    // its top.
    const transcriptsEnd = top + Math.max(TRANSCRIPT_ROW_HEIGHT * rowCount(this.packedTranscripts()), 15) + 5;
    // Tracks that are off are removed before stacking, so they take no room. The order is that of
    // `TRACK_NAMES`.
    const tracks = TRACK_NAMES.filter((name) => this.isOn[name]()).map((name) => this.bandOf(name));
    return { transcriptsY: top, ...stackBands(transcriptsEnd, tracks) };
  });

  /**
   * The sequence has no band in the layout, so it is added by hand in front.
   */
  protected readonly tracksWithoutData = computed(() =>
    [{ title: 'Sequence', unavailable: this.loaded.sequence.state().unavailable }, ...this.layout().bands].flatMap(
      ({ title, unavailable }) => (unavailable ? { title, sentence: unavailable } : []),
    ),
  );

  protected readonly sequenceCopied = signal(false);
  protected readonly copySequence = action(async () => {
    // A window that begins before the chromosome also holds letters at positions below 1. They are
    // no bases: "NGAT" from position 0 is copied as "GAT".
    const bases = this.loaded.sequence.items().filter(({ pos }) => pos > 0);
    if (bases.length === 0) throw new Error('No sequence data available');
    const isCopied = await this.clipboard.copyToClipboard(bases.map(({ text }) => text).join(''));
    // The clipboard reports failure by its result, which becomes an error here like the missing
    // sequence above. `show` clears the failure at the next move.
    if (!isCopied) throw new Error('Failed to copy sequence to clipboard');
    console.debug('Sequence copied to clipboard');
    this.sequenceCopied.set(true);
    setTimeout(() => this.sequenceCopied.set(false), COPIED_MS);
  });

  protected readonly keysHint = 'Arrow keys choose an item, Enter opens it.';
  /**
   * A template can read members of its class but not imports, so these constants and functions are
   * repeated here.
   */
  protected readonly rulerY = RULER_Y;
  protected readonly sequenceY = SEQUENCE_Y;
  protected readonly scoreAxes = SCORE_AXES;
  protected readonly describeClinvarCnv = describeClinvarCnv;
  protected readonly xOf = xOf;

  constructor() {
    effect((onCleanup) => {
      // Returns before the window is read, so the steps of a drag do not rerun this effect. The
      // end of the drag does, because `isDragging` changes.
      if (this.isDragging()) return;
      // Read outside the timer, since a read inside its callback would not be tracked. The cleanup
      // runs before the next run and on destroy, so a quick series of moves loads just the last
      // window.
      const window = this.wholeWindow();
      const timer = setTimeout(() => this.settled.set(window), SETTLING_MS);
      onCleanup(() => clearTimeout(timer));
    });
  }

  /**
   * Chromosome and window are set in one go, before effects run, so no request is made for the new
   * name with the old positions.
   */
  protected goTo(region: Region): void {
    this.viewChr.set(region.chr);
    this.show(region);
  }

  protected pan(pixels: number): void {
    // The window moves against the pointer: at 2 pixels a base, 100 pixels to the right take 1000
    // back to 950.
    this.show(moved(this.view(), -pixels / this.view().scale));
  }

  protected zoom(factor: number, x: number): void {
    // The pointer's place is passed on as a fraction of the width: 200 of 800 pixels is 0.25.
    this.show(zoomed(this.view(), factor, x / this.svgWidth()));
  }

  protected selectFeature(click: ItemClick): void {
    // Otherwise the click would go on to the drawing, where a click closes the popup.
    click.event.stopPropagation();
    this.popup().open(this.viewChr(), click);
  }

  /**
   * The track reports a position, so its point is looked up again among the loaded items. If they
   * hold none there any more, nothing opens.
   */
  protected selectLollypop({ pos, event }: LollypopClick): void {
    const point = this.loaded.cbioportal.items().find((one) => one.pos === pos);
    if (point) this.selectFeature({ item: { type: 'cBioPortal', pos, drawn: describeLollypop(point) }, event });
  }

  private show({ start, end }: Span): void {
    this.popup().close();
    this.copySequence.clearFailure();
    this.viewStart.set(start);
    this.viewEnd.set(end);
  }

  private bandOf(name: TrackName) {
    const { label, below, prompt } = TRACKS[name];
    // Partial, because `clinvarCnv` is not among the tracks held here: its problem is asked from
    // the file service and its rows come from a signal of their own.
    const held: Partial<Record<TrackName, HeldTrack<unknown>>> = this.loaded;
    const track = held[name];
    // Null means a track that waits for a transcript. Undefined would have switched it off before
    // this point.
    const lacksSubject =
      (name === 'domains' && this.transcriptIdForDomains() === null) || (name === 'bigBed' && !this.bigBedUrls());
    const unavailable = name === 'clinvarCnv' ? this.files.problemOf(this.clinvarCnvBbUrl) : track?.state().unavailable;
    // A track that is unavailable gets no prompt, as zooming in or choosing a transcript would not
    // help. The limit itself counts as too wide.
    const message = !unavailable && (lacksSubject || this.viewWidth() >= below) ? prompt : '';
    const title = name === 'domains' ? `${label} ${this.transcriptIdForDomains() ?? ''}` : label;
    return {
      name,
      title,
      track,
      message,
      unavailable,
      rows: this.rowsOf(name),
      hasCaption: !unavailable && (!!message || !SELF_TITLED.includes(name)),
    };
  }

  /**
   * 0 is for tracks that are not packed into rows, such as the variants and scores.
   */
  private rowsOf(name: TrackName): number {
    if (name === 'clinvarCnv') return this.clinvarCnvBbRowCount();
    return name === 'domains' || name === 'features' || name === 'bigBed' ? rowCount(this.boxes[name]()) : 0;
  }
}
