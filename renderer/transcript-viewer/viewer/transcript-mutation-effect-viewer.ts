/*
 * Lays out the rows, bands and borders of one transcript and turns pointer input into hovering,
 * panning and a selection of columns. The transcript and its edits come from the TranscriptView
 * directive on the same element, and ColumnAxis converts between columns and pixels. Both belong
 * to this viewer alone, while the track choice is shared by the whole app. A width has to be
 * measured before the first variant can be centered, so the effect in the constructor waits for
 * it.
 */
import { afterRenderEffect, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { Notice } from '../../frame/widgets/notice';
import { ItemKeys } from '../../genome/region-browser/item-keys';
import { MeasuredArea } from '../../genome/region-browser/measured-area';
import { MissingTracks } from '../../genome/region-browser/missing-tracks';
import { PanZoom } from '../../genome/region-browser/pan-zoom';
import { AnnotationBands } from '../bands/annotation-bands';
import { AnnotationData } from '../bands/annotation-data';
import { BandCaptions } from '../bands/band-captions';
import { BandLayout } from '../bands/band-layout';
import { ProteinFeatures } from '../bands/protein-features';
import { borderOpacity } from '../border-opacity';
import { TranscriptEditing } from '../editing/transcript-editing';
import { TranscriptManagementPanel } from '../editing/transcript-management-panel';
import { ViewerPopup } from '../editing/viewer-popup';
import { ColumnAxis, ZOOM_SHOW_COLORS, ZOOM_SHOW_LABELS } from './column-axis';
import { HighlightedRange } from './highlighted-range';
import { InfoBar } from './info-bar';
import { Minimap } from './minimap';
import { NucleotideRow } from './nucleotide-row';
import { type AxisMode, PositionRow } from './position-row';
import { readingCautions } from './reading-cautions';
import { ResidueRow } from './residue-row';
import { ScrollStrip } from './scroll-strip';
import { SequenceSummary } from './sequence-summary';
import type { ColumnRun } from './sequence-changes';
import { TrackChoice } from './track-choice';
import { TranscriptView } from './transcript-view';
import { ViewerHelp } from './viewer-help';
import { ViewerToolbar } from './viewer-toolbar';

/** Above each track, for its label. */
const LABEL_GAP = 16;
/**
 * Counted once in the total height. The rows measure their y from 0, so it is not part of those
 * values.
 */
const TOP = 14;
const BOTTOM = 26;
/** What is narrower could not be seen from far out. */
const LEAST_BAND = 1;

/** What variants, edits and moved splice sites do to a transcript and its protein, base by base. */
@Component({
  selector: 'app-transcript-mutation-effect-viewer',
  imports: [
    AnnotationBands,
    BandCaptions,
    InfoBar,
    ItemKeys,
    MeasuredArea,
    Minimap,
    MissingTracks,
    Notice,
    NucleotideRow,
    PanZoom,
    PositionRow,
    ResidueRow,
    ScrollStrip,
    SequenceSummary,
    TranscriptManagementPanel,
    ViewerHelp,
    ViewerPopup,
    ViewerToolbar,
  ],
  hostDirectives: [
    {
      directive: TranscriptView,
      inputs: [
        'inputData',
        'transcriptId',
        'geneSymbol',
        'viewStrandInput',
        'allowMutations',
        'possibleTranscriptIds',
        'hideIntronsInput',
        'showPhylop',
        'phylopUrl',
      ],
      outputs: ['transcriptSelected'],
    },
  ],
  providers: [AnnotationData, BandLayout, ColumnAxis, HighlightedRange, ProteinFeatures, TranscriptEditing],
  host: { class: '@container flex min-w-0 flex-col gap-3' },
  templateUrl: './transcript-mutation-effect-viewer.component.html',
})
export class TranscriptMutationEffectViewer {
  protected readonly view = inject(TranscriptView);
  protected readonly axis = inject(ColumnAxis);
  protected readonly choice = inject(TrackChoice);
  protected readonly highlighted = inject(HighlightedRange);
  protected readonly editing = inject(TranscriptEditing);
  protected readonly annotations = inject(AnnotationData);
  private readonly bands = inject(BandLayout);

  /**
   * Holds the signals themselves, not their values, so each has to be called to get its current
   * message.
   */
  protected readonly errors = [this.view.variantError, this.editing.variantError];

  /**
   * The engine changes in place, so its signal alone does not tell of an edit. The model follows
   * the edit counter, and reading it here brings the cautions up to date.
   */
  protected readonly cautions = computed(() =>
    this.view.allowMutations() ? readingCautions(this.view.engine(), this.view.model()) : [],
  );

  /**
   * A template reaches members of its class but not constants of the module, hence these copies.
   */
  protected readonly top = TOP;
  protected readonly labelGap = LABEL_GAP;
  protected readonly zoomShowColors = ZOOM_SHOW_COLORS;
  protected readonly zoomShowLabels = ZOOM_SHOW_LABELS;

  protected readonly helpExpanded = signal(false);
  protected readonly positionAxisMode = signal<AxisMode>('aa');

  /** The sequence rows with their places, from the top. */
  protected readonly rows = computed(() => {
    // Each row takes its own height and the gap for a label. Tracks of 20 and 30 pixels get y 0
    // and 36, and `rowsHeight` is 82.
    let next = 0;
    return this.view.tracks().map((track) => {
      const y = next;
      next += track.heightPx + LABEL_GAP;
      return { track, y };
    });
  });
  protected readonly rowsHeight = computed(() =>
    this.view.tracks().reduce((sum, { heightPx }) => sum + heightPx + LABEL_GAP, 0),
  );
  protected readonly totalHeight = computed(() => TOP + this.rowsHeight() + this.bands.height() + BOTTOM);

  /** In pixels from the left edge of the view. */
  private readonly pointerX = signal<number | undefined>(undefined);
  /**
   * The axis may be asked about a place beyond the last column, and such an index counts as no
   * hover. The bound is `count`, which includes hidden columns, because a column keeps its index
   * when others are hidden.
   */
  protected readonly hoveredColumn = computed(() => {
    const x = this.pointerX();
    const column = x === undefined ? undefined : this.axis.columnAt(x);
    return column !== undefined && column < this.axis.shown().count ? column : undefined;
  });

  /** An edit or the other strand would lay it on other bases. */
  protected readonly selection = linkedSignal<unknown, ColumnRun | undefined>({
    source: this.view.columns,
    // Runs again when the columns change and so drops what `brushTo` has set.
    computation: () => undefined,
  });
  protected readonly isBrushing = signal(false);
  protected readonly canBrush = signal(false);
  /**
   * The column where the drag began, which stays one end of the selection while the pointer moves
   * to either side of it. It has a meaning only while `isBrushing` is true.
   */
  private brushStart = 0;

  protected readonly changedBases = computed(() => this.bandsOf(this.view.baseChanges()));
  protected readonly changedResidues = computed(() => this.bandsOf(this.view.residueChanges()));

  /** Where regions end, and where hidden columns were left out. */
  protected readonly borders = computed(() => {
    // A border stands where the next column begins, hence `end + 1`. Ends from both versions that
    // fall on the same x are merged by the set, so each line is drawn once and the opacity depends
    // on the number of distinct lines.
    const { regionsWild, regionsMut } = this.view.model();
    const columns = [...regionsWild, ...regionsMut].map(({ columns: { end } }) => end + 1);
    // Both limits are included here, so a border right at the edge of the range is kept. In
    // `bandsOf` the end is excluded.
    const { start, end } = this.axis.visibleRange();
    const xs = new Set(columns.filter((column) => column >= start && column <= end).map((one) => this.axis.x(one)));
    return {
      path: [...xs].map((x) => `M${x} -20V${this.totalHeight()}`).join(''),
      opacity: borderOpacity(xs.size, this.axis.viewportWidth()),
    };
  });

  /** The first variant of an input is shown as soon as it is known how wide the view is. */
  private readonly pendingCenterPos = linkedSignal(() => this.view.firstVariantPosition());
  /**
   * Becomes true with the first width other than 0 and stays so.
   */
  private readonly isMeasured = signal(false);

  constructor() {
    afterRenderEffect(() => {
      const position = this.pendingCenterPos();
      if (position === undefined || !this.isMeasured()) return;
      // Uses up the position, so that later scrolling is not pulled back to the variant. If the
      // centering reads signals that change afterwards, the effect runs again but returns early. A
      // changed first variant of the input fills the position again, while edits do not.
      this.pendingCenterPos.set(undefined);
      this.axis.centerOnGenomicPosition(position);
    });
  }

  protected measure(width: number): void {
    // A hidden viewer keeps its last width.
    if (width === 0) return;
    this.axis.viewportWidth.set(width);
    this.isMeasured.set(true);
  }

  /**
   * Undefined means that the pointer is gone. That ends the readiness to brush, but a selection
   * already made stays.
   */
  protected hover(x: number | undefined): void {
    this.pointerX.set(x);
    if (x === undefined) this.canBrush.set(false);
    else if (this.isBrushing()) this.brushTo(x);
  }

  /**
   * The zoom must be above the threshold, not just at it. Otherwise a drag with shift pans like
   * any other.
   */
  protected brushes({ shiftKey }: MouseEvent): boolean {
    return shiftKey && this.axis.zoomLevel() > ZOOM_SHOW_COLORS;
  }

  protected startBrush(event: PointerEvent): void {
    this.isBrushing.set(event.button === 0 && this.brushes(event));
    // The press takes its place from the last hover, not from the event, so that the start and the
    // later moves are measured from the same left edge.
    const x = this.pointerX();
    if (!this.isBrushing() || x === undefined) return;
    this.brushStart = this.axis.nearestColumnAt(x);
    this.brushTo(x);
  }

  /**
   * Dragging to the right lowers the offset, so the content follows the pointer: at offset 500, a
   * dx of 30 asks for 470. During a brush it does nothing, or one drag would both select and
   * scroll.
   */
  protected pan(dx: number): void {
    if (!this.isBrushing()) this.axis.scrollTo(this.axis.scrollOffset() - dx);
  }

  /**
   * Both ends are included and put in order. Starting at column 40 and moving back to 35 selects
   * 35 to 40, and a press without a move selects one column.
   */
  private brushTo(x: number): void {
    const column = this.axis.nearestColumnAt(x);
    this.selection.set({ start: Math.min(this.brushStart, column), end: Math.max(this.brushStart, column) });
  }

  /**
   * Keeps the runs that touch the visible range and have at least one shown column. `nextFrom`
   * finds the first shown column from the run's start, and if that lies past the run's end, the
   * whole run is hidden.
   */
  private bandsOf(runs: readonly ColumnRun[]): { x: number; width: number }[] {
    const { start, end } = this.axis.visibleRange();
    return runs
      .filter((run) => run.end >= start && run.start < end && this.axis.shown().nextFrom(run.start) <= run.end)
      .map((run) => {
        // Cuts the run to the visible range. With 100 to 200 visible, a run from 90 to 120 is
        // drawn from the left edge of column 100 to that of 121, since its end is included.
        const x = this.axis.x(Math.max(run.start, start));
        return { x, width: Math.max(LEAST_BAND, this.axis.x(Math.min(run.end + 1, end)) - x) };
      });
  }
}
