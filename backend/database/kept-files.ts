import { closeSync, fsyncSync, openSync, renameSync } from 'node:fs';
import { mkdir, readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { isRecord } from '#shared/json';
import type { Database } from './database.ts';
import type { UploadedFile } from '../http/upload.ts';
import type { RunningServices } from '../running-services.ts';

const KEPT_FOLDERS = ['sample-files', 'attachments', 'managed-files'] as const;

const UNFINISHED = 'unfinished';

/** A folder of the data directory for what users send. What they call a file is never part of a path. */
export class KeptFiles {
  readonly folder: string;
  private readonly database: Database;
  private readonly unfinished: string;

  constructor(database: Database, dataDir: string, name: (typeof KEPT_FOLDERS)[number]) {
    this.database = database;
    this.folder = join(dataDir, name);
    this.unfinished = join(this.folder, UNFINISHED);
  }

  pathOf(name: string): string {
    return join(this.folder, name);
  }

  /** Stays only if `record` has stored what `look` finds in it. */
  async keep<Found>(
    upload: Pick<UploadedFile, 'keepAt'>,
    name: string,
    look: (path: string) => Promise<Found>,
    record: (found: Found) => void,
  ): Promise<void> {
    const folder = join(this.unfinished, String(process.pid));
    const [received, kept] = [join(folder, name), this.pathOf(name)];
    await mkdir(folder, { recursive: true, mode: 0o700 });
    try {
      await upload.keepAt(received);
      const found = await look(received);
      this.database.atomically(() => {
        record(found);
        // Last of all: should the end come now, the file is whole, and only its record is missing.
        renameSync(received, kept);
        syncFolder(this.folder);
      });
    } catch (error) {
      for (const path of [received, kept]) await rm(path, { force: true });
      throw error;
    }
  }

  delete(name: string): Promise<void> {
    return rm(this.pathOf(name), { force: true });
  }

  /**
   * Deletes what a killed service was receiving. A whole file always stays, whether a record names it or not: the
   * database may be an older one that was put back, and this the only copy of a patient's letter.
   */
  async removeUnfinished(services: RunningServices): Promise<void> {
    for (const pid of await readdir(this.unfinished).catch(() => [])) {
      // Another service on the same data may be receiving a file.
      if (!services.isOther(Number(pid))) await rm(join(this.unfinished, pid), { recursive: true, force: true });
    }
  }
}

/** So that the new name is on the disk, too. Windows and some network shares cannot do that, and refuse to. */
const CANNOT_SYNC = ['EPERM', 'EACCES', 'EISDIR', 'EINVAL', 'ENOTSUP', 'EBADF'];

function syncFolder(path: string): void {
  let folder: number | undefined;
  try {
    folder = openSync(path, 'r');
    fsyncSync(folder);
  } catch (error) {
    if (!isRecord(error) || !CANNOT_SYNC.includes(String(error['code']))) throw error;
  } finally {
    if (folder !== undefined) closeSync(folder);
  }
}
