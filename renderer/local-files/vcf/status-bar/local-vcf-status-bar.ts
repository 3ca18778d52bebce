/*
 * Turns an import status into what the bar displays, and the user's actions into outputs. It
 * changes nothing itself: requests go out as events, and a new status comes back in through the
 * input. One computed record gathers the labels, choices and progress for the template, so that
 * they all stem from the same status. The region has its own label, as it arrives separately.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { GENOME_BUILDS } from '#shared/genome-build';
import type { GenomeBuild, LocalImportStatus, RegionScope } from '#shared/local-import';
import { DisabledWhile } from '../../imports/disabled-while';
import { ImportNote } from '../../imports/import-note';
import { ImportPill } from '../../imports/import-pill';
import { canLoadFullFile, isCaching, isPartial } from '../../imports/import-status';
import { buildLabel, chosenBuild, etaLabel, rowsLabel, vcfStatusLabel } from './vcf-status-labels';

/** Says how much of the VCF the table holds, and offers the ways to get more of it. */
@Component({
  selector: 'app-local-vcf-status-bar',
  imports: [DisabledWhile, ImportNote, ImportPill],
  templateUrl: './local-vcf-status-bar.component.html',
})
export class LocalVcfStatusBar {
  readonly status = input<LocalImportStatus | null>(null);
  readonly scope = input<RegionScope | null>(null);
  readonly busy = input(false);

  readonly search = output<string>();
  readonly materialize = output();
  readonly openImportConsole = output();
  readonly retryIndexing = output();
  readonly genomeBuildChanged = output<GenomeBuild>();

  protected readonly query = signal('');

  /**
   * Null until a first status arrives. Progress is filled in just while caching; there a missing
   * percentage falls back to 8, whereas a reported 0 stays 0.
   */
  protected readonly bar = computed(() => {
    const status = this.status();
    if (!status) return null;
    // The access mode alone does not decide: an indexed file that is no longer partial is not in
    // this mode, and so is not asked for a region.
    const isIndexedMode = status.accessMode === 'INDEXED_REGION' && isPartial(status);
    return {
      status,
      isIndexedMode,
      label: vcfStatusLabel(status),
      build: buildLabel(status),
      chosenBuild: chosenBuild(status),
      asksForRegion: isIndexedMode && !this.scope(),
      canLoadFullFile: canLoadFullFile(status),
      showRetryIndexing: status.indexStatus?.state === 'failed' || isIdlePreview(status),
      progress: isCaching(status)
        ? { percent: status.progressPercent ?? 8, rows: rowsLabel(status), eta: etaLabel(status) }
        : null,
    };
  });

  protected readonly scopeLabel = computed(() => {
    const scope = this.scope();
    return scope && `${scope.label} (${scope.rowsLoaded.toLocaleString()} rows)`;
  });

  /** The list shows what the file counts as, and so goes back until that has changed. */
  protected chooseBuild(list: HTMLSelectElement, current: string): void {
    // Looks the text up among the known builds, which also gives it the right type. Any other
    // value finds nothing and emits nothing.
    const build = GENOME_BUILDS.find((one) => one === list.value);
    // Has to come after the list was read, since it overwrites the user's choice.
    list.value = current;
    if (build) this.genomeBuildChanged.emit(build);
  }

  protected submitQuery(event: Event): void {
    // Keeps the browser from submitting the form itself, which would load the page anew.
    event.preventDefault();
    const query = this.query().trim();
    if (query) this.search.emit(query);
  }
}

/** Someone who chose the preview must still be able to ask for an index. */
function isIdlePreview(status: LocalImportStatus): boolean {
  // The phase and the index's own state can each tell that an index is being built, and either is
  // enough to rule out a retry.
  const isIndexing = status.phase === 'index-building' || status.indexStatus?.state === 'building';
  return status.state === 'PREVIEW_ONLY' && isPartial(status) && !isIndexing;
}
