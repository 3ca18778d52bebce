import { inject, Injectable } from '@angular/core';
import { DataStore } from '../../notebook/tables/data-store';
import { ImportFollower, type ImportSource } from '../imports/import-follower';
import { ParquetApi } from '../imports/parquet-api';

/** Follows the import of a local Parquet file. For any other table there is nothing to follow. */
@Injectable()
export class LocalParquetStore {
  private readonly table = inject(DataStore);
  private readonly follower = new ImportFollower(inject(ParquetApi), {
    kind: 'Parquet',
    onCacheReady: () => {
      if (this.table.activeDatabaseId() === this.table.fileLocation()) void this.table.restoreSourceDatabase();
    },
  });

  readonly status = this.follower.status;

  initialize(source: ImportSource): void {
    this.follower.start(source);
  }

  dispose(): void {
    this.follower.dispose();
  }
}
