import { computed, linkedSignal, resource, signal, type Signal } from '@angular/core';
import { listNameFromTitle } from '#shared/curated-lists';
import type { ListPresence, MonitoredList } from '#shared/variant-record';
import { FIRST_LIST_VERSION } from '../genes-lists/genes-list-api';
import type { KnownList, ListCalls, ListTexts } from './list-kind';

function monitoredList({ id, name, title }: KnownList): MonitoredList {
  return { id: Number(id), identifier: String(id), title: title || name };
}

/** The user's lists, and which of them hold one variant or gene. It outlives the windows that change it. */
export class ItemLists {
  private readonly isAsked = signal(false);
  readonly availableLists = resource({
    params: () => this.isAsked() || undefined,
    loader: async () => (await this.calls.myLists({ size: 100 })).content.map(monitoredList),
  });

  private readonly locallyAddedEntries = linkedSignal({
    source: () => this.item(),
    computation: (): MonitoredList[] => [],
  });
  readonly allPresentLists = computed(() => {
    const present = this.presence()?.present ?? [];
    return [...present, ...withoutLists(this.locallyAddedEntries(), present)];
  });
  readonly absentEntries = computed(() => this.presence()?.absent ?? []);

  /** By title: lists that were made, but did not get their first entry. */
  private readonly unfilled = new Map<string, KnownList>();

  /** `item` is a text that changes when the variant or the gene does. */
  constructor(
    readonly texts: ListTexts,
    readonly calls: ListCalls,
    private readonly item: Signal<string>,
    private readonly presence: Signal<ListPresence | undefined>,
  ) {}

  /** Once, unless that failed or found none. */
  loadLists(): void {
    if (!this.isAsked()) this.isAsked.set(true);
    else if (!this.availableLists.hasValue() || this.availableLists.value().length === 0) this.availableLists.reload();
  }

  async addTo(list: MonitoredList): Promise<void> {
    const item = this.item();
    await this.calls.addItem(list.id);
    if (this.item() === item) this.locallyAddedEntries.update((added) => [...withoutLists(added, [list]), list]);
  }

  async addToNewList(title: string, ownerUserId: number): Promise<void> {
    const details = { name: listNameFromTitle(title), title, version: FIRST_LIST_VERSION, publiclyAvailable: false };
    const list = this.unfilled.get(title) ?? (await this.calls.createList({ ...details, ownerUserId }));
    this.unfilled.set(title, list);
    await this.addTo(monitoredList({ ...list, title }));
    this.unfilled.delete(title);
  }
}

export function withoutLists(lists: readonly MonitoredList[], others: readonly MonitoredList[]): MonitoredList[] {
  return lists.filter(({ id }) => !others.some((other) => other.id === id));
}
