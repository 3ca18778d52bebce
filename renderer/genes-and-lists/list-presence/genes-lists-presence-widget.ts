/*
 * Connects the general display of list presence to genes. It builds an `ItemLists` whose requests
 * go to `GenesListApi`, gives it to `ListsPresence`, and passes the changed list ids on to the
 * parent.
 */
import { Component, inject, input, output } from '@angular/core';
import type { ListPresence } from '#shared/variant-record';
import { GenesListApi } from '../genes-lists/genes-list-api';
import { ItemLists } from './item-lists';
import { GENE_TEXTS } from './list-kind';
import { ListsPresence } from './lists-presence';

@Component({
  selector: 'app-genes-lists-presence-widget',
  imports: [ListsPresence],
  template: `<app-lists-presence [lists]="lists" (monitoredListIdsChange)="monitoredListIdsChange.emit($event)" />`,
})
export class GenesListsPresenceWidget {
  readonly geneSymbol = input.required<string>();
  readonly hgncId = input<number>();
  readonly genesListsGenePresence = input<ListPresence>();
  readonly monitoredListIdsChange = output<number[]>();

  private readonly api = inject(GenesListApi);

  /**
   * Receives the input signals themselves, not their values, so the same object can follow a
   * change of gene.
   */
  protected readonly lists = new ItemLists(
    GENE_TEXTS,
    {
      myLists: (filter) => this.api.listMyGenesLists(filter),
      subscribedLists: () => this.api.getSubscribedLists(),
      subscribe: (id) => this.api.subscribeToList(id),
      unsubscribe: (id) => this.api.unsubscribeFromList(id),
      createList: (details) => this.api.createGenesList(details),
      // The gene is read at the moment of adding; one without an HGNC id is sent with 0.
      addItem: (id) => this.api.addEntry(id, { symbol: this.geneSymbol(), hgncId: this.hgncId() ?? 0 }),
    },
    this.geneSymbol,
    this.genesListsGenePresence,
  );
}
