import { mkdir, readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { copyOwner, newCopyName } from '../files/imports/file-identity.ts';
import type { UploadedFile } from '../http/upload.ts';
import { isRunning } from '../scratch-folder.ts';

/** A folder of the data directory for what users send. What they call a file is never part of a path. */
export class KeptFiles {
  readonly folder: string;

  constructor(dataDir: string, name: 'sample-files' | 'attachments') {
    this.folder = join(dataDir, name);
  }

  pathOf(name: string): string {
    return join(this.folder, name);
  }

  /** The copy stays only if its record could be made. */
  async keep(upload: Pick<UploadedFile, 'keepAt'>, record: (name: string) => Promise<void> | void): Promise<void> {
    await mkdir(this.folder, { recursive: true, mode: 0o700 });
    const name = newCopyName();
    try {
      await upload.keepAt(this.pathOf(name));
      await record(name);
    } catch (error) {
      await this.delete(name);
      throw error;
    }
  }

  delete(name: string): Promise<void> {
    return rm(this.pathOf(name), { force: true });
  }

  /** Deletes the copies that a killed service made and no record names. Call it before any upload. */
  async removeLeftOvers(recorded: () => string[]): Promise<void> {
    const names = await readdir(this.folder).catch(() => []);
    const wanted = new Set(recorded());
    for (const name of names) {
      const owner = copyOwner(name);
      // Another service on the same data may be about to record its copy.
      const isAbandoned = owner !== undefined && (owner === process.pid || !isRunning(owner));
      if (isAbandoned && !wanted.has(name)) await this.delete(name);
    }
  }
}
