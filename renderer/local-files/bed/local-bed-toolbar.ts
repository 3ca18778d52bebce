import { Component, computed, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { GenomeBuild, LocalImportStatus, RegionScope } from '#shared/local-import';
import { DisabledWhile } from '../imports/disabled-while';
import { canLoadFullFile, isPartial } from '../imports/import-status';
import type { CoordinateMode } from '../imports/region-text';

export interface BedSearch {
  query: string;
  coordinateMode: CoordinateMode;
}

/** Shown while the table holds only a part of a large interval file: says so, and offers the ways to get more. */
@Component({
  selector: 'app-local-bed-toolbar',
  imports: [DisabledWhile, FormsModule],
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

  protected readonly query = signal('');
  protected readonly coordinateMode = signal<CoordinateMode>('one-based-inclusive');
  protected readonly canLoadFullFile = canLoadFullFile;

  protected readonly partialStatus = computed(() => {
    const status = this.status();
    return status?.accessMode && isPartial(status) ? status : null;
  });

  protected submitQuery(): void {
    const query = this.query().trim();
    if (query) this.search.emit({ query, coordinateMode: this.coordinateMode() });
  }
}
