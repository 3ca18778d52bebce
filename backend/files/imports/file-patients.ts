// Whose file lies at a path. Many pipelines write every result to one path, and call every patient "SAMPLE".
import { hash } from 'node:crypto';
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
  /** `unclear`: only the user knows whether it is still the last patient's, whose id this is. */
  standing: 'known' | 'new' | 'unclear';
}

interface KnownFile extends Pick<SourceFile, 'size' | 'modifiedMs'> {
  fileId: string;
}

export class FilePatients {
  readonly #database: Database;
  /** When somebody last wrote something of the file's patient. */
  readonly #lastWordOn: (fileId: string) => string | undefined;

  constructor(database: Database, lastWordOn: (fileId: string) => string | undefined) {
    this.#database = database;
    this.#lastWordOn = lastWordOn;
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
    this.#keep(place, fileId, version);
    return { fileId, standing: own ? 'known' : 'new' };
  }

  /** What the user has said of a version that was unclear. */
  settle(version: FileVersion, isNewPatient: boolean): void {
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

  isSpokenOf(fileId: string): boolean {
    return this.#lastWordOn(fileId) !== undefined;
  }

  #mayBeAnothers(fileId: string, { path, modifiedMs }: FileVersion, last: KnownFile | undefined): boolean {
    // Nobody else writes to a copy.
    if (copyOwner(path) !== undefined) return false;
    const lastWord = this.#lastWordOn(fileId);
    // Earlier versions kept nothing of a file.
    return lastWord !== undefined && (last !== undefined || modifiedMs > Date.parse(lastWord));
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
