/*
 * Turns each operation on a workspace into one call of the shared API description, with the ids in
 * the path and, for changes signed by a user, the author in the body. `signed` builds these two
 * parts for the methods that use it; reads and a few other calls pass their parameters directly.
 * Where a repeated request could store something twice, an attempt header travels along.
 */
import { inject, Injectable } from '@angular/core';
import { getAnalysisContext } from '#shared/api/samples';
import { ATTEMPT_HEADER } from '#shared/api/submission';
import * as api from '#shared/api/workspaces';
import { ApiHttp } from '../../frame/api/api-http';
import { injectActor } from './workspace-actor';

/** Who subscribes again, since the answer was lost, sends the same one: comments that come along are stored once. */
const newAttempt = () => ({ [ATTEMPT_HEADER]: crypto.randomUUID() });

/** The client of the workspace resource. */
@Injectable({ providedIn: 'root' })
export class WorkspaceRemoteService {
  private readonly http = inject(ApiHttp);
  /**
   * Obtained in a field, since `inject` works only during construction. It is a signal, so the
   * author is read when a request is built and not fixed at the creation of this service.
   */
  private readonly actor = injectActor();

  createWorkspace(request: api.CreateWorkspaceRequest) {
    // There is no id for the path yet, so this does not go through `signed`. An `actor` within the
    // request would take precedence over the session's.
    return this.http.make(api.createWorkspace, { body: { actor: this.actor(), ...request } });
  }

  getWorkspace(workspaceId: string) {
    return this.http.call(api.getWorkspace, { params: { workspaceId } });
  }

  listWorkspacesBySample(sampleId: string) {
    return this.http.call(api.listWorkspacesBySample, { params: { sampleId } });
  }

  copyWorkspace(workspaceId: string) {
    return this.http.make(api.copyWorkspace, { params: { workspaceId } });
  }

  updateMetadata(workspaceId: string, action: api.UpdateMetadataAction) {
    return this.http.call(api.updateMetadata, this.signed({ workspaceId }, action));
  }

  updateName(workspaceId: string, action: api.UpdateNameAction) {
    return this.http.call(api.updateName, this.signed({ workspaceId }, action));
  }

  updateStatus(workspaceId: string, action: api.UpdateStatusAction) {
    return this.http.call(api.updateStatus, this.signed({ workspaceId }, action));
  }

  updateAssignment(workspaceId: string, action: api.UpdateAssignmentAction) {
    return this.http.call(api.updateAssignment, this.signed({ workspaceId }, action));
  }

  updatePhenotype(workspaceId: string, action: api.UpdatePhenotypeAction) {
    return this.http.call(api.updatePhenotype, this.signed({ workspaceId }, action));
  }

  addVariant(workspaceId: string, action: api.AddVariantAction) {
    // The header is made when the method is called, not on subscription. Subscribing again to the
    // returned stream therefore repeats the same attempt, while calling the method again starts a
    // new one.
    return this.http.call(api.addVariant, { ...this.signed({ workspaceId }, action), headers: newAttempt() });
  }

  addVariants(workspaceId: string, action: api.AddVariantsAction) {
    return this.http.call(api.addVariants, { ...this.signed({ workspaceId }, action), headers: newAttempt() });
  }

  removeVariant(workspaceId: string, variantId: string, action: api.RemoveVariantAction) {
    // Both ids go into the path and into the body as well.
    return this.http.call(api.removeVariant, this.signed({ workspaceId, variantId }, action));
  }

  changeVariantTier(workspaceId: string, variantId: string, action: api.ChangeTierAction) {
    return this.http.call(api.changeVariantTier, this.signed({ workspaceId, variantId }, action));
  }

  /** A second try has the same `attempt`, and stores the comment once. */
  addVariantComment(workspaceId: string, variantId: string, action: api.VariantCommentAction, attempt = '') {
    // Here the caller holds the attempt, so even a separate later call can count as the same try,
    // which a value made inside the method would not allow.
    const headers = { [ATTEMPT_HEADER]: attempt };
    return this.http.call(api.addVariantComment, { ...this.signed({ workspaceId, variantId }, action), headers });
  }

  toggleVariantInterest(workspaceId: string, variantId: string, action: api.VariantInterestAction) {
    return this.http.call(api.toggleVariantInterest, this.signed({ workspaceId, variantId }, action));
  }

  setVariantHypothesis(workspaceId: string, variantId: string, action: api.SetHypothesisAction) {
    return this.http.call(api.setVariantHypothesis, this.signed({ workspaceId, variantId }, action));
  }

  /** Nothing else of the action is sent. */
  removeVariantHypothesis(workspaceId: string, variantId: string, { seen }: api.RemoveHypothesisAction) {
    return this.http.call(api.removeVariantHypothesis, { params: { workspaceId, variantId }, body: { seen } });
  }

  moveToReview(workspaceId: string, action: api.WorkspaceAction) {
    return this.http.call(api.moveToReview, this.signed({ workspaceId }, action));
  }

  moveToFinal(workspaceId: string, action: api.SignAction) {
    return this.http.call(api.moveToFinal, this.signed({ workspaceId }, action));
  }

  archive(workspaceId: string, action: api.SignAction) {
    return this.http.call(api.archive, this.signed({ workspaceId }, action));
  }

  deleteWorkspace(workspaceId: string, action: api.DeleteAction) {
    return this.http.call(api.deleteWorkspace, this.signed({ workspaceId }, action));
  }

  addVariantToReport(workspaceId: string, action: api.VariantAction) {
    // The path holds the workspace alone, so the action has to say which variant is meant; the
    // removal below has the variant in its path.
    return this.http.call(api.addVariantToReport, this.signed({ workspaceId }, action));
  }

  removeVariantFromReport(workspaceId: string, variantId: string, revision?: number) {
    // Only the revision is sent, without an author.
    return this.http.call(api.removeVariantFromReport, { params: { workspaceId, variantId }, body: { revision } });
  }

  updateVariantReportComment(workspaceId: string, variantId: string, action: api.ReportCommentAction) {
    return this.http.call(api.updateVariantReportComment, this.signed({ workspaceId, variantId }, action));
  }

  updateReportText(workspaceId: string, action: api.ReportTextAction) {
    return this.http.call(api.updateReportText, this.signed({ workspaceId }, action));
  }

  addFile(workspaceId: string, action: api.AddFileAction) {
    return this.http.call(api.addFile, this.signed({ workspaceId }, action));
  }

  removeFile(workspaceId: string, fileId: string) {
    return this.http.call(api.removeFile, { params: { workspaceId, fileId } });
  }

  getSampleAnalysisContext(sampleId: string) {
    // This endpoint belongs to the samples and calls its path parameter `id`, hence the renaming.
    return this.http.call(getAnalysisContext, { params: { id: sampleId } });
  }

  getWorkspaceHistory(workspaceId: string) {
    return this.http.call(api.getWorkspaceHistory, { params: { workspaceId } });
  }

  /** A body is the caller's action with its author and the ids of the path. */
  private signed<Ids, Action>(ids: Ids, action: Action) {
    // The order of the spreads is a rule: the ids come last, so the body cannot name another
    // workspace than the path, and an `actor` in the action replaces the session's. For example,
    // the ids `{ workspaceId: 'new' }` and the action `{ revision: 3 }` give the params `{
    // workspaceId: 'new' }` and a body of the actor, revision 3 and workspaceId "new".
    return { params: ids, body: { actor: this.actor(), ...action, ...ids } };
  }
}
