/*
 * Gives the template the files' part of a case. It keeps no state of its own: what is chosen here
 * lands in the injected draft, from which the submission later reads it.
 */
import { Component, inject } from '@angular/core';
import { FileDrop } from '../../frame/directives/file-drop';
import { Notice } from '../../frame/widgets/notice';
import { Submission } from '../page/submission';
import { SubmissionChoices } from '../page/submission-choices';
import { GenomicFileSource } from '../source/genomic-file-source';
import { DOCUMENT_ENDINGS } from '../transfer/accepted-endings';
import { FileZone } from '../transfer/file-zone';
import { CaseDraft } from './case-draft';

/** What is sent of one patient: the data and the documents. */
@Component({
  selector: 'app-case-files',
  imports: [FileDrop, FileZone, GenomicFileSource, Notice],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './case-files.component.html',
})
export class CaseFiles {
  protected readonly submission = inject(Submission);
  /**
   * `CaseDraft` has no root provider, so this component works only below one that provides it.
   */
  protected readonly draft = inject(CaseDraft);
  protected readonly rememberGoogleAccount = inject(SubmissionChoices).rememberGoogleAccount;
  protected readonly documentEndings = DOCUMENT_ENDINGS;
}
