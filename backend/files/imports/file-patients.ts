// Whose file lies at a path. Many pipelines write every result to one path, and call every patient "SAMPLE".
import { hash } from 'node:crypto';
import type { LastWord } from '#shared/desktop-api';
import type { Database } from '../../database/database.ts';
import type { SourceFile } from '../compression/source-file.ts';
import { areOfOnePatient, type FirstCalls } from '../vcf/first-calls.ts';
import { copyOwner, fileIdOf } from './file-identity.ts';

/** A file as it lies there now. */
export interface FileVersion extends Pick<SourceFile, 'path' | 'size' | 'modifiedMs'> {
  sampleNames: readonly string[];
  /** Only a VCF has any. */
  calls?: FirstCalls;
}

export interface Whose {
  fileId: string;
  /**
   * `changed`: it may be another patient's, but nobody has written anything of the last one, whose id this is.
   * `unclear`: somebody has, and only the user knows whether it is still theirs. Both are settled when the file is opened.
   */
  standing: 'known' | 'new' | 'changed' | 'unclear';
}

export const isSettled = ({ standing }: Pick<Whose, 'standing'>): boolean => standing === 'known' || standing === 'new';

interface KnownFile extends Pick<SourceFile, 'size' | 'modifiedMs'> {
  fileId: string;
}

export class FilePatients {
  readonly #database: Database;
  /** When somebody last wrote something of the file's patient. */
  readonly lastWordOn: (fileId: string) => LastWord | undefined;

  constructor(database: Database, lastWordOn: (fileId: string) => LastWord | undefined) {
    this.#database = database;
    this.lastWordOn = lastWordOn;
  }

  /** The calls of a version that is known are never compared: a later version of Mirevo may read them otherwise. */
  whose(version: FileVersion): Whose {
    const place = fileIdOf(version.path, version.sampleNames);
    const known = this.#knownAt(place);
    const [last] = known;
    const unchanged = known.find(({ size, modifiedMs }) => size === version.size && modifiedMs === version.modifiedMs);
    if (unchanged && unchanged === last) return { fileId: last.fileId, standing: 'known' };

    const own = unchanged ?? known.find(({ fileId }) => this.isOfOnePatient(fileId, version.calls));
    const fileId = (own ?? last)?.fileId ?? place;
    if (!own && this.#mayBeAnothers(fileId, version, last)) return { fileId, standing: 'unclear' };
    // An open table still has the rows of the version before, and what is added from it would pass for this one's.
    if (!own && last) return { fileId, standing: 'changed' };
    this.#keep(place, fileId, version);
    return { fileId, standing: own ? 'known' : 'new' };
  }

  /** For a version that is opened, and was changed or unclear. Whether the patient is another one the user has said. */
  settle(version: FileVersion, isNewPatient = false): void {
    const place = fileIdOf(version.path, version.sampleNames);
    const { size, modifiedMs } = version;
    const fileId = isNewPatient
      ? hash('sha256', JSON.stringify([place, size, modifiedMs])).slice(0, 24)
      : (this.#knownAt(place)[0]?.fileId ?? place);
    this.#keep(place, fileId, version);
  }

  isOfOnePatient(fileId: string, calls: FirstCalls = {}): boolean {
    return areOfOnePatient(this.#callsOf(fileId), calls);
  }

  areOfOnePatient(fileId: string, otherId: string): boolean {
    return this.isOfOnePatient(fileId, this.#callsOf(otherId));
  }

  hasCalls(fileId: string): boolean {
    return Object.keys(this.#callsOf(fileId)).length > 0;
  }

  /** The ids of the other patients' files that have lain there. */
  othersAt(version: FileVersion, fileId: string): string[] {
    const known = this.#knownAt(fileIdOf(version.path, version.sampleNames));
    return known.map((one) => one.fileId).filter((id) => id !== fileId);
  }

  #mayBeAnothers(fileId: string, { path, modifiedMs }: FileVersion, last: KnownFile | undefined): boolean {
    // Nobody else writes to a copy.
    if (copyOwner(path) !== undefined) return false;
    const lastWord = this.lastWordOn(fileId);
    // Earlier versions kept nothing of a file.
    return lastWord !== undefined && (last !== undefined || modifiedMs > Date.parse(lastWord.date));
  }

  #callsOf(fileId: string): FirstCalls {
    return this.#database.documents<FirstCalls>`SELECT document FROM file_patients WHERE fileId = ${fileId}`[0] ?? {};
  }

  /** The last one first. */
  #knownAt(place: string): KnownFile[] {
    return this.#database.all`
      SELECT fileId, size, modifiedMs FROM file_patients WHERE place = ${place} ORDER BY position DESC`;
  }

  #keep(place: string, fileId: string, { size, modifiedMs, calls = {} }: FileVersion): void {
    this.#database.run`
      INSERT OR REPLACE INTO file_patients (place, fileId, size, modifiedMs, document)
      VALUES (${place}, ${fileId}, ${size}, ${modifiedMs}, ${JSON.stringify(calls)})`;
  }
}
