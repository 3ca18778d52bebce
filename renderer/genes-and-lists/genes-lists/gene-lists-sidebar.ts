/*
 * Lists the gene lists in a sidebar, narrows them by a search and reports which one the user
 * picks. It keeps nothing but the search text: the lists and the selected id come in from the
 * parent, and a click only emits `chosen`. The highlight therefore moves when the parent passes
 * the new `selectedId` back. Submitting the search form sets `listFilter`, from which
 * `filteredLists` is derived.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePlus, lucideSearch } from '@ng-icons/lucide';

interface ListSummary {
  id: string;
  namespace: string;
  name: string;
  /**
   * Shown under the name, and searched as well. Without one, a fixed sentence takes its place,
   * which the search does not look at.
   */
  comment?: string;
  /**
   * Only displayed. The parent has to keep it current when genes are added or removed.
   */
  entriesCount: number;
}

/**
 * Finds and chooses a list. Its content is shown for as long as there are no lists to show. Icons are marked by their
 * place: `headingIcon`, `fieldIcon`, `searchIcon`, `noneIcon`.
 */
@Component({
  selector: 'app-gene-lists-sidebar',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucidePlus, lucideSearch })],
  host: { class: 'flex shrink-0 flex-col bg-base-100 max-md:max-h-72 max-md:border-b md:border-r' },
  template: `
    <aside class="flex min-h-0 flex-col">
      <header class="space-y-2 border-b p-3">
        <div class="flex items-center justify-between">
          <h1 class="flex items-center gap-1.5 text-section"><ng-content select="[headingIcon]" />Gene Lists</h1>
          <button
            type="button"
            class="icon-button"
            title="Create New List"
            aria-label="Create New List"
            (click)="createRequested.emit()"
          >
            <ng-icon name="lucidePlus" size="16" />
          </button>
        </div>
        <form class="flex gap-1" (submit)="$event.preventDefault(); listFilter.set(search.value)">
          <label class="input min-w-0 grow input-sm">
            <ng-content select="[fieldIcon]" />
            <input #search aria-label="Search lists" placeholder="Search lists..." />
          </label>
          <button class="btn btn-square btn-sm" title="Search Lists" aria-label="Search Lists">
            <ng-content select="[searchIcon]"><ng-icon name="lucideSearch" size="14" /></ng-content>
          </button>
        </form>
      </header>
      @if (lists()) {
        <nav aria-label="Gene lists" class="min-h-0 overflow-y-auto p-1.5">
          @for (list of filteredLists(); track list.id) {
            <button
              type="button"
              class="block w-full rounded-field px-2 py-1.5 text-left hover:bg-base-300 aria-[current=true]:bg-selected"
              [attr.aria-current]="list.id === selectedId()"
              (click)="chosen.emit(list.id)"
            >
              <span class="flex items-center gap-1" [title]="list.namespace + '/' + list.name">
                <span class="max-w-20 shrink-0 truncate text-muted">{{ list.namespace }}</span>
                <span class="text-muted">/</span>
                <span class="grow truncate font-medium">{{ list.name }}</span>
                <span class="tag text-muted">{{ list.entriesCount }}</span>
              </span>
              <span class="line-clamp-2 text-xs wrap-anywhere text-muted">{{
                list.comment || 'No description provided.'
              }}</span>
            </button>
          } @empty {
            <p class="flex flex-col items-center gap-2 p-4 text-center text-muted">
              <ng-content select="[noneIcon]" />
              {{ lists()?.length === 0 ? 'There are no gene lists yet.' : 'No lists found matching your search.' }}
            </p>
          }
        </nav>
      } @else {
        <ng-content />
      }
    </aside>
  `,
})
export class GeneListsSidebar {
  /**
   * Undefined and empty differ: undefined shows the projected content, such as a loading state,
   * while an empty array shows that there are no lists yet.
   */
  readonly lists = input.required<readonly ListSummary[] | undefined>();
  /**
   * Undefined marks no list as current, for example while a new one is being created.
   */
  readonly selectedId = input.required<string | undefined>();
  readonly createRequested = output();
  readonly chosen = output<string>();

  /**
   * Changes on submit, not with each keystroke.
   */
  protected readonly listFilter = signal('');
  protected readonly filteredLists = computed(() => {
    // Both sides are put in lower case, so "ANA" finds the namespace "ana".
    const wanted = this.listFilter().toLowerCase();
    // Undefined lists stay undefined. An empty search keeps all lists, since any name contains ''.
    // The parts are matched one by one, so "ana/list1" does not find the list that is displayed
    // that way.
    return this.lists()?.filter(({ name, namespace, comment }) =>
      [name, namespace, comment].some((text) => text?.toLowerCase().includes(wanted)),
    );
  });
}
