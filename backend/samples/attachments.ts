import type { ArtFile } from '#shared/api/sample-files';
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import { newCopyName } from '../files/imports/file-identity.ts';
import type { Caller } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import type { UploadedFile } from '../http/upload.ts';
import type { KeptFiles } from '../database/kept-files.ts';
import { checkedName } from './input-files.ts';
import type { SampleEvents } from './sample-events.ts';

type Sample = { id: number };

/** Reports and notes, kept apart from a sample's input. The sample comes from `Samples`, which checks whose it is. */
export class Attachments {
  private readonly database: Database;
  private readonly events: SampleEvents;
  private readonly copies: KeptFiles;

  constructor(database: Database, events: SampleEvents, copies: KeptFiles) {
    this.database = database;
    this.events = events;
    this.copies = copies;
  }

  /** Oldest first. */
  of(sample: Sample): ArtFile[] {
    return this.database.all`
      SELECT name, length, modifiedDate FROM sample_attachments WHERE sampleId = ${sample.id} ORDER BY position`;
  }

  pathOf(sample: Sample, name: string): string {
    const row = this.database.get<{ id: string }>`
      SELECT id FROM sample_attachments WHERE sampleId = ${sample.id} AND name = ${name}`;
    return this.copies.pathOf(found(row, 'The attachment').id);
  }

  add(caller: Caller, sample: Sample, upload: UploadedFile): Promise<void> {
    const [name, id] = [checkedName(upload.name), newCopyName()];
    return this.copies.keep(
      upload,
      id,
      async () => {},
      () => {
        const added = this.database.get`
          INSERT INTO sample_attachments (id, ownerId, sampleId, name, length, modifiedDate)
          SELECT ${id}, ownerId, position, ${name}, ${upload.size}, ${new Date().toISOString()}
          FROM samples WHERE position = ${sample.id}
          ON CONFLICT DO NOTHING RETURNING id`;
        if (!added) throw new HttpError(409, `The sample already has an attachment "${name}".`);
        this.events.add(caller, sample, 'sample_edit', `Attachment "${name}" uploaded.`);
        const metadata = { sampleId: sample.id };
        audit(this.database, caller, { type: 'FILE_UPLOADED', subject: { type: 'FILE', id }, metadata });
      },
    );
  }
}
