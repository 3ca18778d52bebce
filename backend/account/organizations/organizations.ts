import { randomUUID } from 'node:crypto';
import type { AdminOrganizationRow } from '#shared/api/admin-lists';
import type { Organization, OrganizationPeople, OrganizationSummary } from '#shared/api/organizations';
import type { AuditEventType } from '#shared/enumerations';
import type { Assignee } from '#shared/sample';
import { staffChange } from '#shared/staff-change';
import type { Database } from '../../database/database.ts';
import { newOwner, ownerWithin } from '../../database/owners.ts';
import { sql, type Sql } from '../../database/sql.ts';
import type { Caller } from '../../http/caller.ts';
import { found, HttpError } from '../../http/http-error.ts';
import { nowReads, replaced } from '../../http/replaced.ts';
import { audit } from '../audit.ts';

type Entries = Partial<Omit<Organization, 'id' | 'publicId' | 'creatorEmail'>>;
type Shared = Pick<Entries, 'name' | 'headEmail'>;
type Seen = { seen?: Shared };

/** The hub's own namespace. */
const RESERVED_SHORT_NAME = 'mirevo';

/** Who belongs to one is decided by the view `memberships`, from the addresses that are kept here. */
export class Organizations {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  summary(shortName: string): OrganizationSummary {
    return found(this.findSummary(shortName), 'The organisation');
  }

  /** By id. Not searched in SQL, which knows the case of ASCII letters only. */
  search(text: string): AdminOrganizationRow[] {
    const all = this.database.all<AdminOrganizationRow>`SELECT id, name, shortName FROM organizations ORDER BY id`;
    const wanted = text.toLowerCase();
    return all.filter(({ name, shortName }) => name.toLowerCase().includes(wanted) || shortName.includes(wanted));
  }

  shortNameOf(id: number): { name: string } | undefined {
    return this.database.get`SELECT shortName AS name FROM organizations WHERE id = ${id}`;
  }

  /** For its head and for administrators, as is every change. */
  forEdit(caller: Caller, id: number): Organization {
    const organization = this.get(id);
    if (caller.rights.includes('administrator') || this.headOf(id)?.id === caller.id) {
      return { ...organization, creatorEmail: organization.headEmail ? undefined : this.creatorEmailOf(id) };
    }
    throw new HttpError(403, 'Only the head of this organisation may edit it.');
  }

  people(caller: Caller, id: number): OrganizationPeople {
    ownerWithin(caller, this.get(id).id);
    const isStaff = sql`email IN (SELECT email FROM organization_staff WHERE organizationId = ${id})`;
    const head = this.headOf(id);
    const nextHead = head?.id === caller.id ? this.nextHeadAfter(caller, id) : undefined;
    return { head, staff: this.members(id, isStaff), nextHead };
  }

  leave(caller: Caller, id: number, nextHeadId?: number): void {
    this.database.atomically(() => {
      const { headEmail } = this.get(id);
      ownerWithin(caller, id);
      if (this.headOf(id)?.id === caller.id) {
        const next = this.nextHeadAfter(caller, id);
        if (!next)
          throw new HttpError(409, 'Nobody else belongs to this organisation. Make somebody else its head first.');
        if (next.id !== nextHeadId)
          throw new HttpError(409, `Nothing was changed: ${next.email} would become the head.`);
        this.writeHead(caller, id, headEmail, next.email);
      }
      const own = this.database.all<{ email: string }>`SELECT email FROM accounts WHERE id = ${caller.id}`;
      this.writeStaff(caller, id, { add: [], remove: own.map(({ email }) => email) });
      this.noteJoins(id);
    });
  }

  create(caller: Caller, { name, shortName, headEmail, staff = [] }: Entries): Organization {
    if (!name || !shortName) throw new HttpError(400, 'An organisation needs a name and a short name.');
    const createdAt = new Date().toISOString();
    return this.database.atomically(() => {
      if (shortName === RESERVED_SHORT_NAME || this.findSummary(shortName)) {
        throw new HttpError(409, `The short name "${shortName}" is already taken.`);
      }
      const id = newOwner(this.database, 'organization');
      this.database.run`
        INSERT INTO organizations (id, publicId, name, shortName, headEmail, creatorId, createdAt)
        VALUES (${id}, ${randomUUID()}, ${name}, ${shortName}, ${headEmail || undefined}, ${caller.id}, ${createdAt})`;
      this.record(caller, id, 'ORGANIZATION_CREATED', { name, shortName, headEmail: headEmail || undefined });
      this.writeStaff(caller, id, { add: staff, remove: [] });
      this.noteJoins(id, createdAt);
      return this.get(id);
    });
  }

  /** What is absent stays as it is. */
  update(caller: Caller, id: number, { shortName, staff, seen, ...wanted }: Entries & Seen): Organization {
    return this.database.atomically(() => {
      const before = this.forEdit(caller, id);
      const { name, headEmail } = replacedEntries(before, wanted, seen);
      if (shortName && shortName !== before.shortName) throw new HttpError(400, 'A short name cannot be changed.');
      if (name && name !== before.name) {
        this.database.run`UPDATE organizations SET name = ${name} WHERE id = ${id}`;
        this.record(caller, id, 'ORGANIZATION_UPDATED', { oldName: before.name, newName: name });
      }
      if (staff) this.writeStaff(caller, id, staffChange(before.staff, staff));
      if (headEmail && headEmail !== before.headEmail) this.writeHead(caller, id, before.headEmail, headEmail);
      this.noteJoins(id);
      return this.get(id);
    });
  }

  changeStaff(caller: Caller, id: number, change: { add: string[]; remove: string[] }): Organization {
    return this.database.atomically(() => {
      this.writeStaff(caller, this.forEdit(caller, id).id, change);
      this.noteJoins(id);
      return this.get(id);
    });
  }

  /** Only what really changes becomes an event, so a repeated request leaves no trace. */
  private writeStaff(caller: Caller, id: number, { add, remove }: { add: string[]; remove: string[] }): void {
    for (const email of remove) {
      const removed = this.database.get<{ email: string }>`
        DELETE FROM organization_staff WHERE organizationId = ${id} AND email = ${email} RETURNING email`;
      if (removed) this.record(caller, id, 'ORGANIZATION_STAFF_MEMBER_REMOVED', removed);
    }
    for (const email of add) {
      const added = this.database.get<{ email: string }>`
        INSERT OR IGNORE INTO organization_staff (organizationId, email) VALUES (${id}, ${email}) RETURNING email`;
      if (added) this.record(caller, id, 'ORGANIZATION_STAFF_MEMBER_ADDED', added);
    }
  }

  private writeHead(caller: Caller, id: number, oldHeadEmail: string | undefined, newHeadEmail: string): void {
    this.database.run`UPDATE organizations SET headEmail = ${newHeadEmail} WHERE id = ${id}`;
    this.record(caller, id, 'ORGANIZATION_HEAD_EMAIL_CHANGED', { oldHeadEmail, newHeadEmail });
  }

  /** At the end of each change, so that whoever stays through it, in whatever role or letter case, keeps their date. */
  private noteJoins(id: number, now = new Date().toISOString()): void {
    const addresses = sql`
      SELECT email FROM organization_staff WHERE organizationId = ${id}
      UNION ALL SELECT coalesce(headEmail, (SELECT email FROM accounts WHERE accounts.id = creatorId))
      FROM organizations WHERE id = ${id}`;
    this.database.run`DELETE FROM organization_joins WHERE organizationId = ${id} AND email NOT IN (${addresses})`;
    this.database.run`INSERT OR IGNORE INTO organization_joins SELECT ${id}, email, ${now} FROM (${addresses})`;
  }

  /** Whoever of the others joined first. Where nobody else is left, it goes back to whoever founded it. */
  private nextHeadAfter(head: Caller, id: number): OrganizationPeople['nextHead'] {
    return this.database.get`
      SELECT accounts.id, email FROM accounts JOIN organizations ON organizations.id = ${id}
      LEFT JOIN memberships ON accountId = accounts.id AND organizationId = organizations.id
      WHERE accounts.id <> ${head.id} AND (joinedAt NOT NULL OR accounts.id = creatorId) AND document ->> 'enabled'
        AND 'ROLE_USER_CONFIRMED' IN (SELECT value FROM json_each(document, '$.roles'))
      ORDER BY joinedAt IS NULL, joinedAt, accounts.id = creatorId DESC, accounts.id`;
  }

  private creatorEmailOf(id: number): string | undefined {
    return this.database.get<{ email: string }>`
      SELECT email FROM accounts JOIN organizations ON accounts.id = creatorId WHERE organizations.id = ${id}`?.email;
  }

  private get(id: number): Organization {
    const organization = this.database.get<Omit<Organization, 'staff'>>`
      SELECT id, publicId, name, shortName, headEmail FROM organizations WHERE id = ${id}`;
    const staff = this.database.all<{ email: string }>`
      SELECT email FROM organization_staff WHERE organizationId = ${id} ORDER BY rowid`;
    return { ...found(organization, 'The organisation'), staff: staff.map(({ email }) => email) };
  }

  private findSummary(shortName: string): OrganizationSummary | undefined {
    return this.database.get`SELECT id, publicId, name, shortName FROM organizations WHERE shortName = ${shortName}`;
  }

  private headOf(id: number): Assignee | undefined {
    return this.members(id, sql`isHead`)[0];
  }

  private members(id: number, condition: Sql): Assignee[] {
    return this.database.all`
      SELECT id, document ->> 'name' AS name FROM accounts JOIN memberships ON accountId = id
      WHERE organizationId = ${id} AND ${condition} ORDER BY id`;
  }

  private record(caller: Caller, id: number, type: AuditEventType, metadata: Record<string, unknown>): void {
    audit(this.database, caller, { type, subject: { type: 'ORGANIZATION', id }, metadata });
  }
}

function replacedEntries({ name, headEmail }: Organization, wanted: Shared, seen: Shared | undefined): Shared {
  const stored: Shared = { name, headEmail };
  const left = seen ?? stored;
  const entries = { name: wanted.name || left.name, headEmail: wanted.headEmail || left.headEmail };
  return replaced(stored, entries, seen, (member) =>
    nowReads(member === 'name' ? 'Organization Name' : 'Head Administrator Email', stored[member]),
  );
}
