/*
 * Gives the app one promise-returning method for each backend operation on variants lists. A
 * method pairs an endpoint description with its path parameters, query or body, passes both to
 * `ApiHttp`, and takes the first value of the answer with `firstValueFrom`. It keeps no state and
 * catches nothing, so a failed request rejects the promise and the caller has to deal with it.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { ListDetails, ListFilter, ListUpdate } from '#shared/api/list-fields';
import {
  addVariantsListEntries,
  addVariantsListEntry,
  createVariantsList,
  deleteVariantsListEntry,
  exportVariantsList,
  getNamedVariantsList,
  getVariantsListWithDetails,
  listMyVariantsLists,
  listSubscribedVariantsLists,
  listVariantsListsOfNamespace,
  subscribeToVariantsList,
  unsubscribeFromVariantsList,
  updateVariantsList,
  updateVariantsListEntry,
  type AddVariantsListEntryRequest,
  type UpdateVariantsListEntryRequest,
} from '#shared/api/variants-lists';
import { ApiHttp } from '../../frame/api/api-http';

/**
 * Goes with the calls that change a stored list or its entries through a body; creation and the
 * calls without a body do without it.
 */
const headers = { 'Content-Type': 'application/json', Accept: 'application/json' };

@Injectable({ providedIn: 'root' })
export class VariantsListApiService {
  private readonly http = inject(ApiHttp);

  /**
   * Creation is the one operation that goes through `make` instead of `call`.
   */
  createVariantsList(body: ListDetails) {
    return firstValueFrom(this.http.make(createVariantsList, { body }));
  }

  getVariantsListWithDetails(id: number) {
    return firstValueFrom(this.http.call(getVariantsListWithDetails, { params: { id } }));
  }

  /**
   * With `name` and `version` left out, it asks for the lists of the whole namespace, as the
   * overview page does.
   */
  getVariantsListByNamespaceAndNameAndVersion(query: { namespace: string; name?: string; version?: string }) {
    return firstValueFrom(this.http.call(listVariantsListsOfNamespace, { query }));
  }

  getVariantsListByNamespaceAndNameWithDetails(namespace: string, name: string) {
    return firstValueFrom(this.http.call(getNamedVariantsList, { query: { namespace, name } }));
  }

  updateVariantsList(id: number, body: ListUpdate) {
    return firstValueFrom(this.http.call(updateVariantsList, { params: { id }, body, headers }));
  }

  addEntry(id: number, body: AddVariantsListEntryRequest) {
    return firstValueFrom(this.http.call(addVariantsListEntry, { params: { id }, body, headers }));
  }

  addEntries(id: number, body: readonly AddVariantsListEntryRequest[]) {
    return firstValueFrom(this.http.call(addVariantsListEntries, { params: { id }, body, headers }));
  }

  /**
   * `id` is the list's and goes into the path; the entry to change is named by the `id` inside
   * `body`.
   */
  updateEntry(id: number, body: UpdateVariantsListEntryRequest) {
    return firstValueFrom(this.http.call(updateVariantsListEntry, { params: { id }, body, headers }));
  }

  deleteEntry(id: number, variantEntryId: number) {
    return firstValueFrom(this.http.call(deleteVariantsListEntry, { params: { id, variantEntryId } }));
  }

  listMyVariantsLists(query: ListFilter) {
    return firstValueFrom(this.http.call(listMyVariantsLists, { query }));
  }

  exportVariantsList(id: number) {
    return firstValueFrom(this.http.call(exportVariantsList, { params: { id } }));
  }

  subscribeToList(id: number) {
    return firstValueFrom(this.http.call(subscribeToVariantsList, { params: { id } }));
  }

  unsubscribeFromList(id: number) {
    return firstValueFrom(this.http.call(unsubscribeFromVariantsList, { params: { id } }));
  }

  getSubscribedLists() {
    return firstValueFrom(this.http.call(listSubscribedVariantsLists));
  }
}
