import type { Caller } from '../http/caller.ts';
import type { Database } from './database.ts';

const KEPT_MS = 7 * 24 * 3600 * 1000;

/** What requests have made that name their attempt. One that comes again, its answer lost, makes nothing twice. */
export class Attempts {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  once<Made>(caller: Caller, attempt: string, make: () => Made): Made {
    return this.database.atomically(() => {
      const [known] = this.database.documents<{ made: Made }>`
        SELECT document FROM attempts WHERE ownerId = ${caller.id} AND attempt = ${attempt}`;
      if (known) return known.made;
      const made = make();
      const now = Date.now();
      this.database.run`DELETE FROM attempts WHERE madeAt < ${new Date(now - KEPT_MS).toISOString()}`;
      this.database.run`
        INSERT INTO attempts (ownerId, attempt, madeAt, document)
        VALUES (${caller.id}, ${attempt}, ${new Date(now).toISOString()}, ${JSON.stringify({ made })})`;
      return made;
    });
  }
}
