/*
 * Drives a pretended submission in three modes, from the form through the upload to the result.
 * The chosen mode decides which samples count and, with the data type, which made-up files each of
 * them gets. These go to the simulated upload, whose callback moves the draft to its success step.
 * The draft, the trio and the batch are held here, so that `submit` reads and `restart` puts back
 * one shared state.
 */
import { Component, signal } from '@angular/core';
import { KeepFocus } from '../../../frame/directives/keep-focus';
import { RefuseStrayFiles } from '../../../frame/directives/refuse-stray-files';
import { Page } from '../../../frame/widgets/page';
import type { SampleDataType } from '../../../samples/upload/file-rows';
import { DataTypeCard } from '../../../submission/page/data-type-card';
import type { SubmissionMode } from '../../../submission/page/submission';
import { CaseForm } from '../parts/case-form';
import { simulatedUpload } from '../parts/simulated-upload';
import { SubmissionDraft } from '../parts/submission-draft';
import { UploadComplete } from '../parts/upload-complete';
import { UploadProgress } from '../parts/upload-progress';
import type { BatchRow } from './batch-files';
import { BatchForm } from './batch-form';
import { caseNameRule } from './case-name-rule';
import { TrioForm } from './trio-form';
import { NEW_TRIO, type TrioMember } from './trio-member';

/**
 * Both records are keyed by the full unions, so a new mode or data type does not compile until it
 * has its texts.
 */
const MODES: Record<SubmissionMode, { label: string; cards: Record<SampleDataType, string> }> = {
  single: {
    label: 'Single Case',
    cards: {
      vcf: 'Upload a single variant file with precise phenotypic details.',
      fastq: 'Submit raw reads for a single biological sample.',
    },
  },
  trio: {
    label: 'Family (Trio)',
    cards: {
      vcf: 'Upload VCFs for Proband, Mother, and Father (or link existing samples).',
      fastq: 'Upload FASTQ pairs for Trio members with shared target BED region.',
    },
  },
  batch: {
    label: 'Batch Cases',
    cards: {
      vcf: 'Upload multiple separate VCF sample files rapidly under a shared project context.',
      fastq: 'Rapidly ingest raw pipeline alignments for multiple distinct genomes at once.',
    },
  },
};

/** What follows each sample's name, and the size in GiB. */
const FILES: Record<SubmissionMode, Record<SampleDataType, [ending: string, gigabytes: number][]>> = {
  single: {
    vcf: [['_processed_variants.vcf.gz', 2.15]],
    fastq: [
      ['_L001_R1_001.fastq.gz', 1.25],
      ['_L001_R2_001.fastq.gz', 1.3],
    ],
  },
  trio: {
    vcf: [['.vcf.gz', 1.9]],
    fastq: [
      ['_R1.fastq.gz', 1.1],
      ['_R2.fastq.gz', 1.1],
    ],
  },
  batch: {
    vcf: [['_variants.vcf.gz', 1.8]],
    fastq: [
      ['_L001_R1.fastq.gz', 1.2],
      ['_L001_R2.fastq.gz', 1.2],
    ],
  },
};

const CHECKED = { text: 'MD5 checksum validation accomplished. Integrity status: OK.' };
const INHERITANCE = {
  text: 'Trio inheritance analysis (De Novo / Recessive / Compound Het) configured in pipeline pipeline.',
};
const QUEUED = { text: 'Secondary Alignment & Pipeline mapping (BWA-MEM + GATK) queued automatically.' };

/** The submission of a case, a family or a batch, on which nothing is sent. */
@Component({
  selector: 'app-upload-samples-multi-mockup',
  imports: [BatchForm, CaseForm, DataTypeCard, Page, TrioForm, UploadComplete, UploadProgress],
  hostDirectives: [KeepFocus, RefuseStrayFiles],
  host: { class: 'block' },
  templateUrl: './upload-samples-multi-mockup.component.html',
})
export class UploadSamplesMultiMockupComponent {
  /**
   * The draft is given the same name rule that the trio form applies to its new members.
   */
  protected readonly draft = new SubmissionDraft(caseNameRule);
  protected readonly upload = simulatedUpload({ nextFileMs: 400, tickMs: 120, leastStep: 4, mostStep: 11 });

  protected readonly modes = MODES;
  protected readonly modeNames = ['single', 'trio', 'batch'] as const;
  protected readonly mode = signal<SubmissionMode>('single');
  /**
   * `NEW_TRIO` can serve as the start value again after a restart, as the trio form replaces
   * members instead of altering them.
   */
  protected readonly trio = signal<readonly TrioMember[]>(NEW_TRIO);
  protected readonly batch = signal<readonly BatchRow[]>([]);

  protected readonly comments = {
    single: [CHECKED, QUEUED],
    trio: [CHECKED, INHERITANCE, QUEUED],
    batch: [CHECKED, QUEUED],
  };

  /**
   * In batch mode the rows go before the type changes, so none gathered for the old type is left.
   */
  protected choose(dataType: SampleDataType): void {
    if (this.mode() === 'batch') this.batch.set([]);
    this.draft.choose(dataType);
  }

  /**
   * Pairs every new sample with every ending for the mode and type. Three new trio members with
   * FASTQ make six files, such as the sample's name plus `_R1.fastq.gz`, each of 1.1 * 1024 ** 3
   * bytes.
   */
  protected submit(): void {
    const type = this.draft.dataType();
    const files = this.newSamples().flatMap((sample) =>
      FILES[this.mode()][type].map(([ending, gigabytes]) => ({
        name: sample + ending,
        size: gigabytes * 1024 ** 3,
        type,
      })),
    );
    this.upload.start(files, () => this.draft.step.set('success'));
    this.draft.show('uploading');
  }

  /**
   * The mode is kept, so the user starts over on the same kind of form.
   */
  protected restart(): void {
    this.trio.set(NEW_TRIO);
    this.batch.set([]);
    this.draft.reset();
  }

  /**
   * A single case takes its name from the draft, the other modes from their rows. Trio members
   * linked to an existing sample are left out, so no file is made up for them.
   */
  private newSamples(): string[] {
    if (this.mode() === 'single') return [this.draft.facts.sampleId().value()];
    const samples = this.mode() === 'batch' ? this.batch() : this.trio().filter((one) => one.selectionType === 'new');
    return samples.map(({ sampleId }) => sampleId);
  }
}
