/*
 * Shows either the load failure or the triage board, depending on the store. TriageActions and
 * LocusOpener are provided here, so everything below one wrapper shares the same instances and
 * another wrapper gets its own.
 */
import { Component, inject } from '@angular/core';
import { WorkspaceLoadFailure } from '../../notebook/record/load-failure';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { LocusOpener } from '../../notebook/view/locus-opener';
import { TriageActions } from './triage-actions';
import { WorkspaceOverview } from './workspace-overview';

/** The editor of the "overview" tab. */
@Component({
  selector: 'app-workspace-overview-wrapper',
  imports: [WorkspaceLoadFailure, WorkspaceOverview],
  providers: [TriageActions, LocusOpener],
  host: { class: 'block size-full min-w-0' },
  template: `
    @if (store.hasLoadFailed()) {
      <app-workspace-load-failure />
    } @else {
      <app-workspace-overview
        [workspace]="store.workspace()"
        [sampleName]="sample?.name() || (store.workspace()?.sampleName ?? '')"
      />
    }
  `,
})
export class WorkspaceOverviewWrapper {
  protected readonly store = inject(WorkspaceStore);
  /**
   * Null where nothing provides it. A missing or empty name then falls back to the one in the
   * workspace, and last to an empty string.
   */
  protected readonly sample = inject(SamplePublicService, { optional: true });
}
