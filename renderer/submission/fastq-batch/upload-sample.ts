/*
 * Shows the form of one sample and sends its files. The inputs carry the values of the whole run
 * into a draft that the form edits, and upload turns that draft into a request for NewSample. The
 * parent reads the form, the file upload and the stored state from outside, which is why these are
 * public.
 */
import { Component, computed, input, linkedSignal, viewChild } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleCheck } from '@ng-icons/lucide';
import { ExperimentType } from '#shared/enumerations';
import { environment } from '../../frame/boot/environment';
import { Field } from '../../frame/widgets/field';
import { FileUpload } from '../../samples/upload/file-upload';
import { NameField } from '../fields/name-field';
import { hyphenatedNameRule } from '../name-rules';
import { NewSample } from '../new-sample';
import type { FastqSampleGroup } from './run-samples';

/** One sample of a run. It starts with the run's values, and may have its own. */
@Component({
  selector: 'app-upload-sample',
  imports: [Field, FileUpload, FormField, NameField, NgIcon],
  viewProviders: [provideIcons({ lucideCircleCheck })],
  host: { class: 'panel block min-w-0 p-4' },
  templateUrl: './upload-sample.component.html',
})
export class UploadSample {
  readonly sample = input.required<FastqSampleGroup>();
  readonly project = input.required<string>();
  readonly sequencingId = input.required<string>();
  readonly type = input.required<ExperimentType>();
  readonly target = input.required<string>();
  readonly deduplicate = input.required<boolean>();
  /** Once the run has begun. */
  readonly isLocked = input.required<boolean>();

  protected readonly knownTargets = environment.knownTargets;
  protected readonly experimentTypes = Object.values(ExperimentType);
  /**
   * Ordered by read number, whatever the order in which the files were chosen.
   */
  protected readonly files = computed(() => {
    const { r0files, r1files, r2files } = this.sample();
    return [...r0files, ...r1files, ...r2files];
  });

  /**
   * Writable, yet tied to the inputs: when the sample or a run value changes, the whole draft is
   * built anew, and edits made here give way to it.
   */
  private readonly draft = linkedSignal(() => ({
    singleName: this.sample().name,
    projectName: this.project(),
    deduplicate: this.deduplicate(),
    target: this.target(),
    type: this.type(),
  }));
  readonly sampleFormSingle = form(this.draft, ({ singleName, projectName }) => {
    hyphenatedNameRule(singleName, 'Sample');
    hyphenatedNameRule(projectName, 'Project');
  });

  readonly fileUpload = viewChild.required(FileUpload);
  /**
   * Gets the query itself and not its value, since the child does not exist yet while this class
   * is constructed.
   */
  readonly stored = new NewSample(this.fileUpload);

  /** Fails when there is no sample. Gives the names of the files that did not arrive. */
  async upload(): Promise<string[]> {
    // Read before the first await, so edits made during the upload do not alter the request. The
    // form's names are mapped to those of the request: target becomes enrichment, for instance.
    const { singleName: analysisName, projectName, target: enrichment, type: experimentType } = this.draft();
    const sequencingId = this.sequencingId();
    const request = { analysisName, sequencingId, projectName, experimentType, enrichment };
    return (await this.stored.submit(request)).failedFiles;
  }
}
