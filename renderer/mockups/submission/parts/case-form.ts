/*
 * Provides the form for one patient, working on a draft that the parent owns. The component keeps
 * no copy of what is entered: added and removed files are written straight into the draft's
 * signals, so the parent sees each change at once. Sequencing data and documents are two separate
 * lists with different rules, as new data may replace the old while documents always pile up. The
 * remaining fields are constants for the template to offer.
 */
import { Component, input, output } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { FileDrop } from '../../../frame/directives/file-drop';
import { Field } from '../../../frame/widgets/field';
import { HelpIconComponent } from '../../../frame/widgets/help-icon';
import { Notice } from '../../../frame/widgets/notice';
import { Section } from '../../../frame/widgets/section';
import type { TransferRow } from '../../../samples/upload/file-rows';
import { SexChoice } from '../../../submission/sex-choice';
import { DOCUMENT_ENDINGS } from '../../../submission/transfer/accepted-endings';
import { FileZone } from '../../../submission/transfer/file-zone';
import { fileEntry, READ_ENDINGS, VCF_ENDINGS, withFiles, withoutName } from './file-entries';
import { LabelField } from './label-field';
import { ProjectName } from './project-name';
import type { SubmissionDraft } from './submission-draft';
import { SubmissionFrame } from './submission-frame';
import { TargetRegion } from './target-region';

/**
 * The empty value stands for no answer and is listed first; it differs from "oth", which is an
 * answer.
 */
const ETHNICITIES = [
  { value: '', label: 'Unknown / Not Provided' },
  { value: 'eur', label: 'European (Non-Finnish)' },
  { value: 'fin', label: 'European (Finnish)' },
  { value: 'afr', label: 'African / African American' },
  { value: 'amr', label: 'Admixed American / Latino' },
  { value: 'eas', label: 'East Asian' },
  { value: 'sas', label: 'South Asian' },
  { value: 'mid', label: 'Middle Eastern' },
  { value: 'oth', label: 'Other' },
];

const SOURCES = [
  { value: '', label: 'Not Specified' },
  { value: 'blood', label: 'Whole Blood' },
  { value: 'saliva', label: 'Saliva' },
  { value: 'tissue_frozen', label: 'Fresh Frozen Tissue' },
  { value: 'tissue_ffpe', label: 'FFPE (Formalin-Fixed)' },
  { value: 'other', label: 'Other' },
];

/**
 * The const assertion keeps the values as the literals yes, no and unknown instead of widening
 * them to string. Unlike the lists above, this one has a value of its own for not knowing.
 */
const CONSANGUINITY = [
  { value: 'yes', label: 'Yes' },
  { value: 'no', label: 'No' },
  { value: 'unknown', label: 'Unk' },
] as const;

/** A single patient. */
@Component({
  selector: 'app-case-form',
  imports: [
    Field,
    FileDrop,
    FileZone,
    FormField,
    HelpIconComponent,
    LabelField,
    Notice,
    ProjectName,
    Section,
    SexChoice,
    SubmissionFrame,
    TargetRegion,
  ],
  templateUrl: './case-form.component.html',
})
export class CaseForm {
  /**
   * Must be set by the parent. The handlers read it anew on each call, so they work on the current
   * draft even if another one is handed in.
   */
  readonly draft = input.required<SubmissionDraft>();
  readonly badge = input.required<string>();
  readonly namePlaceholder = input.required<string>();
  /**
   * The wording belongs to the parent, so that it can differ from one use of the form to another.
   */
  readonly labelRefusal = input.required<string>();
  readonly submitted = output();

  protected readonly ethnicities = ETHNICITIES;
  protected readonly sources = SOURCES;
  protected readonly consanguinity = CONSANGUINITY;
  protected readonly readEndings = READ_ENDINGS;
  protected readonly vcfEndings = VCF_ENDINGS;
  protected readonly documentEndings = DOCUMENT_ENDINGS;

  /**
   * The draft's data type decides what happens. With vcf, the first new file replaces the list:
   * choosing a.vcf and b.vcf leaves a.vcf alone. With other types, the files are appended.
   */
  protected addData(files: readonly File[]): void {
    this.draft().files.update((entries) => withFiles(entries, files, this.draft().dataType()));
  }

  /**
   * Goes by name, so every entry of that name disappears together.
   */
  protected removeData({ name }: TransferRow): void {
    this.draft().files.update((entries) => withoutName(entries, name));
  }

  protected addDocuments(files: readonly File[]): void {
    // The flag marks the entry as a document. Without it the type would be guessed from the name,
    // and "report.pdf" would count as vcf.
    this.draft().documents.update((entries) => [...entries, ...files.map((file) => fileEntry(file, true))]);
  }

  protected removeDocument({ name }: TransferRow): void {
    this.draft().documents.update((entries) => withoutName(entries, name));
  }
}
