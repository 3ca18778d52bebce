/*
 * Shows the path from the samples to one sample and its notebook as a single line, together with
 * the notebook's state. It holds no state of its own: everything comes in through inputs, and the
 * one thing that goes out is the id of the activity a notebook link asks for. One computed status
 * feeds both the word and the coloured dot, so the two cannot disagree.
 */
import { Component, computed, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight } from '@ng-icons/lucide';
import type { Workspace } from '#shared/workspace';
import { workspaceStatusDotClass } from '../../notebook/record/workspace-status-dot';
import type { Activity } from '../bars/activity-bar';

/**
 * The print classes let the line wrap and show long names in full, and drop what is useless on
 * paper, such as links and the dot. The notebook links are buttons with the role of a link because
 * they emit an id and have no address of their own.
 */
@Component({
  selector: 'app-workspace-top-bar',
  imports: [NgIcon, RouterLink],
  viewProviders: [provideIcons({ lucideChevronRight })],
  host: {
    class:
      'flex h-6.5 shrink-0 items-center gap-2 border-b bg-canvas px-3 text-xs whitespace-nowrap text-muted ' +
      'print:h-auto print:flex-wrap print:bg-transparent print:text-sm print:whitespace-normal',
  },
  template: `
    <a routerLink="/samples" class="link-hover print:hidden">Samples</a>
    <ng-icon name="lucideChevronRight" size="12" class="print:hidden!" />
    @if (sampleId()) {
      <a
        class="truncate font-medium text-base-content link-hover print:whitespace-normal"
        [routerLink]="['/sample2', sampleId()]"
        [title]="sampleName()"
        >{{ sampleName() }}</a
      >
    } @else {
      <span class="truncate font-medium text-base-content print:whitespace-normal">{{ sampleName() }}</span>
    }
    @if (isSampleDeleted()) {
      <span class="tag text-error">Deleted</span>
    }
    <span class="text-line" aria-hidden="true">|</span>
    @if (workspace(); as notebook) {
      <span>Notebook:</span>
      <span class="truncate font-medium text-base-content print:whitespace-normal" [title]="notebook.name ?? ''">{{
        notebook.name || 'Unnamed'
      }}</span>
      <span class="size-2 shrink-0 rounded-full print:hidden" [class]="statusDotClass()"></span>
      <span class="-ml-0.5 capitalize">{{ status() }}</span>
      @if (links().length > 0) {
        <nav aria-label="Notebook" class="flex gap-3 print:hidden">
          <span class="-mr-1 text-line" aria-hidden="true">|</span>
          @for (link of links(); track link.id) {
            <button type="button" role="link" class="link-hover" (click)="activityChange.emit(link.id)">
              {{ link.label }}
            </button>
          }
        </nav>
      }
    } @else {
      <span class="italic">No notebook selected</span>
    }
  `,
})
export class WorkspaceTopBar {
  /**
   * Empty turns the sample's name from a link into plain text.
   */
  readonly sampleId = input('');
  readonly sampleName = input('');
  /** Perhaps because it is another patient's. */
  readonly isSampleDeleted = input(false);
  /**
   * Null replaces the name, status and links with "No notebook selected".
   */
  readonly workspace = input<Workspace | null>(null);
  readonly isGone = input(false);
  /**
   * An empty list removes the whole navigation, its divider included.
   */
  readonly links = input<readonly Activity[]>([]);
  readonly activityChange = output<string>();

  /**
   * A notebook that is gone may still be held here with its last status, so that status is dropped
   * before the dot or the word can use it.
   */
  private readonly knownStatus = computed(() => (this.isGone() ? undefined : this.workspace()?.status));
  /**
   * Lowercased first because the template's capitalize class raises only first letters: RUNNING
   * would become running and show as Running.
   */
  protected readonly status = computed(() =>
    this.isGone() ? 'no longer available' : this.knownStatus()?.toLowerCase(),
  );
  protected readonly statusDotClass = computed(() => workspaceStatusDotClass(this.knownStatus()));
}
