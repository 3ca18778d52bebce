/*
 * Plots log2 curves of several samples over one region and lets the user zoom, pan and brush it.
 * `view` is the centre: wheel and drag set it through moveTo, and `log2` and `genes` load their
 * data for it. `axis` joins the view with the measured width and, in bucket mode, with loaded
 * segments. Paths, ticks, messages and the brushed region are computed from these, so nothing has
 * to be redrawn by hand. Reads are kept by sample id and matched to the current samples when the
 * tracks are built.
 */
import { DecimalPipe } from '@angular/common';
import {
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  type OnInit,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { BigBed } from '@gmod/bbi';
import type { GenomicRange } from '#shared/genome-records';
import { API_BASE_URL } from '../../../frame/boot/runtime-tokens';
import { elementSize } from '../../../frame/browser/element-size';
import { clamp } from '../../../frame/format/clamp';
import { Section } from '../../../frame/widgets/section';
import { BigFileOpener, featuresIn } from '../../track-kit/big-file-opener';
import { ComparedSamples, initialSample, type AddedSample } from '../compared-samples';
import { SignalSampleList } from '../sample-list';
import { CnvGeneTrack } from './cnv-gene-track';
import { CnvSearchBox } from './cnv-search-box';
import { bucketScale, CNV_MAX_LIMIT, CnvAxis, formatCoordinate, GENES_MAX_LIMIT, spanOf } from './cnv-view';
import { type GeneModel, parseGeneFeature } from './gene-model';
import { type Log2Read, Log2Reader } from './log2-reader';
import { log2ToY, stepPaths } from './log2-segments';
import { RegionAnalysis } from './region-analysis';
import { windowedData } from './windowed-data';

const PALETTE = ['rose', 'blue', 'emerald', 'amber', 'fuchsia', 'violet', 'pink'];
/**
 * Zooming in divides by the same step, so one notch in and one out restore the span unless a limit
 * intervenes.
 */
const ZOOM_STEP = 1.15;
/**
 * The copies are counted against a normal two: log2(4 / 2) = 1, log2(3 / 2) is about 0.58 and
 * log2(1 / 2) = -1.
 */
const REFERENCE_LINES = [
  { log2: 2 },
  { log2: 1, copies: 'dup, 4 copies' },
  { log2: 0.58, copies: 'dup, 3 copies' },
  { log2: 0 },
  { log2: -1, copies: 'del, 1 copy' },
  { log2: -2 },
];

/** By public id, so that a sample removed during the read does not come back with it. */
type SampleRead = [publicId: string, read: Log2Read];

/**
 * A pan keeps the axis of the moment it began, because its distance is measured from there.
 */
type Gesture = { kind: 'brush'; startX: number } | { kind: 'pan'; startX: number; axis: CnvAxis };

/** Lays the copy-number ratios of several samples over each other, above the genes of the region. */
@Component({
  selector: 'app-cnv-visualisation-bw',
  imports: [CnvGeneTrack, CnvSearchBox, DecimalPipe, RegionAnalysis, SignalSampleList, Section],
  providers: [Log2Reader],
  host: { class: '@container block h-full overflow-y-auto bg-canvas' },
  templateUrl: './cnv-visualisation-bw.component.html',
})
export class CnvVisualisationBw implements OnInit {
  private readonly log2Reader = inject(Log2Reader);
  private readonly opener = inject(BigFileOpener);
  private readonly geneFileUrl = `${inject(API_BASE_URL)}/public-browser-data/MANE.GRCh38.v1.5.bb`;
  /**
   * Opened by the first load and kept for later ones. If opening fails it stays unset, so the next
   * load tries again.
   */
  private geneFile?: BigBed;

  readonly initialSamplePublicId = input<string | null>(null);
  readonly initialFileName = input<string | null>(null);

  protected readonly samples = new ComparedSamples(PALETTE);
  protected readonly view = signal<GenomicRange>({ chr: 'chr1', start: 100_000, end: 400_000 });
  protected readonly axisMode = signal<'genomic' | 'bucket'>('genomic');
  /**
   * Zooming and panning leave fractions of a base, which are cut off for display.
   */
  protected readonly shownRange = computed(() => [this.view().start, this.view().end].map(Math.floor));
  protected readonly spanText = computed(() => formatCoordinate(spanOf(this.view())));
  protected readonly isCnvZoomedOut = computed(() => spanOf(this.view()) > CNV_MAX_LIMIT);
  protected readonly isGenesZoomedOut = computed(() => spanOf(this.view()) > GENES_MAX_LIMIT);

  /**
   * The last argument holds while there is at least one sample to read.
   */
  protected readonly log2 = windowedData<SampleRead>(
    this.view,
    (window, held) => this.loadDataFromBigWig(window, held),
    () => this.samples.all().length > 0,
  );
  protected readonly genes = windowedData(this.view, (window) => this.loadGenesFromBigBed(window));
  protected readonly reads = computed(() => new Map(this.log2.items()));
  /**
   * A sample without a read yet has empty data, so it is present as a track before its curve is.
   */
  protected readonly tracks = computed(() =>
    this.samples.all().map((sample) => {
      const { segments: data = [], isNoRatio } = this.reads().get(sample.publicId) ?? {};
      return { ...sample, data, isNoRatio };
    }),
  );

  private readonly plot = viewChild.required<ElementRef<HTMLElement>>('plot');
  protected readonly size = elementSize(this.plot, { width: 800, height: 500 });
  protected readonly graphHeight = computed(() => 0.75 * this.size().height);
  protected readonly axis = computed(() => {
    // The segments of the first read serve as buckets for all samples. Until there are any, the
    // empty list makes bucketScale return plain positions.
    const buckets = (this.axisMode() === 'bucket' && this.log2.items()[0]?.[1].segments) || [];
    return new CnvAxis(this.view(), this.size().width, bucketScale(buckets));
  });
  protected readonly ticks = computed(() => this.axis().ticks());
  /** Beside a curve of other values than ratios the lines have only their numbers. */
  protected readonly referenceLines = computed(() => {
    // One sample with other values is enough to take the copy numbers off all lines, as the curves
    // share them.
    const areRatios = !this.tracks().some(({ isNoRatio }) => isNoRatio);
    return REFERENCE_LINES.map(({ log2, copies }) => ({
      log2,
      isCopyNumber: copies !== undefined && areRatios,
      label: copies && areRatios ? `${log2} (${copies})` : `${log2}`,
      y: log2ToY(log2, this.graphHeight()),
    }));
  });
  /**
   * Hovering takes precedence over the selection and gives way to it again afterwards.
   */
  protected readonly activeSampleId = computed(() => this.samples.hoveredId() ?? this.samples.selectedId());
  /**
   * Zoomed out too far, no curve is drawn, even if reads for it are still held.
   */
  protected readonly visiblePaths = computed(() =>
    (this.isCnvZoomedOut() ? [] : this.tracks()).map((track) => ({
      ...track,
      ...stepPaths(track.data, this.axis(), this.graphHeight()),
    })),
  );
  protected readonly graphMessage = computed(() => {
    if (this.isCnvZoomedOut()) return 'Zoom in to < 1Mbp to view CNV Log2 data.';
    // A read that failed does not count: its missing curve says nothing about the region.
    const isRead = (publicId: string) => this.reads().has(publicId) && !this.reads().get(publicId)?.error;
    const paths = this.visiblePaths();
    // With no samples there are no paths, and `every` would be true of an empty list, hence the
    // check of the length.
    const isEmpty = paths.length > 0 && paths.every(({ publicId, path }) => isRead(publicId) && !path);
    return isEmpty && this.log2.isCurrent() ? 'No log2 data in this region.' : '';
  });
  protected readonly genesMessage = computed(() => {
    if (this.isGenesZoomedOut()) return 'Zoom in to < 10Mbp to view genes.';
    return this.genes.hasFailed() ? 'The genes could not be loaded.' : '';
  });

  protected readonly gesture = signal<Gesture | null>(null);
  /**
   * Pixels of the plot, which mean another region as soon as the view moves; moveTo therefore
   * clears them.
   */
  private readonly brushPixels = signal<{ x: number; width: number } | null>(null);
  protected readonly brushRegion = computed(() => {
    const pixels = this.brushPixels();
    // A brush narrower than 2 pixels counts as none, so a click with a slight tremor selects
    // nothing.
    if (!pixels || pixels.width < 2 || this.isCnvZoomedOut()) return null;
    const axis = this.axis();
    const [start, end] = [axis.pixelToGenomic(pixels.x), axis.pixelToGenomic(pixels.x + pixels.width)];
    return { ...pixels, chr: axis.view.chr, start, end };
  });

  constructor() {
    effect(() => {
      const locus = `${this.view().chr}:${this.shownRange().join('-')} (${this.spanText()})`;
      // Read untracked, so that adding or removing a sample does not run the effect; a change of
      // view does.
      const isFollowed = untracked(this.samples.all).length > 0 && !this.isGenesZoomedOut();
      if (isFollowed) console.debug(`Viewport changed: ${locus}`);
    });
  }

  ngOnInit(): void {
    // The inputs have no bound values yet in the constructor, so the first sample waits until
    // here.
    this.addSamples(initialSample(this.initialSamplePublicId(), this.initialFileName()));
  }

  protected addSamples(chosen: AddedSample[]): void {
    this.samples.add(chosen);
    // Comes after the samples are added, since the loader reads the list as it stands.
    this.log2.refetch();
  }

  protected onWheel(event: WheelEvent): void {
    // Without Ctrl the wheel keeps scrolling the page. With it, the browser's own zoom has to be
    // prevented.
    if (!event.ctrlKey) return;
    event.preventDefault();
    this.moveTo(this.axis().zoomed(event.deltaY > 0 ? ZOOM_STEP : 1 / ZOOM_STEP, this.pointerX(event)));
  }

  protected onMouseDown(event: MouseEvent): void {
    if (event.button !== 0) return;
    const startX = this.pointerX(event);
    // A plain drag pans and one with Shift brushes. Beyond the CNV limit a drag with Shift starts
    // nothing.
    if (!event.shiftKey) {
      this.gesture.set({ kind: 'pan', startX, axis: this.axis() });
    } else if (!this.isCnvZoomedOut()) {
      this.gesture.set({ kind: 'brush', startX });
      this.brushPixels.set(null);
    }
  }

  protected onMouseMove(event: MouseEvent): void {
    const gesture = this.gesture();
    if (!gesture) return;
    // Held within the plot, so a drag past its edge goes no further than the edge.
    const x = clamp(this.pointerX(event), 0, this.size().width);
    // The offset is the whole way since the button went down. Applied to the current axis it would
    // add up: moves to 10 and then 20 pixels would pan by 30.
    if (gesture.kind === 'pan') this.moveTo(gesture.axis.panned(x - gesture.startX));
    else this.brushPixels.set({ x: Math.min(x, gesture.startX), width: Math.abs(x - gesture.startX) });
  }

  private moveTo(view: GenomicRange): void {
    this.view.set(view);
    this.brushPixels.set(null);
  }

  /**
   * Counted from the left edge of the plot, where the axis has its pixel 0.
   */
  private pointerX({ clientX }: MouseEvent): number {
    return clientX - this.plot().nativeElement.getBoundingClientRect().left;
  }

  /**
   * Promise.all keeps the order of the samples, so the first read, which supplies the buckets,
   * belongs to the first sample. Each sample is handed its own previous read, or undefined if it
   * is new.
   */
  private loadDataFromBigWig(window: GenomicRange, held: readonly SampleRead[]): Promise<SampleRead[]> {
    const last = new Map(held);
    return Promise.all(
      this.samples
        .all()
        .map(async (sample): Promise<SampleRead> => [
          sample.publicId,
          await this.log2Reader.read(sample, window, last.get(sample.publicId)),
        ]),
    );
  }

  private async loadGenesFromBigBed({ chr, start, end }: GenomicRange): Promise<GeneModel[]> {
    try {
      this.geneFile ??= await this.opener.bigBed(this.geneFileUrl);
      // A row that yields no gene model becomes an empty list, which flatMap drops.
      return (await featuresIn(this.geneFile, chr, start, end)).flatMap((row) => parseGeneFeature(row) ?? []);
    } catch (error) {
      console.error('Failed to load genes from BigBed', error);
      // Passed on after logging: swallowed here, a failure would look like a region without genes.
      throw error;
    }
  }
}
