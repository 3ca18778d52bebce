/*
 * Takes one sample or a trio from filled-in fields to created records, sent files and, for a trio,
 * a link between the three. `submit` checks everything first, then works through the boxes in
 * order, and each box's `NewSample` remembers what is done, so a repeated press goes on from
 * there. `finishedId` marks the end of creating and linking, even when files have failed.
 */
import { Component, computed, DestroyRef, inject, input, output, signal, viewChildren } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import type { ExperimentType } from '#shared/enumerations';
import { explainedFailure } from '../../frame/api/failure-text';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { Notice } from '../../frame/widgets/notice';
import { SampleCommandExecutorApiService } from '../../samples/sample-command-executor-api-service';
import { NameField } from '../fields/name-field';
import { injectLeaveFor } from '../leave-for';
import { SampleBox } from './sample-box';
import type { UploadFiletype } from './upload-select-type';

export interface SectionFields {
  heading: string;
  projectName: FieldTree<string>;
  /** One sample, or the child, mother and father of a trio. */
  members: { label: string; name: FieldTree<string> }[];
}

/** Creates the samples of one submission and sends their files, one after another. */
@Component({
  selector: 'app-upload-section',
  imports: [InlineError, NameField, Notice, RouterLink, SampleBox],
  hostDirectives: [KeepFocus],
  templateUrl: './upload-section.component.html',
})
export class UploadSection {
  private readonly client = inject(SampleCommandExecutorApiService);
  private readonly leaveFor = injectLeaveFor();
  private readonly destroyRef = inject(DestroyRef);
  private readonly boxes = viewChildren(SampleBox);

  readonly fields = input.required<SectionFields>();
  readonly filetype = input.required<UploadFiletype>();
  readonly changeUploadType = output();

  protected readonly isTrio = computed(() => this.fields().members.length > 1);
  private readonly names = computed(() => [
    this.fields().projectName,
    ...this.fields().members.map((member) => member.name),
  ]);
  protected readonly isValid = computed(() => this.names().every((name) => name().valid()));
  /**
   * True from the first created sample on, even if a later one failed.
   */
  protected readonly hasBegun = computed(() => this.boxes().some(({ sample }) => sample.created()));
  protected readonly incomplete = computed(() => this.boxes().filter(({ sample }) => !sample.isComplete()));
  /** The new analysis, once there is nothing left to submit. The user stays here only if a file has failed. */
  protected readonly finishedId = signal<number | undefined>(undefined);

  protected readonly submit = action(async () => {
    if (!this.isValid()) throw new Error('Please fill out all fields correctly.');
    // Read before the first wait, so the run keeps its boxes when the user leaves the page
    // meanwhile.
    const [boxes, isTrio] = [this.boxes(), this.isTrio()];
    const experimentType = this.experimentType();
    const projectName = this.fields().projectName().value();
    // A sample that was created earlier is passed over, since its files may have arrived already.
    const empty = boxes.find(({ upload, sample }) => !sample.created() && !upload().hasFiles());
    if (isTrio && empty) throw new Error(`Choose the files of ${empty.name()().value()} first.`);

    const samples = [];
    // One at a time: a failed creation ends the loop, and the samples before it keep their records
    // for the next press.
    for (const { sample, name } of boxes) {
      samples.push(await sample.submit({ projectName, analysisName: name()().value(), experimentType }));
    }
    const ids = samples.map(({ id }) => id);
    // A single sample is opened by its own id, a trio by the id of the new link.
    const id = isTrio ? await this.linkTrio(ids, projectName) : ids[0];
    this.finishedId.set(id);

    const failedFiles = samples.flatMap((sample) => sample.failedFiles);
    // With failed files the user stays and can send them again. If the page is gone, no one would
    // see them, so their names go into an error. `leaveFor` itself does nothing once the page is
    // destroyed.
    if (failedFiles.length === 0 && id !== undefined) await this.leaveFor(['/sample', id, 'details']);
    else if (this.destroyRef.destroyed) throw new Error(`These files were not uploaded: ${failedFiles.join(', ')}`);
  });

  constructor() {
    const isBegun = () =>
      this.names().some((name) => name().dirty()) || this.boxes().some(({ upload }) => upload().hasFiles());
    // No question while sending, because the work goes on after leaving, and none once the
    // submission is finished.
    askBeforeLeaving(() => !this.submit.isRunning() && this.finishedId() === undefined && isBegun());
  }

  protected resetForm(): void {
    // The names become empty rather than going back to 'Sample_', and are no longer marked as
    // changed, so they alone do not bring up the question on leaving.
    for (const name of this.names()) name().reset('');
    for (const { sample } of this.boxes()) sample.reset();
    this.finishedId.set(undefined);
    this.submit.clearFailure();
  }

  /** The names stay, but not those of samples that are there already: they would be created again. */
  protected changeType(): void {
    if (this.hasBegun()) this.resetForm();
    this.changeUploadType.emit();
  }

  private experimentType(): ExperimentType {
    if (this.filetype() === 'VCF') return 'VCF';
    if (this.filetype() === 'BAM' && !this.isTrio()) throw new Error('Not implemented, need EnrichmenType');
    return 'ENRICHMENT';
  }

  /**
   * Reads the ids by position: 1, 2, 3 become child 1, mother 2, father 3, in the order of
   * `members`.
   */
  private async linkTrio([childId = 0, motherId = 0, fatherId = 0]: number[], projectName: string): Promise<number> {
    const members = { childId, motherId, fatherId, target: '', name: '', projectName, sequencingId: '' };
    try {
      return (await firstValueFrom(this.client.create({ ...members, experimentType: 'TRIO' }))).id;
    } catch (cause) {
      // The samples keep their records, so another press repeats the link without creating them
      // again.
      throw explainedFailure('The samples are here, but were not linked as a trio.', cause);
    }
  }
}
