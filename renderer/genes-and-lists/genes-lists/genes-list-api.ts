/*
 * Turns requests about genes lists, their entries, subscriptions and the gene look-up into
 * promises. A method hands an endpoint description from the shared API to `ApiHttp`, with
 * parameters, query or body put in their places, and waits for the first value of the observable.
 * Nothing is kept between calls, so the order of requests is up to the callers. Failures are not
 * caught here: they reject the promise, as would an observable that ends without a value.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { autocompleteHgncGenes, getGeneByHgncId, getGeneBySymbol } from '#shared/api/genes';
import {
  addGenesListEntries,
  addGenesListEntry,
  createGenesList,
  deleteGenesList,
  deleteGenesListEntry,
  getGenesList,
  getGenesListHgncIds,
  getGenesListSymbols,
  getGenesListWithEntries,
  listMyGenesLists,
  listSubscribedGenesLists,
  searchGenesLists,
  subscribeToGenesList,
  unsubscribeFromGenesList,
  updateGenesList,
  updateGenesListEntry,
  type GenesListEntryRequest,
} from '#shared/api/genes-lists';
import type { ListDetails, ListFilter, ListUpdate } from '#shared/api/list-fields';
import { ApiHttp } from '../../frame/api/api-http';

/** Of a genes list, and of a list that is made on the variant page. */
export const FIRST_LIST_VERSION = '1.0.0';

/**
 * Both forms are accepted for a list, while an entry is named by a string in `updateEntry` and
 * `deleteEntry`.
 */
type ListId = string | number;

/** The client of the genes lists, and of the look-up that finds genes for them. */
@Injectable({ providedIn: 'root' })
export class GenesListApi {
  private readonly http = inject(ApiHttp);

  /**
   * Goes through `make`, where the other methods use `call`. There is no id to pass yet:
   * `GenesListSaver` takes it from the answer.
   */
  createGenesList(body: ListDetails) {
    return firstValueFrom(this.http.make(createGenesList, { body }));
  }

  getGenesList(id: ListId) {
    return firstValueFrom(this.http.call(getGenesList, { params: { id } }));
  }

  getGenesListWithEntries(id: ListId) {
    return firstValueFrom(this.http.call(getGenesListWithEntries, { params: { id } }));
  }

  /**
   * The body may carry `seen`, which `GenesListSaver` adds for a list that was loaded and leaves
   * out for one that it created itself.
   */
  updateGenesList(id: ListId, body: ListUpdate) {
    return firstValueFrom(this.http.call(updateGenesList, { params: { id }, body }));
  }

  deleteGenesList(id: ListId) {
    return firstValueFrom(this.http.call(deleteGenesList, { params: { id } }));
  }

  addEntry(id: ListId, body: GenesListEntryRequest) {
    return firstValueFrom(this.http.call(addGenesListEntry, { params: { id }, body }));
  }

  /**
   * Sends the whole batch in one request, so it can break off as a whole but needs no loop in the
   * caller.
   */
  addEntries(id: ListId, body: readonly GenesListEntryRequest[]) {
    return firstValueFrom(this.http.call(addGenesListEntries, { params: { id }, body }));
  }

  /**
   * The parameters name only the list; the entry is found by the `id` inside the body.
   * `deleteEntry` has no body and passes both ids as parameters.
   */
  updateEntry(id: ListId, body: GenesListEntryRequest & { id: string }) {
    return firstValueFrom(this.http.call(updateGenesListEntry, { params: { id }, body }));
  }

  deleteEntry(id: ListId, entryId: string) {
    return firstValueFrom(this.http.call(deleteGenesListEntry, { params: { id, entryId } }));
  }

  searchGenesLists(query: ListFilter) {
    return firstValueFrom(this.http.call(searchGenesLists, { query }));
  }

  listMyGenesLists(query: ListFilter) {
    return firstValueFrom(this.http.call(listMyGenesLists, { query }));
  }

  /**
   * The outer `query` holds the request's query parameters, the inner one the typed text:
   * `autocompleteGene('BRC')` sends `{ query: 'BRC', maxResults: 10 }`.
   */
  autocompleteGene(query: string, maxResults = 10) {
    return firstValueFrom(this.http.call(autocompleteHgncGenes, { query: { query, maxResults } }));
  }

  getGeneBySymbol(symbol: string) {
    return firstValueFrom(this.http.call(getGeneBySymbol, { params: { symbol } }));
  }

  getGeneByHgncId(hgncId: number) {
    return firstValueFrom(this.http.call(getGeneByHgncId, { params: { hgncId } }));
  }

  getSymbols(identifier: string) {
    return firstValueFrom(this.http.call(getGenesListSymbols, { query: { identifier } }));
  }

  getHgncIds(identifier: string) {
    return firstValueFrom(this.http.call(getGenesListHgncIds, { query: { identifier } }));
  }

  subscribeToList(id: ListId) {
    return firstValueFrom(this.http.call(subscribeToGenesList, { params: { id } }));
  }

  unsubscribeFromList(id: ListId) {
    return firstValueFrom(this.http.call(unsubscribeFromGenesList, { params: { id } }));
  }

  getSubscribedLists() {
    return firstValueFrom(this.http.call(listSubscribedGenesLists));
  }
}
