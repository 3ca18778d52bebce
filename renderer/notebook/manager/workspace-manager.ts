/*
 * Shows the workspaces of one sample and lets the user create, copy, open, archive or delete them.
 * `workspaces` joins the unsaved entries, which live only in this component, with the list from
 * the repository, and the selection, the display order and the active entry derive from it.
 * Deleting or archiving a stored workspace goes through `giveUp`, then patches the loaded list,
 * moves the selection, calls `onMutated` and, as the last step, checks whether the address named
 * the removed workspace. Opening an unsaved entry stores it first, then navigates and closes the
 * dialog.
 */
import { Component, computed, DestroyRef, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArchive, lucideArrowRight, lucideNotebookText, lucidePlus, lucideTrash2 } from '@ng-icons/lucide';
import { catchError, firstValueFrom, map, type Observable, of, retry } from 'rxjs';
import { causeText } from '../../frame/api/failure-text';
import { isUnanswered, ONCE_UNANSWERED } from '../../frame/api/lost-answer';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { SingleClicksDirective } from '../../frame/directives/single-clicks';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { action } from '../../frame/loading/action';
import { isGone } from '../../frame/loading/draft';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { ScreenState } from '../../frame/widgets/screen-state';
import { newestFirst } from '../record/newest-first';
import { NotebookDrafts } from '../record/notebook-drafts';
import { WORKSPACE_REPOSITORY } from '../record/workspace-repository';
import { WorkspaceStatusTag } from '../record/workspace-status-tag';
import {
  generateNewName,
  getLastModified,
  getPhenotypeDescription,
  lastModifiedFirst,
  type ManagerEntry,
  nameOf,
  unsavedEntry,
} from './manager-entries';

/**
 * Builds the message for a failed action. A lost answer leaves the outcome open, so it reads "The
 * workspace was perhaps not archived.", while a refusal by the server reads "The workspace was not
 * archived.", each followed by the cause.
 */
const notDone = (what: string) => (cause: unknown) =>
  `The workspace was ${isUnanswered(cause) ? 'perhaps ' : ''}not ${what}. ${causeText(cause)}`;

/** The dialog over the workspaces of one sample. */
@Component({
  selector: 'app-workspace-manager',
  imports: [AppDatePipe, InlineError, LoadState, NgIcon, ScreenState, WorkspaceStatusTag],
  viewProviders: [provideIcons({ lucideArchive, lucideArrowRight, lucideNotebookText, lucidePlus, lucideTrash2 })],
  hostDirectives: [SingleClicksDirective],
  host: { class: 'flex w-5xl max-w-full flex-col md:max-h-[85vh] md:flex-row' },
  templateUrl: './workspace-manager.component.html',
})
export class WorkspaceManagerComponent {
  readonly samplePublicId = input.required<string>();
  /** Called after a workspace was deleted or archived. */
  readonly onMutated = input<() => void>();
  readonly sampleName = input<string>();
  readonly bam = input<string>();

  private readonly repository = inject(WORKSPACE_REPOSITORY);
  private readonly drafts = inject(NotebookDrafts);
  private readonly router = inject(Router);
  private readonly dialogRef = injectDialogRef();
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Loads again whenever the sample changes; without a sample it yields an empty list and sends no
   * request. The newest comes first because the default selection takes the first entry.
   */
  protected readonly saved = rxResource({
    params: this.samplePublicId,
    stream: ({ params: sample }) =>
      sample
        ? this.repository.listBySample(sample).pipe(map(({ workspaces }) => newestFirst(workspaces ?? [])))
        : of([]),
  });
  private readonly unsaved = signal<readonly ManagerEntry[]>([]);
  /**
   * Unsaved entries stand before the loaded ones. The check with `hasValue` is needed since
   * reading the value of a failed resource throws, which would also take the unsaved entries off
   * the screen.
   */
  private readonly workspaces = computed<ManagerEntry[]>(() => [
    ...this.unsaved(),
    ...(this.saved.hasValue() ? this.saved.value() : []),
  ]);
  /**
   * Takes the first entry until something is selected, then keeps that choice when the list
   * changes: an entry begun before the list arrives stays selected. The choice is kept even if its
   * entry has gone, so code that removes an entry has to select another.
   */
  protected readonly selectedId = linkedSignal<string | undefined, string | undefined>({
    source: computed(() => this.workspaces()[0]?.id),
    computation: (first, chosen) => chosen?.value ?? first,
  });
  /**
   * For display only. The default selection and the search for a successor use the order of
   * `workspaces` instead.
   */
  protected readonly sortedWorkspaces = computed(() => lastModifiedFirst(this.workspaces()));
  protected readonly activeWorkspace = computed(() => this.workspaces().find(({ id }) => id === this.selectedId()));

  protected readonly getLastModified = getLastModified;
  protected readonly getPhenotypeDescription = getPhenotypeDescription;
  protected readonly nameOf = nameOf;

  protected readonly deleteWorkspace = action(async (entry: ManagerEntry) => {
    if (!confirm(`Are you sure you want to delete "${nameOf(entry)}"? This action cannot be undone.`)) return;
    if (entry.isNew) {
      // An unsaved entry is unknown to the server, so dropping it here is enough, and `onMutated`
      // is not called.
      this.unsaved.update((entries) => entries.filter(({ id }) => id !== entry.id));
    } else {
      // The catch sits inside the request that `giveUp` repeats: a lost answer is thrown on and
      // reaches the retry, whereas "gone" ends as success, as when the first try had deleted the
      // workspace and only its answer was lost.
      await this.giveUp(entry, (read) =>
        this.repository.delete(entry.id, read).pipe(
          catchError((cause: unknown) => {
            if (!isGone(cause)) throw cause;
            // `firstValueFrom` rejects a stream that ends without a value, so success needs one,
            // even if it is undefined.
            return of(undefined);
          }),
        ),
      );
      this.saved.update((entries) => entries?.filter(({ id }) => id !== entry.id));
      this.onMutated()?.();
    }
    // Runs after the lists are updated, so the first entry can no longer be the deleted one. With
    // nothing left the selection becomes undefined.
    this.selectWorkspace(this.workspaces()[0]?.id);
    this.handleActiveWorkspaceRemoved(entry.id);
  }, notDone('deleted'));

  protected readonly archiveWorkspace = action(async (workspace: ManagerEntry) => {
    const { id } = workspace;
    // Checked before any request. The thrown text becomes the cause in the message of the action.
    const refusal = this.drafts.lockRefusal(workspace);
    if (refusal) throw new Error(refusal);
    const { revision } = await this.giveUp(workspace, (read) => this.repository.archive(id, read));
    const archivedAt = new Date().toISOString();
    // Patches the entry without loading the list again. The revision comes from the answer, so
    // that a later request about this workspace sends the current one; `archivedAt` is the local
    // clock's time.
    this.saved.update((entries) =>
      entries?.map((entry) => (entry.id === id ? { ...entry, status: 'ARCHIVED', archivedAt, revision } : entry)),
    );
    // The archived entry stays in the list, so it has to be skipped here; an unsaved entry may be
    // selected.
    this.selectWorkspace(this.workspaces().find(({ status }) => status !== 'ARCHIVED')?.id);
    this.onMutated()?.();
    this.handleActiveWorkspaceRemoved(id);
  }, notDone('archived'));

  protected readonly openWorkspace = action(async (entry: ManagerEntry) => {
    if (!entry.isNew) return this.leaveFor(entry.id);
    // Unlike `giveUp`, this does not repeat the request after a lost answer. The sample, the name
    // and the notes are all that is sent of the entry.
    const created = await firstValueFrom(
      this.repository.create({
        samplePublicId: this.samplePublicId(),
        name: nameOf(entry),
        description: getPhenotypeDescription(entry),
      }),
    );
    this.leaveFor(created.id);
  }, 'The workspace was not created.');

  protected readonly actions = [this.deleteWorkspace, this.archiveWorkspace, this.openWorkspace];

  /**
   * A failure message concerns the entry it arose on, so it is cleared before another one is
   * shown.
   */
  protected selectWorkspace(id: string | undefined): void {
    for (const { clearFailure } of this.actions) clearFailure();
    this.selectedId.set(id);
  }

  protected createNewWorkspace(): void {
    this.addUnsaved(generateNewName(), '');
  }

  /** Only the name and the notes are carried over. */
  protected duplicateWorkspace(source: ManagerEntry): void {
    this.addUnsaved(`${nameOf(source)} (Copy)`, getPhenotypeDescription(source));
  }

  /**
   * Reaches unsaved entries only; the id of a stored workspace matches nothing and changes
   * nothing. Entries are replaced, not mutated, so that the signals notice.
   */
  protected edit(id: string, changes: Partial<ManagerEntry>): void {
    this.unsaved.update((entries) => entries.map((entry) => (entry.id === id ? { ...entry, ...changes } : entry)));
  }

  private addUnsaved(name: string, notes: string): void {
    if (!this.samplePublicId()) return;
    const entry = unsavedEntry(name, notes);
    this.unsaved.update((entries) => [entry, ...entries]);
    // Needed because `selectedId` holds on to an earlier choice when a new entry moves to the
    // front.
    this.selectWorkspace(entry.id);
  }

  /**
   * For good, and so only what the list shows. When others have changed it, the refusal says so and the list follows. A
   * second try after a lost answer finds it done.
   */
  private async giveUp<Answer>(
    { revision }: ManagerEntry,
    request: (read: Pick<ManagerEntry, 'revision'>) => Observable<Answer>,
  ): Promise<Answer> {
    try {
      return await firstValueFrom(request({ revision }).pipe(retry(ONCE_UNANSWERED)));
    } catch (failure) {
      // The failure may mean that the list is out of date, so it is loaded again; the rethrow lets
      // the action report the cause.
      this.saved.reload();
      throw failure;
    }
  }

  /**
   * Acts only if the `workspace` query parameter names the removed id; otherwise the dialog stays
   * open. It must run after the list is patched, or it could pick the removed workspace again.
   * Unsaved entries are passed over, as no address leads to them. With `?workspace=new` and New
   * archived, it goes to `/workspace/old`.
   */
  private handleActiveWorkspaceRemoved(removedId: string): void {
    if (this.router.parseUrl(this.router.url).queryParamMap.get('workspace') !== removedId) return;
    this.leaveFor(this.workspaces().find(({ status, isNew }) => status !== 'ARCHIVED' && !isNew)?.id);
  }

  /** To the workspace, or without one to the sample's page. */
  private leaveFor(workspaceId: string | undefined): void {
    // An answer that comes after the user has closed the dialog takes them nowhere.
    if (this.destroyRef.destroyed) return;
    // Navigation is not awaited; the dialog closes at once.
    if (workspaceId) void this.router.navigate(['/workspace', workspaceId]);
    else void this.router.navigate(['/sample3', this.samplePublicId()], { queryParams: { workspace: 'none' } });
    this.dialogRef.close();
  }
}
