/*
 * Walks through a pretend upload of one sample in four steps: choice of data type, form, progress
 * and completion. The draft holds the step and the form's values, and the template switches on
 * that step. Submitting turns the sample's name and data type into a list of made-up files and
 * hands it to the simulated upload, whose callback moves the draft to its last step. Restarting
 * resets the draft.
 */
import { Component } from '@angular/core';
import { RefuseStrayFiles } from '../../../frame/directives/refuse-stray-files';
import { KeepFocus } from '../../../frame/directives/keep-focus';
import { Page } from '../../../frame/widgets/page';
import { sampleNameRule } from '../../../submission/name-rules';
import { DataTypeCard } from '../../../submission/page/data-type-card';
import { CaseForm } from '../parts/case-form';
import { simulatedUpload } from '../parts/simulated-upload';
import { SubmissionDraft } from '../parts/submission-draft';
import { UploadComplete } from '../parts/upload-complete';
import { UploadProgress } from '../parts/upload-progress';

/** What follows the sample's name, and the size in GiB. */
const FILES = {
  fastq: [
    ['_L001_R1_001.fastq.gz', 1.25],
    ['_L001_R2_001.fastq.gz', 1.3],
    ['_L002_R1_001.fastq.gz', 1.15],
    ['_L002_R2_001.fastq.gz', 1.2],
  ],
  vcf: [['_processed_variants.vcf.gz', 2.15]],
} as const;

/**
 * Fixed texts for the completion page, shown whichever data type was chosen. Only the last is
 * marked as pending.
 */
const COMMENTS = [
  { text: 'File integrity check passed successfully. MD5 checksums match.' },
  {
    text: 'Automated secondary analysis pipeline (BWA-MEM + GATK HaplotypeCaller) has been triggered and added to the cluster queue.',
  },
  { text: 'Quality control (FastQC) pending. Estimated completion in 45 minutes.', isPending: true },
];

/** The submission of one sample, on which nothing is sent. */
@Component({
  selector: 'app-upload-sample-mockup',
  imports: [CaseForm, DataTypeCard, Page, UploadComplete, UploadProgress],
  hostDirectives: [KeepFocus, RefuseStrayFiles],
  host: { class: 'block' },
  template: `
    @switch (draft.step()) {
      @case ('selection') {
        <app-page heading="New Case Submission" subtitle="Select the type of genomic data you want to upload">
          <div class="grid gap-4 sm:grid-cols-2">
            <button appDataTypeCard="vcf" heading="VCF File" (click)="draft.choose('vcf')">
              Upload a single processed Variant Call Format file (.vcf or .vcf.gz). Target region mapping is not
              required.
            </button>
            <button appDataTypeCard="fastq" heading="FASTQ Files" (click)="draft.choose('fastq')">
              Upload raw sequencing reads (multiple .fastq.gz files). Requires specifying the target region (BED file)
              for alignment.
            </button>
          </div>
        </app-page>
      }
      @case ('form') {
        <app-case-form
          namePlaceholder="e.g. Sample_001"
          labelRefusal="Invalid format: lowercase & numbers only, must start with letter."
          [draft]="draft"
          [badge]="draft.areReads() ? 'FASTQ Submission' : 'VCF Submission'"
          (submitted)="submit()"
        />
      }
      @case ('uploading') {
        <app-upload-progress [files]="upload.files()" />
      }
      @case ('success') {
        <app-upload-complete commentsHeading="System Comments" [comments]="comments" (restarted)="draft.reset()">
          Sample <b>{{ draft.facts.sampleId().value() }}</b> has been successfully added to
          <b>{{ draft.finalProjectName() }}</b>.
        </app-upload-complete>
      }
    }
  `,
})
export class UploadSampleMockupComponent {
  /**
   * Shared by all four steps: the completion page still reads the sample's name and the project's
   * name from it, so its values must last until the reset. The form's refusal text is written out
   * in the template, so a change to the name rule needs that text checked too.
   */
  protected readonly draft = new SubmissionDraft(sampleNameRule);
  /**
   * Started by submit and read by the progress page through files(), so both must use this one
   * instance.
   */
  protected readonly upload = simulatedUpload({ nextFileMs: 800, tickMs: 150, leastStep: 2, mostStep: 9 });
  protected readonly comments = COMMENTS;

  protected submit(): void {
    const type = this.draft.dataType();
    const sample = this.draft.facts.sampleId().value();
    // The data type picks the list, four endings for fastq and one for vcf. A sample named s1
    // gives s1_L001_R1_001.fastq.gz as its first fastq file. The keys of FILES must therefore
    // match the types that the template passes to draft.choose.
    const files = FILES[type].map(([ending, gigabytes]) => ({
      name: sample + ending,
      size: gigabytes * 1024 ** 3,
      type,
    }));
    // The callback sets the step on the draft directly, and the completion page follows from that.
    this.upload.start(files, () => this.draft.step.set('success'));
    this.draft.show('uploading');
  }
}
