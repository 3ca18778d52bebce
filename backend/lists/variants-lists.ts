import type {
  AddVariantsListEntryRequest,
  UpdateVariantsListEntryRequest,
  VariantsListData,
  VariantsListEntry,
} from '#shared/api/variants-lists';
import type { GenomicVariant } from '#shared/genome-records';
import type { ListPresence } from '#shared/variant-record';
import type { Database } from '../database/database.ts';
import { LOCAL_LOGIN } from '../database/owners.ts';
import { checkRoom } from '../database/room.ts';
import { sql, type Sql } from '../database/sql.ts';
import { identitiesOf, variantIdentity } from '../genes/variant-alleles.ts';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import { nowReads, replaced } from '../http/replaced.ts';
import { CuratedLists, ENTRY_CAPTIONS, FULL_LIST, type CuratedList } from './curated-lists.ts';

interface EntryRow {
  id: number;
  createdDate: string;
  document: string;
}

/** The variants on the lists that users keep. */
export class VariantsLists {
  readonly lists: CuratedLists;
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
    this.lists = new CuratedLists(database, 'variants');
  }

  describe(list: CuratedList): VariantsListData {
    const { id, name, title, version, comment, publiclyAvailable, createdDate, mayEdit } = list;
    const { owner, ownerUserId = owner.id } = list;
    const account = this.database.get<{ login: string; name?: string }>`
      SELECT login, document ->> 'name' AS name FROM accounts WHERE id = ${ownerUserId}`;
    const login = account?.login ?? LOCAL_LOGIN;
    const ownerUser = { id: ownerUserId, login, name: account?.name || login };
    const ownerOrganization = owner.kind === 'organization' ? { id: owner.id, name: owner.name } : undefined;
    const details = { id, name, title, version, comment, publiclyAvailable, createdDate };
    return { ...details, ownerUser, ownerOrganization, mayEdit };
  }

  withEntries(list: CuratedList): VariantsListData {
    return { ...this.describe(list), detailedEntries: this.entries(list.id, sql`true`) };
  }

  add(caller: Caller, listId: string, entries: readonly AddVariantsListEntryRequest[]): VariantsListEntry[] {
    return this.database.atomically(() => {
      const { id } = this.lists.changeable(caller, listId);
      const createdDate = new Date().toISOString();
      const variants = JSON.stringify(entries.map(({ cpraHg38 }) => variantIdentity(cpraHg38)));
      const there = this.database.all<EntryRow>`
        SELECT id, createdDate, document FROM variants_list_entries
        WHERE listId = ${id} AND variant IN (SELECT value FROM json_each(${variants}))`;
      const byDocument = new Map(there.map((row) => [row.document, row]));
      const stored = entries.map((entry) => {
        const [variant, document] = [variantIdentity(entry.cpraHg38), JSON.stringify(entry)];
        const row =
          byDocument.get(document) ??
          this.database.get<EntryRow>`
            INSERT INTO variants_list_entries (listId, variant, createdDate, document)
            VALUES (${id}, ${variant}, ${createdDate}, ${document}) RETURNING id, createdDate, document`;
        const added = found(row, 'The entry');
        byDocument.set(document, added);
        return entryOf(added);
      });
      checkRoom(0, this.database.bytes`SELECT document FROM variants_list_entries WHERE listId = ${id}`, FULL_LIST);
      return stored;
    });
  }

  updateEntry(caller: Caller, listId: string, update: UpdateVariantsListEntryRequest): VariantsListEntry {
    const { pmids, comment, status, seen } = update;
    return this.database.atomically(() => {
      const { id, createdDate, ...before } = this.changeableEntry(caller, listId, update.id);
      const entry = replaced(before, { pmids, comment, status }, seen, (member) =>
        nowReads(ENTRY_CAPTIONS[member] ?? member, before[member]),
      );
      this.database.run`UPDATE variants_list_entries SET document = ${JSON.stringify(entry)} WHERE id = ${id}`;
      return { id, ...entry, createdDate };
    });
  }

  deleteEntry(caller: Caller, listId: string, id: string): void {
    this.database.run`DELETE FROM variants_list_entries WHERE id = ${this.changeableEntry(caller, listId, id).id}`;
  }

  presence(
    caller: Caller | undefined,
    ids: readonly number[] | undefined,
    inHg38: GenomicVariant,
  ): ListPresence | undefined {
    const isVariant = sql`variant IN (SELECT value FROM json_each(${JSON.stringify(identitiesOf(inHg38))}))`;
    return this.lists.presence(caller, ids, (id) => this.entries(id, isVariant).length > 0);
  }

  private changeableEntry(caller: Caller, listId: string, id: number | string): VariantsListEntry {
    return found(this.entries(this.lists.changeable(caller, listId).id, sql`id = ${id}`)[0], 'The entry');
  }

  private entries(listId: number, condition: Sql): VariantsListEntry[] {
    const rows = this.database.all<EntryRow>`
      SELECT id, createdDate, document FROM variants_list_entries WHERE listId = ${listId} AND ${condition} ORDER BY id`;
    return rows.map(entryOf);
  }
}

function entryOf({ id, createdDate, document }: EntryRow): VariantsListEntry {
  return { id, ...JSON.parse(document), createdDate };
}
