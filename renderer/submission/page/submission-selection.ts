/*
 * Lets the user choose the mode, the owner and the kind of data, the last of which opens the form.
 * The mode is written to `SubmissionChoices`, which outlives a case, while owner and data type go
 * to `Submission`, which belongs to one. With organizations present, the cards stay disabled until
 * an owner is chosen; without any, the owner field is left out and the cards work at once. A click
 * on a card passes its data type and the current mode to `selectDataType`, which switches the
 * view.
 */
import { Component, inject } from '@angular/core';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Page } from '../../frame/widgets/page';
import type { SampleDataType } from '../../samples/upload/file-rows';
import { DataTypeCard } from './data-type-card';
import { Submission, type SubmissionMode } from './submission';
import { SubmissionChoices } from './submission-choices';

/**
 * The order here is the order of the buttons. `mode` is the tracking key of the loop, so it has to
 * be unique. Labels are only for show: the texts of the cards are looked up by `mode`, and so is
 * the form that opens.
 */
const MODES: { mode: SubmissionMode; label: string }[] = [
  { mode: 'single', label: 'Single Case' },
  { mode: 'trio', label: 'Family (Trio)' },
  { mode: 'batch', label: 'Batch Upload' },
];

/**
 * Both cards carry a text for each mode, so a change of mode rewrites them in place: under 'batch'
 * the VCF card speaks of dropping many files. The `Record` makes the compiler demand a further
 * text here as soon as `SubmissionMode` grows.
 */
const CARDS: { dataType: SampleDataType; title: string; texts: Record<SubmissionMode, string> }[] = [
  {
    dataType: 'vcf',
    title: 'VCF File',
    texts: {
      single:
        'Upload a single processed Variant Call Format file (.vcf or .vcf.gz). Target region mapping is not required.',
      trio: 'Upload VCFs for Child, Mother, and Father — or link already-existing samples for any of the three.',
      batch: 'Drop multiple processed VCF files at once — one file per sample, grouped automatically by filename.',
    },
  },
  {
    dataType: 'fastq',
    title: 'FASTQ / BAM Files',
    texts: {
      single:
        'Upload raw sequencing reads (multiple .fastq.gz files) or a single aligned BAM file. Requires specifying the target region (BED file) for alignment.',
      trio: 'Upload FASTQ/BAM reads for Child, Mother, and Father, sharing one target region (BED) — or link already-existing samples for any of the three.',
      batch:
        'Drop all your FASTQ or BAM files at once — paired reads and lanes are grouped into samples automatically; each BAM becomes its own sample.',
    },
  },
];

/** Whose samples they will be, how many, and from which data. */
@Component({
  selector: 'app-submission-selection',
  imports: [DataTypeCard, ExternalLinkComponent, Page],
  template: `
    <app-page heading="New Case Submission" subtitle="Select the type of genomic data you want to upload">
      <div role="group" aria-label="Submission" class="segments self-start">
        @for (option of modes; track option.mode) {
          <button type="button" [attr.aria-pressed]="option.mode === mode()" (click)="mode.set(option.mode)">
            {{ option.label }}
          </button>
        }
      </div>

      @if (submission.organizations(); as organizations) {
        @if (organizations.length > 0) {
          <div class="flex max-w-2xl flex-col gap-1">
            <label for="case-ownership" class="font-medium"
              >Case Ownership <span class="text-error" aria-hidden="true">*</span></label
            >
            <select
              #owner
              id="case-ownership"
              class="select w-full"
              aria-describedby="case-ownership-hint"
              (change)="submission.selectedOwner.set(owner.value)"
            >
              @let chosen = submission.selectedOwner();
              <option value="" disabled hidden [selected]="!chosen">
                Select whether this case is private or belongs to an organization…
              </option>
              <option value="private" [selected]="chosen === 'private'">Private (only me)</option>
              @for (organization of organizations; track organization.id) {
                <option [value]="'org:' + organization.id" [selected]="chosen === 'org:' + organization.id">
                  {{ organization.name }} (Organization)
                </option>
              }
            </select>
            <p id="case-ownership-hint" class="min-h-4 text-xs text-muted">
              @if (!submission.ownershipChosen()) {
                Choose an owner to continue — this determines who can access this case and which target region files are
                available.
              }
            </p>
          </div>
        }
      }

      <div class="grid gap-4 sm:grid-cols-2">
        @for (card of cards; track card.dataType) {
          <button
            [appDataTypeCard]="card.dataType"
            [heading]="card.title"
            [disabled]="!submission.ownershipChosen()"
            (click)="submission.selectDataType(card.dataType, mode())"
          >
            {{ card.texts[mode()] }}
          </button>
        }
      </div>

      @if (submission.organizations().length === 0) {
        <p class="text-muted">
          This sample will be uploaded as your private sample. Want to collaborate with others on cases?
          <app-external-link href="/organization-edit">Create an organization</app-external-link>.
        </p>
      }
    </app-page>
  `,
})
export class SubmissionSelection {
  /**
   * The owner field writes strings that `selectedOrgId` takes apart again: an organization with id
   * 7 has the option value 'org:7', read back as the number 7. If the prefix changes in the
   * template, the pattern there has to change with it, or the sample would count as private.
   */
  protected readonly submission = inject(Submission);
  /**
   * This is the shared signal and not a copy of its value, so a click on a mode also reaches
   * `SubmissionSteps`, and the choice is still there for the next case.
   */
  protected readonly mode = inject(SubmissionChoices).mode;
  protected readonly modes = MODES;
  protected readonly cards = CARDS;
}
