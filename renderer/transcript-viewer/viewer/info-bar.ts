/*
 * Shows the range in view and, beside it, one of three things: the selection with its copy
 * buttons, else details of the hovered column, else a hint. Selection and hovered column come in
 * from the host, while zoom, columns and residues are read from the injected axis and view. Both
 * computeds yield something empty when the zoom is too low, which brings the hint back.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { ColumnAxis, ZOOM_SHOW_COLORS, ZOOM_SHOW_LABELS } from './column-axis';
import { CopyTexts } from './copy-texts';
import { selectedSequence } from './selected-sequence';
import type { ColumnRun } from './sequence-changes';
import { TranscriptView } from './transcript-view';

/** One line on the selection, or on the base under the pointer, or on what can be done. */
@Component({
  selector: 'app-info-bar',
  imports: [CopyTexts],
  host: { class: 'flex min-h-7 items-center gap-x-2 text-xs' },
  // The hint keeps its room: the rows below must not move while somebody points at them.
  template: `
    <span class="min-w-0 wrap-anywhere">{{ axis.viewedRegion() }}</span>
    <span class="text-faint">|</span>
    <div class="grid min-w-0 flex-1 items-center wrap-anywhere *:[grid-area:1/1]">
      <p class="text-muted" [class.invisible]="selected() || hoverDetails()">
        @if (view.allowMutations()) {
          Hint: click on ALT sequence to introduce mutation. Click on ALT structure to create new splice site or change
          introns to exons.
        }
        Ctrl + scroll to zoom. Shift + drag to select region.
      </p>
      @if (selected(); as selected) {
        <div class="flex flex-wrap items-center gap-x-2 gap-y-1">
          <span>{{ selected.place }}</span>
          <app-copy-texts [texts]="selected.bases" />
          @if (selected.residues.length > 0) {
            <span class="text-faint">|</span>
            <span>{{ selected.residuePlace }}</span>
            <app-copy-texts [texts]="selected.residues" />
          }
          <button type="button" class="icon-button" title="Clear selection" (click)="cleared.emit()">×</button>
        </div>
      } @else if (hoverDetails()) {
        <p>{{ hoverDetails() }}</p>
      }
    </div>
  `,
})
export class InfoBar {
  protected readonly view = inject(TranscriptView);
  protected readonly axis = inject(ColumnAxis);

  readonly selection = input<ColumnRun>();
  readonly hoveredColumn = input<number>();
  /**
   * The bar cannot clear the selection itself, as it is an input; the host has to do it on this
   * event.
   */
  readonly cleared = output();

  /**
   * Undefined without a selection, and also at a zoom of 3 or less, where bases cannot be
   * selected. The selection itself is kept, so zooming in shows it again.
   */
  protected readonly selected = computed(() => {
    const selection = this.selection();
    if (!selection || this.axis.zoomLevel() <= ZOOM_SHOW_COLORS) return undefined;
    const [reference, edited] = [this.view.referenceResidues(), this.view.editedResidues()];
    const info = selectedSequence(this.view.columns(), selection, reference, edited);
    const isEditable = this.view.allowMutations();
    // An end on a column without a genomic position reads `ins`, so a selection from position 1000
    // into an insertion could read `1,000-ins`, with separators following the locale.
    const ends = [info.genomicStart, info.genomicEnd].map((position) => position?.toLocaleString() ?? 'ins');
    // `residuePlace` is built even when the selection has no residues. The template shows it only
    // if `residues` has entries, so that list must stay empty when `aaStart` is undefined. The Alt
    // buttons appear only where mutations are allowed.
    return {
      place: `${this.view.engine().chr}:${ends.join('-')}`,
      bases: [
        { label: 'Copy Ref Seq', text: info.refSeq },
        ...(isEditable ? [{ label: 'Copy Alt Seq', text: info.altSeq }] : []),
      ],
      residuePlace: `AA #${info.aaStart}–#${info.aaEnd}`,
      residues:
        info.aaStart === undefined
          ? []
          : [
              { label: 'Copy Ref AA', text: info.refAA },
              ...(isEditable ? [{ label: 'Copy Alt AA', text: info.altAA }] : []),
            ],
    };
  });

  protected readonly hoverDetails = computed(() => {
    // With no pointer on a column the index is -1, which finds nothing and leads to the empty
    // text.
    const column = this.view.columns()[this.hoveredColumn() ?? -1];
    // Needs more than 8 pixels per column, the zoom at which letters are drawn; at exactly 8 there
    // are no details yet.
    if (!column || this.axis.zoomLevel() <= ZOOM_SHOW_LABELS) return '';
    const details = this.view.engine().getRegionDetails(column.alignedIndex, 'wild');
    // Position and base are always listed, with a dash when missing, while the region's label and
    // the CDS index drop out. A column with none of these gives `Ref Pos: - | Base: -`.
    return [
      `Ref Pos: ${column.genomicPos ?? '-'}`,
      ...(details ? [details.label] : []),
      ...(details?.cdsIndex === undefined ? [] : [`CDS: ${details.cdsIndex}`]),
      `Base: ${column.wild.nt ?? '-'}`,
    ].join(' | ');
  });
}
