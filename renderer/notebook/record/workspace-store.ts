import { computed, ErrorHandler, inject, Injectable, type OnDestroy, signal } from '@angular/core';
import { firstValueFrom, map, retry, type Observable } from 'rxjs';
import type {
  ChangeTierAction,
  RemoveHypothesisAction,
  SetHypothesisAction,
  SignAction,
  UpdateAssignmentAction,
  UpdateNameAction,
  UpdatePhenotypeAction,
  UpdateStatusAction,
  VariantCommentAction,
  VariantInterestAction,
} from '#shared/api/workspaces';
import type { SampleAnalysisContext } from '#shared/analysis-context';
import type { FileType, VariantTier, WorkspaceStatus, WorkspaceVariantType } from '#shared/enumerations';
import type { FileRef } from '#shared/file-ref';
import { closedNotice } from '#shared/signed-notebook';
import type { VariantKey, VariantRef, VariantSnapshot, Workspace, WorkspaceVariant } from '#shared/workspace';
import { explainedFailure } from '../../frame/api/failure-text';
import { ONCE_UNANSWERED } from '../../frame/api/lost-answer';
import { onReturn } from '../../frame/loading/on-return';
import { alignmentFiles } from './alignment-files';
import { injectActor } from './workspace-actor';
import { WORKSPACE_REPOSITORY } from './workspace-repository';
import { type VariantsChange, WorkspaceSession } from './workspace-session';

const GONE_NOTICE =
  'This notebook was deleted, or is no longer shared with you. It takes no more changes: copy what you still need.';

type ReadNotebook = Pick<SignAction, 'revision' | 'subject'>;

export interface AddedVariant {
  key: VariantKey;
  snapshot: VariantSnapshot;
  type: WorkspaceVariantType;
  tier?: VariantTier;
  comment?: string;
}

/** The open workspace and its sample's analyses. A write resolves once it is saved and rejects if it was not. */
@Injectable()
export class WorkspaceStore implements OnDestroy {
  private readonly repository = inject(WORKSPACE_REPOSITORY);
  private readonly errorHandler = inject(ErrorHandler);

  private readonly session = signal<WorkspaceSession | null>(null);
  private readonly sample = signal<{ id: string; context: SampleAnalysisContext | null }>({ id: '', context: null });
  private readonly loadsRunning = signal(0);
  /** By notebook: the revision of its report that was read before the report was closed. */
  readonly readReports = new Map<string, number | undefined>();

  readonly workspaceId = computed(() => this.session()?.id ?? null);
  readonly workspace = computed(() => this.session()?.record() ?? null);
  /** On the screen there is only what was last read of it. */
  readonly isGone = computed(() => this.session()?.isGone() === true);
  /** Why the open workspace takes no changes. */
  readonly closedNotice = computed(() => (this.isGone() ? GONE_NOTICE : closedNotice(this.workspace()?.status)));
  /** Whether the last change is stored. It is asked again on return. */
  readonly isUncertain = computed(() => this.session()?.isUncertain() === true);
  readonly workspaceFiles = computed(() => this.workspace()?.files ?? []);
  /** The variants that are not removed. */
  readonly heldVariants = computed(() => this.workspace()?.variants?.filter((variant) => !variant.isRemoved) ?? []);
  readonly sampleId = computed(() => this.sample().id);
  readonly sampleAnalysisContext = computed(() => this.sample().context);
  readonly analyzedSample = computed(() =>
    this.sampleAnalysisContext()?.samples?.find(({ samplePublicId }) => samplePublicId === this.sampleId()),
  );
  readonly analysisRuns = computed(() => this.sampleAnalysisContext()?.analysisRuns ?? []);
  readonly bamFiles = computed(() =>
    alignmentFiles(this.sampleAnalysisContext()?.evidenceSources ?? [], this.sampleId()),
  );
  /** The record or the analysis context is on its way. */
  readonly isLoading = computed(() => this.loadsRunning() > 0 && !this.sampleAnalysisContext());
  readonly hasLoadFailed = computed(() => !this.workspace() && this.session()?.hasLoadFailed() === true);
  readonly currentUser = injectActor();

  constructor() {
    onReturn(() => void this.refresh());
  }

  ngOnDestroy(): void {
    this.setWorkspaceContext({ workspaceId: null });
  }

  /** A new id loads what it names. Whatever belonged to the workspace before is gone at once. */
  setWorkspaceContext(context: { workspaceId?: string | null; sampleId?: string }): void {
    const workspaceId = context.workspaceId || null;
    if ('workspaceId' in context && workspaceId !== this.workspaceId()) {
      this.session.set(workspaceId ? new WorkspaceSession(workspaceId, () => this.repository.get(workspaceId)) : null);
      this.setSample(context.sampleId ?? '');
      this.startLoad();
    } else if (context.sampleId !== undefined) {
      this.setSample(context.sampleId);
    }
  }

  startLoad(): void {
    const workspaceId = this.workspaceId();
    if (workspaceId) this.loadInBackground('The workspace', this.loadWorkspace(workspaceId));
  }

  async loadWorkspace(workspaceId: string): Promise<void> {
    const session = this.session();
    if (session?.id !== workspaceId) return;
    const record = await session.load();
    if (session === this.session()) this.setSample(record?.samplePublicId ?? '');
  }

  async loadSampleAnalysisContext(sampleId: string): Promise<void> {
    const context = await firstValueFrom(this.repository.getSampleAnalysisContext(sampleId));
    if (sampleId === this.sampleId()) this.sample.set({ id: sampleId, context });
  }

  /** Without a name the server gives it the time. */
  async createWorkspace(name?: string): Promise<Workspace> {
    const sampleId = this.sampleId();
    if (!sampleId) throw new Error('Cannot create workspace: no sampleId set');
    const created = await firstValueFrom(this.repository.create({ samplePublicId: sampleId, name }));
    if (sampleId === this.sampleId()) this.setWorkspaceContext({ workspaceId: created.id, sampleId });
    return created;
  }

  /** Shows what others have changed, and tells whether the notebook could be read. */
  async refresh(): Promise<boolean> {
    return (await this.session()?.refresh()) ?? false;
  }

  /** Resolves when the record has arrived and every write made so far has ended. */
  async settled(): Promise<void> {
    await this.session()?.settled();
  }

  addVariant(
    sourceId: string,
    key: VariantKey,
    snapshot: VariantSnapshot,
    type: WorkspaceVariantType,
    tier?: VariantTier,
    comment?: string,
  ): Promise<void> {
    return this.addVariants(sourceId, [{ key, snapshot, type, tier, comment }]);
  }

  /** All of them or none. */
  async addVariants(sourceId: string, added: readonly AddedVariant[]): Promise<void> {
    const session = this.session();
    if (!session) return;
    const additions = added.map(({ key, snapshot, type, tier, comment }) => ({
      variant: newVariant({ type, sourceId, variantId: key }, snapshot),
      initialTier: tier,
      initialComment: comment,
    }));
    const [first, second] = additions;
    const request =
      first && !second
        ? this.repository.addVariant(session.id, first)
        : this.repository.addVariants(session.id, { additions });
    const isAdded = (now: Workspace) => additions.every(({ variant }) => variantOf(now, variant.id));
    const shown = additions.map(({ variant, initialTier = 'TIER_NA' }) => ({ ...variant, currentTier: initialTier }));
    await session.write(request.pipe(retry(ONCE_UNANSWERED)), isAdded, (held) => [...held, ...shown]);
  }

  /** What came with a second add of a variant. An add without a tier leaves the tier that it has. */
  async amendVariant({ id: variantId }: WorkspaceVariant, tier?: VariantTier, comment?: string): Promise<void> {
    // Both are queued at once: the second must not reach a workspace that is opened in between.
    await Promise.all([
      tier && tier !== 'TIER_NA' ? this.changeVariantTier({ variantId, newTier: tier }) : Promise.resolve(),
      comment?.trim() ? this.addVariantComment({ variantId, commentText: comment }) : Promise.resolve(),
    ]);
  }

  /** `revision` is the one that the user has read: what others have changed since then stays. */
  removeVariant(variantId: string, revision = this.workspace()?.revision): Promise<void> {
    return this.write(
      (id) => this.repository.removeVariant(id, variantId, { variantId, hardDelete: false, revision }),
      (now) => variantOf(now, variantId)?.isRemoved ?? true,
      (held) => held.filter(({ id }) => id !== variantId),
    );
  }

  async addFile(fileRef: FileRef, fileType: FileType, label = 'no-label'): Promise<void> {
    const session = this.session();
    await session?.write(this.repository.addFile(session.id, { fileRef, fileType, label }));
  }

  async removeFile(fileId: string): Promise<void> {
    const session = this.session();
    await session?.write(this.repository.removeFile(session.id, fileId));
  }

  // What these replace is what the record on the screen says.

  updateWorkspaceName(action: UpdateNameAction): Promise<void> {
    return this.write((id, shown) =>
      this.repository.updateName(id, { seen: shown && { name: shown.name }, ...action }),
    );
  }

  updateWorkspaceAssignment(action: UpdateAssignmentAction): Promise<void> {
    return this.write((id, shown) =>
      this.repository.updateAssignment(id, { seen: shown && { assignedTo: shown.assignedTo }, ...action }),
    );
  }

  updatePhenotype(action: UpdatePhenotypeAction): Promise<void> {
    return this.write((id, shown) =>
      this.repository.updatePhenotype(id, { seen: shown && { phenotype: shown.phenotype }, ...action }),
    );
  }

  updateWorkspaceStatus(action: UpdateStatusAction): Promise<void> {
    return this.write(
      (id, shown) => this.repository.updateStatus(id, { revision: shown?.revision, ...action }),
      ({ status }) => status === action.status,
    );
  }

  /** Asked again at once when the answer was lost: it is stored once for each `attempt`. */
  addVariantComment(action: VariantCommentAction, attempt: string = crypto.randomUUID()): Promise<void> {
    return this.write(
      (id) => this.repository.addVariantComment(id, action.variantId, action, attempt).pipe(retry(ONCE_UNANSWERED)),
      (now) => variantOf(now, action.variantId)?.comments?.some(({ id }) => id === attempt) ?? false,
    );
  }

  /** Shown at once: a second choice, before the first is stored, replaces that and nobody else's. */
  changeVariantTier(action: ChangeTierAction): Promise<void> {
    const { variantId, newTier: currentTier } = action;
    return this.write(
      (id, shown) => {
        const variant = shown && variantOf(shown, variantId);
        const seen = variant && { newTier: variant.currentTier ?? 'TIER_NA' };
        return this.repository.changeVariantTier(id, variantId, { seen, ...action });
      },
      (now) => variantOf(now, variantId)?.currentTier === currentTier,
      (held) => held.map((one) => (one.id === variantId ? { ...one, currentTier } : one)),
    );
  }

  toggleVariantInterest(action: VariantInterestAction): Promise<void> {
    return this.write((id) => this.repository.toggleVariantInterest(id, action.variantId, action));
  }

  setVariantHypothesis(action: SetHypothesisAction): Promise<void> {
    return this.write(
      (id) => this.repository.setVariantHypothesis(id, action.variantId, action),
      (now) => variantOf(now, action.variantId)?.hypothesis?.summary === action.hypothesis.summary,
    );
  }

  removeVariantHypothesis(action: RemoveHypothesisAction): Promise<void> {
    return this.write(
      (id) => this.repository.removeVariantHypothesis(id, action.variantId, action),
      (now) => !variantOf(now, action.variantId)?.hypothesis,
    );
  }

  moveToReview(): Promise<void> {
    return this.write(
      (id) => this.repository.moveToReview(id, {}),
      ({ status }) => status === 'REVIEW',
    );
  }

  moveToFinal(read?: ReadNotebook): Promise<void> {
    return this.sign('FINAL', (id, action) => this.repository.moveToFinal(id, action), read);
  }

  archive(read?: ReadNotebook): Promise<void> {
    return this.sign('ARCHIVED', (id, action) => this.repository.archive(id, action), read);
  }

  delete(): Promise<void> {
    return this.sign(undefined, (id, action) => this.repository.delete(id, action).pipe(map(() => null)));
  }

  addVariantToReport(variantId: string): Promise<void> {
    return this.write(
      (id) => this.repository.addVariantToReport(id, { variantId }),
      (now) => isReported(now, variantId),
    );
  }

  removeVariantFromReport(variantId: string): Promise<void> {
    const revision = this.workspace()?.revision;
    return this.write(
      (id) => this.repository.removeVariantFromReport(id, variantId, revision),
      (now) => !isReported(now, variantId),
    );
  }

  /** `seen` is the stored text that this one shall replace. */
  updateVariantReportComment(variantId: string, commentText: string, seen?: string): Promise<void> {
    const replaced = seen === undefined ? undefined : { commentText: seen };
    const action = { variantId, commentText, seen: replaced };
    return this.write(
      (id) => this.repository.updateVariantReportComment(id, variantId, action),
      (now) => (variantOf(now, variantId)?.reportComment?.text ?? '') === commentText,
    );
  }

  updateReportText(reportText: string, seen?: string): Promise<void> {
    const replaced = seen === undefined ? undefined : { reportText: seen };
    return this.write(
      (id) => this.repository.updateReportText(id, { reportText, seen: replaced }),
      ({ report }) => (report?.reportText ?? '') === reportText,
    );
  }

  private async write(
    request: (workspaceId: string, shown?: Workspace) => Observable<Workspace | null>,
    isStored?: (now: Workspace) => boolean,
    shownAtOnce?: VariantsChange,
  ): Promise<void> {
    const session = this.session();
    if (!session) return;
    const shown = session.record();
    if (session.isUncertain()) await session.refresh();
    const now = session.record();
    // What the screen lacks of the user's own is known to them, and what others have changed is not.
    const known = now?.othersRevision === shown?.othersRevision ? now : shown;
    await session.write(request(session.id, known ?? undefined), isStored, shownAtOnce);
  }

  /** Of what the user has read, which is on the screen unless `read` names something else. */
  private async sign(
    wanted: WorkspaceStatus | undefined,
    request: (workspaceId: string, action: SignAction) => Observable<Workspace | null>,
    read: ReadNotebook = { revision: this.workspace()?.revision },
  ): Promise<void> {
    const session = this.session();
    if (!session) return;
    // The screen shows them already, and one that fails must not be missing from what is signed.
    await session.stored().catch((cause: unknown) => {
      throw explainedFailure('An earlier change is not stored.', cause);
    });
    await session.write(request(session.id, read), ({ status }) => status === wanted);
  }

  private setSample(id: string): void {
    if (id === this.sampleId()) return;
    this.sample.set({ id, context: null });
    if (id) this.loadInBackground("The sample's files", this.loadSampleAnalysisContext(id));
  }

  private loadInBackground(subject: string, load: Promise<void>): void {
    const session = this.session();
    this.loadsRunning.update((count) => count + 1);
    void load
      .catch((cause: unknown) => {
        if (session === this.session())
          this.errorHandler.handleError(explainedFailure(`${subject} could not be loaded.`, cause));
      })
      .finally(() => this.loadsRunning.update((count) => count - 1));
  }
}

function variantOf({ variants }: Workspace, variantId: string): WorkspaceVariant | undefined {
  return variants?.find(({ id }) => id === variantId);
}

function isReported({ report }: Workspace, variantId: string): boolean {
  return report?.variants?.some((reported) => reported.variantId === variantId) ?? false;
}

function newVariant(variantRef: VariantRef, variantSnapshot: VariantSnapshot) {
  return {
    id: Math.random().toString(36).slice(2, 15),
    variantRef,
    currentTier: 'TIER_NA',
    comments: [],
    involvedRoles: [],
    status: 'ACTIVE',
    variantOfInterest: false,
    variantSnapshot,
    isRemoved: false,
  } satisfies WorkspaceVariant;
}
