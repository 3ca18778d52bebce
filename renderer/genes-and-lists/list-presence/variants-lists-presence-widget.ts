/*
 * Binds the shared presence row to genomic variants by building an `ItemLists` from the variant
 * texts, the variant lists API and this widget's inputs. The row then does the work, and the ids
 * of a save pass through to the parent.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import type { GenomicVariant } from '#shared/genome-records';
import type { ListPresence } from '#shared/variant-record';
import { variantText } from '#shared/variant-text';
import { VariantsListApiService } from '../variants-lists/variants-list-api-service';
import { ItemLists } from './item-lists';
import { VARIANT_TEXTS } from './list-kind';
import { ListsPresence } from './lists-presence';

@Component({
  selector: 'app-variants-lists-presence-widget',
  imports: [ListsPresence],
  template: `<app-lists-presence [lists]="lists" (monitoredListIdsChange)="monitoredListIdsChange.emit($event)" />`,
})
export class VariantsListsPresenceWidget {
  readonly variant = input.required<GenomicVariant>();
  readonly variantsListsVariantPresence = input<ListPresence>();
  readonly monitoredListIdsChange = output<number[]>();

  private readonly api = inject(VariantsListApiService);

  /**
   * Must stand below the inputs and the API, as fields are set in order and the presence signal is
   * handed over at once. The required variant has no value yet at this point, so it is read only
   * inside functions that run later.
   */
  protected readonly lists = new ItemLists(
    VARIANT_TEXTS,
    {
      myLists: (filter) => this.api.listMyVariantsLists(filter),
      subscribedLists: () => this.api.getSubscribedLists(),
      subscribe: (id) => this.api.subscribeToList(id),
      unsubscribe: (id) => this.api.unsubscribeFromList(id),
      createList: (details) => this.api.createVariantsList(details),
      // Reads the variant when the entry is sent, not when the dialog was opened.
      addItem: (id) => this.api.addEntry(id, { cpraHg38: this.variant(), valid: true }),
      logSave: (added, removed) =>
        console.debug('Saving monitored lists. To subscribe:', added, 'To unsubscribe:', removed),
    },
    computed(() => variantText(this.variant())),
    this.variantsListsVariantPresence,
  );
}
