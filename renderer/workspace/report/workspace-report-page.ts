/*
 * Shows the open notebook as a report and carries out what its reader decides: states, texts,
 * removals and exports. Workspace and sample flow through `report` into `shown`, which adds what
 * counts as read and feeds the view. The view's events go to the store, and their outcome is told
 * through `SaveNotices`. A redraw alone does not raise the revision that counts as read,
 * `countAsRead` does, so a signature stands for the version that its signer has seen rather than
 * for the latest one.
 */
import { ApplicationRef, Component, computed, DestroyRef, DOCUMENT, inject, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom, map, type Observable, switchMap } from 'rxjs';
import { isSame } from '#shared/merged';
import type { OrganizationRef } from '#shared/sample';
import type { ReportSubject, Workspace } from '#shared/workspace';
import { ReportTemplateService } from '../../accounts/report-template-service';
import { failureText } from '../../frame/api/failure-text';
import { UnknownOutcome } from '../../frame/api/lost-answer';
import { BrowserStorage } from '../../frame/browser/browser-storage';
import { downloadBlob } from '../../frame/browser/download-blob';
import { LoadState } from '../../frame/loading/load-state';
import { isOutdated, toldBy } from '../../frame/loading/draft';
import { onReturn } from '../../frame/loading/on-return';
import { isUnsent, sendText } from '../../frame/loading/unsent-texts';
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
  toRemovedRows,
  toReportPhenotype,
  toReportRows,
  unreportedText,
} from './report-rows';
import { mapStatus, type ViewStatus } from './report-status';
import { LAST_TEMPLATE_KEY, type OfferedTemplate, WorkspaceReportComponent } from './workspace-report';

/** What its signer knows of a report. */
interface ReadReport {
  /**
   * Where it is missing, the comparison counts it as 0.
   */
  revision?: number;
  subject: ReportSubject;
}

interface Report {
  workspace: Workspace;
  status: ViewStatus;
  isReadOnly: boolean;
  phenotype: ReportPhenotype;
  rows: ReportVariantRow[];
  unreported: string;
  /** Without the sample the subject is still to come, unless it was kept by a signature. */
  hasSample: boolean;
  /**
   * While this is false, the view gets no phenotype, locking is refused and nothing is exported.
   */
  hasSubject: boolean;
}

/**
 * Has no text for success, which the list of states shows by itself, so a stored change makes no
 * toast.
 */
const STATUS_TEXTS = { failed: 'Status not changed' };

const NO_SUBJECT = 'The report still lacks the details of the sample.';

/** The editor of the "report" tab: binds the open workspace to the report view. */
@Component({
  selector: 'app-workspace-report-page',
  imports: [LoadState, ScreenState, WorkspaceLoadFailure, WorkspaceReportComponent],
  host: { class: 'on-paper flex size-full min-w-0 flex-col' },
  template: `
    @if (shown(); as report) {
      @if (store.isGone()) {
        <p class="border-b bg-base-200 px-4 py-1.5 text-warning" role="alert">{{ store.closedNotice() }}</p>
      }
      <app-workspace-report
        class="min-h-0 flex-1"
        [workspaceId]="report.workspace.id"
        [status]="report.status"
        [phenotype]="report.hasSubject ? report.phenotype : null"
        [globalComment]="report.workspace.report?.reportText ?? ''"
        [variants]="report.rows"
        [removed]="removed()"
        [unreported]="report.unreported"
        [isReadOnly]="report.isReadOnly"
        [lockRefusal]="report.hasSubject ? drafts.lockRefusal(report.workspace) : noSubject"
        [templates]="templates.hasValue() ? templates.value() : []"
        [isLoadingTemplates]="templates.isLoading()"
        [templatesFailed]="templates.status() === 'error'"
        [isGenerating]="isGenerating()"
        [generateError]="generateError()"
        (statusOpened)="opened = report.read"
        (statusChange)="onStatusChange($event, opened ?? report.read)"
        (globalCommentChange)="saveSummary(report.workspace.id, $event)"
        (variantCommentChange)="saveComment(report.workspace.id, $event.variantId, $event.comment)"
        (removeVariantFromReport)="$event.waitUntil(removeFromReport($event.variantId))"
        (generateDocx)="onGenerateDocx($event)"
        (textTaken)="$event.waitUntil(isTakenAsRead())"
      >
        @if (!report.hasSubject && sample) {
          <app-load-state
            ngProjectAs="[subjectState]"
            failed="The details of the sample could not be loaded."
            [of]="sample.details"
          />
        }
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
  protected readonly sample = inject(SamplePublicService, { optional: true });
  private readonly notices = inject(SaveNotices);
  private readonly toastr = inject(ToastrService);
  private readonly appSignalStateService = inject(AppSignalStateService);
  private readonly uploadedFilesService = inject(UploadedFilesService);
  private readonly reportTemplateService = inject(ReportTemplateService);
  private readonly storage = inject(BrowserStorage);
  private readonly document = inject(DOCUMENT);
  private readonly application = inject(ApplicationRef);

  protected readonly noSubject = NO_SUBJECT;
  protected readonly isGenerating = signal(false);
  protected readonly generateError = signal<string | null>(null);

  /** Under the open list of states the report may become another one. */
  protected opened?: ReadReport;
  /** The state that was asked for, while nobody knows whether the notebook has it. */
  private asked?: ViewStatus;

  private readonly report = computed((): Report | null => {
    const workspace = this.store.workspace();
    if (!workspace) return null;
    // While the service holds another sample than the notebook's, its facts are not taken for
    // those of this report.
    const hasSample = !this.sample || this.sample.publicId() === workspace.samplePublicId;
    return {
      workspace,
      status: mapStatus(workspace.status),
      isReadOnly: this.store.closedNotice() !== undefined,
      phenotype: toReportPhenotype(workspace, this.sample?.record()),
      rows: toReportRows(workspace),
      unreported: unreportedText(workspace),
      hasSample,
      hasSubject: hasSample || workspace.subject !== undefined,
    };
  });

  /** A colleague has taken them out. What is being written on them can still be copied. */
  protected readonly removed = computed(() => {
    const workspace = this.store.workspace();
    // Reads the draft's signal inside the computed, so a removed row disappears as soon as its
    // draft is stored or cancelled.
    const isWrittenOn = (id: string) => isUnsent(this.drafts.of(workspace?.id ?? '', 'comment', id)());
    return workspace ? toRemovedRows(workspace, isWrittenOn) : [];
  });

  /**
   * With what counts as read: the report as it was when it was opened, on the last return to it or to the window, or
   * what a refused signature has told. What others have changed also comes with a save of the user's own, who hardly
   * notices it.
   */
  protected readonly shown = linkedSignal<Report | null, (Report & { read: ReadReport }) | null>({
    source: this.report,
    computation: (report, { value: before } = { source: null, value: null }) => {
      if (!report) return null;
      const { id } = report.workspace;
      const now = readIn(report);
      // The earlier state is carried on for the same notebook. After a switch the store's note of
      // the last visit is taken, and without one the present revision.
      const last = before?.workspace.id === id ? before : undefined;
      const revision = last ? last.read.revision : this.store.readReports.get(id);
      // Kept through redraws once the sample was there; until then each newer subject replaces the
      // one before.
      const subject = last?.hasSample ? last.read.subject : now.subject;
      return { ...report, read: { revision: revision ?? now.revision, subject } };
    },
  });

  protected readonly templates = rxResource({
    // `undefined` keeps the resource idle, so no list is requested before it is known who the user
    // is.
    params: () =>
      this.appSignalStateService.userCheckDone() ? { user: this.appSignalStateService.user() } : undefined,
    stream: ({ params: { user } }) => {
      const listOf = (organization?: OrganizationRef): Observable<OfferedTemplate[]> =>
        this.uploadedFilesService
          .list(organization?.id, 'DOCX_TEMPLATE')
          .pipe(map((templates) => templates.map((template) => ({ ...template, organization: organization?.name }))));
      // Just the first organisation is asked. The own list is requested after the shared one, and
      // a failure of either fails the whole.
      const organization = user?.organizationsTyped?.[0];
      if (!organization) return listOf();
      // With the user's own: whoever puts them into an organisation must not take away the template that they use.
      return listOf(organization).pipe(switchMap((shared) => listOf().pipe(map((own) => [...shared, ...own]))));
    },
  });

  constructor() {
    onReturn(async () => {
      // An own change may still be under way, and comparing before it has settled would use an
      // outdated revision.
      await Promise.all([this.store.settled(), this.sample?.readAgain()]);
      this.announceChanges();
    });
    this.announceChanges();
    // Notes the revision that was read, not the present one, so that the next visit can tell of
    // changes that this one has not.
    inject(DestroyRef).onDestroy(() => {
      const report = this.shown();
      if (report) this.store.readReports.set(report.workspace.id, report.read.revision);
    });
  }

  /**
   * Sends the chosen state and, when that fails, works out what the reader knows by now. `read`
   * goes along with FINAL and ARCHIVE, after which the report is closed.
   */
  protected async onStatusChange(status: ViewStatus, read: ReadReport): Promise<void> {
    // The template has already passed `opened` on as `read`; left standing, it would make a later
    // choice sign the same old version.
    this.opened = this.asked = undefined;
    const moves = {
      DRAFT: () => this.store.updateWorkspaceStatus({ status: 'DRAFT' }),
      REVIEW: () => this.store.moveToReview(),
      FINAL: () => this.store.moveToFinal(read),
      ARCHIVE: () => this.store.archive(read),
    };
    const change = moves[status]();
    if (await this.notices.announce(change, STATUS_TEXTS)) return;
    // `change` has ended by now, so this just fetches the reason for its failure.
    const refusal: unknown = await change.catch((cause: unknown) => cause);
    // The answer was lost, so `announceChanges` compares the notebook with this state on the next
    // return.
    if (refusal instanceof UnknownOutcome) this.asked = status;
    // Comes before `countAsRead`, which takes over the facts of the sample along with the
    // revision.
    await this.sample?.readAgain();
    if (isOutdated(refusal)) this.countAsRead(toldBy(refusal));
  }

  /** Notebook and sample are read again on every return, and a redrawn text is easily overlooked. */
  private announceChanges(): void {
    // Holds on to the old `read`, which `countAsRead` replaces in the signal; the comparison at
    // the end needs it.
    const found = this.shown();
    if (!found) return;
    this.countAsRead();
    if (this.asked && !this.store.isUncertain()) {
      // The resolved promise makes no toast, as there is no text for success; the rejected one
      // tells that the state was not changed.
      const isDone = found.status === this.asked;
      void this.notices.announce(
        isDone ? Promise.resolve() : Promise.reject(new Error('Please try again.')),
        STATUS_TEXTS,
      );
      this.asked = undefined;
    }
    // A closed report cannot be signed any more, so the advice would be pointless.
    if (found.isReadOnly || !hasChanged(found, found.read)) return;
    this.toastr.info('This report has changed since you read it. Read it again before you sign it.');
  }

  /**
   * A refusal names the changes up to a revision. Others may have changed more since, and where the notebook could not be
   * read again, the screen still lacks what was told.
   */
  private countAsRead({ revision: told }: Record<string, unknown> = {}): void {
    this.shown.update((report) => {
      if (!report) return null;
      const now = readIn(report);
      // Told 8 with 9 on the screen gives 8, as the refusal did not name 9; told 8 with 7 on the
      // screen gives 7. Without a refusal the revision on the screen counts.
      const revision = typeof told === 'number' ? Math.min(told, now.revision ?? told) : now.revision;
      return { ...report, read: { ...now, revision } };
    });
  }

  /** What leaves the application is what is stored by now, and what its reader has seen. */
  private async checkRead(): Promise<Report> {
    // Taken before the refresh, as the later comparison is with what the reader had seen until
    // now.
    const before = this.shown()?.read;
    // `hasSample` falls back to true where there is no sample service and `readAgain` therefore
    // yields nothing.
    const [hasNotebook, hasSample = true] = await Promise.all([this.store.refresh(), this.sample?.readAgain()]);
    const report = this.shown();
    if (!before || !report) throw new Error('The notebook is not open.');
    if (!report.hasSubject) throw new Error(NO_SUBJECT);
    // Nothing newer will come, and it must still be possible to copy what was written.
    if (this.store.isGone()) return report;
    // A subject kept by a signature makes up for a sample that could not be read; for the notebook
    // there is no such substitute.
    if (!hasNotebook || !(hasSample || report.workspace.subject)) {
      throw new Error('The server did not tell whether this report has changed. Please try again.');
    }
    // The change counts as read from here on, so a second try passes unless something newer has
    // come.
    if (hasChanged(report, before)) {
      this.countAsRead();
      throw new Error('This report has changed. Read it, then try again.');
    }
    // The view exports what it shows, and an own change may just have been stored.
    this.application.tick();
    return report;
  }

  protected isTakenAsRead(): Promise<boolean> {
    return this.notices.announce(this.checkRead(), { failed: 'Report not exported' });
  }

  /**
   * The draft supplies `seen`, the stored text that its writer knew, and the store sends it along.
   * `storedIn` names the field in which a refusal carries the text that is stored instead.
   */
  protected saveSummary(workspaceId: string, text: string): Promise<boolean> {
    const saving = sendText({
      draft: this.drafts.of(workspaceId, 'summary'),
      send: ({ seen }) => this.store.updateReportText(text, seen),
      storedIn: (now) => now['reportText'],
    });
    return this.notices.announce(saving, {
      done: 'Global summary saved',
      failed: 'Summary not stored',
    });
  }

  protected saveComment(workspaceId: string, variantId: string, comment: string): Promise<boolean> {
    const saving = sendText({
      draft: this.drafts.of(workspaceId, 'comment', variantId),
      send: ({ seen }) => this.store.updateVariantReportComment(variantId, comment, seen),
      storedIn: (now) => now['commentText'],
    });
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

  /**
   * A second click during a run is ignored. The choice of template is stored first and so is
   * remembered even when the run fails; then the report passes the same check as a copied text.
   */
  protected async onGenerateDocx(templateId: string): Promise<void> {
    if (this.isGenerating()) return;
    this.storage.write(LAST_TEMPLATE_KEY, templateId);
    this.isGenerating.set(true);
    this.generateError.set(null);
    try {
      const { workspace, phenotype } = await this.checkRead();
      const session = this.appSignalStateService;
      // The user's name goes into the document, so an unknown user is looked up once more, and the
      // run stops if that does not help.
      if (session.isUserUnknown()) await session.noticeChangedUser();
      if (session.isUserUnknown()) throw new Error('The server did not tell who is signed in. Please try again.');
      const user = session.user();
      const data = buildReportData(workspace, user?.displayName ?? user?.login ?? '', phenotype);
      // `templateId` is a string, so the listed ID is converted for the comparison. Without a
      // match the download is called `report.docx`.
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

/**
 * Looks at `othersRevision`, so an own save is no change: with `othersRevision` 7 against 7 as
 * read the answer is no, even at revision 8; with 9 against 8 it is yes. Changed facts of the
 * sample count as well.
 */
function hasChanged({ workspace, phenotype }: Report, read: ReadReport): boolean {
  return (workspace.othersRevision ?? 0) > (read.revision ?? 0) || !isSame(read.subject, phenotype);
}

/**
 * The phenotype on the screen is at the same time the subject that a signature sends.
 */
function readIn({ workspace: { revision }, phenotype: subject }: Report): ReadReport {
  return { revision, subject };
}
