/*
 * Lists the sample's recent workspaces, each as a button that opens it, under a heading with a
 * button for the manager. Rows, loading state and navigation all come from the store; the panel
 * keeps no state of its own.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { injectHelpTarget } from '../../frame/browser/help-target';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { LoadState } from '../../frame/loading/load-state';
import { Section } from '../../frame/widgets/section';
import { WorkspaceStatusTag } from '../../notebook/record/workspace-status-tag';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';

/**
 * An empty list can also mean that the workspaces are still loading or have failed. So "No
 * workspaces yet." waits until `store.workspaces` has a value, and until then the load state
 * stands there. The name falls back by `||`, so an empty one also reads "Untitled Workspace".
 */
@Component({
  selector: 'app-workspaces-panel',
  imports: [AppDatePipe, LoadState, RouterLink, Section, WorkspaceStatusTag],
  template: `
    <app-section heading="Workspaces" flush>
      <button actions type="button" class="text-button" (click)="store.openWorkspaceManager()">Manager</button>
      @for (workspace of store.recentWorkspaces(); track workspace.id) {
        <button
          type="button"
          class="flex w-full items-center gap-2 px-4 py-2 text-left not-first:border-t hover:bg-base-200"
          (click)="store.navigateToWorkspace(workspace.id)"
        >
          <span class="min-w-0 grow">
            <span class="block truncate font-medium" [title]="workspace.name ?? ''">{{
              workspace.name || 'Untitled Workspace'
            }}</span>
            <span class="text-xs text-muted" title="Created date">{{ workspace.createdAt | appDate }}</span>
          </span>
          <app-workspace-status-tag [status]="workspace.status" />
        </button>
      } @empty {
        @if (store.workspaces.hasValue()) {
          <div class="flex flex-col items-center gap-2 p-4 text-center">
            <p class="font-medium">No workspaces yet.</p>
            <p class="text-muted">
              Workspaces are analysis sessions for reviewing and classifying variants.
              <a routerLink="/about/workspaces" class="link link-primary" [target]="helpTarget">Learn more</a>.
            </p>
            <button type="button" class="btn btn-sm" (click)="store.openWorkspaceManager()">+ Create workspace</button>
          </div>
        } @else {
          <app-load-state failed="The workspaces could not be loaded." [of]="store.workspaces" />
        }
      }
    </app-section>
  `,
})
export class WorkspacesPanel {
  /**
   * Not provided here: the panel shares the instance with the sections around it, and so shows the
   * same sample as they do.
   */
  protected readonly store = inject(SamplePublicService);
  /**
   * Becomes the target of the "Learn more" link.
   */
  protected readonly helpTarget = injectHelpTarget();
}
