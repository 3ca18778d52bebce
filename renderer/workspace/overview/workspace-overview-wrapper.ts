import { Component, inject } from '@angular/core';
import { SamplePublicService } from '../../sample-page/sample-public-service';
import { WorkspaceLoadFailure } from '../record/load-failure';
import { WorkspaceStore } from '../record/workspace-store';
import { LocusOpener } from '../view/locus-opener';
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
      <app-workspace-overview [workspace]="store.workspace()" [sampleName]="sample?.name() ?? ''" />
    }
  `,
})
export class WorkspaceOverviewWrapper {
  protected readonly store = inject(WorkspaceStore);
  protected readonly sample = inject(SamplePublicService, { optional: true });
}
