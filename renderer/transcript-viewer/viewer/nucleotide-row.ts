/*
 * Draws one row of bases, either of the reference or of the edited sequence, for the columns that
 * the axis has in view. The zoom level is the width of a column and decides what is drawn: a hint
 * to zoom in, coloured cells, or cells with letters. The track's source picks the side of each
 * aligned column, so both rows share their columns and stay in line. A click hands the event, the
 * track and the column to the parent and changes nothing here.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { nucleotideColor } from '../../genome/track-kit/letter-colors';
import type { AlignedColumn, ViewTrack } from '../mutation-effect-engine';
import { ColumnAxis, ZOOM_SHOW_COLORS, ZOOM_SHOW_LABELS } from './column-axis';
import { HighlightedRange } from './highlighted-range';
import { isMismatch } from './sequence-changes';

export type NucleotideTrack = Extract<ViewTrack, { type: 'nucleotide' }>;

/**
 * The column holds the bases of both versions; the track tells which of them was clicked.
 */
export interface BaseClick {
  event: MouseEvent;
  track: NucleotideTrack;
  column: AlignedColumn;
}

@Component({
  selector: 'g[appNucleotideRow]',
  host: { 'data-row': '', class: 'text-2xs', 'text-anchor': 'middle' },
  template: `
    @let height = track().heightPx;
    @let width = axis.zoomLevel();
    @if (width > zoomShowColors) {
      @for (cell of cells(); track cell.column.colIndex) {
        <svg:g
          data-item
          class="cursor-pointer"
          [attr.transform]="'translate(' + cell.x + ')'"
          (click)="basePicked.emit({ event: $event, track: track(), column: cell.column })"
        >
          <svg:rect
            y="1"
            [class]="cell.isChanged ? 'stroke-track-red stroke-2' : ''"
            [attr.width]="width"
            [attr.height]="height - 2"
            [style.fill]="cell.color"
          />
          @if (width > zoomShowLabels) {
            <svg:text
              [class]="cell.ink"
              [class.font-bold]="cell.isChanged"
              [attr.x]="width / 2"
              [attr.y]="height / 2 + 4"
              [textContent]="cell.letter"
            />
          }
        </svg:g>
      }
    } @else {
      <svg:text class="fill-muted" [attr.x]="(axis.left() + axis.right()) / 2" [attr.y]="height / 2 + 4">
        Zoom in to see bases (CTRL+Scroll)
      </svg:text>
    }
    @if (highlight(); as range) {
      <svg:rect height="3" class="pointer-events-none fill-region" [attr.x]="range.x" [attr.width]="range.width" />
    }
  `,
})
export class NucleotideRow {
  protected readonly axis = inject(ColumnAxis);
  private readonly highlighted = inject(HighlightedRange);

  readonly track = input.required<NucleotideTrack>();
  readonly basePicked = output<BaseClick>();

  protected readonly zoomShowColors = ZOOM_SHOW_COLORS;
  protected readonly zoomShowLabels = ZOOM_SHOW_LABELS;

  protected readonly highlight = computed(() => {
    // The bar is drawn on the reference row alone; on the edited one this is undefined and the
    // template leaves it out.
    const range = this.track().source === 'wild' ? this.highlighted.columns() : undefined;
    if (!range) return undefined;
    const x = this.axis.x(range.start);
    // The end is inclusive, so the bar runs to the left edge of the column behind it: columns 3 to
    // 5 at 20 pixels each give 60.
    return { x, width: this.axis.x(range.end + 1) - x };
  });

  protected readonly cells = computed(() => {
    const source = this.track().source;
    // Cells are built for the columns in view and again after each scroll, which keeps the number
    // of SVG elements bound to the screen and not to the gene.
    return this.axis.visibleColumns().map((column) => {
      // The source is also the key of the column's side. Where that side has no base, the cell
      // keeps its place with a dash on grey, so that the rows stay aligned.
      const base = column[source].nt;
      return {
        column,
        x: this.axis.x(column.colIndex),
        letter: base ?? '-',
        color: base ? nucleotideColor(base) : 'var(--color-base-300)',
        // White could not be read on the light fills.
        ink: !base ? 'fill-muted' : 'AG'.includes(base) ? 'fill-white' : 'fill-black',
        isChanged: source === 'mutated' && isMismatch(column),
      };
    });
  });
}
