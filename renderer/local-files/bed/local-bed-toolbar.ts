/*
 * Offers a search for a region, a choice of genome build and the loading of the full file while
 * the table is partial. It changes nothing itself: requests leave as outputs, and the parent
 * passes status, scope and busy state back in.
 */
import { Component, computed, input, linkedSignal, output, signal } from '@angular/core';
import { disabled, form, FormField } from '@angular/forms/signals';
import type { GenomeBuild, LocalImportStatus, RegionScope } from '#shared/local-import';
import { ToolbarOverflow } from '../../frame/widgets/toolbar-overflow';
import { DisabledWhile } from '../imports/disabled-while';
import { canLoadFullFile, isPartial } from '../imports/import-status';
import type { CoordinateMode } from '../imports/region-text';

export interface BedSearch {
  query: string;
  coordinateMode: CoordinateMode;
}

export function hasToolbar(status: LocalImportStatus): boolean {
  return Boolean(status.accessMode) && isPartial(status);
}

/** Shown while the table holds only a part of a large interval file: says so, and offers the ways to get more. */
@Component({
  selector: 'app-local-bed-toolbar',
  imports: [DisabledWhile, FormField, ToolbarOverflow],
  templateUrl: './local-bed-toolbar.component.html',
})
export class LocalBedToolbar {
  readonly status = input<LocalImportStatus | null>(null);
  readonly scope = input<RegionScope | null>(null);
  readonly genomeBuild = input<GenomeBuild>('hg38');
  readonly busy = input(false);

  readonly search = output<BedSearch>();
  readonly materialize = output();
  readonly genomeBuildChanged = output<GenomeBuild>();

  private readonly wanted = signal<BedSearch>({ query: '', coordinateMode: 'one-based-inclusive' });
  /**
   * While busy, the coordinate mode is locked but the query can still be edited.
   */
  protected readonly fields = form(this.wanted, ({ coordinateMode }) => disabled(coordinateMode, () => this.busy()));
  /**
   * Starts from the input and can be edited locally; a new input value replaces the local choice.
   */
  protected readonly buildField = form(linkedSignal(this.genomeBuild), (build) => disabled(build, () => this.busy()));
  protected readonly query = computed(() => this.wanted().query.trim());
  protected readonly canLoadFullFile = canLoadFullFile;

  /**
   * Null hides the need for a second check: a value here is a status for which the toolbar
   * applies.
   */
  protected readonly partialStatus = computed(() => {
    const status = this.status();
    return status && hasToolbar(status) ? status : null;
  });

  protected submitQuery(): void {
    // Blank text emits nothing. The trimmed query overrides the raw one, so " BRCA1 " is sent as
    // "BRCA1".
    if (this.query()) this.search.emit({ ...this.wanted(), query: this.query() });
  }
}
