import { basename } from 'node:path';
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import { ofReadableSample } from '../database/owners.ts';
import { sql } from '../database/sql.ts';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import { holdsOneOf } from './holdings.ts';
import type { SampleEvents } from './sample-events.ts';
import type { LocalSample, SampleFile } from './samples.ts';

/** A file that was opened alone is its sample's input; the files of an opened folder are results. */
export const isInput = (sample: LocalSample, file: SampleFile) => file.path === sample.path;

export class InputFiles {
  private readonly database: Database;
  private readonly events: SampleEvents;

  constructor(database: Database, events: SampleEvents) {
    this.database = database;
    this.events = events;
  }

  /** Only takes it off its sample: the file is the user's own, and opening it again puts it back. */
  remove(caller: Caller, fileId: string): void {
    this.database.atomically(() => {
      const holder = this.database.get<{ id: number; path: string; place: string }>`
        SELECT position AS id, samples.path, file.fullkey AS place FROM samples, json_each(files) AS file
        WHERE ${holdsOneOf([fileId])} AND ${ofReadableSample(caller, sql`position`)}
          AND samples.path = (SELECT document ->> 'path' FROM sample_files WHERE id = ${fileId})
          AND file.value ->> 'id' = ${fileId}`;
      const { id, path, place } = found(holder, 'The input file');
      this.database.run`UPDATE samples SET files = json_remove(files, ${place}) WHERE position = ${id}`;
      this.events.add(caller, { id }, 'sample_edit', `Input file "${basename(path)}" taken off the sample.`);
      const metadata = { sampleId: id };
      audit(this.database, caller, { type: 'FILE_DELETED', subject: { type: 'FILE', id: fileId }, metadata });
    });
  }
}
