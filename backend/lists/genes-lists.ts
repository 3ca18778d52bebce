import { randomUUID } from 'node:crypto';
import type { GenesList, GenesListEntry, GenesListEntryRequest, GenesListEntryUpdate } from '#shared/api/genes-lists';
import type { ListPresence } from '#shared/variant-record';
import type { Database } from '../database/database.ts';
import { checkRoom } from '../database/room.ts';
import type { Caller } from '../http/caller.ts';
import { found } from '../http/http-error.ts';
import { nowReads, replaced } from '../http/replaced.ts';
import { CuratedLists, ENTRY_CAPTIONS, FULL_LIST, type CuratedList } from './curated-lists.ts';

/** The genes on the lists that users keep. */
export class GenesLists {
  readonly lists: CuratedLists;
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
    this.lists = new CuratedLists(database, 'genes');
  }

  describe(list: CuratedList): GenesList {
    const { id, owner: _owner, mayEdit: _mayEdit, ...details } = list;
    const counted = this.database.get<{ entries: number }>`
      SELECT count(*) AS entries FROM genes_list_entries WHERE listId = ${id}`;
    return { ...details, id: String(id), entriesCount: counted?.entries ?? 0 };
  }

  entriesOf({ id }: Pick<CuratedList, 'id'>): GenesListEntry[] {
    return this.database.documents`SELECT document FROM genes_list_entries WHERE listId = ${id} ORDER BY position`;
  }

  add(caller: Caller, listId: string, genes: readonly GenesListEntryRequest[]): GenesListEntry[] {
    return this.database.atomically(() => {
      const list = this.lists.changeable(caller, listId);
      const createdDate = new Date().toISOString();
      const entries = genes.map((gene) => entryOf(gene, { id: randomUUID(), createdDate }));
      for (const entry of entries) {
        this.database.run`
          INSERT INTO genes_list_entries (id, listId, document) VALUES (${entry.id}, ${list.id}, ${JSON.stringify(entry)})`;
      }
      const bytes = this.database.bytes`SELECT document FROM genes_list_entries WHERE listId = ${list.id}`;
      checkRoom(0, bytes, FULL_LIST);
      return entries;
    });
  }

  replaceEntry(caller: Caller, listId: string, { seen, ...gene }: GenesListEntryUpdate): GenesListEntry {
    return this.database.atomically(() => {
      const before = this.changeableEntry(caller, listId, gene.id);
      const wanted = { hgncId: undefined, comment: undefined, pmids: undefined, status: undefined, ...gene };
      const changed = replaced(before, wanted, seen && { ...seen, id: gene.id }, (member) =>
        nowReads(ENTRY_CAPTIONS[member] ?? member, before[member]),
      );
      const entry = entryOf(changed, before);
      this.database.run`UPDATE genes_list_entries SET document = ${JSON.stringify(entry)} WHERE id = ${entry.id}`;
      return entry;
    });
  }

  deleteEntry(caller: Caller, listId: string, id: string): void {
    this.database.run`DELETE FROM genes_list_entries WHERE id = ${this.changeableEntry(caller, listId, id).id}`;
  }

  /** The number finds a gene that was renamed, and the symbol one that has no number. */
  presence(
    caller: Caller | undefined,
    ids: readonly number[] | undefined,
    gene: Partial<GenesListEntryRequest>,
  ): ListPresence | undefined {
    const isGene = ({ symbol, hgncId }: GenesListEntry) =>
      hgncId && gene.hgncId ? hgncId === gene.hgncId : symbol.toUpperCase() === gene.symbol?.toUpperCase();
    return this.lists.presence(caller, ids, (id) => this.entriesOf({ id }).some(isGene));
  }

  private changeableEntry(caller: Caller, listId: string, id: string): GenesListEntry {
    const [entry] = this.database.documents<GenesListEntry>`
      SELECT document FROM genes_list_entries WHERE id = ${id} AND listId = ${this.lists.changeable(caller, listId).id}`;
    return found(entry, 'The entry');
  }
}

function entryOf(gene: GenesListEntryRequest, { id, createdDate }: Pick<GenesListEntry, 'id' | 'createdDate'>) {
  return { ...gene, hgncId: gene.hgncId || undefined, id, createdDate };
}
