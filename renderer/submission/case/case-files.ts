import { Component, inject, model } from '@angular/core';
import { FileChooser } from '../../frame/directives/file-chooser';
import { FileDrop } from '../../frame/directives/file-drop';
import { Notice } from '../../frame/widgets/notice';
import { InlineError } from '../../frame/loading/inline-error';
import { DriveButton } from '../../samples/upload/drive-button';
import { Submission } from '../page/submission';
import { DATA_FILE_ENDINGS } from '../transfer/accepted-endings';
import { ChosenFiles } from '../transfer/chosen-files';
import { hasBamAndFastq } from '../transfer/has-bam-and-fastq';
import { CaseDraft } from './case-draft';

/** What is sent of one patient: the data and the documents. */
@Component({
  selector: 'app-case-files',
  imports: [ChosenFiles, DriveButton, FileChooser, FileDrop, InlineError, Notice],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './case-files.component.html',
})
export class CaseFiles {
  protected readonly submission = inject(Submission);
  protected readonly draft = inject(CaseDraft);

  readonly rememberGoogleAccount = model.required<boolean>();

  protected readonly endings = DATA_FILE_ENDINGS;
  protected readonly hasBamAndFastq = hasBamAndFastq;
}
