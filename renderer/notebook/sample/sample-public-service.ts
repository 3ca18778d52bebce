/*
 * Turns one sample id into everything a sample screen reads. The id drives three resources, for
 * the details, the workspaces and the imports from Google Drive, and the computed signals derive
 * their values from these with a fallback for what is missing. The methods that change the record
 * share one private path, which sends the request for the current id and reloads the details after
 * it succeeds. `setSampleId` has to come first: with an empty id nothing is loaded and no change
 * is sent.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { rxResource, toObservable } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { filter, firstValueFrom, map, type Observable, startWith } from 'rxjs';
import type { DriveImport } from '#shared/api/drive';
import { calendarDate } from '#shared/calendar-date';
import { patientFacts } from '#shared/patient-facts';
import type { Assignee } from '#shared/sample';
import { isSigned } from '#shared/signed-notebook';
import { ApiService } from '../../frame/api/api-service';
import { DriveImportService, isActiveDriveImportStatus } from '../../frame/api/drive-import-service';
import type { SampleDetailsUpdate } from '../../frame/api/sample-records';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { isOutdated } from '../../frame/loading/draft';
import { keepUpToDate, valueIn } from '../../frame/loading/on-return';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { injectReportingFailure } from '../../frame/loading/reporting-failure';
import { openWorkspaceManager } from '../manager/open-workspace-manager';
import { newestFirst } from '../record/newest-first';
import { WORKSPACE_REPOSITORY } from '../record/workspace-repository';
import { loadOrganizationMembers } from './organization-members';
import { getCompStatusColor, getStatusColor } from './sample-status-colors';

const RECENT_WORKSPACES = 4;

/** The store of one sample. Every screen that shows a sample provides its own. */
@Injectable()
export class SamplePublicService {
  private readonly apiService = inject(ApiService);
  private readonly repository = inject(WORKSPACE_REPOSITORY);
  private readonly driveImportService = inject(DriveImportService);
  private readonly router = inject(Router);
  private readonly reportingFailure = injectReportingFailure();
  private readonly dialogs = inject(DialogService);

  private readonly id = signal('');
  private readonly creating = signal(false);
  /**
   * An empty id becomes undefined, and a resource whose params are undefined stays idle. That is
   * what keeps all three resources from sending a request before an id is set.
   */
  private readonly idToLoad = () => this.id() || undefined;

  readonly sampleId = this.id.asReadonly();
  readonly isCreatingWorkspace = this.creating.asReadonly();
  /**
   * A new id drops the value of the former one and cancels its request, while a reload for the
   * same id keeps the value until the answer comes. The screens rely on both: no data of another
   * sample, and no flicker after a change.
   */
  readonly details = rxResource({
    params: this.idToLoad,
    stream: ({ params: id }) => this.apiService.sampleDetails(id),
  });

  readonly workspaces = rxResource({
    params: this.idToLoad,
    stream: ({ params: id }) => this.repository.listBySample(id).pipe(map((list) => list.workspaces ?? [])),
  });

  /**
   * Made here as a field because `toObservable` needs an injection context, which a later method
   * call such as `workspacesSettled` doesn't have.
   */
  private readonly listLoading = toObservable(this.workspaces.isLoading);

  /**
   * Outside the browser the params stay undefined, so no watch is started there.
   */
  private readonly driveImports = rxResource({
    params: injectIsBrowser() ? this.idToLoad : () => undefined,
    defaultValue: [],
    // The empty list at the start ends the loading state before the first real answer. The filter
    // keeps undefined out, so readers can count on an array.
    stream: ({ params: id }): Observable<DriveImport[]> =>
      this.reportingFailure(
        'The imports from Google Drive could not be loaded.',
        this.driveImportService.watchAll(id).pipe(startWith([])),
      ).pipe(filter((imports) => imports !== undefined)),
  });

  /** Null while it loads, and when it has failed to. A reload leaves it readable. A new fact is read here. */
  readonly record = computed(() => (this.details.hasValue() ? this.details.value() : null));
  private readonly summary = computed(() => this.record()?.summary);

  /**
   * The fields from here on give an empty text, an empty list, false or null both when the server
   * sent nothing and when no record is loaded. Code that has to tell these two apart must look at
   * `record`.
   */
  readonly name = computed(() => this.summary()?.name ?? '');
  readonly publicId = computed(() => this.summary()?.publicId ?? '');
  readonly projectName = computed(() => this.summary()?.project ?? '');
  readonly ownerName = computed(() => this.summary()?.owner?.name ?? '');
  readonly analysisStatus = computed(() => this.summary()?.analysisStatus ?? '');
  readonly computationalStatus = computed(() => this.summary()?.computationalStatus ?? '');
  readonly isDeleted = computed(() => Boolean(this.summary()?.deletedDate));
  readonly sequencingId = computed(() => this.summary()?.sequencingId ?? '');
  readonly experimentType = computed(() => this.summary()?.experimentType ?? '');
  readonly labels = computed(() => this.summary()?.labels ?? []);
  readonly createdDate = computed(() => toDate(this.record()?.createdDate));
  readonly changedDate = computed(() => this.createdDate() ?? new Date());
  readonly phenotype = computed(() => this.record()?.phenotype ?? null);
  readonly diagnosis = computed(() => this.record()?.diagnosis ?? null);
  readonly phenotypeHO = computed(() => this.record()?.phenotypeHO ?? []);
  /** Also those of a trio's child, where the trio has none itself. */
  readonly patientTerms = computed(() => patientFacts(this.record() ?? {}).phenotypeHO ?? []);
  readonly target = computed(() => this.record()?.target ?? '');
  readonly targetManagedFileId = computed(() => this.record()?.targetManagedFileId ?? null);
  readonly targetManagedFileName = computed(() => this.record()?.targetManagedFileName ?? null);
  /**
   * The record goes before its summary: with id 1 in the summary and id 2 in the record, id 2 is
   * shown. A null in the record also falls through to the summary.
   */
  readonly assignment = computed(() => this.record()?.assignment ?? this.summary()?.assignment ?? null);
  readonly reviewAssignment = computed(
    () => this.record()?.reviewAssignment ?? this.summary()?.reviewAssignment ?? null,
  );
  readonly organizations = computed(() => this.record()?.organizations ?? []);
  readonly path = computed(() => this.record()?.path ?? '');
  readonly sex = computed(() => this.record()?.sex ?? null);
  readonly affected = computed(() => this.record()?.affected ?? null);
  readonly dateOfBirth = computed(() => calendarDate(this.record()?.dateOfBirth ?? '') ?? null);
  readonly dateOfBirthNotApplicable = computed(() => this.record()?.dateOfBirthNotApplicable ?? false);
  readonly dateOfCollection = computed(() => calendarDate(this.record()?.dateOfCollection ?? '') ?? null);
  readonly reportedGeographicOrigin = computed(() => this.record()?.reportedGeographicOrigin ?? null);
  /**
   * The whole record under a condition: for a 'TRIO' this one is filled and `pairDetails` is null,
   * for a 'PAIR' it is the reverse, and for other types both are null.
   */
  readonly trioDetails = computed(() => (this.experimentType() === 'TRIO' ? this.record() : null));
  readonly pairDetails = computed(() => (this.experimentType() === 'PAIR' ? this.record() : null));

  /**
   * A list that is loading or has failed reads as empty here. `workspacesFailed` is what tells a
   * failure from a sample without workspaces.
   */
  readonly activeWorkspaces = computed(() =>
    this.workspaces.hasValue()
      ? newestFirst(this.workspaces.value().filter(({ status }) => status !== 'ARCHIVED'))
      : [],
  );
  readonly workspacesFailed = computed(() => this.workspaces.status() === 'error');
  readonly recentWorkspaces = computed(() => this.activeWorkspaces().slice(0, RECENT_WORKSPACES));
  /**
   * Looks at all active workspaces, not just the recent ones. One unsigned workspace is enough for
   * 'Continue Analysis': a draft beside four final ones gives that label, a final one beside an
   * archived one gives 'Open Workspace', and archived ones alone give 'Start Analysis'.
   */
  readonly workspaceButtonLabel = computed(() => {
    const active = this.activeWorkspaces();
    if (active.length === 0) return 'Start Analysis';
    return active.some(({ status }) => !isSigned(status)) ? 'Continue Analysis' : 'Open Workspace';
  });

  readonly allDriveImports = this.driveImports.value.asReadonly();
  readonly activeDriveImports = computed(() =>
    this.allDriveImports().filter(({ status }) => isActiveDriveImportStatus(status)),
  );
  readonly hasActiveDriveImports = computed(() => this.activeDriveImports().length > 0);

  /**
   * Kept as a field because `update` calls it when a change was refused as outdated. The fresh
   * details are set into the resource directly, which replaces the value without a request of the
   * resource's own.
   */
  readonly readAgain = keepUpToDate({
    shown: () => valueIn(this.details),
    read: () => this.apiService.sampleDetails(this.id()),
    show: (stored) => this.details.set(stored),
  });

  readonly getStatusColor = getStatusColor;
  readonly getCompStatusColor = getCompStatusColor;

  constructor() {
    // The same for the workspace list. Its mapping must match the one in the `workspaces`
    // resource, since both fill the same value.
    keepUpToDate({
      shown: () => valueIn(this.workspaces),
      read: () => this.repository.listBySample(this.id()).pipe(map((list) => list.workspaces ?? [])),
      show: (stored) => this.workspaces.set(stored),
    });
  }

  /**
   * Setting the id that is already set changes nothing, as a signal doesn't notify for an equal
   * value. It can't be used to force a reload.
   */
  setSampleId(id: string): void {
    this.id.set(id);
  }

  updateDetails(body: SampleDetailsUpdate): Promise<void> {
    return this.update((id) => this.apiService.patchAnalysisDetails(id, body));
  }

  // `seen` is what the user saw in the place that the change replaces.

  updateLabels(labels: readonly string[], seen?: { labels?: readonly string[] }): Promise<void> {
    return this.update((id) => this.apiService.patchAnalysisLabels(id, labels, seen));
  }

  updateAssignment(memberId: number | null, seen?: { assignment?: number }): Promise<void> {
    return this.update((id) => this.apiService.patchAnalysisAssignment(id, memberId, seen));
  }

  updateReviewAssignment(memberId: number | null, seen?: { reviewAssignment?: number }): Promise<void> {
    return this.update((id) => this.apiService.patchAnalysisReviewAssignment(id, memberId, seen));
  }

  updatePhenotypeHO(phenotypeHO: readonly string[], seen?: { phenotypeHO?: readonly string[] }): Promise<void> {
    return this.update((id) => this.apiService.patchAnalysisPhenotype(id, { phenotypeHO, seen }));
  }

  navigateToWorkspace(workspaceId: string): void {
    void this.router.navigate(['/workspace', workspaceId]);
  }

  refreshWorkspaces(): void {
    reloadAfresh(this.workspaces);
  }

  /** Once the list has arrived or failed, or the screen is left. */
  async workspacesSettled(): Promise<void> {
    if (!this.workspaces.isLoading()) return;
    // The stream only wakes this up, and the filter asks the signal itself, because `toObservable`
    // emits from an effect and can lag behind. When the store is destroyed the stream completes
    // without a match, and the default value then lets the promise resolve where `firstValueFrom`
    // would otherwise reject.
    await firstValueFrom(this.listLoading.pipe(filter(() => !this.workspaces.isLoading())), { defaultValue: false });
  }

  openWorkspaceManager(): Promise<void> {
    // Id and name are read once, at the call: the dialog gets plain values that don't follow a
    // later change of sample. Each mutation it reports reloads the list here.
    const inputs = { samplePublicId: this.publicId(), sampleName: this.name() };
    return openWorkspaceManager(this.dialogs, { ...inputs, onMutated: () => this.refreshWorkspaces() });
  }

  /**
   * Takes the public id from the loaded summary, not the id that was set, so nothing happens until
   * the details have arrived. A failed creation rejects to the caller, with the flag cleared and
   * without navigating.
   */
  async createAndNavigate(): Promise<void> {
    const samplePublicId = this.publicId();
    if (!samplePublicId) return;
    this.creating.set(true);
    try {
      const workspace = await firstValueFrom(this.repository.create({ samplePublicId }));
      // Starts the reload without waiting for it, so a slow list doesn't hold up the navigation.
      this.refreshWorkspaces();
      this.navigateToWorkspace(workspace.id);
    } finally {
      this.creating.set(false);
    }
  }

  loadOrganizationMembers(): Promise<Assignee[]> {
    return loadOrganizationMembers(this.apiService);
  }

  /**
   * The one path for changes to the record. Without an id it resolves and sends nothing. A failure
   * always reaches the caller and doesn't start the usual reload. On success the promise resolves
   * when the change is saved, not when the reloaded details have arrived, so the old values may
   * still be readable at that moment.
   */
  private async update(request: (id: string) => Observable<unknown>): Promise<void> {
    const id = this.id();
    if (!id) return;
    try {
      await firstValueFrom(request(id));
    } catch (cause) {
      // The record has changed since the user saw it, so the present one is fetched as well. It
      // isn't awaited: the caller hears of the failure at once.
      if (isOutdated(cause)) void this.readAgain();
      throw cause;
    }
    // The user may have moved to another sample while the request ran. That sample loads its own
    // details, and reloading them for this change would be pointless.
    if (id === this.id()) reloadAfresh(this.details);
  }
}

/**
 * Missing or empty text gives null. Text that can't be parsed gives an invalid Date, not null.
 */
function toDate(text: string | undefined): Date | null {
  return text ? new Date(text) : null;
}
