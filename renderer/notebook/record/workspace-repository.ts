import { inject, Injectable, InjectionToken } from '@angular/core';
import { WorkspaceRemoteService } from './workspace-remote-service';

/** Keeps workspaces on the server behind `API_BASE_URL`. */
@Injectable({ providedIn: 'root' })
export class WorkspaceRepositoryAdapter {
  private readonly remote = inject(WorkspaceRemoteService);

  readonly get = this.remote.getWorkspace.bind(this.remote);
  readonly create = this.remote.createWorkspace.bind(this.remote);
  readonly listBySample = this.remote.listWorkspacesBySample.bind(this.remote);
  readonly copy = this.remote.copyWorkspace.bind(this.remote);
  readonly delete = this.remote.deleteWorkspace.bind(this.remote);
  readonly updateMetadata = this.remote.updateMetadata.bind(this.remote);
  readonly updateName = this.remote.updateName.bind(this.remote);
  readonly updateStatus = this.remote.updateStatus.bind(this.remote);
  readonly updateAssignment = this.remote.updateAssignment.bind(this.remote);
  readonly updatePhenotype = this.remote.updatePhenotype.bind(this.remote);
  readonly addVariant = this.remote.addVariant.bind(this.remote);
  readonly addVariants = this.remote.addVariants.bind(this.remote);
  readonly removeVariant = this.remote.removeVariant.bind(this.remote);
  readonly changeVariantTier = this.remote.changeVariantTier.bind(this.remote);
  readonly addVariantComment = this.remote.addVariantComment.bind(this.remote);
  readonly toggleVariantInterest = this.remote.toggleVariantInterest.bind(this.remote);
  readonly setVariantHypothesis = this.remote.setVariantHypothesis.bind(this.remote);
  readonly removeVariantHypothesis = this.remote.removeVariantHypothesis.bind(this.remote);
  readonly moveToReview = this.remote.moveToReview.bind(this.remote);
  readonly moveToFinal = this.remote.moveToFinal.bind(this.remote);
  readonly archive = this.remote.archive.bind(this.remote);
  readonly addVariantToReport = this.remote.addVariantToReport.bind(this.remote);
  readonly removeVariantFromReport = this.remote.removeVariantFromReport.bind(this.remote);
  readonly updateVariantReportComment = this.remote.updateVariantReportComment.bind(this.remote);
  readonly updateReportText = this.remote.updateReportText.bind(this.remote);
  readonly addFile = this.remote.addFile.bind(this.remote);
  readonly removeFile = this.remote.removeFile.bind(this.remote);
  readonly getSampleAnalysisContext = this.remote.getSampleAnalysisContext.bind(this.remote);
}

/** Where workspaces are kept. Every operation yields one answer or one failure. */
export type WorkspaceRepository = Pick<WorkspaceRepositoryAdapter, keyof WorkspaceRepositoryAdapter>;

export const WORKSPACE_REPOSITORY = new InjectionToken<WorkspaceRepository>('WORKSPACE_REPOSITORY', {
  factory: () => inject(WorkspaceRepositoryAdapter),
});
