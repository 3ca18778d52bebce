/*
 * Holds what selection, form and sending have in common: view, data type, owner, target region,
 * project and run. `SubmissionSteps` provides it, so its signals begin afresh with each case.
 * `selectDataType` opens the form, `sharedFacts` turns the state into the common part of a
 * sample's request, and `send` runs the action under the leave guard.
 */
import { computed, inject, Injectable, linkedSignal, signal, untracked } from '@angular/core';
import { form } from '@angular/forms/signals';
import { isSame } from '#shared/merged';
import { DriveImportService } from '../../frame/api/drive-import-service';
import type { CreateAnalysisRequest } from '../../frame/api/sample-records';
import { askBeforeLeaving, LeaveGuard } from '../../frame/browser/leave-guard';
import type { Action } from '../../frame/loading/action';
import { localDay } from '../../frame/format/local-day';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { CUSTOM_BED_FILE } from '../../samples/pickers/bed-file-picker';
import type { SampleDataType } from '../../samples/upload/file-rows';
import { organizationName } from '../../samples/uploaded-files/organization-name';
import { DEFAULT_PROJECT, optionalNameRule } from '../name-rules';

export type SubmissionMode = 'single' | 'trio' | 'batch';

/** What the samples of one submission share, whether it is a case, a family or a batch. */
@Injectable()
export class Submission {
  private readonly user = inject(AppSignalStateService).user;
  private readonly driveImports = inject(DriveImportService);

  readonly viewState = signal<'selection' | 'form' | 'uploading' | 'success'>('selection');
  readonly dataType = signal<SampleDataType>('vcf');

  /** "private", "org:" and an organisation's id, or empty until chosen. */
  readonly selectedOwner = signal('');
  readonly organizations = computed(() => this.user()?.organizationsTyped ?? []);
  /**
   * Without organizations there is nothing to choose, and the sample is private.
   */
  readonly ownershipChosen = computed(() => this.organizations().length === 0 || this.selectedOwner() !== '');
  /**
   * 'org:7' gives 7. Both 'private' and the empty string give undefined, so use `ownershipChosen`
   * to tell whether a choice was made.
   */
  readonly selectedOrgId = computed(() => {
    const [, id] = /^org:(\d+)$/.exec(this.selectedOwner()) ?? [];
    return id === undefined ? undefined : Number(id);
  });
  readonly ownershipLabel = computed(() => {
    const id = this.selectedOrgId();
    return id === undefined ? 'Private' : organizationName(this.user(), id);
  });

  /** The regions are files of the owner, so another owner begins without one. */
  readonly selectedBedFileId = linkedSignal({ source: this.selectedOrgId, computation: () => '' });

  readonly run = form(signal({ projectName: DEFAULT_PROJECT, sequencingId: localDay(new Date()) }), ({ projectName }) =>
    optionalNameRule(projectName, 'Project'),
  );
  /**
   * An emptied project field falls back to the default, so a request never carries an empty
   * project name.
   */
  readonly finalProjectName = computed(() => this.run.projectName().value() || DEFAULT_PROJECT);

  readonly driveAvailable = signal(false);

  private readonly leaveGuard = inject(LeaveGuard);
  private readonly isSending = signal(false);

  constructor() {
    this.askBeforeLeaving(() => this.run().value());
  }

  /** For what is entered into one of the forms. Its constructor is the place. */
  askBeforeLeaving(entries: () => unknown): void {
    // The entries at construction are what later ones are compared with. `untracked` keeps this
    // one reading from becoming a dependency of whoever creates the form.
    const atFirst = untracked(entries);
    const isOver = () => this.viewState() === 'uploading' || this.viewState() === 'success';
    // Silent while `send` runs, as `leaveGuard.during` covers that time, and once the view is past
    // the form.
    askBeforeLeaving(() => !this.isSending() && !isOver() && !isSame(entries(), atFirst));
  }

  /** It goes on while the user looks at other screens, but ends with the page. */
  async send(sending: Action<[]>): Promise<void> {
    this.isSending.set(true);
    await this.leaveGuard.during(sending.run());
    this.isSending.set(false);
  }

  selectDataType(dataType: SampleDataType, mode: SubmissionMode): void {
    this.dataType.set(dataType);
    this.viewState.set('form');
    // The form opens without waiting for this answer. A batch doesn't ask at all.
    if (mode !== 'batch') void this.driveImports.isOffered().then((isOffered) => this.driveAvailable.set(isOffered));
  }

  /** Of every new sample's request. */
  sharedFacts(): Pick<
    CreateAnalysisRequest,
    'projectName' | 'sequencingId' | 'experimentType' | 'organizationIds' | 'targetManagedFileId'
  > {
    // Owner 'org:7', region 'B1' and 'fastq' data give `organizationIds` [7] and target 'B1'; with
    // 'vcf' the target is undefined. `CUSTOM_BED_FILE` is a choice in the picker and not a file's
    // id, so it is not sent.
    const [organizationId, target] = [this.selectedOrgId(), this.selectedBedFileId()];
    const isRead = this.dataType() === 'fastq';
    return {
      projectName: this.finalProjectName(),
      sequencingId: this.run.sequencingId().value(),
      experimentType: isRead ? 'ENRICHMENT' : 'VCF',
      organizationIds: organizationId === undefined ? undefined : [organizationId],
      targetManagedFileId: isRead && target && target !== CUSTOM_BED_FILE ? target : undefined,
    };
  }
}
