/*
 * Draws residues over the bases that code for them, with the names of the regions above. Zoomed
 * in, each residue in view is a group of one or more rectangles, since an intron or an insertion
 * can split its codon; zoomed out, exons stand in for the residues. Both drawings take their
 * places from the axis and are computed anew as it scrolls or zooms. Arrowheads show the reading
 * direction, which depends on the strand of the transcript and that of the view. A click passes
 * the residue on to the parent.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { aminoAcidColor } from '../../genome/track-kit/letter-colors';
import type { AminoAcidSegment, ViewTrack } from '../mutation-effect-engine';
import { ColumnAxis, ZOOM_SHOW_LABELS } from './column-axis';
import { type ColumnRun, residueCodes } from './sequence-changes';
import { TranscriptView } from './transcript-view';

export type ResidueTrack = Extract<ViewTrack, { type: 'aminoacid' }>;

export interface ResidueClick {
  event: MouseEvent;
  track: ResidueTrack;
  segment: AminoAcidSegment;
}

/** The strip above the residues that names the regions. */
const LABEL_HEIGHT = 14;
/**
 * An estimate in pixels, used to tell whether two region names would meet; nothing is measured.
 */
const LETTER_WIDTH = 6;
const ARROW_STEP = 60;
const ARROW_WIDTH = 5;
/**
 * A part that is no wider than this is drawn without its letter.
 */
const NARROWEST_LETTER = 8;
/** In less room the arrowhead stands on the letter, and an "I" reads as an "H". */
const NARROWEST_ARROW = 18;

/** Residues over their codons with the structure that they are read from. Far out, only its exons. */
@Component({
  selector: 'g[appResidueRow]',
  host: { 'data-row': '', class: 'text-2xs', 'text-anchor': 'middle' },
  template: `
    @let height = track().heightPx - labelHeight - 4;
    @let middle = labelHeight + (track().heightPx - labelHeight) / 2;
    @for (region of regions(); track region.id) {
      <svg:text class="fill-muted" [attr.x]="region.labelX" [attr.y]="labelHeight - 4">{{ region.label }}</svg:text>
    }
    <svg:path
      class="stroke-line-strong"
      stroke-dasharray="3 3"
      [attr.d]="'M' + axis.left() + ' ' + middle + 'H' + axis.right()"
    />
    @if (axis.zoomLevel() > zoomShowLabels) {
      @for (cell of cells(); track cell.segment.id) {
        <svg:g
          data-item
          class="cursor-pointer"
          (click)="residuePicked.emit({ event: $event, track: track(), segment: cell.segment })"
        >
          @if (cell.bridge; as bridge) {
            <svg:rect
              height="6"
              class="opacity-60"
              [attr.x]="bridge.x"
              [attr.y]="middle - 3"
              [attr.width]="bridge.width"
              [style.fill]="cell.color"
            />
          }
          @for (part of cell.parts; track part.x) {
            <svg:rect
              [class]="cell.isChanged ? 'stroke-track-red stroke-2' : ''"
              [attr.x]="part.x"
              [attr.y]="labelHeight + 2"
              [attr.width]="part.width"
              [attr.height]="height"
              [style.fill]="cell.color"
            />
            @if (part.width > narrowestLetter) {
              <svg:text class="fill-black" [attr.x]="part.x + part.width / 2" [attr.y]="middle + 4">
                {{ cell.segment.aa }}
              </svg:text>
            }
          }
          @if (cell.hasArrow) {
            <svg:path class="fill-black/50" [attr.d]="arrow(cell.x, middle)" />
          }
        </svg:g>
      }
    } @else {
      @for (region of regions(); track region.id) {
        @if (region.kind === 'exon') {
          <svg:rect
            rx="3"
            [class]="region.isCoding ? 'fill-series-cyan' : 'fill-none stroke-line-strong stroke-[1.5]'"
            [attr.x]="region.x"
            [attr.y]="labelHeight + 2"
            [attr.width]="region.width"
            [attr.height]="height"
          />
          @for (x of region.arrows; track x) {
            <svg:path class="fill-black/50" [attr.d]="arrow(x, middle)" />
          }
        }
      }
    }
  `,
})
export class ResidueRow {
  protected readonly axis = inject(ColumnAxis);
  private readonly view = inject(TranscriptView);

  readonly track = input.required<ResidueTrack>();
  readonly residuePicked = output<ResidueClick>();

  protected readonly labelHeight = LABEL_HEIGHT;
  protected readonly zoomShowLabels = ZOOM_SHOW_LABELS;
  protected readonly narrowestLetter = NARROWEST_LETTER;

  /**
   * Seen from the other strand, the transcript runs to the left and the arrowheads turn round.
   */
  private readonly readsToTheRight = computed(() => this.track().transcriptStrand === this.view.viewStrand());
  private readonly codes = computed(() => residueCodes(this.track().segments, this.view.columns().length));

  protected readonly regions = computed(() => {
    const { regionsWild, regionsMut } = this.view.model();
    const [left, right, codes] = [this.axis.left(), this.axis.right(), this.codes()];
    // The right edge of the last name that was kept. It starts below any number, so the first name
    // has its place.
    let labelled = -Infinity;
    const items = this.axis.inView(this.track().source === 'wild' ? regionsWild : regionsMut);
    // The names are thinned out from left to right, which works in this order alone. The sort
    // makes a copy and leaves the axis's list as it is.
    const fromTheLeft = items.toSorted((a, b) => a.columns.start - b.columns.start);
    return fromTheLeft.map((item) => {
      const { start, end } = item.columns;
      const [x, end_] = [this.axis.x(start), this.axis.x(end + 1)];
      // The part of the region that is on screen. Names are centred in it, so that of a long
      // region stays visible while it scrolls by.
      const shown = { from: Math.max(x, left), to: Math.min(end_, right) };
      // An exon without a residue in its columns is drawn as an outline. The end of subarray is
      // exclusive, that of the region is not.
      const isCoding = item.kind === 'exon' && codes.subarray(start, end + 1).some((code) => code > 0);
      // The width of an arrowhead is taken off first, so that the last one ends inside the exon:
      // 200 pixels give three, at 60, 120 and 180, and 64 give none.
      const arrowCount = isCoding ? Math.max(0, Math.floor((shown.to - shown.from - ARROW_WIDTH) / ARROW_STEP)) : 0;
      const [labelX, labelRoom] = [(shown.from + shown.to) / 2, item.label.length * LETTER_WIDTH];
      // Far out, the names of short exons would stand on each other.
      const hasLabel = labelX - labelRoom / 2 > labelled;
      // A dropped name does not move the edge. "Exon 1" takes 36 pixels: centred at 100 it ends at
      // 118, so one centred at 130 would begin at 112 and is dropped, while one at 140 begins at
      // 122 and stays.
      if (hasLabel) labelled = labelX + labelRoom / 2;
      return {
        ...item,
        label: hasLabel ? item.label : '',
        x,
        width: end_ - x,
        labelX,
        isCoding,
        arrows: Array.from({ length: arrowCount }, (_, index) => shown.from + (index + 1) * ARROW_STEP),
      };
    });
  });

  protected readonly cells = computed(() => {
    // The reference is looked up at the leftmost column of a codon and compared with the character
    // code of the residue's letter.
    const [{ start, end }, reference] = [this.axis.visibleRange(), this.view.referenceCodes()];
    const { segments, source } = this.track();
    // The whole span of the codon counts, not its bases. One on columns 98, 99 and 200 is kept for
    // a view from 120 to 180, as its bridge may cross there.
    return segments
      .filter(({ codonColumns }) => Math.max(...codonColumns) >= start && Math.min(...codonColumns) < end)
      .map((segment) => {
        // The parts run from left to right. The arrowhead stands in the first, so the width of
        // that one decides whether there is room for it.
        const parts = this.partsOf(segment);
        return {
          segment,
          x: this.axis.x(Math.min(...segment.codonColumns)),
          parts,
          bridge: this.bridgeOf(segment, parts),
          color: aminoAcidColor(segment.aa),
          hasArrow: segment !== segments[0] && (parts[0]?.width ?? 0) >= NARROWEST_ARROW,
          isChanged: source === 'mutated' && reference[Math.min(...segment.codonColumns)] !== segment.aa.charCodeAt(0),
        };
      });
  });

  /** Inside the cell that begins at x. */
  protected arrow(x: number, y: number): string {
    // The arrowhead fills the same 5 pixels from x on in both directions. To the right the tip is
    // at x + 5, to the left at x.
    const [tail, width] = this.readsToTheRight() ? [x, ARROW_WIDTH] : [x + ARROW_WIDTH, -ARROW_WIDTH];
    return `M${tail} ${y - 4}l${width} 4l${-width} 4z`;
  }

  /** Joins the parts of a codon with nothing but gaps between them: they would pass for two residues. */
  private bridgeOf({ codonColumns }: AminoAcidSegment, parts: readonly { x: number; width: number }[]) {
    const [first, last] = [parts[0], parts.at(-1)];
    // A codon in one piece has the same part first and last and needs no bridge.
    if (!first || !last || first === last) return undefined;
    const [columns, source] = [this.view.columns(), this.track().source];
    const end = Math.max(...codonColumns);
    for (let column = Math.min(...codonColumns); column < end; column++) {
      // One base between the parts is enough to leave the bridge out, be it of an intron or
      // inserted. A column inserted in the edited sequence is a gap in the reference, so there the
      // bridge is drawn.
      if (!codonColumns.includes(column) && !columns[column]?.[source].isGap) return undefined;
    }
    // With three parts the bridge also runs behind the middle one, which the template draws later
    // and so on top.
    const x = first.x + first.width;
    return { x, width: last.x - x };
  }

  /** A codon that an intron or an insertion splits has two or three. */
  private partsOf({ codonColumns }: AminoAcidSegment): { x: number; width: number }[] {
    const runs: ColumnRun[] = [];
    // Sorted as numbers, since the default order compares text and puts 10 before 9.
    for (const column of codonColumns.toSorted((a, b) => a - b)) {
      const last = runs.at(-1);
      // Neighbouring columns grow the last run: 9, 10 and 14 become 9 to 10 and 14 alone. For the
      // first column there is no run yet, and one is begun.
      if (last?.end === column - 1) last.end = column;
      else runs.push({ start: column, end: column });
    }
    return runs.map(({ start, end }) => {
      const x = this.axis.x(start);
      // The end is the last column itself, so its own width is added: columns 9 to 10 at a zoom of
      // 20 are 40 wide.
      return { x, width: this.axis.x(end) + this.axis.zoomLevel() - x };
    });
  }
}
