import { constants } from 'node:fs';
import { access, lstat, stat } from 'node:fs/promises';
import { basename } from 'node:path';
import { errorMessage } from '#shared/error-message';
import { HttpError } from '../../http/http-error.ts';
import { USER_FOLDER } from '../data-sets.ts';

export interface UserFile {
  path: string;
  /** Changes whenever the file does. */
  version: string;
}

/** A file that is there but of no use. Screens show it where they would show "not installed". */
export class UnusableFile extends HttpError {
  constructor(path: string, reason: string) {
    super(501, `The file ${basename(path)} in the folder ${USER_FOLDER} cannot be used: ${reason}`);
  }
}

/** Follows links. Undefined when nothing has that name. */
export async function findUserFile(path: string): Promise<UserFile | undefined> {
  try {
    const stats = await stat(path);
    if (!stats.isFile()) throw new UnusableFile(path, 'it is not a file.');
    if (stats.size === 0) throw new UnusableFile(path, 'it is empty.');
    await access(path, constants.R_OK);
    return { path, version: [stats.ino, stats.size, stats.mtimeMs].join('-') };
  } catch (error) {
    if (codeOf(error) !== 'ENOENT') throw asUnusable(path, error);
    const entry = await lstat(path).catch(() => undefined);
    if (entry?.isSymbolicLink()) throw new UnusableFile(path, 'it is a link to a file that is not there.');
    // What is no link came into being just now.
    return entry && findUserFile(path);
  }
}

const codeOf = (error: unknown) => (error instanceof Error && 'code' in error ? String(error.code) : undefined);

/** The system's own message would name the whole path, to anyone who asks. */
export function asUnusable(path: string, error: unknown): UnusableFile {
  if (error instanceof UnusableFile) return error;
  const code = codeOf(error);
  if (code === 'EACCES') return new UnusableFile(path, 'Mirevo is not allowed to read it.');
  return new UnusableFile(path, code ? `the system reported ${code}.` : errorMessage(error));
}

/** Keeps what was read of a file, or the fault found in it, until the file changes. */
export class FileMemo<Value> {
  #last: { version: string; value: Promise<Value> } | undefined;

  get({ path, version }: UserFile, read: (path: string) => Promise<Value>): Promise<Value> {
    if (this.#last?.version === version) return this.#last.value;
    const value = read(path).catch((error: unknown) => {
      // A full disk or a lost network drive may be well again at the next request.
      if (!(error instanceof UnusableFile)) this.#last = undefined;
      throw asUnusable(path, error);
    });
    this.#last = { version, value };
    return value;
  }
}
