import { Component, inject, resource, signal } from '@angular/core';
import { provideIcons } from '@ng-icons/core';
import { lucideList } from '@ng-icons/lucide';
import type { GenesList, GenesListWithEntries } from '#shared/api/genes-lists';
import { LoadState } from '../../frame/loading/load-state';
import { keepUpToDate, valueIn } from '../../frame/loading/on-return';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { ScreenState } from '../../frame/widgets/screen-state';
import { GeneListsSidebar } from './gene-lists-sidebar';
import { GenesListApi } from './genes-list-api';
import { GenesListEditor } from './genes-list-editor';
import { GenesListView } from './genes-list-view';

const MOST_LISTS = 100;

/** Browses, creates and edits genes lists. It is no mockup: its route knows it by the name of the first design. */
@Component({
  selector: 'app-gene-lists-page-mockup',
  imports: [GeneListsSidebar, GenesListEditor, GenesListView, LoadState, ScreenState],
  viewProviders: [provideIcons({ lucideList })],
  host: { class: 'flex flex-1 flex-col md:h-[calc(100dvh-2.5rem)] md:flex-none md:flex-row' },
  templateUrl: './gene-lists-page.component.html',
})
export class GeneListsPageMockup {
  private readonly api = inject(GenesListApi);

  protected readonly lists = resource({ loader: () => this.searchLists() });
  /** A new object for every choice: the same list is read again. */
  protected readonly selected = signal<{ id: string } | undefined>(undefined);
  protected readonly loaded = resource({ params: this.selected, loader: ({ params }) => this.loadList(params.id) });
  /** One at most. Each is an editor of its own, so that nothing of one draft stays in the next. */
  protected readonly edits = signal<{ list?: GenesListWithEntries }[]>([]);

  constructor() {
    keepUpToDate({
      shown: () => valueIn(this.lists),
      read: () => this.searchLists(),
      show: (lists) => this.lists.set(lists),
    });
    keepUpToDate({
      shown: () => valueIn(this.loaded),
      read: () => this.api.getGenesListWithEntries(this.selected()?.id ?? ''),
      show: (list) => this.loaded.set(list),
    });
  }

  protected selectList(id: string | undefined): void {
    this.edits.set([]);
    this.selected.set(id === undefined ? undefined : { id });
  }

  protected createNewList(): void {
    this.selected.set(undefined);
    this.edits.set([{}]);
  }

  /** Also a save that failed has stored some of its steps. */
  protected loadLists(): void {
    reloadAfresh(this.lists);
  }

  private async searchLists(): Promise<GenesList[]> {
    return (await this.api.searchGenesLists({ size: MOST_LISTS })).content;
  }

  private async loadList(id: string): Promise<GenesListWithEntries> {
    const list = await this.api.getGenesListWithEntries(id);
    // Writing to the resource would end a load that is under way.
    if (this.lists.hasValue() && !this.lists.isLoading()) {
      this.lists.update((lists) =>
        lists?.map((one) => (one.id === id ? { ...one, entriesCount: list.entries.length } : one)),
      );
    }
    return list;
  }
}
