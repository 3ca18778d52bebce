/*
 * Lets the user pick columns from a catalog of annotation sources and closes with one selection
 * for each source that has any. Each source gets its own SourceChoice, which holds the chosen
 * keys, the collapsed structs and the Shift anchor for as long as the dialog lives. The rows are
 * computed from the collapsed structs, but the selection does not depend on them, so hiding a
 * struct's children leaves their keys chosen.
 */
import { Component, computed, signal } from '@angular/core';
import type { AnnotationCatalogEntry, AnnotationSourceSelection } from '#shared/annotation';
import { injectDialogRef } from '../../../frame/dialogs/dialog-ref';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { selectableColumnKeys } from './annotation-columns';
import { type AnnotationRow, annotationRows, isSingleColumn, keysBetween } from './annotation-rows';

export interface AnnotateVcfDialogData {
  catalog: AnnotationCatalogEntry[];
  appliedSourceIds: string[];
}

/** What the user has done with one source; it is kept while another source is shown. */
class SourceChoice {
  readonly selected = signal<ReadonlySet<string>>(new Set());
  readonly collapsedStructs = signal<ReadonlySet<string>>(new Set());
  readonly rows = computed(() => annotationRows(this.source.columns, (name) => this.collapsedStructs().has(name)));
  /** The row from which a Shift-click reaches. */
  private anchorId: string | null = null;

  constructor(
    readonly source: AnnotationCatalogEntry,
    readonly isApplied: boolean,
  ) {
    if (source.available) this.selectAll();
  }

  isChecked({ keys }: AnnotationRow): boolean {
    return keys.every((key) => this.selected().has(key));
  }

  selectAll(): void {
    this.selected.set(new Set(selectableColumnKeys(this.source.columns)));
  }

  selectNone(): void {
    this.selected.set(new Set());
  }

  /**
   * The clicked row decides for the whole range: if it was ticked, all keys are removed, otherwise
   * all are added. Its own keys are always included, because the range is empty when the row is a
   * group or struct or when the anchor is hidden.
   */
  toggle(row: AnnotationRow, extendsRange = false): void {
    const range = extendsRange && this.anchorId !== null ? keysBetween(this.rows(), this.anchorId, row.id) : [];
    const keys = new Set([...range, ...row.keys]);
    this.selected.set(this.isChecked(row) ? this.selected().difference(keys) : this.selected().union(keys));
    // Groups and structs leave the anchor alone, since keysBetween looks for its ends among single
    // columns only.
    if (isSingleColumn(row)) this.anchorId = row.id;
  }

  toggleExpanded(structName: string): void {
    this.collapsedStructs.update((names) => names.symmetricDifference(new Set([structName])));
  }
}

@Component({
  selector: 'app-annotate-vcf-dialog',
  imports: [ScreenState],
  host: { class: 'flex h-[min(38rem,calc(100dvh-2rem))] w-4xl max-w-full flex-col' },
  templateUrl: './annotate-vcf-dialog.component.html',
})
export class AnnotateVcfDialog {
  readonly dialog = injectDialogRef<AnnotateVcfDialogData, AnnotationSourceSelection[]>();

  protected readonly choices = this.dialog.data.catalog.map(
    (source) => new SourceChoice(source, this.dialog.data.appliedSourceIds.includes(source.sourceId)),
  );
  /**
   * Undefined when no source is available.
   */
  protected readonly active = signal(this.choices.find(({ source }) => source.available));
  protected readonly totalSelected = computed(() =>
    this.choices.reduce((sum, { selected }) => sum + selected().size, 0),
  );
  protected readonly noSourceText =
    (this.choices.length === 1 && this.choices[0]?.source.unavailableReason) ||
    'No annotation source is available right now.';

  protected remark({ source, isApplied }: SourceChoice): string | undefined {
    if (isApplied)
      return this.choices.length > 1 ? 'Already applied' : 'Already applied — re-running refreshes these columns.';
    return source.available ? source.note : source.unavailableReason;
  }

  protected onRowKeydown(event: KeyboardEvent, choice: SourceChoice, row: AnnotationRow): void {
    // Keys pressed on a struct's expand button pass through its row.
    if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return;
    // Without this, Space would also scroll the list.
    event.preventDefault();
    choice.toggle(row);
  }

  protected confirm(): void {
    const selections = this.choices.map(({ source, selected }) => ({
      sourceId: source.sourceId,
      columns: [...selected()],
    }));
    // Can close with an empty list, which is not the same as the undefined of a cancelled dialog.
    this.dialog.close(selections.filter(({ columns }) => columns.length));
  }
}
