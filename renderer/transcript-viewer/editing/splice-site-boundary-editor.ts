/*
 * Compares the edited regions with the original ones and prepares a table row for each, with its
 * borders in transcript or genomic coordinates. The component changes no structure itself: it
 * emits what the user asks for, and the host has to hand in new rows for the result to show. Rows
 * are displayed in transcript order, but each request names a region by its arrayIndex.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, computed, input, output, signal } from '@angular/core';
import type { RegionType, StructureSegment } from '../mutation-effect-engine';

/**
 * As a record over RegionType, it fails to compile when a new type has no entry.
 */
const TYPES: Record<RegionType, { name: string; color: string }> = {
  exon: { name: 'Exon', color: 'text-info' },
  intron: { name: 'Intron', color: 'text-muted' },
  utr5: { name: 'UTR5', color: 'text-accent' },
  utr3: { name: 'UTR3', color: 'text-accent' },
  upstream: { name: 'Upstream', color: 'text-faint' },
  downstream: { name: 'Downstream', color: 'text-faint' },
};

export interface BoundaryChange {
  /**
   * The index that the row carries, not its place in the table, which can be another one.
   */
  arrayIndex: number;
  field: 'relStart' | 'relEnd' | 'genStart' | 'genEnd';
  value: number;
}

/** The members of a row that are its borders, by what a change of them is called. */
const CHANGED_FIELDS = { relStart: 'relStart', relEnd: 'relEnd', start: 'genStart', end: 'genEnd' } as const;
/**
 * Named after the members of a row, so that a border can be read as row[field]; the name for the
 * host is looked up only when a change is emitted.
 */
type BoundaryField = keyof typeof CHANGED_FIELDS;

/** The edited structure as a table in which regions are retyped, split, merged and resized. Its host carries that out. */
@Component({
  selector: 'app-splice-site-boundary-editor',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger],
  host: { class: 'block' },
  templateUrl: './splice-site-boundary-editor.component.html',
})
export class SpliceSiteBoundaryEditor {
  /**
   * Used only for comparison, to find what has changed and to give the original values.
   */
  readonly wildRows = input.required<readonly StructureSegment[]>();
  /** In transcript order. */
  readonly mutatedRows = input.required<readonly StructureSegment[]>();

  readonly toggleType = output<{ arrayIndex: number; newType: RegionType }>();
  readonly split = output<{ arrayIndex: number }>();
  readonly remove = output<{ arrayIndex: number }>();
  readonly boundaryChange = output<BoundaryChange>();
  /** Where the row starts in the edited sequence. */
  readonly rowFocused = output<number>();

  /** Places in the transcript count from 1 and include the end; genomic ones leave it out. */
  protected readonly coordinateMode = signal<'transcript' | 'genomic'>('transcript');
  /**
   * Rows look up their original by originalId and not by their own id, so a row with a new id can
   * still be compared with the region it came from.
   */
  private readonly originals = computed(() => new Map(this.wildRows().map((row) => [row.id, row])));

  protected readonly rows = computed(() => {
    const [rows, isTranscript] = [this.mutatedRows(), this.coordinateMode() === 'transcript'];
    return rows.map((row, index) => {
      const original = this.originals().get(row.originalId);
      // The original value is given only where it differs: an end moved from 12 to 15 has the
      // original 12, and one moved back has none.
      const boundary = (field: BoundaryField, isFixed: boolean) => ({
        field,
        isFixed,
        value: row[field],
        original: original && original[field] !== row[field] ? original[field] : undefined,
      });
      // The outer borders are fixed, as no region lies beyond them. In transcript mode the place
      // in the table tells which ones they are, in genomic mode the arrayIndex. A new row doesn't
      // count as modified, even if it has an original. Only exons and introns have another type to
      // change to.
      return {
        row,
        original,
        type: TYPES[row.type],
        isModified:
          !row.isNew &&
          original !== undefined &&
          (original.type !== row.type || original.start !== row.start || original.end !== row.end),
        originalType: original && !row.isNew && original.type !== row.type ? TYPES[original.type].name : undefined,
        otherType: row.type === 'exon' ? ('intron' as const) : row.type === 'intron' ? ('exon' as const) : undefined,
        boundaries: isTranscript
          ? [boundary('relStart', index === 0), boundary('relEnd', index === rows.length - 1)]
          : [boundary('start', row.arrayIndex === 0), boundary('end', row.arrayIndex === rows.length - 1)],
      };
    });
  });

  protected readonly typeName = (type: RegionType) => TYPES[type].name;

  /**
   * Emits the request and leaves the field as typed. Whether the border moves, and where to, is up
   * to the host.
   */
  protected onBoundaryInput(field: HTMLInputElement, { arrayIndex }: StructureSegment, boundary: BoundaryField): void {
    // Reads the leading whole number, so "12.7" counts as 12. Text without one gives NaN and is
    // ignored, as an empty field is no request to move the border to 0.
    const value = Number.parseInt(field.value, 10);
    if (!Number.isNaN(value)) this.boundaryChange.emit({ arrayIndex, field: CHANGED_FIELDS[boundary], value });
  }
}
