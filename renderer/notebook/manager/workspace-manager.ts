import { Component, computed, DestroyRef, ErrorHandler, inject, input, type OnInit, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArchive, lucideArrowRight, lucidePlus, lucideTrash2 } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import type { WorkspaceAction } from '#shared/api/workspaces';
import type { WorkspaceActor } from '#shared/workspace';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { SingleClicksDirective } from '../../frame/directives/single-clicks';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { newestFirst } from '../record/newest-first';
import { actorOf } from '../record/workspace-actor';
import { WORKSPACE_REPOSITORY } from '../record/workspace-repository';
import {
  generateNewName,
  getLastModified,
  getPhenotypeDescription,
  getStatusClass,
  lastModifiedFirst,
  type ManagerEntry,
  nameOf,
  unsavedEntry,
} from './manager-entries';

/** The dialog over the workspaces of one sample. A failed request changes nothing and reaches the error toast. */
@Component({
  selector: 'app-workspace-manager',
  imports: [AppDatePipe, NgIcon, ScreenState],
  viewProviders: [provideIcons({ lucideArchive, lucideArrowRight, lucidePlus, lucideTrash2 })],
  hostDirectives: [SingleClicksDirective],
  host: { class: 'flex w-5xl max-w-full flex-col md:h-[min(38rem,88vh)] md:flex-row' },
  templateUrl: './workspace-manager.component.html',
})
export class WorkspaceManagerComponent implements OnInit {
  readonly samplePublicId = input.required<string>();
  /** Called after a workspace was deleted or archived. */
  readonly onMutated = input<() => void>();
  readonly sampleName = input<string>();
  readonly bam = input<string>();

  private readonly repository = inject(WORKSPACE_REPOSITORY);
  private readonly appSignalStateService = inject(AppSignalStateService);
  private readonly router = inject(Router);
  private readonly dialogRef = injectDialogRef();
  private readonly destroyRef = inject(DestroyRef);
  private readonly errorHandler = inject(ErrorHandler);

  private readonly workspaces = signal<readonly ManagerEntry[]>([]);
  protected readonly selectedId = signal<string | undefined>(undefined);
  protected readonly isLoading = signal(false);
  protected readonly isCreating = signal(false);
  protected readonly sortedWorkspaces = computed(() => lastModifiedFirst(this.workspaces()));
  protected readonly activeWorkspace = computed(() => this.workspaces().find(({ id }) => id === this.selectedId()));

  protected readonly getLastModified = getLastModified;
  protected readonly getPhenotypeDescription = getPhenotypeDescription;
  protected readonly getStatusClass = getStatusClass;
  protected readonly nameOf = nameOf;

  ngOnInit(): void {
    if (this.samplePublicId()) this.run(this.load());
  }

  /** Hands a failure to the application's error toast. */
  protected run(work: Promise<void>): void {
    work.catch((failure: unknown) => this.errorHandler.handleError(failure));
  }

  protected createNewWorkspace(): void {
    this.addUnsaved(generateNewName(), '');
  }

  /** Only the name and the notes are carried over. */
  protected duplicateWorkspace(source: ManagerEntry): void {
    this.addUnsaved(`${nameOf(source)} (Copy)`, getPhenotypeDescription(source));
  }

  protected edit(id: string, changes: Partial<ManagerEntry>): void {
    this.workspaces.update((entries) => entries.map((entry) => (entry.id === id ? { ...entry, ...changes } : entry)));
  }

  protected async deleteWorkspace(entry: ManagerEntry): Promise<void> {
    if (!confirm(`Are you sure you want to delete "${nameOf(entry)}"? This action cannot be undone.`)) return;
    if (!entry.isNew) {
      await firstValueFrom(this.repository.delete(entry.id, this.action(entry.id)));
      this.onMutated()?.();
    }
    this.workspaces.update((entries) => entries.filter(({ id }) => id !== entry.id));
    this.selectedId.set(this.workspaces()[0]?.id);
    this.handleActiveWorkspaceRemoved(entry.id);
  }

  protected async archiveWorkspace(id: string): Promise<void> {
    await firstValueFrom(this.repository.archive(id, this.action(id)));
    this.edit(id, { status: 'ARCHIVED', archivedAt: new Date().toISOString() });
    this.selectedId.set(this.workspaces().find(({ status }) => status !== 'ARCHIVED')?.id);
    this.onMutated()?.();
    this.handleActiveWorkspaceRemoved(id);
  }

  protected async openWorkspace(entry: ManagerEntry): Promise<void> {
    if (!entry.isNew) return this.leaveFor(entry.id);
    this.isCreating.set(true);
    try {
      const created = await firstValueFrom(
        this.repository.create({
          samplePublicId: this.samplePublicId(),
          name: nameOf(entry),
          description: getPhenotypeDescription(entry),
          actor: this.actor(),
        }),
      );
      this.leaveFor(created.id);
    } finally {
      this.isCreating.set(false);
    }
  }

  private async load(): Promise<void> {
    this.isLoading.set(true);
    try {
      const { workspaces } = await firstValueFrom(this.repository.listBySample(this.samplePublicId()));
      console.debug('Loaded workspaces for sample', this.samplePublicId(), workspaces?.length ?? 0);
      this.workspaces.update((unsaved) => [...unsaved, ...newestFirst(workspaces ?? [])]);
      const [newest] = this.workspaces();
      if (!newest || this.selectedId()) return;
      this.selectedId.set(newest.id);
      console.debug('Auto-selected workspace', newest.id);
    } finally {
      this.isLoading.set(false);
    }
  }

  private addUnsaved(name: string, notes: string): void {
    if (!this.samplePublicId()) return;
    const entry = unsavedEntry(name, notes);
    this.workspaces.update((entries) => [entry, ...entries]);
    this.selectedId.set(entry.id);
  }

  private actor(): WorkspaceActor {
    const user = this.appSignalStateService.user();
    return actorOf(user && { ...user, displayName: user.displayName || user.login });
  }

  private action(workspaceId: string): WorkspaceAction {
    return { workspaceId, actor: this.actor() };
  }

  private handleActiveWorkspaceRemoved(removedId: string): void {
    if (this.router.parseUrl(this.router.url).queryParamMap.get('workspace') !== removedId) return;
    this.leaveFor(this.workspaces().find(({ status, isNew }) => status !== 'ARCHIVED' && !isNew)?.id);
  }

  /** To the workspace, or without one to the sample's page. */
  private leaveFor(workspaceId: string | undefined): void {
    // An answer that comes after the user has closed the dialog takes them nowhere.
    if (this.destroyRef.destroyed) return;
    if (workspaceId) void this.router.navigate(['/workspace', workspaceId]);
    else void this.router.navigate(['/sample3', this.samplePublicId()], { queryParams: { workspace: 'none' } });
    this.dialogRef.close();
  }
}
