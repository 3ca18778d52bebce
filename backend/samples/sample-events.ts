import type { SampleEventType } from '#shared/enumerations';
import type { SampleEvent } from '#shared/sample';
import type { Database } from '../database/database.ts';
import { authorId, type Caller } from '../http/caller.ts';

/** What was done to a sample, and what was said of it. Whoever has the sample may read and add to it. */
export class SampleEvents {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  /** Oldest first. */
  of(sample: { id: number }): SampleEvent[] {
    return this.database.documents`SELECT document FROM sample_events WHERE sampleId = ${sample.id} ORDER BY position`;
  }

  /** Call it in the transaction of the change. What the service does by itself has no author. */
  add(author: Caller | undefined, sample: { id: number }, type: SampleEventType, comment?: string): SampleEvent {
    const user = author && { publicId: authorId(author), displayName: author.displayName };
    const event = { type, comment, user, date: new Date().toISOString() };
    this.database.run`
      INSERT INTO sample_events (ownerId, sampleId, document)
      SELECT ownerId, position, ${JSON.stringify(event)} FROM samples WHERE position = ${sample.id}`;
    return event;
  }
}
