/*
 * Keeps the population mark in the `inPopulation` column of a sample's row, and reports each
 * change both to the sample's events and to the audit log. `mark` relies on `holds` to tell a
 * change from a repeated request.
 */
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import type { Caller } from '../http/caller.ts';
import type { SampleEvents } from './sample-events.ts';

/** Which samples users have marked as unrelated and no tumour. The mark changes no count. */
export class Population {
  private readonly database: Database;
  private readonly events: SampleEvents;

  constructor(database: Database, events: SampleEvents) {
    this.database = database;
    this.events = events;
  }

  holds({ id }: { id: number }): boolean {
    // An id without a row gives false, just as an unmarked sample does.
    return this.database.get`SELECT 1 FROM samples WHERE position = ${id} AND inPopulation` !== undefined;
  }

  /** The sample comes from `Samples`, which checks whose it is. */
  mark(caller: Caller, sample: { id: number }, isMember: boolean): void {
    this.database.atomically(() => {
      // Leaves before anything is written, so marking twice adds one event and one audit entry,
      // not two.
      if (this.holds(sample) === isMember) return;
      // Stored as 1 or 0, which `holds` tests as a truth value.
      this.database.run`UPDATE samples SET inPopulation = ${Number(isMember)} WHERE position = ${sample.id}`;
      if (isMember) this.events.add(caller, sample, 'population_db_add', 'Added to the population subset.');
      else this.events.add(caller, sample, 'population_db_removal', 'Removed from the population subset.');
      const subject = { type: 'SAMPLE', id: sample.id };
      audit(this.database, caller, { type: 'SAMPLE_EDITED', subject, metadata: { fields: ['population'] } });
    });
  }
}
