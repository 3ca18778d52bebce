// Which files have had annotations added. These lie in a cache, and a cache can go: then the user has to hear of it.
import { dirname } from 'node:path';
import type { Database } from '../../database/database.ts';
import type { SourceFile } from '../compression/source-file.ts';
import type { AnnotatedCache } from './cache-folder.ts';

type Version = Pick<SourceFile, 'size' | 'modifiedMs'>;

export class AnnotatedFiles {
  readonly #database: Database;

  constructor(database: Database) {
    this.#database = database;
  }

  keep(fileId: string, cacheFolder: string, version?: Version): void {
    this.#database.run`
      INSERT OR REPLACE INTO annotated_files (fileId, cacheFolder, size, modifiedMs)
      VALUES (${fileId}, ${cacheFolder}, ${version?.size}, ${version?.modifiedMs})`;
  }

  forget(fileId: string): void {
    this.#database.run`DELETE FROM annotated_files WHERE fileId = ${fileId}`;
  }

  /** For the start of the service: earlier versions kept no record. */
  keepNew(caches: readonly AnnotatedCache[]): void {
    for (const { fileId, folder, version } of caches) if (!this.#cacheOf(fileId)) this.keep(fileId, folder, version);
  }

  /** For the user, of a file whose cache has none. Undefined where none were added. */
  lossOf(fileId: string, cacheFolder: string, { size, modifiedMs }: Version): string | undefined {
    const known = this.#cacheOf(fileId);
    if (!known) return undefined;
    const isOther = known.size !== undefined && (known.size !== size || known.modifiedMs !== modifiedMs);
    const reason = isOther
      ? 'The file has changed.'
      : dirname(known.cacheFolder) !== dirname(cacheFolder)
        ? 'They are kept apart for the desktop and each portal.'
        : known.cacheFolder !== cacheFolder
          ? 'Mirevo was updated.'
          : 'The cache was cleared or damaged.';
    return `The annotations that had been added are not here: ${reason} Add them again.`;
  }

  #cacheOf(fileId: string) {
    return this.#database.get<{ cacheFolder: string } & Partial<Version>>`
      SELECT cacheFolder, size, modifiedMs FROM annotated_files WHERE fileId = ${fileId}`;
  }
}
