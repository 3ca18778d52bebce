/*
 * Stores each visit as a JSON document with its owner and reads the newest back. Both ways of
 * reading differ only in the condition that they hand to `newest`.
 */
import type { VariantVisit } from '#shared/api/visits';
import type { Database } from '../../database/database.ts';
import { ownedWithin } from '../../database/owners.ts';
import { sql, type Sql } from '../../database/sql.ts';
import type { Caller } from '../../http/caller.ts';

/** The history page draws all that it gets. Older visits stay stored. */
const MOST_RECENT = 1000;

/** The variants that each person has looked at. */
export class Visits {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  add(caller: Caller, visit: VariantVisit): void {
    // The date stands after the spread, so the server's time replaces one sent along.
    const document = JSON.stringify({ ...visit, date: new Date().toISOString() });
    this.database.run`INSERT INTO visits (ownerId, document) VALUES (${caller.id}, ${document})`;
  }

  own(caller: Caller): VariantVisit[] {
    return this.newest(ownedWithin(caller, undefined));
  }

  ofAccount({ id }: { id: number }): VariantVisit[] {
    return this.newest(sql`ownerId = ${id}`);
  }

  /**
   * Ordered by id, the order of insertion, so visits within one millisecond keep their order too.
   */
  private newest(condition: Sql): VariantVisit[] {
    return this.database
      .documents`SELECT document FROM visits WHERE ${condition} ORDER BY id DESC LIMIT ${MOST_RECENT}`;
  }
}
