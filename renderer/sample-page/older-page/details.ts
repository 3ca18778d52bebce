import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, DestroyRef, inject, input, linkedSignal, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import type { Assignee } from '#shared/sample';
import { ApiService } from '../../frame/api/api-service';
import { explainedFailure } from '../../frame/api/failure-text';
import { SafeJsonPipe } from '../../frame/format/safe-json-pipe';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import { loadOrganizationMembers } from '../../notebook/sample/organization-members';
import { LabelsSelect } from '../../samples/labels-select';
import { PageSampleState } from '../../samples/page-sample-state';
import { PersonSelect } from '../../samples/person-select';
import { followSampleId } from '../../samples/follow-sample-id';
import { EventList } from './event-list';
import { clinicalRows, identityRows } from './record-rows';
import { SampleTasks } from './sample-tasks';

const ADD_QUESTION = 'Are you sure? Add only non tumor and unrelated samples.';
const REMOVE_QUESTION = `Are you sure? It is hard to revert this decision. Remove only (1) tumor, (2) duplicated or
        (3) related to other already imported samples.`;

/** The details tab of the older sample page. */
@Component({
  selector: 'app-details',
  imports: [
    EventList,
    LabelsSelect,
    NgTemplateOutlet,
    PersonSelect,
    RouterLink,
    SafeJsonPipe,
    SampleTasks,
    ScreenState,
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
    const details = this.state.details();
    return details && { identity: identityRows(details), clinical: clinicalRows(details) };
  });

  // What was begun for one sample must not be saved to the next.
  protected readonly labelsEdit = linkedSignal({ source: this.sampleId, computation: () => false });
  protected readonly assignmentEdit = linkedSignal({ source: this.sampleId, computation: () => false });
  protected readonly selectedMember = linkedSignal<unknown, number | null>({
    source: this.state.details,
    computation: () => null,
  });

  protected readonly labels = computed<readonly string[]>(() => this.state.details()?.summary.labels ?? []);
  protected readonly selectedLabels = linkedSignal(this.labels);
  protected readonly organizationMembers = signal<readonly Assignee[]>([]);

  constructor() {
    followSampleId(this.sampleId, (id) => {
      this.state.fetchEvents(id);
      this.state.fetchDetails(id);
    });
  }

  protected async labelsFormSubmit(): Promise<void> {
    if (await this.patch({ labels: [...this.selectedLabels()] }, 'The labels were not saved.')) {
      this.labelsEdit.set(false);
    }
  }

  protected async editAssignment(): Promise<void> {
    this.assignmentEdit.set(true);
    const members = await loadOrganizationMembers(this.apiService).catch((cause: unknown) => {
      throw explainedFailure('The staff could not be listed.', cause);
    });
    this.organizationMembers.set(members);
  }

  protected assignToMe(): Promise<void> {
    return this.patchAssignment(this.appSignalStateService.user()?.id);
  }

  /** Null takes the assignment away. */
  protected async patchAssignment(assignment: number | null | undefined): Promise<void> {
    if (assignment !== undefined && (await this.patch({ assignment }, 'The assignment was not saved.'))) {
      this.assignmentEdit.set(false);
    }
  }

  protected addToPopulation(publicId: string): void {
    if (confirm(ADD_QUESTION)) this.state.addToSampleToVariantPopulationDb(publicId);
  }

  protected removeFromPopulation(publicId: string): void {
    if (confirm(REMOVE_QUESTION)) this.state.removeIsInSampleToVariantPopulationDb(publicId);
  }

  /** True when the change was saved and its sample is still the one on screen. */
  private async patch(changes: Parameters<ApiService['patchAnalysis']>[1], failed: string): Promise<boolean> {
    const id = this.sampleId();
    if (!id) return false;
    await firstValueFrom(this.apiService.patchAnalysis(id, changes)).catch((cause: unknown) => {
      throw explainedFailure(failed, cause);
    });
    if (this.destroyRef.destroyed || id !== this.sampleId()) return false;
    this.state.fetchDetails(id);
    return true;
  }
}
