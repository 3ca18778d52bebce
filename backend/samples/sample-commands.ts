import type { AuditEventType, SampleEventType } from '#shared/enumerations';
import { audit } from '../account/audit.ts';
import type { Database } from '../database/database.ts';
import { LOCAL_OWNER_ID, ownedBy } from '../database/owners.ts';
import type { Caller, Membership } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import type { SampleEvents } from './sample-events.ts';
import type { SampleLinks } from './sample-links.ts';

type Sample = { id: number };

/** Whoever signs a report of the sample has to know what has become of it. */
export interface Notebooks {
  tell(caller: Caller, sample: Sample, what: string): void;
}

/**
 * Removing, restoring and sharing. What is so already is left alone and makes no event.
 * The sample comes from `Samples`, which checks whose it is.
 */
export class SampleCommands {
  private readonly database: Database;
  private readonly events: SampleEvents;
  private readonly links: SampleLinks;
  private readonly notebooks: Notebooks;

  constructor(database: Database, events: SampleEvents, links: SampleLinks, notebooks: Notebooks) {
    this.database = database;
    this.events = events;
    this.links = links;
    this.notebooks = notebooks;
  }

  /** Only marks the sample: its files and notebooks stay. */
  remove(caller: Caller, sample: Sample, reason: string): void {
    this.database.atomically(() => {
      const changed = this.database.get`
        UPDATE samples SET deletedDate = ${new Date().toISOString()}
        WHERE position = ${sample.id} AND deletedDate IS NULL RETURNING position`;
      if (!changed) return;
      this.record(caller, sample, 'sample_delete', 'SAMPLE_DELETED', `Removed. ${reason}`);
      this.tellNotebooks(caller, sample, 'was removed.', reason);
    });
  }

  restore(caller: Caller, sample: Sample, reason: string): void {
    this.database.atomically(() => {
      const changed = this.database.get`
        UPDATE samples SET deletedDate = NULL WHERE position = ${sample.id} AND deletedDate NOT NULL RETURNING position`;
      if (!changed) return;
      this.record(caller, sample, 'sample_restore', 'SAMPLE_STATUS_CHANGED', `Restored. ${reason}`);
      this.tellNotebooks(caller, sample, 'was restored.', reason);
    });
  }

  /** Only the owner: else a member could pass it to an organisation of their own, and keep it after leaving. */
  share(caller: Caller, sample: Sample, shortName: string): void {
    const ownerId = this.ownerOf(sample);
    if (ownerId === LOCAL_OWNER_ID) {
      throw new HttpError(400, 'A sample that was opened on this computer stays on it, and joins no organisation.');
    }
    const { id } = membershipOf(caller, shortName);
    if (id === ownerId || this.sharesOf(sample).some((share) => share.id === id)) return;
    if (!this.isOwner(caller, sample)) throw new HttpError(403, 'Only its owner can add a sample to an organisation.');
    this.database.atomically(() => {
      const changed = this.database.get`
        INSERT INTO sample_shares (sampleId, organizationId) VALUES (${sample.id}, ${id})
        ON CONFLICT DO NOTHING RETURNING sampleId`;
      const metadata = { organizationId: id };
      if (changed) this.record(caller, sample, 'sample_share', 'SAMPLE_SHARED', `Added to ${shortName}.`, metadata);
    });
  }

  /** The owner may take it back from any organisation, others only from their own. */
  unshare(caller: Caller, sample: Sample, shortName: string): void {
    const revocable = this.isOwner(caller, sample) ? this.sharesOf(sample) : [];
    const { id } = revocable.find(({ name }) => name === shortName) ?? membershipOf(caller, shortName);
    if (id === this.ownerOf(sample)) throw new HttpError(409, `${shortName} owns this sample, so it cannot leave it.`);
    this.database.atomically(() => {
      const changed = this.database.get`
        DELETE FROM sample_shares WHERE sampleId = ${sample.id} AND organizationId = ${id} RETURNING sampleId`;
      const metadata = { organizationId: id };
      if (!changed) return;
      this.record(caller, sample, 'sample_unshare', 'SAMPLE_UNSHARED', `Removed from ${shortName}.`, metadata);
      this.links.tell(caller, sample, `was taken out of ${shortName}.`);
    });
  }

  /** The text stays out of the audit log, whose readers may not see the sample. */
  record(
    caller: Caller,
    sample: Sample,
    event: SampleEventType,
    type: AuditEventType,
    text: string,
    metadata?: { organizationId: number },
  ): void {
    this.database.atomically(() => {
      this.events.add(caller, sample, event, text.trim());
      audit(this.database, caller, { type, subject: { type: 'SAMPLE', id: sample.id }, metadata });
    });
  }

  /** Also those of the analyses that were made of it, whose readers may not be meant to know why. */
  private tellNotebooks(caller: Caller, sample: Sample, what: string, reason: string): void {
    this.notebooks.tell(caller, sample, `The sample ${what} ${reason}`.trim());
    for (const { text, ...analysis } of this.links.tell(caller, sample, what))
      this.notebooks.tell(caller, analysis, text);
  }

  private sharesOf({ id }: Sample): Pick<Membership, 'id' | 'name'>[] {
    return this.database.all`
      SELECT id, shortName AS name FROM sample_shares JOIN organizations ON id = organizationId WHERE sampleId = ${id}`;
  }

  private isOwner(caller: Caller, { id }: Sample): boolean {
    return this.database.get`SELECT 1 FROM samples WHERE position = ${id} AND ${ownedBy(caller)}` !== undefined;
  }

  private ownerOf({ id }: Sample): number | undefined {
    return this.database.get<{ ownerId: number }>`SELECT ownerId FROM samples WHERE position = ${id}`?.ownerId;
  }
}

function membershipOf({ organizations }: Caller, shortName: string): Membership {
  const membership = organizations.find(({ name }) => name === shortName);
  if (!membership) throw new HttpError(403, 'You are not a member of this organisation.');
  return membership;
}
