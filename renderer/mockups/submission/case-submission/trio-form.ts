/*
 * Shows the form for a child and two parents. The members come in through a two-way model, and
 * each change writes a new array back to it. Changes to files and fields go through one update,
 * which finds the member by role. The draft supplies the project name and the data type, and
 * validity is worked out from the draft and the members together.
 */
import { Component, computed, input, model, output } from '@angular/core';
import { FileDrop } from '../../../frame/directives/file-drop';
import { Section } from '../../../frame/widgets/section';
import { FileZone } from '../../../submission/transfer/file-zone';
import { READ_ENDINGS, VCF_ENDINGS, withFiles, withoutName } from '../parts/file-entries';
import { ProjectName } from '../parts/project-name';
import type { SubmissionDraft } from '../parts/submission-draft';
import { SubmissionFrame } from '../parts/submission-frame';
import { TargetRegion } from '../parts/target-region';
import { isCaseName } from './case-name-rule';
import type { TrioMember } from './trio-member';

const EXISTING_SAMPLES = [
  { value: 'Sample_Father_EXT101', label: 'Sample_Father_EXT101 (Male - Blood)' },
  { value: 'Sample_Mother_EXT102', label: 'Sample_Mother_EXT102 (Female - Saliva)' },
  { value: 'Sample_PROBAND_PREV', label: 'Sample_PROBAND_PREV (Proband - Tissue)' },
];

const SEXES = [
  { value: 'male', label: 'Male' },
  { value: 'female', label: 'Female' },
  { value: 'unknown', label: 'Unknown' },
] as const;

@Component({
  selector: 'app-mockup-trio-form',
  imports: [FileDrop, FileZone, ProjectName, Section, SubmissionFrame, TargetRegion],
  templateUrl: './trio-form.component.html',
})
export class TrioForm {
  readonly draft = input.required<SubmissionDraft>();
  readonly members = model.required<readonly TrioMember[]>();
  readonly submitted = output();

  protected readonly existingSamples = EXISTING_SAMPLES;
  protected readonly sexes = SEXES;
  protected readonly readEndings = READ_ENDINGS;
  protected readonly vcfEndings = VCF_ENDINGS;
  /**
   * Rests on the proband standing first, as in `NEW_TRIO`.
   */
  protected readonly parents = computed(() => this.members().slice(1));
  /**
   * A linked sample needs only a chosen id. A new one needs a well-formed name and at least one
   * file, so an empty name fails here.
   */
  protected readonly isValid = computed(
    () =>
      this.draft().projectName().valid() &&
      this.members().every((member) =>
        member.selectionType === 'existing'
          ? member.existingSampleId !== ''
          : isCaseName(member.sampleId) && member.files.length > 0,
      ),
  );

  /**
   * An empty name is not marked as wrong, though for a new sample it still keeps the form invalid.
   */
  protected hasWrongName({ sampleId }: TrioMember): boolean {
    return sampleId !== '' && !isCaseName(sampleId);
  }

  /**
   * Roles must be unique, since the role is the key. The other members are passed on as the same
   * objects.
   */
  protected update({ role }: TrioMember, changes: Partial<TrioMember>): void {
    this.members.update((members) => members.map((one) => (one.role === role ? { ...one, ...changes } : one)));
  }

  protected addFiles(member: TrioMember, files: readonly File[]): void {
    this.update(member, { files: withFiles(member.files, files, this.draft().dataType()) });
  }

  protected removeFile(member: TrioMember, name: string): void {
    this.update(member, { files: withoutName(member.files, name) });
  }
}
