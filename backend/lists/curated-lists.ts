import type { ListDetails, ListFilter, ListUpdate } from '#shared/api/list-fields';
import { LIST_NAME, listNameFromTitle } from '#shared/curated-lists';
import type { ListPresence } from '#shared/variant-record';
import type { Database } from '../database/database.ts';
import { ownedWithin } from '../database/owners.ts';
import { sql, type Sql } from '../database/sql.ts';
import { checkRight, type Caller } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import { nowReads, replaced } from '../http/replaced.ts';
import { changeableBy, listOwner, ownerAfterSave, readableBy, type ListOwner } from './list-access.ts';

type ListDocument = ListDetails & { createdDate: string };

export interface CuratedList extends ListDocument {
  id: number;
  owner: ListOwner;
  namespace: string;
  /** The caller may. */
  mayEdit: boolean;
}

type ListId = number | string;

const CAPTIONS: Record<keyof ListDetails, string> = {
  name: 'Name',
  title: 'Title',
  version: 'Version',
  comment: 'Comment',
  publiclyAvailable: 'Publicly available',
  ownerOrganizationId: 'Namespace',
  ownerUserId: 'Owner',
};

/** Of what people note on an entry. */
export const ENTRY_CAPTIONS: Record<string, string> = {
  symbol: 'Gene',
  hgncId: 'HGNC ID',
  pmids: 'PMIDs',
  comment: 'Comment',
  status: 'Status',
};

export const FULL_LIST = 'This list is full. Begin another one for further entries.';

/** The lists of one kind without their entries: their details, their owners and who monitors them. */
export class CuratedLists {
  private readonly database: Database;
  private readonly kind: 'genes' | 'variants';

  constructor(database: Database, kind: 'genes' | 'variants') {
    this.database = database;
    this.kind = kind;
  }

  /** Every list that the caller may read: their own before the others', and the newest first. */
  search(caller: Caller | undefined, filter: ListFilter = {}): CuratedList[] {
    return this.page(caller, readableBy(caller), filter);
  }

  mine(caller: Caller, filter: ListFilter): CuratedList[] {
    return this.page(caller, changeableBy(caller), filter);
  }

  readable(caller: Caller | undefined, id: ListId): CuratedList {
    return shownTo(caller, this.findReadable(caller, id));
  }

  named(caller: Caller | undefined, namespace: string, name: string): CuratedList {
    const lists = this.select(caller, sql`name = ${name} AND ${readableBy(caller)}`);
    const list = lists.find((one) => one.namespace === namespace);
    return shownTo(caller, list);
  }

  /** Whatever changes a list or its entries asks here first. */
  changeable(caller: Caller, id: ListId): CuratedList {
    const list = this.readable(caller, id);
    if (!list.mayEdit) throw new HttpError(404, 'This list is not among yours. Only its owner can change it.');
    return list;
  }

  create(caller: Caller, details: ListDetails): CuratedList {
    return this.database.atomically(() => this.store(caller, details));
  }

  replace(caller: Caller, id: ListId, { seen, ...details }: ListUpdate): CuratedList {
    return this.database.atomically(() => {
      const before = this.changeable(caller, id);
      const { name, title, version, comment, publiclyAvailable, ownerUserId, ownerOrganizationId } = before;
      const stored = { name, title, version, comment, publiclyAvailable, ownerUserId, ownerOrganizationId };
      const wanted = { title: undefined, comment: undefined, ownerOrganizationId: undefined, ...details };
      const describe = (member: keyof ListDetails) =>
        nowReads(CAPTIONS[member], member === 'ownerOrganizationId' ? before.namespace : stored[member]);
      return this.store(caller, replaced(stored, wanted, seen, describe), before);
    });
  }

  delete(caller: Caller, id: ListId): void {
    this.database.run`DELETE FROM lists WHERE id = ${this.changeable(caller, id).id}`;
  }

  subscribe(caller: Caller, id: ListId): void {
    this.database.run`INSERT OR IGNORE INTO list_subscriptions VALUES (${caller.id}, ${this.readable(caller, id).id})`;
  }

  /** Also from a list that the caller can no longer read. */
  unsubscribe(caller: Caller, id: ListId): void {
    this.database.run`
      DELETE FROM list_subscriptions
      WHERE ownerId = ${caller.id} AND listId = (SELECT id FROM lists WHERE id = ${id} AND kind = ${this.kind})`;
  }

  subscribed(caller: Caller): CuratedList[] {
    const monitored = sql`id IN (SELECT listId FROM list_subscriptions WHERE ownerId = ${caller.id})`;
    return this.select(caller, sql`${monitored} AND ${readableBy(caller)}`);
  }

  /** Without ids, of the lists that the caller monitors. One that they may not read is neither present nor absent. */
  presence(
    caller: Caller | undefined,
    ids: readonly number[] | undefined,
    holdsItem: (listId: number) => boolean,
  ): ListPresence | undefined {
    const named = ids && [...new Set(ids)].flatMap((id) => this.findReadable(caller, id) ?? []);
    const lists = named ?? (caller ? this.subscribed(caller) : []);
    if (!ids && lists.length === 0) return undefined;
    const monitored = lists.map(({ id, namespace, name, title }) => ({
      id,
      identifier: `${namespace}/${name}`,
      title,
    }));
    const { present = [], absent = [] } = Object.groupBy(monitored, ({ id }) => (holdsItem(id) ? 'present' : 'absent'));
    return { present, absent };
  }

  private store(caller: Caller, details: ListDetails, before?: CuratedList): CuratedList {
    const ownerId = ownerAfterSave(caller, details.ownerOrganizationId, before?.owner);
    const document: ListDocument = {
      ...details,
      ...(!LIST_NAME.test(details.name) && { name: listNameFromTitle(details.name), title: details.name }),
      ownerUserId: details.ownerOrganizationId === undefined ? ownerId : (before?.ownerUserId ?? caller.id),
      createdDate: before?.createdDate ?? new Date().toISOString(),
    };
    const { name, publiclyAvailable } = document;
    const [namesake] = this.select(caller, sql`ownerId = ${ownerId} AND name = ${name} AND id IS NOT ${before?.id}`);
    if (namesake) throw new HttpError(409, `This owner already has a list named "${name}". Choose another name.`);

    const stored = this.database.get<{ id: number }>`
      INSERT INTO lists (id, kind, ownerId, name, publiclyAvailable, document)
      VALUES (${before?.id}, ${this.kind}, ${ownerId}, ${name}, ${Number(publiclyAvailable)}, ${JSON.stringify(document)})
      ON CONFLICT (id) DO UPDATE SET (ownerId, name, publiclyAvailable, document) =
        (excluded.ownerId, excluded.name, excluded.publiclyAvailable, excluded.document)
      RETURNING id`;
    return this.readable(caller, found(stored, 'The list').id);
  }

  private findReadable(caller: Caller | undefined, id: ListId): CuratedList | undefined {
    return this.select(caller, sql`id = ${id} AND ${readableBy(caller)}`)[0];
  }

  private page(caller: Caller | undefined, allowed: Sql, filter: ListFilter): CuratedList[] {
    const { ownerUserId, ownerOrganizationId, namePattern = '', page = 0, size } = filter;
    const ownerId = ownerOrganizationId ?? ownerUserId;
    const isCaller = caller && ownerId === caller.id;
    const ofOwner = isCaller ? ownedWithin(caller, undefined) : sql`ownerId = coalesce(${ownerId}, ownerId)`;
    const matching = sql`${allowed} AND ${ofOwner} AND instr(lower(name), ${namePattern.toLowerCase()})`;
    return this.select(caller, matching, sql`LIMIT ${size ?? -1} OFFSET ${page * (size ?? 0)}`);
  }

  private select(caller: Caller | undefined, condition: Sql, limit = sql``): CuratedList[] {
    const rows = this.database.all<{ id: number; ownerId: number; document: string; isOwn: number }>`
      SELECT id, ownerId, document, ${changeableBy(caller)} AS isOwn FROM lists
      WHERE kind = ${this.kind} AND ${condition} ORDER BY isOwn DESC, id DESC ${limit}`;
    return rows.map(({ id, ownerId, document, isOwn }) => {
      const owner = listOwner(this.database, ownerId);
      const namespace = owner.kind === 'user' ? owner.login : `@${this.kind === 'genes' ? owner.publicId : owner.name}`;
      return { ...JSON.parse(document), id, owner, namespace, mayEdit: Boolean(isOwn) };
    });
  }
}

/** Somebody who is not signed in may well own the list, and is told to sign in whether it exists or not. */
function shownTo(caller: Caller | undefined, list: CuratedList | undefined): CuratedList {
  if (!list) checkRight(caller, 'signed-in');
  return found(list, 'The list');
}
