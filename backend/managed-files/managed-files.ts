import { randomUUID } from 'node:crypto';
import { mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { ManagedFileType } from '#shared/enumerations';
import type { ManagedFile } from '#shared/managed-file';
import type { Database } from '../database/database.ts';
import { ownedBy } from '../database/owners.ts';
import { sql } from '../database/sql.ts';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import type { UploadedFile } from '../http/upload.ts';

export const DOCX_MEDIA_TYPE = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';

const COLUMNS = sql`id, originalFilename, fileType, sizeBytes, uploadedAt`;

/** The files that users keep for later use. Each lies in one folder under its id, whatever it was called. */
export class ManagedFiles {
  private readonly database: Database;
  private readonly folder: string;

  constructor(database: Database, dataDir: string) {
    this.database = database;
    this.folder = join(dataDir, 'managed-files');
  }

  /** Oldest first. */
  list(caller: Caller, fileType?: ManagedFileType): ManagedFile[] {
    const ofType = fileType ? sql`fileType = ${fileType}` : sql`true`;
    return this.database.all`
      SELECT ${COLUMNS} FROM managed_files WHERE ${ofType} AND ${ownedBy(caller)} ORDER BY position`;
  }

  /** The only way to a file's content. */
  get(caller: Caller, id: string, what = 'The file'): { file: ManagedFile; path: string } {
    const file = this.database.get<ManagedFile>`
      SELECT ${COLUMNS} FROM managed_files WHERE id = ${id} AND ${ownedBy(caller)}`;
    return { file: found(file, what), path: join(this.folder, id) };
  }

  async add(caller: Caller, upload: Omit<UploadedFile, 'path'>, fileType: ManagedFileType): Promise<ManagedFile> {
    const id = randomUUID();
    const path = join(this.folder, id);
    await mkdir(this.folder, { recursive: true });
    try {
      await upload.keepAt(path);
      this.database.run`
        INSERT INTO managed_files (ownerId, ${COLUMNS})
        VALUES (${caller.id}, ${id}, ${upload.name}, ${fileType}, ${upload.size}, ${new Date().toISOString()})`;
    } catch (error) {
      await rm(path, { force: true });
      throw error;
    }
    return this.get(caller, id).file;
  }

  async delete(caller: Caller, id: string): Promise<void> {
    const { path } = this.get(caller, id);
    this.database.run`DELETE FROM managed_files WHERE id = ${id}`;
    await rm(path, { force: true });
  }
}
