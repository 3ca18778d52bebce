import { computed, inject, Injectable, signal } from '@angular/core';
import { clamp } from '../../frame/format/clamp';
import type { RegionItem, StructureRegion } from '../mutation-effect-engine';
import { ShownColumns } from './shown-columns';
import { TranscriptView } from './transcript-view';

/** Pixels per column. Above the first, bases are drawn and can be selected; above the second, with their letters. */
export const ZOOM_SHOW_COLORS = 3;
export const ZOOM_SHOW_LABELS = 8;
const LARGEST_ZOOM = 20;
const LEAST_ZOOM = 0.01;
const ZOOM_TO_READ = 5;

/** Columns beyond either edge of the view that are drawn as well. */
const MARGIN = 10;
const MOST_DRAWN = 10_000;
/** Browsers misplace what lies millions of pixels away, so x values count from a place near the view. */
const ORIGIN_STEP = 4096;

/** Where each column stands: the zoom, the scrolling, and the jumps from place to place. */
@Injectable()
export class ColumnAxis {
  private readonly view = inject(TranscriptView);

  readonly zoomLevel = signal(10);
  readonly viewportWidth = signal(1000);

  readonly shown = computed(() => {
    const count = this.view.columns().length;
    return this.view.hideIntrons()
      ? ShownColumns.coding(count, this.view.model().regionsWild, this.view.referenceResidues())
      : new ShownColumns(count);
  });
  readonly totalWidth = computed(() => this.shown().total * this.zoomLevel());
  private readonly maxScroll = computed(() => Math.max(0, this.totalWidth() - this.viewportWidth()));
  private readonly wantedScroll = signal(0);
  readonly scrollOffset = computed(() => clamp(this.wantedScroll(), 0, this.maxScroll()));

  /** Every x of the drawing is relative to this. The drawing as a whole is moved by `shift`. */
  readonly origin = computed(() => Math.floor(this.scrollOffset() / ORIGIN_STEP) * ORIGIN_STEP);
  readonly shift = computed(() => this.origin() - this.scrollOffset());
  /** The edges of the view as x values of the drawing. */
  readonly left = computed(() => -this.shift());
  readonly right = computed(() => this.left() + this.viewportWidth());

  /** The end is not included. */
  readonly visibleRange = computed(
    () => ({
      start: Math.max(0, this.columnAt(0) - MARGIN),
      end: Math.min(this.shown().count, this.columnAt(this.viewportWidth()) + MARGIN),
    }),
    { equal: (a, b) => a.start === b.start && a.end === b.end },
  );
  /** How many columns of the range take room. */
  readonly regionBasepairWidth = computed(() => {
    const { start, end } = this.visibleRange();
    return this.shown().countBefore(end) - this.shown().countBefore(start);
  });
  readonly visibleColumns = computed(() => {
    const [shown, count, columns] = [this.shown(), this.regionBasepairWidth(), this.view.columns()];
    const first = shown.countBefore(this.visibleRange().start);
    const step = Math.max(1, Math.ceil(count / MOST_DRAWN));
    return Array.from(
      { length: Math.ceil(count / step) },
      (_, index) => columns[shown.at(first + index * step)],
    ).filter((column) => column !== undefined);
  });
  /** The end is one past the last base. Hidden columns count. */
  readonly visibleGenomicRange = computed(() => {
    const { start, end } = this.visibleRange();
    const columns = this.view.columns();
    const positionFrom = (column: number, step: 1 | -1) => {
      let at = column;
      while (at >= start && at < end && columns[at]?.genomicPos === undefined) at += step;
      return at >= start && at < end ? columns[at]?.genomicPos : undefined;
    };
    const [one, other] = [positionFrom(start, 1), positionFrom(end - 1, -1)];
    if (one === undefined || other === undefined) return undefined;
    return { start: Math.min(one, other), end: Math.max(one, other) + 1 };
  });
  readonly viewedRegion = computed(() => {
    const columns = this.visibleColumns();
    const [first, last] = [columns[0], columns.at(-1)];
    if (!first || !last) return '';
    return `${this.view.engine().chr}:${first.genomicPos ?? 'ins'}-${last.genomicPos ?? 'ins'}`;
  });

  /** The column's left edge in the drawing. */
  x(column: number): number {
    return this.shown().countBefore(column) * this.zoomLevel() - this.origin();
  }

  /** The column at so many pixels from the left edge of the view; the number of columns past the last one. */
  columnAt(pixels: number): number {
    return this.shown().at(Math.floor((this.scrollOffset() + pixels) / this.zoomLevel()));
  }

  /** The nearest column that there is. */
  nearestColumnAt(pixels: number): number {
    return clamp(this.columnAt(pixels), 0, this.shown().count - 1);
  }

  /** The regions that reach into the view, without those whose columns take no room. */
  inView(items: readonly RegionItem[]): RegionItem[] {
    const [range, shown] = [this.visibleRange(), this.shown()];
    return items.filter(
      ({ columns: { start, end } }) =>
        end >= range.start && start < range.end && shown.countBefore(end + 1) > shown.countBefore(start),
    );
  }

  scrollTo(offset: number): void {
    this.wantedScroll.set(clamp(offset, 0, this.maxScroll()));
  }

  /** A share of the width of the view. */
  move(share: number): void {
    this.scrollTo(this.scrollOffset() + share * this.viewportWidth());
  }

  /** The column at the anchor stays there. Without one, the view keeps its place between the two ends. */
  changeZoom(factor: number, anchor?: number): void {
    const shown = this.shown().total;
    const fit = shown === 0 ? LEAST_ZOOM : this.viewportWidth() / shown;
    const zoom = Math.max(LEAST_ZOOM, fit, Math.min(LARGEST_ZOOM, this.zoomLevel() * factor));
    if (Math.abs(zoom - this.zoomLevel()) < 0.0001) return;
    const share = this.scrollOffset() / (this.maxScroll() || 1);
    const column = this.columnAt(anchor ?? 0);
    this.zoomLevel.set(zoom);
    if (anchor === undefined) this.scrollTo(Math.round(share * this.maxScroll()));
    else this.scrollTo(this.shown().countBefore(column) * zoom - anchor);
  }

  /** `share` says where in the view the column comes to stand. */
  centerOnColumn(column: number, share = 0.5): void {
    this.scrollTo((this.shown().countBefore(column) + 0.5) * this.zoomLevel() - share * this.viewportWidth());
  }

  /** Does nothing for a position that is not in the region. */
  centerOnGenomicPosition(position: number): void {
    const column = this.view.columnOf(position);
    if (column !== undefined) this.readColumn(column);
  }

  /** Centres on the column, near enough for its base to be seen. */
  readColumn(column: number): void {
    if (this.zoomLevel() < ZOOM_TO_READ) this.zoomLevel.set(ZOOM_TO_READ);
    this.centerOnColumn(column);
  }

  /** What is in the middle of the view stays there. */
  setHideIntrons(hideIntrons: boolean): void {
    if (hideIntrons === this.view.hideIntrons()) return;
    const position = this.centralPosition();
    this.view.hideIntrons.set(hideIntrons);
    if (position === undefined) this.scrollTo(0);
    else this.centerOnGenomicPosition(position);
  }

  /** To the next exon on the right, or to the one before it on the left. */
  jumpToExon(direction: 'next' | 'previous'): void {
    const position = this.centralPosition();
    if (position === undefined) return;
    const exons = this.view.engine().wildStructure.filter(({ type }) => type === 'exon');
    const isUpwards = (direction === 'next') === this.view.viewStrand();
    const exon = isUpwards ? exons.find(({ start }) => start > position) : exons.findLast(({ end }) => end <= position);
    if (exon) this.showExon(exon);
  }

  private showExon({ start, end }: StructureRegion): void {
    const columns = [start - MARGIN, end + MARGIN - 1].map((position) => this.nearestColumnOf(position));
    const [first, last] = [Math.min(...columns), Math.max(...columns)];
    this.zoomLevel.set(clamp(this.viewportWidth() / (last - first + 1), LEAST_ZOOM, LARGEST_ZOOM));
    this.centerOnColumn(Math.round((first + last) / 2));
  }

  private nearestColumnOf(position: number): number {
    const { offset, wildStructure } = this.view.engine();
    return this.view.columnOf(clamp(position, offset, (wildStructure.at(-1)?.end ?? 1) - 1)) ?? 0;
  }

  private centralPosition(): number | undefined {
    return this.view.columns()[this.nearestColumnAt(this.viewportWidth() / 2)]?.genomicPos;
  }
}
