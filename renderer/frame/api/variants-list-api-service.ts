/*
 * Reads and edits variants lists, their entries and the user's subscriptions over REST. Each
 * method sends one request and turns its stream into a promise, so the request starts with the
 * call and a failure rejects the promise. Calls that send a list or entries as their body share
 * the same JSON headers.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiHttp } from './api-http';
import { path } from './api-path';
import type { GenomicVariant } from '#shared/genome-records';

/**
 * A stored entry, with the id that updateEntry and deleteEntry need to name it.
 */
export interface VariantsListEntry {
  id: number;
  cpraHg38: GenomicVariant;
  transcript?: string;
  comment?: string;
  pmids?: number[];
  geneSymbol?: string;
  geneHgncId?: number;
  hgvsc?: string;
  hgvsp?: string;
  valid?: boolean;
  status?: string;
  createdDate?: string;
}

/**
 * The owner comes back here as an object with a login or a name, whereas changes and filters name
 * it by a numeric id. Entries are optional, so a reader must cope with a list that comes without
 * them.
 */
export interface VariantsListData {
  id: number;
  name: string;
  title?: string;
  comment?: string;
  version?: string;
  publiclyAvailable?: boolean;
  ownerUser?: { login: string };
  ownerOrganization?: { name: string };
  entries?: VariantsListEntry[];
}

/**
 * Each field is optional. Entries are not among them: they are edited through the entry methods.
 */
export type VariantsListChanges = Partial<
  Pick<VariantsListData, 'name' | 'title' | 'comment' | 'version' | 'publiclyAvailable'>
> & { ownerUserId?: number; ownerOrganizationId?: number };

/**
 * A type alias and not an interface: only an alias can be assigned to a type with an index
 * signature, such as a general record of query parameters.
 */
export type VariantsListFilter = {
  ownerUserId?: number;
  ownerOrganizationId?: number;
  namePattern?: string;
  page?: number;
  size?: number;
  sort?: string[];
};

/**
 * What a caller supplies for a new entry: the id is left out, and the answer to addEntry is typed
 * with one.
 */
type NewEntry = Omit<VariantsListEntry, 'id'>;

const LISTS = '/api-x/v1/variants-lists';
const AS_JSON = { headers: { 'Content-Type': 'application/json', Accept: 'application/json' } };

@Injectable({ providedIn: 'root' })
export class VariantsListApiService {
  private readonly http = inject(ApiHttp);

  createVariantsList(request: VariantsListChanges) {
    return firstValueFrom(this.http.post<VariantsListData>(LISTS, request, AS_JSON));
  }

  getVariantsListWithDetails(listId: number) {
    // The suffix joins the last segment of LISTS, so list 7 is read from
    // "/api-x/v1/variants-lists-with-details/7", not from below "/variants-lists/7".
    return firstValueFrom(this.http.get<VariantsListData>(LISTS + path`-with-details/${listId}`));
  }

  getVariantsListByNamespaceAndNameAndVersion(params: { namespace: string; name?: string; version?: string }) {
    return firstValueFrom(
      this.http.get<{ variantsLists: VariantsListData[] }>(`${LISTS}-by-namespace-name-version`, { params }),
    );
  }

  getVariantsListByNamespaceAndNameWithDetails(namespace: string, name: string) {
    return firstValueFrom(
      this.http.get<VariantsListData>(`${LISTS}-by-namespace-name-with-details`, { params: { namespace, name } }),
    );
  }

  updateVariantsList(listId: number, changes: VariantsListChanges) {
    return firstValueFrom(this.http.put(LISTS + path`/${listId}`, changes, AS_JSON));
  }

  addEntry(listId: number, entry: NewEntry) {
    return firstValueFrom(this.http.post<VariantsListEntry>(LISTS + path`/${listId}/entries`, entry, AS_JSON));
  }

  addEntries(listId: number, entries: readonly NewEntry[]) {
    return firstValueFrom(this.http.post<VariantsListEntry[]>(LISTS + path`/${listId}/entries/bulk`, entries, AS_JSON));
  }

  /**
   * The entry's id goes in the body, not in the address as in deleteEntry. The type admits only
   * pmids, comment and status besides it.
   */
  updateEntry(listId: number, entry: Pick<VariantsListEntry, 'id' | 'pmids' | 'comment' | 'status'>) {
    return firstValueFrom(this.http.put(LISTS + path`/${listId}/entries`, entry, AS_JSON));
  }

  deleteEntry(listId: number, entryId: number) {
    return firstValueFrom(this.http.delete(LISTS + path`/${listId}/entries/${entryId}`));
  }

  listMyVariantsLists(params: VariantsListFilter) {
    return firstValueFrom(this.http.get<{ content: VariantsListData[] }>(`${LISTS}/my`, { params }));
  }

  exportVariantsList(listId: number) {
    return firstValueFrom(this.http.get(LISTS + path`/${listId}/export`));
  }

  /**
   * Subscribing and unsubscribing use the same address and differ only in the HTTP method. The
   * answer is awaited but dropped, so callers learn only of success or failure.
   */
  async subscribeToList(listId: number): Promise<void> {
    await firstValueFrom(this.http.post(LISTS + path`/${listId}/subscribe`, null));
  }

  async unsubscribeFromList(listId: number): Promise<void> {
    await firstValueFrom(this.http.delete(LISTS + path`/${listId}/subscribe`));
  }

  getSubscribedLists() {
    return firstValueFrom(this.http.get<VariantsListData[]>(`${LISTS}/subscribed`));
  }
}
