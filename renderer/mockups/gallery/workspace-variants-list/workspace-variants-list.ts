/*
 * Puts one review on the page: the component owns the state object and hands it to the template
 * together with the tier labels, the related workspaces and a colour class for each status. It has
 * no logic of its own, so filtering, locking and edits all happen in the review object.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideCheck,
  lucideChevronDown,
  lucideDownload,
  lucideLock,
  lucideSearch,
  lucideStar,
  lucideTrash2,
  lucideX,
} from '@ng-icons/lucide';
import { AppDatePipe } from '../../../frame/format/app-date-pipe';
import { VariantCard } from './variant-card';
import { VariantReview } from './variant-review';
import { relatedWorkspaces, TIER_METADATA } from './variant-review-records';

/** How the variants of one workspace could be reviewed. */
@Component({
  selector: 'app-workspace-variants-list',
  imports: [AppDatePipe, NgIcon, TitleCasePipe, VariantCard],
  viewProviders: [
    provideIcons({
      lucideCheck,
      lucideChevronDown,
      lucideDownload,
      lucideLock,
      lucideSearch,
      lucideStar,
      lucideTrash2,
      lucideX,
    }),
  ],
  host: { class: 'mx-auto flex max-w-7xl flex-col gap-3 p-4' },
  templateUrl: './workspace-variants-list.component.html',
})
export class WorkspaceVariantsListComponent {
  /**
   * Made here and not injected, so edits end with the component and the next one starts from the
   * demo records again.
   */
  protected readonly review = new VariantReview();
  protected readonly showDetails = signal(false);
  protected readonly relatedWorkspaces = relatedWorkspaces;
  protected readonly tiers = TIER_METADATA;
  protected readonly statusColors = {
    DRAFT: 'text-secondary',
    REVIEW: 'text-likely-pathogenic',
    FINAL: 'text-success',
    ARCHIVED: 'text-muted',
  };
}
