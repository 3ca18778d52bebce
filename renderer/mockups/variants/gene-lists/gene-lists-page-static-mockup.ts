/*
 * Joins a sidebar, a browser and an editor around one signal of gene lists. A choice in the
 * sidebar sets selected, from which selectedList finds the list to show; creating or editing puts
 * one entry into edits, which draws the editor and hides the browser. The editor writes to
 * geneLists through its two-way binding and then reports the id, on which the page closes it and
 * selects the stored list. Both selected and edits hold wrapper objects that the template tracks
 * by identity, so a new object means a newly built component.
 */
import { Component, computed, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideArrowRight,
  lucideFileText,
  lucideLink,
  lucidePencil,
  lucidePlus,
  lucideSearch,
  lucideSearchX,
} from '@ng-icons/lucide';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { GeneEntriesBrowser } from '../../../genes-and-lists/genes-lists/gene-entries-browser';
import { GeneListsSidebar } from '../../../genes-and-lists/genes-lists/gene-lists-sidebar';
import { GeneListEditorMockup } from './gene-list-editor-mockup';
import { generateMockData, type MockGeneList } from './gene-lists';

/** Browses, creates and edits gene lists that last as long as the screen. */
@Component({
  selector: 'app-gene-lists-page-mockup',
  imports: [GeneEntriesBrowser, GeneListEditorMockup, GeneListsSidebar, NgIcon, ScreenState],
  viewProviders: [
    provideIcons({
      lucideArrowRight,
      lucideFileText,
      lucideLink,
      lucidePencil,
      lucidePlus,
      lucideSearch,
      lucideSearchX,
    }),
  ],
  host: {
    class:
      'flex flex-col border sm:**:data-details:grid-cols-[2fr_1fr] sm:**:data-details:divide-x md:h-[calc(100dvh-2.5rem)] md:flex-row',
  },
  template: `
    <app-gene-lists-sidebar
      class="md:w-80"
      [lists]="summaries()"
      [selectedId]="selected()?.id"
      (createRequested)="createNewList()"
      (chosen)="selectList($event)"
    >
      <ng-icon headingIcon name="lucideLink" size="14" class="text-muted!" />
      <ng-icon fieldIcon name="lucideSearch" size="14" class="text-muted!" />
      <ng-icon searchIcon name="lucideArrowRight" size="14" />
      <ng-icon noneIcon name="lucideSearchX" size="20" />
    </app-gene-lists-sidebar>
    <div class="min-w-0 flex-1 md:overflow-y-auto">
      @for (edit of edits(); track edit) {
        <app-gene-list-editor-mockup
          [list]="edit.list"
          [(lists)]="geneLists"
          [(expanded)]="expandedGenes"
          (saved)="showSaved($event)"
          (closed)="edits.set([])"
        />
      }
      @if (selectedList(); as list) {
        <!-- Only hidden while it is edited: after "Cancel", its search and page are still there. -->
        <div class="flex flex-col gap-4 p-4 sm:p-6 md:max-h-full" [hidden]="edits().length > 0">
          <header class="flex items-start gap-3">
            <div class="min-w-0 grow wrap-anywhere">
              <span class="tag text-secondary uppercase">{{ list.namespace }}</span>
              <h2 class="text-title">{{ list.name }}</h2>
              <p class="whitespace-pre-line text-muted">{{ list.comment }}</p>
            </div>
            <button type="button" class="btn" (click)="editList(list)">
              <ng-icon name="lucidePencil" size="14" />Edit List
            </button>
          </header>
          @for (choice of [selected()]; track choice) {
            <!-- On a wide window the table scrolls below its toolbar. -->
            <app-gene-entries-browser
              class="md:flex md:min-h-64 md:flex-col md:*:flex md:*:min-h-0 md:*:flex-col"
              [entries]="list.entries"
              [(pageSize)]="genesPerPage"
              [(expanded)]="expandedGenes"
            >
              <ng-icon fieldIcon name="lucideSearch" size="14" class="text-muted!" />
            </app-gene-entries-browser>
          }
        </div>
      } @else if (edits().length === 0) {
        <app-screen-state
          state="empty"
          icon="lucideFileText"
          heading="No List Selected"
          detail="Select a gene list from the sidebar to view its contents, or create a new list to get started."
        >
          <button type="button" class="btn btn-primary" (click)="createNewList()">
            <ng-icon name="lucidePlus" size="14" />Create New List
          </button>
        </app-screen-state>
      }
    </div>
  `,
})
export class GeneListsPageStaticMockup {
  /**
   * Generated anew for each instance of the page, so saved changes go when it is destroyed.
   */
  protected readonly geneLists = signal<readonly MockGeneList[]>(generateMockData());
  /**
   * The count is derived from the entries, so the sidebar follows each save by itself.
   */
  protected readonly summaries = computed(() =>
    this.geneLists().map((list) => ({ ...list, entriesCount: list.entries.length })),
  );
  /** A new object for every choice and save, with which search and page start afresh. */
  protected readonly selected = signal<{ id: string } | undefined>(undefined);
  /**
   * Undefined without a choice, or when the id is in no list. The template then shows the empty
   * state, unless an editor is open.
   */
  protected readonly selectedList = computed(() => this.geneLists().find(({ id }) => id === this.selected()?.id));
  /** One at most. Each is an editor of its own, so that nothing of one draft stays in the next. */
  protected readonly edits = signal<{ list?: MockGeneList }[]>([]);
  /**
   * Bound both ways to the editor as well as the browser, so rows opened in one would be open in
   * the other. It is therefore emptied when a list is chosen or an editor opened.
   */
  protected readonly expandedGenes = signal<readonly string[]>([]);
  /**
   * Kept here because the browser is rebuilt with each choice and would otherwise forget the page
   * size.
   */
  protected readonly genesPerPage = signal(50);

  /**
   * Also closes an open editor and drops its unsaved draft. Choosing the list that is already
   * shown makes a new object as well, so its search and page start again.
   */
  protected selectList(id: string): void {
    this.edits.set([]);
    this.expandedGenes.set([]);
    this.selected.set({ id });
  }

  protected createNewList(): void {
    // With no list selected, cancelling leads to the empty state and not back to the list shown
    // before.
    this.selected.set(undefined);
    this.editList();
  }

  /**
   * Without a list the editor starts a new one. The selection is left alone, so cancelling an edit
   * uncovers the same browser.
   */
  protected editList(list?: MockGeneList): void {
    this.expandedGenes.set([]);
    // A new wrapper each time, even for the same list, so pressing "create" during a draft gives a
    // blank editor.
    this.edits.set([{ list }]);
  }

  /**
   * Runs after the editor has updated geneLists, so the id of a new list can already be found.
   * Expanded rows are kept, unlike in selectList.
   */
  protected showSaved(id: string): void {
    this.edits.set([]);
    this.selected.set({ id });
  }
}

/**
 * A second name for the same class, so imports under either name get one component.
 */
export { GeneListsPageStaticMockup as GeneListsPageMockup };
