/*
 * Loads the history for the chosen scope and filters it for display. A change of scope, workspace
 * or sample restarts the resource, which asks either the workspace's own history or the sample's
 * event feed and maps both to the same entry type. The detail switch and the search term work on
 * the loaded entries, so changing them sends no request.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideHistory, lucideSearch } from '@ng-icons/lucide';
import { map, type Observable, of } from 'rxjs';
import { isSame } from '#shared/merged';
import { ApiService } from '../../frame/api/api-service';
import { LoadState } from '../../frame/loading/load-state';
import { onReturn } from '../../frame/loading/on-return';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import { WorkspaceRemoteService } from '../../notebook/record/workspace-remote-service';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { DiscussionThread } from '../../sample-page/activity/discussion-thread';
import { filterEntries, type HistoryEntry, isWorkspaceEvent, toSampleEntry, toWorkspaceEntry } from './history-entries';

const SCOPES = [
  { id: 'workspace', label: 'This workspace' },
  { id: 'sample_workspaces', label: 'All workspaces' },
  { id: 'sample_all', label: 'All sample' },
] as const;

/**
 * Derived from the ids in SCOPES, so a new scope is added there and the type follows.
 */
type HistoryScope = (typeof SCOPES)[number]['id'];

/** The editor of the "history" tab: the audit trail of the workspace and of its sample. */
@Component({
  selector: 'app-workspace-history-page',
  imports: [DiscussionThread, LoadState, NgIcon, Page, ScreenState, Section],
  viewProviders: [provideIcons({ lucideHistory, lucideSearch })],
  host: { class: 'block size-full min-w-0 overflow-y-auto bg-canvas' },
  templateUrl: './workspace-history-page.component.html',
})
export class WorkspaceHistoryPage {
  private readonly store = inject(WorkspaceStore);
  private readonly remoteService = inject(WorkspaceRemoteService);
  private readonly apiService = inject(ApiService);

  protected readonly scopes = SCOPES;
  protected readonly scope = signal<HistoryScope>('workspace');
  protected readonly showDetail = signal(true);
  protected readonly searchTerm = signal('');

  /**
   * The params are read from signals, and a change in one of them drops the running request and
   * starts the stream again. With isSame as its equality, a reload that brings an equal list does
   * not set off the computed signals below.
   */
  protected readonly history = rxResource({
    params: () => ({ scope: this.scope(), workspaceId: this.store.workspaceId(), sampleId: this.store.sampleId() }),
    stream: ({ params: { scope, workspaceId, sampleId } }) =>
      scope === 'workspace' ? this.workspaceEntries(workspaceId) : this.sampleEntries(sampleId, scope),
    equal: isSame,
  });
  /**
   * Reading the value of a failed resource throws, so hasValue is asked first. While a first load
   * or a new scope is pending, and after a failure, the list is empty.
   */
  protected readonly entries = computed(() => (this.history.hasValue() ? this.history.value() : []));
  protected readonly filtered = computed(() => filterEntries(this.entries(), this.showDetail(), this.searchTerm()));

  constructor() {
    // A reload keeps the present entries until the answer is there, unlike a change of scope.
    onReturn(() => this.history.reload());
  }

  private workspaceEntries(workspaceId: string | null): Observable<HistoryEntry[]> {
    // Without a workspace id there is nothing to ask for, and the resource resolves to an empty
    // list instead of staying in loading.
    if (!workspaceId) return of([]);
    return this.remoteService
      .getWorkspaceHistory(workspaceId)
      .pipe(map((events) => (events ?? []).map(toWorkspaceEntry)));
  }

  private sampleEntries(sample: string, scope: HistoryScope): Observable<HistoryEntry[]> {
    if (!sample) return of([]);
    // Both sample scopes send the same request. They differ in the filter afterwards: sample_all
    // keeps the whole feed, sample_workspaces just what isWorkspaceEvent accepts.
    return this.apiService
      .events({ sample })
      .pipe(
        map((events) =>
          (events ?? []).filter((event) => scope === 'sample_all' || isWorkspaceEvent(event)).map(toSampleEntry),
        ),
      );
  }
}
