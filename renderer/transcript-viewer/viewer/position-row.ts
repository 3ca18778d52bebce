/*
 * Draws the axis line with its ticks and slanted labels, each centred on its column. With introns
 * shown the labels are genomic positions and the mode is not looked at; with introns hidden it
 * chooses between coding bases and residues. Labels are made for the visible range and follow
 * scroll and zoom.
 */
import { Component, computed, inject, input } from '@angular/core';
import { type AxisLabel, codingLabels, genomicLabels, residueLabels } from './axis-labels';
import { codonMiddles } from './codon-middles';
import { ColumnAxis } from './column-axis';
import { TranscriptView } from './transcript-view';

export type AxisMode = 'aa' | 'cdna';

@Component({
  selector: 'g[appPositionRow]',
  template: `
    <svg:path class="stroke-line-strong" [attr.d]="'M' + axis.left() + ' 25H' + axis.right()" />
    @for (label of labels(); track label.column) {
      @let x = axis.x(label.column) + axis.zoomLevel() / 2;
      <svg:g class="fill-muted text-2xs" [attr.transform]="'translate(' + x + ')'">
        <svg:path class="stroke-line-strong" d="M0 20v5" />
        <svg:text transform="translate(3 18) rotate(-20)">{{ label.text }}</svg:text>
      </svg:g>
    }
  `,
})
export class PositionRow {
  protected readonly axis = inject(ColumnAxis);
  private readonly view = inject(TranscriptView);

  /** For a view of the coding columns alone. */
  readonly mode = input.required<AxisMode>();

  /**
   * Kept apart from the labels, so that scrolling and zooming do not work the codons out again.
   */
  private readonly middles = computed(() => codonMiddles(this.view.engine(), (pos) => this.view.columnOf(pos)));

  protected readonly labels = computed<AxisLabel[]>(() => {
    const [columns, range, zoom] = [this.view.columns(), this.axis.visibleRange(), this.axis.zoomLevel()];
    if (!this.view.hideIntrons()) return genomicLabels(columns, range, zoom);
    const engine = this.view.engine();
    const detailsOf = (column: number) => {
      // The engine counts in aligned indexes and the view in columns, so a column is translated
      // first. One beyond the list has no details.
      const aligned = columns[column]?.alignedIndex;
      return aligned === undefined ? undefined : engine.getRegionDetails(aligned, 'wild');
    };
    return this.mode() === 'cdna'
      ? codingLabels(this.axis.shown(), range, zoom, detailsOf)
      : residueLabels(this.middles(), range, zoom, detailsOf);
  });
}
