/*
 * Keeps uploaded files as two halves under one random id: a row in `managed_files` and a copy of
 * the content in `copies`. Reading and deleting go through `get`, which finds only rows that are
 * the caller's. Adding and deleting also write an audit entry along with the change of the row.
 */
import { randomUUID } from 'node:crypto';
import type { ManagedFileType } from '#shared/enumerations';
import type { ManagedFile } from '#shared/managed-file';
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import { ownedBy, ownedWithin, ownerWithin } from '../database/owners.ts';
import { sql } from '../database/sql.ts';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import type { UploadedFile } from '../http/upload.ts';
import type { KeptFiles } from '../database/kept-files.ts';

export const DOCX_MEDIA_TYPE = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';

/**
 * `add` inserts its values in this same order, so a new column here needs a value at the same
 * place there.
 */
const COLUMNS = sql`id, originalFilename, fileType, sizeBytes, uploadedAt`;

/** Of the row of `managed_files`. Without the plus, which takes its type from the id, SQLite does not use the index. */
const USING_SAMPLES = sql`samples WHERE samples.document ->> 'targetManagedFileId' = +managed_files.id`;

/** The files that users keep for later use. Each lies in one folder under its id, whatever it was called. */
export class ManagedFiles {
  private readonly database: Database;
  private readonly copies: KeptFiles;

  constructor(database: Database, copies: KeptFiles) {
    this.database = database;
    this.copies = copies;
  }

  /** Oldest first. */
  list(caller: Caller, fileType?: ManagedFileType, organizationId?: number): ManagedFile[] {
    // The neutral `true` keeps the WHERE clause whole when no type is asked for.
    const ofType = fileType ? sql`fileType = ${fileType}` : sql`true`;
    // Samples in the bin are not counted, and a count of 0 becomes null.
    return this.database.all`
      SELECT ${COLUMNS}, (SELECT nullif(count(*), 0) FROM ${USING_SAMPLES} AND deletedDate IS NULL) AS sampleCount
      FROM managed_files WHERE ${ofType} AND ${ownedWithin(caller, organizationId)}
      ORDER BY position`;
  }

  /** The only way to a file's content. */
  get(caller: Caller, id: string, what = 'The file'): { file: ManagedFile; path: string } {
    // Somebody else's file gives no row, just as an unknown id does, so the two cannot be told
    // apart.
    const file = this.database.get<ManagedFile>`
      SELECT ${COLUMNS} FROM managed_files WHERE id = ${id} AND ${ownedBy(caller)}`;
    return { file: found(file, what), path: this.copies.pathOf(id) };
  }

  async add(
    caller: Caller,
    upload: Omit<UploadedFile, 'path'>,
    fileType: ManagedFileType,
    organizationId?: number,
  ): Promise<ManagedFile> {
    // Settled before any content is kept, so a refusal here leaves no copy behind.
    const ownerId = ownerWithin(caller, organizationId);
    const id = randomUUID();
    await this.copies.keep(
      upload,
      id,
      async () => {},
      () => {
        this.database.run`
          INSERT INTO managed_files (ownerId, ${COLUMNS})
          VALUES (${ownerId}, ${id}, ${upload.name}, ${fileType}, ${upload.size}, ${new Date().toISOString()})`;
        const metadata = { fileType, organizationId };
        audit(this.database, caller, { type: 'FILE_UPLOADED', subject: { type: 'FILE', id }, metadata });
      },
    );
    return this.get(caller, id).file;
  }

  async delete(caller: Caller, id: string): Promise<void> {
    // This is the check of ownership: the statements below go by the id alone.
    const { file } = this.get(caller, id);
    this.database.atomically(() => {
      // Has to run before the DELETE, as it copies from the row. It remembers the name only if a
      // sample refers to the file, and here samples in the bin count too.
      this.database.run`
        INSERT INTO deleted_targets SELECT id, originalFilename FROM managed_files
        WHERE id = ${id} AND EXISTS (SELECT 1 FROM ${USING_SAMPLES})`;
      this.database.run`DELETE FROM managed_files WHERE id = ${id}`;
      const metadata = { fileType: file.fileType };
      audit(this.database, caller, { type: 'FILE_DELETED', subject: { type: 'FILE', id }, metadata });
    });
    // The content goes only after the transaction, so a failed one leaves a row that still has its
    // file.
    await this.copies.delete(id);
  }
}
