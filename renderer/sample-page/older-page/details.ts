/*
 * Shows one sample's record on the older page and lets its labels, assignment and population
 * membership be changed. PageSampleState holds the loaded details, and the rows and labels are
 * derived from them, so a new load redraws the tab. Labels and assignment are edited in Draft
 * objects, and both submit paths end in save, which patches the sample and then fetches the
 * details again. The population actions use no draft and go straight to the state once confirmed.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, DestroyRef, inject, input, linkedSignal, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import type { Assignee, SampleDetails } from '#shared/sample';
import { ApiService } from '../../frame/api/api-service';
import { explainedFailure } from '../../frame/api/failure-text';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { SafeJsonPipe } from '../../frame/format/safe-json-pipe';
import { Draft, isOutdated } from '../../frame/loading/draft';
import { LoadState } from '../../frame/loading/load-state';
import { keepUpToDate } from '../../frame/loading/on-return';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Section } from '../../frame/widgets/section';
import { loadOrganizationMembers } from '../../notebook/sample/organization-members';
import { LabelsSelect } from '../../samples/labels-select';
import { PageSampleState } from '../../samples/page-sample-state';
import { PersonSelect } from '../../samples/person-select';
import { followSampleId } from '../../samples/follow-sample-id';
import { Failures } from '../failures';
import { EventList } from './event-list';
import { clinicalRows, identityRows } from './record-rows';
import { SampleTasks } from './sample-tasks';

const ADD_QUESTION = 'Are you sure? Add only non tumor and unrelated samples.';
const REMOVE_QUESTION = `Are you sure? It is hard to revert this decision. Remove only (1) tumor, (2) duplicated or
        (3) related to other already imported samples.`;

/**
 * Null means that nobody is assigned; assignmentDraft turns a missing assignee into it.
 */
type Assigned = { assignment: number | null };
/**
 * Taken from the second parameter of patchAnalysis, so save compiles only for drafts whose fields
 * that call accepts.
 */
type SampleChanges = Parameters<ApiService['patchAnalysis']>[1];

/** The details tab of the older sample page. */
@Component({
  selector: 'app-details',
  imports: [
    EventList,
    Failures,
    LabelsSelect,
    NgTemplateOutlet,
    PersonSelect,
    RouterLink,
    SafeJsonPipe,
    SampleTasks,
    LoadState,
    Section,
  ],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './details.component.html',
})
export class DetailsComponent {
  protected readonly state = inject(PageSampleState);
  private readonly apiService = inject(ApiService);
  private readonly appSignalStateService = inject(AppSignalStateService);
  private readonly destroyRef = inject(DestroyRef);

  /** Of the parent route. */
  readonly sampleId = input<string>();

  protected readonly rows = computed(() => {
    // Undefined until details are there, so the template gets both lists or neither.
    const details = this.state.details();
    return details && { identity: identityRows(details), clinical: clinicalRows(details) };
  });

  /** While the record is read again, what is being edited keeps to the last one. */
  private readonly summary = linkedSignal<SampleDetails | undefined, SampleDetails['summary'] | undefined>({
    source: this.state.details,
    // With details undefined during a reload the previous summary is reused: labels ['a'] stay
    // ['a'] until the new record arrives. Without the fallback they would drop to [] in between,
    // also for a draft that reads them.
    computation: (details, last) => details?.summary ?? last?.value,
  });
  protected readonly labels = computed<readonly string[]>(() => this.summary()?.labels ?? []);

  // What was begun for one sample must not be saved to the next.
  protected readonly labelsEdit = linkedSignal<unknown, Draft<{ labels: readonly string[] }> | undefined>({
    source: this.sampleId,
    computation: () => undefined,
  });
  protected readonly assignmentEdit = linkedSignal<unknown, Draft<Assigned> | undefined>({
    source: this.sampleId,
    computation: () => undefined,
  });
  protected readonly organizationMembers = signal<readonly Assignee[]>([]);

  /**
   * The returned function is kept because save calls it too, when a patch fails on an outdated
   * draft.
   */
  private readonly readAgain = keepUpToDate({
    shown: this.state.details,
    read: () => this.apiService.sampleDetails(this.sampleId() ?? ''),
    show: (stored) => this.state.showDetails(stored),
  });

  constructor() {
    // Passed as a function so that the drafts are read when the question comes up; an edit that
    // was never begun counts as nothing unsaved.
    askBeforeLeaving(() => [this.labelsEdit(), this.assignmentEdit()].some((edit) => edit?.isUnsaved()));
    followSampleId(this.sampleId, (id) => {
      this.state.fetchEvents(id);
      this.state.fetchDetails(id);
    });
  }

  protected editLabels(): void {
    this.labelsEdit.set(
      new Draft(
        () => ({ labels: this.labels() }),
        (fields) => fields,
      ),
    );
  }

  protected async labelsFormSubmit(): Promise<void> {
    if (await this.save(this.labelsEdit(), 'The labels were not saved.')) this.labelsEdit.set(undefined);
  }

  protected async editAssignment(): Promise<void> {
    // The draft is set before the staff list is awaited, so the form need not wait for it. If the
    // list fails, the draft stays and organizationMembers keeps its earlier value.
    this.assignmentEdit.set(this.assignmentDraft());
    const members = await loadOrganizationMembers(this.apiService).catch((cause: unknown) => {
      throw explainedFailure('The staff could not be listed.', cause);
    });
    this.organizationMembers.set(members);
  }

  protected async assignToMe(): Promise<void> {
    const user = this.appSignalStateService.user();
    if (user) await this.patchAssignment(user.id);
  }

  /** Null takes the assignment away. */
  protected patchAssignment(assignment: number | null): Promise<void> {
    // A fresh draft, apart from assignmentEdit, carries the one new value through the same save
    // path as the form. An edit in progress is therefore not sent, but it is closed when this save
    // succeeds.
    const draft = this.assignmentDraft();
    draft.value.set({ assignment });
    return this.assignmentFormSubmit(draft);
  }

  protected async assignmentFormSubmit(draft: Draft<Assigned>): Promise<void> {
    if (await this.save(draft, 'The assignment was not saved.')) this.assignmentEdit.set(undefined);
  }

  protected addToPopulation(publicId: string): void {
    if (confirm(ADD_QUESTION)) this.state.addToSampleToVariantPopulationDb(publicId);
  }

  protected removeFromPopulation(publicId: string): void {
    if (confirm(REMOVE_QUESTION)) this.state.removeIsInSampleToVariantPopulationDb(publicId);
  }

  private assignmentDraft(): Draft<Assigned> {
    return new Draft(
      () => ({ assignment: this.summary()?.assignment?.id ?? null }),
      (fields) => fields,
    );
  }

  /** True when the change was saved and its sample is still the one on screen. */
  private async save<Changes extends SampleChanges>(
    draft: Draft<Changes> | undefined,
    failed: string,
  ): Promise<boolean> {
    // The id is fixed before the first await: the patch must go to the sample the draft was begun
    // for, even if the input changes meanwhile.
    const id = this.sampleId();
    if (!id || !draft) return false;
    await draft
      .save((changes) => firstValueFrom(this.apiService.patchAnalysis(id, changes)))
      .catch((cause: unknown) => {
        // The fresh read is started but not awaited, so the failure is reported at once. The throw
        // also keeps the callers from clearing their edit, and what was typed stays.
        if (isOutdated(cause)) void this.readAgain();
        throw explainedFailure(failed, cause);
      });
    // If sample '5' is being saved while the user moves on to '6', the patch for '5' still counts,
    // but false is returned: the details of '5' are not fetched over those of '6', and an edit
    // begun on '6' is not closed.
    if (this.destroyRef.destroyed || id !== this.sampleId()) return false;
    this.state.fetchDetails(id);
    return true;
  }
}
