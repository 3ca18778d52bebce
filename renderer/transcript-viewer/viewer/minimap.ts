/*
 * Squeezes the whole view into one strip as wide as the tracks and scrolls the tracks from it.
 * Region boxes come as shares of the whole that the template multiplies by the width, while
 * changes, highlight and frame are reckoned in pixels. Columns go through xOf, which counts shown
 * columns alone, so the strip follows the hiding of introns. A press or drag becomes a share,
 * snaps to a box if it hits one, and reaches the axis as a scroll offset, from which the frame is
 * computed again.
 */
import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { followDrag } from '../../frame/browser/follow-drag';
import { clamp } from '../../frame/format/clamp';
import type { RegionType } from '../mutation-effect-engine';
import { ColumnAxis } from './column-axis';
import { HighlightedRange } from './highlighted-range';
import { boxAt, minimapBoxes } from './minimap-regions';
import { TranscriptView } from './transcript-view';

/**
 * A Record over RegionType, so a new region type does not compile until it has a fill here.
 */
const FILLS: Record<RegionType, string> = {
  exon: 'fill-track-blue',
  intron: 'fill-base-300',
  utr5: 'fill-track-amber/40',
  utr3: 'fill-track-amber/40',
  upstream: 'fill-track-grey/50',
  downstream: 'fill-track-grey/50',
};
/** A block that is narrower, as a share of the whole, has no room for its name. */
const NARROWEST_NAMED = 0.03;
/** In pixels. */
const LETTER_WIDTH = 5;
const LEAST_WIDTH = 2;
/** Where in the view a change comes to stand that was clicked here. */
const CHANGE_SHARE = 0.3;

/** The whole region with its structure and every change, and a frame around what the tracks show of it. */
@Component({
  selector: 'app-minimap',
  host: { class: 'relative block h-12 touch-none rounded-field border bg-base-200 select-none' },
  template: `
    <svg
      class="block size-full cursor-pointer overflow-hidden"
      aria-label="Minimap"
      role="img"
      text-anchor="middle"
      (pointerdown)="press($event)"
      (pointermove)="hover($event)"
      (pointerleave)="hovered.set(undefined)"
    >
      @for (box of boxes(); track box.item.id) {
        <rect
          y="14"
          height="20"
          [class]="fills[box.item.kind]"
          [class.opacity-60]="box !== hovered()"
          [class.stroke-primary]="box === hovered()"
          [attr.x]="box.x * width()"
          [attr.width]="box.width * width()"
        />
        @if (box.width > narrowestNamed && box.width * width() > box.item.label.length * letterWidth) {
          <text y="27" class="fill-base-content text-[10px]" [attr.x]="box.centre * width()">{{ box.item.label }}</text>
        }
      }
      @if (hovered(); as box) {
        <text
          y="11"
          class="fill-primary text-[10px] font-semibold"
          [attr.x]="clamp(box.centre * width(), 30, width() - 30)"
        >
          {{ box.item.label || box.item.kind }}
        </text>
      }
      @for (run of residueChanges(); track run.x) {
        <rect y="28" height="4" class="fill-amber" [attr.x]="run.x" [attr.width]="run.width" />
      }
      @for (mark of baseChanges(); track mark.column) {
        <path
          class="cursor-pointer fill-track-red stroke-track-red"
          [attr.d]="'M' + mark.x + ' 36V12l-4 -8h8l-4 8'"
          (click)="axis.centerOnColumn(mark.column, changeShare); $event.stopPropagation()"
        />
      }
      @if (highlighted.columns(); as range) {
        <rect
          class="fill-region/30"
          height="100%"
          [attr.x]="xOf(range.start)"
          [attr.width]="xOf(range.end) - xOf(range.start)"
        />
      }
      <rect
        y="2"
        height="42"
        class="cursor-grab fill-none stroke-series-cyan [pointer-events:all]"
        [attr.x]="frame().x"
        [attr.width]="frame().width"
      />
    </svg>
    <span class="pointer-events-none absolute top-0 left-0 rounded-field bg-base-100/50 px-1 text-[9px] text-muted"
      >MINIMAP</span
    >
  `,
})
export class Minimap {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly view = inject(TranscriptView);
  protected readonly axis = inject(ColumnAxis);
  protected readonly highlighted = inject(HighlightedRange);

  /**
   * A template reaches members of its class but not the constants of the module, so these and
   * clamp are handed on.
   */
  protected readonly fills = FILLS;
  protected readonly narrowestNamed = NARROWEST_NAMED;
  protected readonly letterWidth = LETTER_WIDTH;
  protected readonly changeShare = CHANGE_SHARE;
  protected readonly clamp = clamp;

  /** It is as wide as the tracks. */
  protected readonly width = this.axis.viewportWidth;
  /**
   * With introns hidden there are no boxes, so nothing can be hovered and a press goes to the bare
   * place.
   */
  protected readonly boxes = computed(() =>
    this.view.hideIntrons()
      ? []
      : minimapBoxes(this.view.model().regionsWild, this.view.columns().length, this.width()),
  );
  /**
   * The template compares this with the boxes by identity, so it has to be one of those objects
   * and not a copy.
   */
  protected readonly hovered = signal<ReturnType<typeof boxAt>>(undefined);

  protected readonly residueChanges = computed(() =>
    this.view.residueChanges().map(({ start, end }) => {
      const x = this.xOf(start);
      // The end is inclusive, hence the + 1. With 18,000 shown columns on 900 pixels a codon is
      // 0.15 pixels wide and is drawn with 2.
      return { x, width: Math.max(LEAST_WIDTH, this.xOf(end + 1) - x) };
    }),
  );
  /** One for each stretch of changed bases: a deletion of a thousand would cover all else. */
  protected readonly baseChanges = computed(() =>
    this.view.baseChanges().flatMap(({ start, end }) => {
      // A deletion may begin in a hidden intron and reach into an exon.
      const column = this.axis.shown().nextFrom(start);
      // A stretch without a shown column gets no mark: the next shown column then lies behind its
      // end, and flatMap drops the empty list.
      return column > end ? [] : { column, x: this.xOf(column) };
    }),
  );
  protected readonly frame = computed(() => {
    // Strip pixels for one track pixel. With 900 pixels for tracks of 9000 it is 0.1: an offset of
    // 4500 puts the frame at 450, 90 wide. Tracks of 450 give 2, and the frame is cut from 1800 to
    // 900. The 1 keeps an empty axis from dividing by zero.
    const perPixel = this.width() / (this.axis.totalWidth() || 1);
    return {
      x: this.axis.scrollOffset() * perPixel,
      width: Math.min(this.width(), this.axis.viewportWidth() * perPixel),
    };
  });

  protected xOf(column: number): number {
    const shown = this.axis.shown();
    // A hidden column lands where the next shown one begins, as both have the same number of shown
    // columns before them.
    return (shown.countBefore(column) / (shown.total || 1)) * this.width();
  }

  protected press(event: PointerEvent): void {
    if (event.button !== 0) return;
    this.show(event.clientX);
    // Each step is reckoned from where the press began, so dx has to be the whole way since then
    // and not the last move.
    followDrag(event, (dx) => this.show(event.clientX + dx));
  }

  protected hover({ clientX }: PointerEvent): void {
    this.hovered.set(boxAt(this.boxes(), this.shareAt(clientX), this.width()));
  }

  /** The exon that was hit comes into the middle, or else the very place. */
  private show(clientX: number): void {
    // A drag can leave the strip on either side, where the share falls below 0 or rises above 1.
    const share = clamp(this.shareAt(clientX), 0, 1);
    const target = boxAt(this.boxes(), share, this.width())?.centre ?? share;
    // Half a viewport less brings the target to the middle: a share of 0.5 of 9000 pixels, seen
    // through 900, scrolls to 4050.
    this.axis.scrollTo(this.axis.totalWidth() * target - this.axis.viewportWidth() / 2);
  }

  private shareAt(clientX: number): number {
    // The edge is measured at each call, since the page may have moved the strip between two
    // events. The result is not limited to 0 to 1.
    return (clientX - this.element.getBoundingClientRect().left) / this.width();
  }
}
