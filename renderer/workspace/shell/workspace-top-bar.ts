import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight } from '@ng-icons/lucide';
import type { Workspace } from '#shared/workspace';
import { workspaceStatusDotClass } from '../../notebook/record/workspace-status-dot';

@Component({
  selector: 'app-workspace-top-bar',
  imports: [NgIcon, RouterLink],
  viewProviders: [provideIcons({ lucideChevronRight })],
  host: {
    class: 'flex h-6.5 shrink-0 items-center gap-2 border-b bg-canvas px-3 text-xs whitespace-nowrap text-muted',
  },
  template: `
    <a routerLink="/samples" class="link-hover">Samples</a>
    <ng-icon name="lucideChevronRight" size="12" />
    @if (sampleId()) {
      <a
        class="truncate font-medium text-base-content link-hover"
        [routerLink]="['/sample2', sampleId()]"
        [title]="sampleName()"
        >{{ sampleName() }}</a
      >
    } @else {
      <span class="truncate font-medium text-base-content">{{ sampleName() }}</span>
    }
    <span class="text-line" aria-hidden="true">|</span>
    @if (workspace(); as notebook) {
      <span>Notebook:</span>
      <span class="truncate font-medium text-base-content" [title]="notebook.name ?? ''">{{
        notebook.name || 'Unnamed'
      }}</span>
      <span class="size-2 shrink-0 rounded-full" [class]="statusDotClass()"></span>
      <span class="-ml-0.5 capitalize">{{ status() }}</span>
    } @else {
      <span class="italic">No notebook selected</span>
    }
  `,
})
export class WorkspaceTopBar {
  readonly sampleId = input('');
  readonly sampleName = input('');
  readonly workspace = input<Workspace | null>(null);

  protected readonly status = computed(() => this.workspace()?.status?.toLowerCase());
  protected readonly statusDotClass = computed(() => workspaceStatusDotClass(this.workspace()?.status));
}
