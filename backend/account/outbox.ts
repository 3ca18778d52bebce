import { randomUUID } from 'node:crypto';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { HttpError } from '../http/http-error.ts';

export interface Mail {
  to: string;
  subject: string;
  /** A link stands alone on its line. */
  text: string;
}

/** This service has no mail server: each mail becomes a text file, which only the folder's owner can read. */
export class Outbox {
  private readonly folder: string;

  constructor(dataDir: string) {
    this.folder = join(dataDir, 'outbox');
  }

  /** Returns the file's path. It does not wait, so a transaction fails with its mail. */
  send({ to, subject, text }: Mail): string {
    if (/[\r\n]/.test(to + subject)) throw new HttpError(400, 'An address or a subject cannot hold a line break.');
    const path = join(this.folder, `${new Date().toISOString().replaceAll(':', '-')}-${randomUUID().slice(0, 8)}.txt`);
    mkdirSync(this.folder, { recursive: true, mode: 0o700 });
    writeFileSync(path, `To: ${to}\nSubject: ${subject}\n\n${text}\n`, { mode: 0o600, flag: 'wx' });
    console.log(`A mail lies in ${path}`);
    return path;
  }
}
