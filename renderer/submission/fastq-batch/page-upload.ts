/*
 * Groups the chosen FASTQ files of a run into samples and uploads them in sequence. The run signal
 * holds the values entered for the whole run, and handleFileInput fills samples from the file
 * names. Validity, failures and the upload read the child components back through sampleForms, so
 * they cover just the samples that are rendered. The leave guard looks at the run form before any
 * files are accepted, and at the children afterwards.
 */
import { Component, computed, DestroyRef, inject, signal, viewChildren } from '@angular/core';
import { form, FormField, pattern, required } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { ExperimentType } from '#shared/enumerations';
import { causeText } from '../../frame/api/failure-text';
import { environment } from '../../frame/boot/environment';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { FileChooser } from '../../frame/directives/file-chooser';
import { localDay } from '../../frame/format/local-day';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { Field } from '../../frame/widgets/field';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { type FastqSampleGroup, groupFastqFiles } from './run-samples';
import { NameField } from '../fields/name-field';
import { nameRule } from '../name-rules';
import { UploadSample } from './upload-sample';

const EXAMPLE_RUN = '20-01-01_genlab';

function generateRandomProjectName(): string {
  return `Project_unnamed_${Math.floor(Math.random() * 10_000)}`;
}

/** Makes samples of all FASTQ files of a sequencing run, which it tells apart by their names. */
@Component({
  selector: 'app-page-upload',
  imports: [Field, FileChooser, FormField, InlineError, NameField, Page, RouterLink, Section, UploadSample],
  templateUrl: './page-upload.component.html',
})
export class PageUploadComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly sampleForms = viewChildren(UploadSample);

  protected readonly exampleRun = EXAMPLE_RUN;
  protected readonly knownTargets = environment.knownTargets;
  protected readonly experimentTypes = Object.values(ExperimentType);
  /**
   * Given a day written as 2020-01-01, slice(2) leaves 20-01-01, so the default 20-01-01_uploaded
   * fits the pattern required below.
   */
  protected readonly run = signal({
    project: generateRandomProjectName(),
    sequencingId: `${localDay(new Date()).slice(2)}_uploaded`,
    type: ExperimentType.ENRICHMENT,
    target: 'EXOME_CODING',
    deduplicate: true,
  });
  protected readonly uploadForm = form(this.run, ({ project, sequencingId }) => {
    required(project, { message: 'Project ID is required.' });
    nameRule(project, 'Project', 'Project ID format is invalid.');
    required(sequencingId, { message: 'Sequencing ID is required.' });
    // Checks the shape alone: 99-99-99_x passes, while 20-01-01_gen-lab fails because \w takes no
    // hyphen.
    pattern(sequencingId, /^\d\d-\d\d-\d\d_\w+$/, {
      message: `Sequencing ID format is invalid. Correct format is date_source, e.g., ${EXAMPLE_RUN}.`,
    });
  });

  protected readonly samples = signal<readonly FastqSampleGroup[] | undefined>(undefined);
  protected readonly inputFilesError = signal('');
  protected readonly formSubmitted = signal(false);
  /**
   * An empty list passes the second test, so without sample forms the run form alone decides.
   */
  protected readonly isValid = computed(
    () => this.uploadForm().valid() && this.sampleForms().every(({ sampleFormSingle }) => sampleFormSingle().valid()),
  );
  /** Of samples that are here. */
  protected readonly failedFiles = computed(() =>
    this.sampleForms().flatMap(({ sampleFormSingle, fileUpload }) =>
      fileUpload().stage() === 'ERROR'
        ? `${sampleFormSingle.singleName().value()}: ${fileUpload().failedFiles().join(', ')}`
        : [],
    ),
  );

  protected readonly upload = action(async () => {
    this.formSubmitted.set(true);
    const samples = this.sampleForms();
    const failedFiles: string[] = [];
    for (const [index, sample] of samples.entries()) {
      try {
        // Awaited inside the loop, so a sample starts only after the one before it has finished.
        failedFiles.push(...(await sample.upload()));
      } catch (cause) {
        // If the second of three samples throws, only the third is named here. The error ends the
        // loop, so that one is not started.
        const unsent = samples.slice(index + 1).map(({ sampleFormSingle }) => sampleFormSingle.singleName().value());
        const rest = unsent.length > 0 ? ` These samples were not sent: ${unsent.join(', ')}.` : '';
        throw new Error(causeText(cause) + rest, { cause });
      }
    }
    // While the page exists, the computed failedFiles can list these files from the child forms.
    // Once the page is destroyed that list is gone with it, so they are reported as an error
    // instead.
    if (failedFiles.length > 0 && this.destroyRef.destroyed) {
      throw new Error(`These files were not uploaded: ${failedFiles.join(', ')}`);
    }
  });

  constructor() {
    // A running upload does not count as unsent; otherwise one incomplete sample is enough.
    const isUnsent = () => !this.upload.isRunning() && !this.sampleForms().every(({ stored }) => stored.isComplete());
    askBeforeLeaving(() => (this.samples() ? isUnsent() : this.uploadForm().dirty()));
  }

  protected handleFileInput(files: readonly File[]): void {
    const grouped = groupFastqFiles(files);
    this.inputFilesError.set('error' in grouped ? grouped.error : '');
    // A refused choice leaves the earlier samples in place, and an accepted one replaces them all.
    if ('samples' in grouped) this.samples.set(grouped.samples);
  }
}
