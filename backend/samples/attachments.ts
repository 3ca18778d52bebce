import { join } from 'node:path';
import type { ArtFile } from '#shared/api/sample-files';
import type { Database } from '../database/database.ts';
import { found } from '../http/http-error.ts';

type Sample = { id: number };

/** Reports and notes, kept apart from a sample's input. The sample comes from `Samples`, which checks whose it is. */
export class Attachments {
  private readonly database: Database;
  private readonly folder: string;

  constructor(database: Database, dataDir: string) {
    this.database = database;
    this.folder = join(dataDir, 'attachments');
  }

  /** Oldest first. */
  of(sample: Sample): ArtFile[] {
    return this.database.all`
      SELECT name, length, modifiedDate FROM sample_attachments WHERE sampleId = ${sample.id} ORDER BY position`;
  }

  pathOf(sample: Sample, name: string): string {
    const row = this.database.get<{ id: string }>`
      SELECT id FROM sample_attachments WHERE sampleId = ${sample.id} AND name = ${name}`;
    return join(this.folder, found(row, 'The attachment').id);
  }
}
