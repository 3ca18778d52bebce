import { Component, inject, model } from '@angular/core';
import { FileChooser } from '../../frame/directives/file-chooser';
import { FileDrop } from '../../frame/directives/file-drop';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { Notice } from '../../frame/widgets/notice';
import { Submission } from '../page/submission';
import { GenomicFileSource } from '../source/genomic-file-source';
import { ChosenFiles } from '../transfer/chosen-files';
import { CaseDraft } from './case-draft';

/** What is sent of one patient: the data and the documents. */
@Component({
  selector: 'app-case-files',
  imports: [ChosenFiles, FileChooser, FileDrop, GenomicFileSource, KeepFocus, Notice],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './case-files.component.html',
})
export class CaseFiles {
  protected readonly submission = inject(Submission);
  protected readonly draft = inject(CaseDraft);

  readonly rememberGoogleAccount = model.required<boolean>();
}
