/*
 * Takes the user from a sample to a workspace with one click: it opens the single active one,
 * unfolds a list when there are several, and creates one when there is none. The decision waits
 * until the shared sample service has settled its list of workspaces, and it is dropped if the
 * sample or the component has gone by then.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import { Component, DestroyRef, inject, linkedSignal, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideList, lucidePlay, lucidePlus } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import { causeText, explainedFailure } from '../frame/api/failure-text';
import { ANCHORED_BELOW } from '../frame/widgets/anchored-below';
import { WorkspaceStatusTag } from '../notebook/record/workspace-status-tag';
import { SamplePublicService } from '../notebook/sample/sample-public-service';

/** The way from a sample into its workspaces. */
@Component({
  selector: 'app-workspace-button',
  imports: [CdkConnectedOverlay, CdkTrapFocus, NgIcon, WorkspaceStatusTag],
  viewProviders: [provideIcons({ lucideChevronDown, lucideList, lucidePlay, lucidePlus })],
  templateUrl: './workspace-button.component.html',
})
export class WorkspaceButton {
  private readonly toastr = inject(ToastrService);
  private readonly owner = inject(DestroyRef);
  protected readonly store = inject(SamplePublicService);

  /**
   * Keeps the placements that start from the button's end edge, in their given order of
   * preference.
   */
  protected readonly positions = ANCHORED_BELOW.filter(({ originX }) => originX === 'end');
  /**
   * Falls back to closed whenever the sample changes, yet can still be set by hand in between.
   */
  protected readonly dropdownOpen = linkedSignal({ source: this.store.sampleId, computation: () => false });
  protected readonly isWaiting = signal(false);

  /** Only the list tells whether to create: a second notebook would hide the one with the patient's variants. */
  protected async smartOpen(): Promise<void> {
    // A second click during the wait is ignored; otherwise two runs could each find no workspace
    // and create one.
    if (this.isWaiting()) return;
    // Remembered before the wait, to be compared with the sample that is current afterwards.
    const sampleId = this.store.sampleId();
    this.isWaiting.set(true);
    await this.store.workspacesSettled();
    this.isWaiting.set(false);
    if (this.owner.destroyed || sampleId !== this.store.sampleId()) return;

    // Two entries are enough to tell none, one and several apart.
    const [first, second] = this.store.activeWorkspaces();
    // Must come before the counting: a list that failed to load also offers no workspace, and
    // would otherwise lead to creation. The reload prepares the next click.
    if (!this.store.workspaces.hasValue()) {
      this.toastr.error(`The workspaces could not be loaded. ${causeText(this.store.workspaces.error())}`);
      this.store.refreshWorkspaces();
    } else if (second) this.dropdownToggle();
    else if (first) this.store.navigateToWorkspace(first.id);
    else await this.create();
  }

  protected dropdownToggle(): void {
    this.dropdownOpen.update((isOpen) => !isOpen);
  }

  protected async create(): Promise<void> {
    await this.store.createAndNavigate().catch((cause: unknown) => {
      throw explainedFailure('The workspace was not created.', cause);
    });
  }
}
