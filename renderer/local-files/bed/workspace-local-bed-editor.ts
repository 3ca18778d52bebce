/*
 * Arranges the status pill, the import note, the search toolbar and the interval strip around the
 * shared dataframe table for one local BED file. The store holds the import's status, region and
 * features, and the template reads them as signals. Toolbar events come back here and pass through
 * ImportActions, whose busy flag is handed to the toolbar while the work runs and which turns a
 * thrown error into a notice. Regions leave here for the store 0-based with the end excluded,
 * whether typed or found by gene.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import type { GenomeBuild, RegionRequest } from '#shared/local-import';
import { WorkspaceDataframeEditor } from '../../notebook/tables/workspace-dataframe-editor';
import { ImportActions } from '../imports/import-actions';
import { ImportNote } from '../imports/import-note';
import { ImportPill } from '../imports/import-pill';
import { parseBedRegion } from '../imports/region-text';
import { bedStatusLabel } from './bed-status-label';
import { BedStore } from './bed-store';
import { IntervalStrip } from './interval-strip';
import { type BedSearch, hasToolbar, LocalBedToolbar } from './local-bed-toolbar';

@Component({
  selector: 'app-workspace-local-bed-editor',
  imports: [ImportNote, ImportPill, IntervalStrip, LocalBedToolbar, WorkspaceDataframeEditor],
  providers: [ImportActions],
  host: { class: 'flex h-full min-h-0 min-w-0 flex-1 flex-col' },
  template: `
    <app-workspace-dataframe-editor class="min-h-0 flex-1">
      @if (store.status(); as status) {
        <div slot="status" class="editor-status">
          <app-import-pill
            partialColour="text-info"
            [status]="status"
            [label]="bedStatusLabel(status)"
            (pressed)="actions.openLocalImportConsole(status)"
          >
            @if (!status.cacheReady && status.state !== 'FAILED' && status.progressPercent != null) {
              <span>{{ status.progressPercent.toFixed(0) }}%</span>
            }
          </app-import-pill>
          <!-- The toolbar says itself that rows are missing, and tells of a failed index. -->
          @if (status.state === 'FAILED' || !hasToolbar(status)) {
            <app-import-note [status]="status" [showsRegion]="store.regionScope() !== null" />
          }
        </div>
      }
      <app-local-bed-toolbar
        [status]="store.status()"
        [scope]="store.regionScope()"
        [genomeBuild]="effectiveGenomeBuild()"
        [busy]="actions.busy()"
        (search)="loadQuery($event)"
        (materialize)="materializeFullCache()"
        (genomeBuildChanged)="changeGenomeBuild($event)"
      />
      @if (store.visualFeatures().length && store.regionScope(); as scope) {
        <app-interval-strip [features]="store.visualFeatures()" [region]="scope" />
      }
    </app-workspace-dataframe-editor>
  `,
})
export class WorkspaceLocalBedEditor {
  protected readonly store = inject(BedStore);
  protected readonly actions = inject(ImportActions);
  private readonly toastr = inject(ToastrService);
  /**
   * Null until the user picks a build; geneInterval needs to tell such a choice from a build that
   * was merely detected or assumed.
   */
  private readonly selectedGenomeBuild = signal<GenomeBuild | null>(null);

  /**
   * A template reaches only members of its class, so the imported functions are held as fields.
   */
  protected readonly bedStatusLabel = bedStatusLabel;
  protected readonly hasToolbar = hasToolbar;
  /**
   * A detected hg19 gives way to a picked hg38. With nothing known the fallback is hg38, which
   * lets a gene lookup go ahead instead of being refused.
   */
  protected readonly effectiveGenomeBuild = computed(
    () => this.selectedGenomeBuild() ?? this.store.detectedGenomeBuild() ?? this.store.status()?.genomeBuild ?? 'hg38',
  );

  /**
   * The gene lookup runs only when the text is no region at all. Coordinates that parseBedRegion
   * rejects throw inside the callback, so the run reports them as a failure. A null from
   * geneInterval loads nothing and needs no further notice, since geneRegion has already given
   * one.
   */
  protected loadQuery({ query, coordinateMode }: BedSearch): Promise<void> {
    const load = async () => {
      const region = parseBedRegion(query, coordinateMode) ?? (await this.geneInterval(query));
      if (region) await this.store.loadRegion(region);
    };
    return this.actions.run(load, { failureTitle: 'Regional BED query', failure: 'Could not load this region.' });
  }

  protected materializeFullCache(): Promise<void> {
    return this.actions.run(() => this.store.materializeFullCache(), {
      started: 'Full BED cache scan started.',
      failureTitle: 'Local BED cache',
      failure: 'Could not start full BED cache scan.',
    });
  }

  /**
   * Sets only this component's signal: rows on screen stay, and the next gene lookup uses the new
   * build.
   */
  protected changeGenomeBuild(build: GenomeBuild): void {
    this.selectedGenomeBuild.set(build);
    if (build === 'hg19') {
      this.toastr.info('For hg19, enter genomic coordinates directly; gene lookup is currently hg38-only.');
    }
  }

  /**
   * Once the user has picked hg38, the lookup goes ahead even if the status names another genome.
   */
  private async geneInterval(symbol: string): Promise<RegionRequest | null> {
    const gene = await this.actions.geneRegion(symbol, {
      genomeBuild: this.effectiveGenomeBuild(),
      // The user's word counts before the header's.
      otherGenome: this.selectedGenomeBuild() ? undefined : this.store.status()?.otherGenome,
    });
    // Only the start moves between the two ways of counting: 101 to 200 with both ends included
    // becomes 100 to 200 with the end excluded, still 100 bases.
    return gene && { ...gene, start: Math.max(0, gene.start - 1) };
  }
}
