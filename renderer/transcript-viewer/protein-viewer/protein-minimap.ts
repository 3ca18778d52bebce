/*
 * Draws the current view at the scale of a narrow strip and lets the pointer or the keyboard
 * choose which part the tracks show. Exons, boundaries and numbers are computed from the layout as
 * fractions of its length, so the drawing stretches with the strip. A press, drag or key emits the
 * wanted middle through `centred` and changes nothing here: the frame moves when a new `visible`
 * comes in.
 */
import { Component, computed, ElementRef, inject, input, output } from '@angular/core';
import { followDrag } from '../../frame/browser/follow-drag';
import { clamp } from '../../frame/format/clamp';
import type { ProteinLayout } from '../protein-layout';

/** In percent of the strip's width. */
export interface VisiblePart {
  left: number;
  width: number;
}

interface ExonPart {
  start: number;
  end: number;
  number: number;
}

/**
 * An estimate in pixels, used to keep the exon numbers apart without measuring text.
 */
const DIGIT_WIDTH = 6;
/**
 * In widths of the visible part: an arrow key moves by half of it, a page key by the whole.
 */
const KEY_STEPS: Partial<Record<string, number>> = { ArrowLeft: -0.5, ArrowRight: 0.5, PageUp: -1, PageDown: 1 };

/** The whole of the current view, with a frame around the part that the tracks show. */
@Component({
  selector: 'app-protein-minimap',
  host: {
    role: 'slider',
    tabindex: '0',
    class: 'relative block h-10 touch-none overflow-clip rounded-field border bg-base-200 cursor-pointer',
    'aria-label': 'Visible part',
    '[attr.aria-valuenow]': 'middle().toFixed()',
    '[attr.aria-valuetext]': 'middle().toFixed() + " %"',
    '(pointerdown)': 'press($event)',
    '(keydown)': 'pressKey($event)',
  },
  template: `
    <svg class="block size-full">
      <g class="fill-line-strong">
        @for (bar of untranslated(); track $index) {
          <rect
            y="40%"
            height="20%"
            [attr.x]="bar.start * 100 + '%'"
            [attr.width]="(bar.end - bar.start) * 100 + '%'"
          />
        }
      </g>
      @for (exon of exons(); track exon.number) {
        <rect
          y="25%"
          height="50%"
          class="fill-bar"
          [attr.x]="exon.start * 100 + '%'"
          [attr.width]="(exon.end - exon.start) * 100 + '%'"
        />
      }
      <g class="stroke-base-content/40" [attr.opacity]="boundaryOpacity()">
        @for (x of boundaries(); track x) {
          <line y2="100%" [attr.x1]="x * 100 + '%'" [attr.x2]="x * 100 + '%'" />
        }
      </g>
      <g class="track-label" text-anchor="middle">
        @for (exon of numbered(); track exon.number) {
          <text y="9" [attr.x]="((exon.start + exon.end) / 2) * 100 + '%'">{{ exon.number }}</text>
        }
      </g>
    </svg>
    <div
      class="pointer-events-none absolute inset-y-0 min-w-1 rounded-selector border-2 border-primary bg-primary/10"
      [style.left.%]="visible().left"
      [style.width.%]="visible().width"
    ></div>
  `,
})
export class ProteinMinimap {
  private readonly strip = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly layout = input.required<ProteinLayout>();
  readonly visible = input.required<VisiblePart>();
  /** In pixels. */
  readonly width = input.required<number>();
  /** The place that the tracks are to show in their middle, as a fraction of the whole. */
  readonly centred = output<number>();

  protected readonly middle = computed(() => this.visible().left + this.visible().width / 2);
  protected readonly exons = computed(() => partsOf(this.layout()));
  /**
   * Neighbouring parts of the coding view share an edge. The set keeps one line for it, and the
   * template tracks lines by this value, so duplicates would clash.
   */
  protected readonly boundaries = computed(() => [...new Set(this.exons().flatMap(({ start, end }) => [start, end]))]);
  /**
   * Fades the lines as they crowd together: 80 boundaries on 400 pixels give 400 / 80 / 10 = 0.5.
   * From 10 pixels for each line on, they are fully opaque.
   */
  protected readonly boundaryOpacity = computed(() => Math.min(1, this.width() / this.boundaries().length / 10));
  protected readonly untranslated = computed(() => {
    const { viewMode, data } = this.layout();
    // A length of 0 would make the fractions below divide by zero.
    if (viewMode !== 'transcript' || data.ntLength === 0) return [];
    return [
      { start: 0, end: data.cdsStartNt / data.ntLength },
      { start: (data.cdsEndNt + 1) / data.ntLength, end: 1 },
    ].filter(({ start, end }) => start < end);
  });
  /** Without those that would stand on the number before them. */
  protected readonly numbered = computed(() => {
    // The right edge, in pixels, of the last number kept, with a gap of 2. The exons have to come
    // from left to right for this. If "1" is centred at 50, it takes up to 55; a "2" at 57 would
    // begin at 54 and is left out.
    let taken = 0;
    return this.exons().filter(({ start, end, number }) => {
      const [x, half] = [((start + end) / 2) * this.width(), (String(number).length * DIGIT_WIDTH) / 2];
      if (x - half < taken) return false;
      taken = x + half + 2;
      return true;
    });
  });

  protected press(event: PointerEvent): void {
    if (event.button !== 0) return;
    this.strip.focus({ preventScroll: true });
    // Adds the distance dragged to the place of the first press. The strip is measured anew on
    // each call, so a change of its size or position during the drag is taken into account.
    const follow = (dx: number) => {
      const { left, width } = this.strip.getBoundingClientRect();
      this.centred.emit(clamp((event.clientX + dx - left) / width, 0, 1));
    };
    // Centres on the pressed place at once, so a click without a drag works too.
    follow(0);
    followDrag(event, follow);
  }

  protected pressKey(event: KeyboardEvent): void {
    const step = KEY_STEPS[event.key];
    const { width } = this.visible();
    // Works in percent. With the middle at 40 and a visible width of 20, ArrowRight aims at 50 and
    // PageDown at 60.
    const target = step ? this.middle() + step * width : { Home: 0, End: 100 }[event.key];
    // Compares with undefined because Home aims at 0. Other keys leave here and keep their usual
    // effect.
    if (target === undefined) return;
    // Keeps the page from scrolling with the same key.
    event.preventDefault();
    this.centred.emit(clamp(target / 100, 0, 1));
  }
}

/** In fractions of the view's length. */
function partsOf({ data, viewMode, exonsVisualMap, codingParts, totalVisualLength }: ProteinLayout): ExonPart[] {
  const part = (exonIndex: number, start: number, end: number) => ({
    number: exonIndex + 1,
    start: start / totalVisualLength,
    end: end / totalVisualLength,
  });
  if (totalVisualLength === 0) return [];
  // `ntEnd` is the exon's last base, so the bar ends one base further on.
  if (viewMode === 'transcript') return data.exons.map(({ ntStart, ntEnd }, index) => part(index, ntStart, ntEnd + 1));
  if (viewMode === 'exons') {
    return exonsVisualMap.segments.map(({ exonIndex, visualStart, visualEnd }) =>
      part(exonIndex, visualStart, visualEnd + 1),
    );
  }
  // The last one reaches to the end of the protein: the stop codon has no residue.
  return codingParts.map(({ exonIndex, visualStart }, index) =>
    part(exonIndex, visualStart, codingParts[index + 1]?.visualStart ?? totalVisualLength),
  );
}
