/*
 * Loads regions or the whole of a local BED or BigBed file into the tab's table, and keeps the
 * matching region and intervals for display. ImportFollower supplies the status and the claims on
 * the table; after each wait a load checks that its claim still holds, so a slower, older answer
 * cannot replace a newer one. For a BigBed file the region is first read here and then posted as a
 * window, while other files have their region loaded by the API.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { GenomeBuild, RegionRequest, RegionScope } from '#shared/local-import';
import { DataStore } from '../../notebook/tables/data-store';
import { BedApi } from '../imports/bed-api';
import { ImportFollower, type ImportSource } from '../imports/import-follower';
import { type BigBedRegionRead, BigBedReader, type IntervalFeature } from './big-bed-reader';

/** Everything that one tab knows about one local BED or BigBed file. It outlives the tab's editor. */
@Injectable()
export class BedStore {
  private readonly api = inject(BedApi);
  private readonly bigBedReader = inject(BigBedReader);
  private readonly table = inject(DataStore);
  private readonly import = new ImportFollower(this.api, {
    kind: 'BED',
    onCacheReady: () => {
      // A region that the user is looking at stays; the finished cache is shown only if the table
      // is already on the file's own database.
      if (this.showsSource()) void this.table.restoreSourceDatabase();
    },
  });

  /** One value, so that intervals are never drawn on another region's scale. Only a BigBed window has features. */
  private readonly region = signal<{ scope: RegionScope; features?: readonly IntervalFeature[] } | null>(null);
  private readonly detectedBuild = signal<GenomeBuild | null>(null);

  readonly status = this.import.status;
  readonly regionScope = computed(() => this.region()?.scope ?? null);
  readonly visualFeatures = computed(() => this.region()?.features ?? []);
  readonly detectedGenomeBuild = this.detectedBuild.asReadonly();

  initialize(source: ImportSource): void {
    this.import.start(source);
  }

  dispose(): void {
    this.import.dispose();
  }

  /** The region is 0-based with the end excluded. */
  async loadRegion(region: RegionRequest): Promise<void> {
    const importId = this.import.requireImportId('Indexed access is not available for this interval source.');
    const isWanted = this.import.claimTable();
    const read = this.isBigBed() ? await this.readBigBed(region) : undefined;
    // Reading the BigBed region can take a while, so a load that has been overtaken stops before
    // it posts anything.
    if (!isWanted()) return;

    const request = read
      ? this.api.loadBigBedWindow(importId, {
          ...region,
          chromosome: read.chromosome,
          fields: read.fields,
          rows: read.rows,
        })
      : this.api.loadRegion(importId, region);
    const scope = await firstValueFrom(request);
    if (!isWanted()) return;

    // A window's database has the columns that were posted with it.
    await this.table.switchDatabase(scope.databaseId, read !== undefined);
    // The table may have ended up on another database, whose rows would not match this region.
    if (this.table.activeDatabaseId() !== scope.databaseId) return;
    // Set only after all steps have succeeded, so a failed load leaves the former region and its
    // intervals in place.
    this.region.set({ scope, features: read?.features });
    if (read) this.detectedBuild.set(read.detectedGenomeBuild);
  }

  async materializeFullCache(): Promise<void> {
    // Claimed before the request, so that a region still loading is dropped from now on.
    const isWanted = this.import.claimTable();
    // The follower takes the new status even if the table has been claimed anew in the meantime.
    this.import.resume(await firstValueFrom(this.api.materializeFullCache(this.import.requireImportId())));
    if (!isWanted()) return;
    this.region.set(null);
    // The second argument is worked out before the switch, so it still sees the old database:
    // columns are reloaded when a BigBed window gives way to the file.
    await this.table.switchDatabase(this.table.fileLocation(), this.isBigBed() && !this.showsSource());
  }

  private isBigBed(): boolean {
    return this.status()?.format === 'bigbed';
  }

  private showsSource(): boolean {
    return this.table.activeDatabaseId() === this.table.fileLocation();
  }

  private readBigBed(region: RegionRequest): Promise<BigBedRegionRead> {
    const contentUrl = this.status()?.contentUrl;
    // Thrown within loadRegion, so its caller gets a rejected promise.
    if (!contentUrl) throw new Error('BigBed content location is not available.');
    return this.bigBedReader.readRegion(contentUrl, region);
  }
}
