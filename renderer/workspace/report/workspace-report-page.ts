import { Component, computed, DOCUMENT, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom, map, type Observable, switchMap } from 'rxjs';
import { isSame } from '#shared/merged';
import type { OrganizationRef } from '#shared/sample';
import { isSigned } from '#shared/signed-notebook';
import type { Workspace } from '#shared/workspace';
import { ReportTemplateService } from '../../accounts/report-template-service';
import { failureText } from '../../frame/api/failure-text';
import { BrowserStorage } from '../../frame/browser/browser-storage';
import { downloadBlob } from '../../frame/browser/download-blob';
import { LoadState } from '../../frame/loading/load-state';
import { onReturn } from '../../frame/loading/on-return';
import { sendText } from '../../frame/loading/unsent-texts';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { WorkspaceLoadFailure } from '../../notebook/record/load-failure';
import { NotebookDrafts } from '../../notebook/record/notebook-drafts';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { UploadedFilesService } from '../../samples/uploaded-files-service';
import { SaveNotices } from '../save-notices';
import { buildReportData } from './report-exports';
import {
  type ReportPhenotype,
  type ReportVariantRow,
  toReportPhenotype,
  toReportRows,
  unreportedText,
} from './report-rows';
import { mapStatus, type ViewStatus } from './report-status';
import { LAST_TEMPLATE_KEY, type OfferedTemplate, WorkspaceReportComponent } from './workspace-report';

interface Report {
  workspace: Workspace;
  status: ViewStatus;
  isReadOnly: boolean;
  phenotype: ReportPhenotype;
  rows: ReportVariantRow[];
  unreported: string;
}

/** The editor of the "report" tab: binds the open workspace to the report view. */
@Component({
  selector: 'app-workspace-report-page',
  imports: [LoadState, ScreenState, WorkspaceLoadFailure, WorkspaceReportComponent],
  host: { class: 'block size-full min-w-0' },
  template: `
    @if (report(); as report) {
      <app-workspace-report
        [workspaceId]="report.workspace.id"
        [status]="report.status"
        [phenotype]="report.phenotype"
        [globalComment]="report.workspace.report?.reportText ?? ''"
        [variants]="report.rows"
        [unreported]="report.unreported"
        [isReadOnly]="report.isReadOnly"
        [lockRefusal]="drafts.lockRefusal(report.workspace)"
        [templates]="templates.hasValue() ? templates.value() : []"
        [isLoadingTemplates]="templates.isLoading()"
        [templatesFailed]="templates.status() === 'error'"
        [isGenerating]="isGenerating()"
        [generateError]="generateError()"
        (statusOpened)="read = report"
        (statusChange)="onStatusChange($event, read ?? report)"
        (globalCommentChange)="saveSummary(report.workspace.id, $event)"
        (variantCommentChange)="saveComment(report.workspace.id, $event.variantId, $event.comment)"
        (removeVariantFromReport)="$event.waitUntil(removeFromReport($event.variantId))"
        (generateDocx)="onGenerateDocx($event, report.workspace, report.phenotype)"
      >
        <app-load-state failed="The templates could not be loaded." [of]="templates" />
      </app-workspace-report>
    } @else if (store.hasLoadFailed()) {
      <app-workspace-load-failure />
    } @else {
      <app-screen-state state="loading" heading="Loading workspace..." />
    }
  `,
})
export class WorkspaceReportPage {
  protected readonly store = inject(WorkspaceStore);
  protected readonly drafts = inject(NotebookDrafts);
  private readonly sample = inject(SamplePublicService, { optional: true });
  private readonly notices = inject(SaveNotices);
  private readonly toastr = inject(ToastrService);
  private readonly appSignalStateService = inject(AppSignalStateService);
  private readonly uploadedFilesService = inject(UploadedFilesService);
  private readonly reportTemplateService = inject(ReportTemplateService);
  private readonly storage = inject(BrowserStorage);
  private readonly document = inject(DOCUMENT);

  protected readonly isGenerating = signal(false);
  protected readonly generateError = signal<string | null>(null);

  /** Under the open list of states the report may become another one. */
  protected read?: Report;

  protected readonly report = computed((): Report | null => {
    const workspace = this.store.workspace();
    return (
      workspace && {
        workspace,
        status: mapStatus(workspace.status),
        isReadOnly: isSigned(workspace.status),
        phenotype: toReportPhenotype(workspace, this.sample?.record()),
        rows: toReportRows(workspace),
        unreported: unreportedText(workspace),
      }
    );
  });

  protected readonly templates = rxResource({
    params: () =>
      this.appSignalStateService.userCheckDone() ? { user: this.appSignalStateService.user() } : undefined,
    stream: ({ params: { user } }) => {
      const listOf = (organization?: OrganizationRef): Observable<OfferedTemplate[]> =>
        this.uploadedFilesService
          .list(organization?.id, 'DOCX_TEMPLATE')
          .pipe(map((templates) => templates.map((template) => ({ ...template, organization: organization?.name }))));
      const organization = user?.organizationsTyped?.[0];
      if (!organization) return listOf();
      // With the user's own: whoever puts them into an organisation must not take away the template that they use.
      return listOf(organization).pipe(switchMap((shared) => listOf().pipe(map((own) => [...shared, ...own]))));
    },
  });

  constructor() {
    onReturn(() => void this.announceChanges());
  }

  protected async onStatusChange(status: ViewStatus, { workspace, phenotype: subject }: Report): Promise<void> {
    const read = { revision: workspace.revision, subject };
    this.read = undefined;
    const moves = {
      DRAFT: () => this.store.updateWorkspaceStatus({ status: 'DRAFT' }),
      REVIEW: () => this.store.moveToReview(),
      FINAL: () => this.store.moveToFinal(read),
      ARCHIVE: () => this.store.archive(read),
    };
    const isChanged = await this.notices.announce(moves[status](), { failed: 'Status not changed' });
    // Also after a failure: what the screen lacks cannot be signed.
    if (!isChanged) this.sample?.details.reload();
  }

  /** Notebook and sample are read again on every return, and a redrawn text is easily overlooked. */
  private async announceChanges(): Promise<void> {
    const left = this.report();
    await Promise.all([this.store.settled(), this.sample?.readAgain()]);
    const found = this.report();
    if (!left || !found || found.isReadOnly || left.workspace.id !== found.workspace.id) return;
    if (!this.store.hasOthersChanges(left.workspace) && isSame(left.phenotype, found.phenotype)) return;
    this.toastr.info('This report was changed while you were away. Read it again before you sign it.');
  }

  protected saveSummary(workspaceId: string, text: string): Promise<boolean> {
    const saving = sendText(
      this.drafts.of(workspaceId, 'summary'),
      ({ seen }) => this.store.updateReportText(text, seen),
      (now) => now['reportText'],
    );
    return this.notices.announce(saving, {
      done: 'Global summary saved',
      failed: 'Summary not stored',
    });
  }

  protected saveComment(workspaceId: string, variantId: string, comment: string): Promise<boolean> {
    const saving = sendText(
      this.drafts.of(workspaceId, 'comment', variantId),
      ({ seen }) => this.store.updateVariantReportComment(variantId, comment, seen),
      (now) => now['commentText'],
    );
    return this.notices.announce(saving, {
      done: 'Comment saved',
      failed: 'Comment not stored',
    });
  }

  protected removeFromReport(variantId: string): Promise<boolean> {
    return this.notices.announce(this.store.removeVariantFromReport(variantId), {
      done: 'Variant removed from report',
      kind: 'warning',
      failed: 'Report not changed',
    });
  }

  protected async onGenerateDocx(templateId: string, workspace: Workspace, subject: ReportPhenotype): Promise<void> {
    if (this.isGenerating()) return;
    this.storage.write(LAST_TEMPLATE_KEY, templateId);
    this.isGenerating.set(true);
    this.generateError.set(null);
    try {
      const user = this.appSignalStateService.user();
      const data = buildReportData(workspace, user?.displayName ?? user?.login ?? '', subject);
      const template = this.templates.value()?.find(({ id }) => String(id) === templateId);
      const docx = await firstValueFrom(this.reportTemplateService.renderWithData(templateId, data));
      downloadBlob(this.document, docx, template?.originalFilename ?? 'report.docx');
    } catch (failure) {
      this.generateError.set(failureText(failure, 'Generation failed. Please try again.'));
    } finally {
      this.isGenerating.set(false);
    }
  }
}
