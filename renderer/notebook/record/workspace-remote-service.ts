import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { SampleAnalysisContext } from '#shared/analysis-context';
import type {
  AddFileAction,
  AddVariantAction,
  ChangeTierAction,
  CreateWorkspaceRequest,
  RemoveVariantAction,
  ReportTextAction,
  SetHypothesisAction,
  UpdateAssignmentAction,
  UpdateMetadataAction,
  UpdateNameAction,
  UpdatePhenotypeAction,
  UpdateStatusAction,
  VariantAction,
  VariantCommentAction,
  VariantInterestAction,
  Workspace,
  WorkspaceAction,
  WorkspaceHistoryEvent,
  WorkspaceList,
} from '#shared/workspace';
import { ApiHttp } from '../../frame/api/api-http';
import { path } from '../../frame/api/api-path';

const BASE = '/api-x/v1/workspace';

/** The client of the workspace resource. A body is the caller's action with the ids of the path. */
@Injectable({ providedIn: 'root' })
export class WorkspaceRemoteService {
  private readonly http = inject(ApiHttp);

  createWorkspace(request: CreateWorkspaceRequest): Observable<Workspace> {
    return this.http.post(BASE, request);
  }

  getWorkspace(workspaceId: string): Observable<Workspace> {
    return this.http.get(BASE + path`/${workspaceId}`);
  }

  listWorkspacesBySample(sampleId: string): Observable<WorkspaceList> {
    return this.http.get(BASE + path`/by-sample/${sampleId}`);
  }

  copyWorkspace(workspaceId: string): Observable<Workspace> {
    return this.http.post(BASE + path`/${workspaceId}/copy`, {});
  }

  updateMetadata(workspaceId: string, action: UpdateMetadataAction): Observable<Workspace> {
    return this.http.put(BASE + path`/${workspaceId}/metadata`, { ...action, workspaceId });
  }

  updateName(workspaceId: string, action: UpdateNameAction): Observable<Workspace> {
    return this.http.put(BASE + path`/${workspaceId}/name`, { ...action, workspaceId });
  }

  updateStatus(workspaceId: string, action: UpdateStatusAction): Observable<Workspace> {
    return this.http.put(BASE + path`/${workspaceId}/status`, { ...action, workspaceId });
  }

  updateAssignment(workspaceId: string, action: UpdateAssignmentAction): Observable<Workspace> {
    return this.http.put(BASE + path`/${workspaceId}/assignment`, { ...action, workspaceId });
  }

  updatePhenotype(workspaceId: string, action: UpdatePhenotypeAction): Observable<Workspace> {
    return this.http.put(BASE + path`/${workspaceId}/phenotype`, { ...action, workspaceId });
  }

  addVariant(workspaceId: string, action: AddVariantAction): Observable<Workspace> {
    return this.http.post(BASE + path`/${workspaceId}/variants`, { ...action, workspaceId });
  }

  removeVariant(workspaceId: string, variantId: string, action: RemoveVariantAction): Observable<Workspace> {
    const body = { ...action, workspaceId, variantId };
    return this.http.delete(BASE + path`/${workspaceId}/variants/${variantId}`, { body });
  }

  changeVariantTier(workspaceId: string, variantId: string, action: ChangeTierAction): Observable<Workspace> {
    const body = { ...action, workspaceId, variantId };
    return this.http.put(BASE + path`/${workspaceId}/variants/${variantId}/tier`, body);
  }

  addVariantComment(workspaceId: string, variantId: string, action: VariantCommentAction): Observable<Workspace> {
    const body = { ...action, workspaceId, variantId };
    return this.http.post(BASE + path`/${workspaceId}/variants/${variantId}/comments`, body);
  }

  toggleVariantInterest(workspaceId: string, variantId: string, action: VariantInterestAction): Observable<Workspace> {
    const body = { ...action, workspaceId, variantId };
    return this.http.put(BASE + path`/${workspaceId}/variants/${variantId}/interest`, body);
  }

  setVariantHypothesis(workspaceId: string, variantId: string, action: SetHypothesisAction): Observable<Workspace> {
    const body = { ...action, workspaceId, variantId };
    return this.http.put(BASE + path`/${workspaceId}/variants/${variantId}/hypothesis`, body);
  }

  /** This request has no body, so the action is not sent. */
  removeVariantHypothesis(workspaceId: string, variantId: string, _action?: VariantAction): Observable<Workspace> {
    return this.http.delete(BASE + path`/${workspaceId}/variants/${variantId}/hypothesis`);
  }

  moveToReview(workspaceId: string, action: WorkspaceAction): Observable<Workspace> {
    return this.http.post(BASE + path`/${workspaceId}/move-to-review`, { ...action, workspaceId });
  }

  moveToFinal(workspaceId: string, action: WorkspaceAction): Observable<Workspace> {
    return this.http.post(BASE + path`/${workspaceId}/move-to-final`, { ...action, workspaceId });
  }

  archive(workspaceId: string, action: WorkspaceAction): Observable<Workspace> {
    return this.http.post(BASE + path`/${workspaceId}/archive`, { ...action, workspaceId });
  }

  deleteWorkspace(workspaceId: string, action: WorkspaceAction): Observable<unknown> {
    return this.http.delete(BASE + path`/${workspaceId}`, { body: { ...action, workspaceId } });
  }

  addVariantToReport(workspaceId: string, action: VariantAction): Observable<Workspace> {
    return this.http.post(BASE + path`/${workspaceId}/report/variants`, { ...action, workspaceId });
  }

  removeVariantFromReport(workspaceId: string, variantId: string): Observable<Workspace> {
    return this.http.delete(BASE + path`/${workspaceId}/report/variants/${variantId}`);
  }

  updateVariantReportComment(
    workspaceId: string,
    variantId: string,
    action: VariantCommentAction,
  ): Observable<Workspace> {
    const body = { ...action, workspaceId, variantId };
    return this.http.put(BASE + path`/${workspaceId}/report/variants/${variantId}/comment`, body);
  }

  updateReportText(workspaceId: string, action: ReportTextAction): Observable<Workspace> {
    return this.http.put(BASE + path`/${workspaceId}/report/text`, { ...action, workspaceId });
  }

  addFile(workspaceId: string, action: AddFileAction): Observable<Workspace> {
    return this.http.post(BASE + path`/${workspaceId}/files`, { ...action, workspaceId });
  }

  removeFile(workspaceId: string, fileId: string): Observable<Workspace> {
    return this.http.delete(BASE + path`/${workspaceId}/files/${fileId}`);
  }

  getSampleAnalysisContext(sampleId: string): Observable<SampleAnalysisContext> {
    return this.http.get(path`/api-x/v1/sample/${sampleId}/analysis-context`);
  }

  /** An empty answer body arrives as null. */
  getWorkspaceHistory(workspaceId: string): Observable<WorkspaceHistoryEvent[] | null> {
    return this.http.get(BASE + path`/${workspaceId}/history`);
  }
}
