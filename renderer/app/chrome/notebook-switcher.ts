/*
 * Shows the active notebook in a button and opens a menu to switch to another or to browse without
 * one. All it displays derives from the context input. Choosing an item only navigates; the label
 * changes when the parent passes a new context.
 */
import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown } from '@ng-icons/lucide';
import type { WorkspaceHeaderContext } from '../../frame/session/app-signal-state-service';
import { workspaceStatusDotClass } from '../../notebook/record/workspace-status-dot';

/**
 * The failed-load message is tested before the empty list, so a failure is not shown as having no
 * notebooks; notebooks that did load are still listed above it. Highlighting compares objects by
 * identity, which works because the active notebook is found in the same array the loop walks. The
 * menu event fires for mouse and keyboard alike, so it is used in place of click.
 */
@Component({
  selector: 'app-notebook-switcher',
  imports: [CdkMenu, CdkMenuItem, CdkMenuTrigger, NgIcon, TitleCasePipe],
  viewProviders: [provideIcons({ lucideChevronDown })],
  host: { class: '-ml-2 min-w-0' },
  template: `
    <button
      type="button"
      class="flex h-7 max-w-full items-center gap-2 rounded-field px-2 hover:bg-base-300"
      [cdkMenuTriggerFor]="list"
    >
      @let active = activeWorkspace();
      <span class="size-2 shrink-0 rounded-full" [class]="workspaceStatusDotClass(active?.status)"></span>
      <span class="truncate" [class.italic]="!active">{{ active ? active.name || 'Unnamed' : 'No notebook' }}</span>
      <ng-icon name="lucideChevronDown" size="14" class="text-muted!" />
    </button>

    <ng-template #list>
      <div cdkMenu class="popup mt-1 max-h-96 w-72 overflow-y-auto" aria-label="Notebooks">
        @for (workspace of context().workspaces; track workspace.id) {
          <button
            type="button"
            cdkMenuItem
            class="popup-item"
            [class.bg-selected]="workspace === activeWorkspace()"
            (cdkMenuItemTriggered)="switchWorkspace(workspace.id)"
          >
            <span class="size-2 shrink-0 rounded-full" [class]="workspaceStatusDotClass(workspace.status)"></span>
            <span class="flex-1 truncate" [title]="workspace.name">{{ workspace.name || 'Unnamed' }}</span>
            <span class="text-xs text-muted">{{ workspace.status | titlecase }}</span>
          </button>
        }
        @if (context().isIncomplete) {
          <p class="px-2 py-1 text-error">The list of notebooks could not be loaded.</p>
        } @else if (context().workspaces.length === 0) {
          <p class="px-2 py-1 text-muted">No notebooks yet</p>
        }
        <hr class="my-1" />
        <button type="button" cdkMenuItem class="popup-item" (cdkMenuItemTriggered)="openNoWorkspace()">
          <span class="size-2 rounded-full bg-line"></span>Browse without notebook
        </button>
      </div>
    </ng-template>
  `,
})
export class NotebookSwitcher {
  private readonly router = inject(Router);

  readonly context = input.required<WorkspaceHeaderContext>();

  /**
   * Undefined when no id is active or the active one is not in the list; the button then reads 'No
   * notebook' in italics.
   */
  protected readonly activeWorkspace = computed(() =>
    this.context().workspaces.find(({ id }) => id === this.context().activeWorkspaceId),
  );
  /**
   * The imported function is made a member so that the template can call it.
   */
  protected readonly workspaceStatusDotClass = workspaceStatusDotClass;

  protected switchWorkspace(id: string): void {
    // Picking the notebook already open does nothing. The id is a path segment of its own, so 'n1'
    // leads to /workspace/n1.
    if (id !== this.context().activeWorkspaceId) void this.router.navigate(['/workspace', id]);
  }

  protected openNoWorkspace(): void {
    // Leaves for the context's sample with an explicit marker: sample 's1' gives
    // /sample3/s1?workspace=none.
    void this.router.navigate(['/sample3', this.context().samplePublicId], { queryParams: { workspace: 'none' } });
  }
}
