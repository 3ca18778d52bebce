import { booleanAttribute, Component, computed, input } from '@angular/core';
import { FileChooser } from '../../frame/directives/file-chooser';
import { FileDrop } from '../../frame/directives/file-drop';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { InlineError } from '../../frame/loading/inline-error';
import { Notice } from '../../frame/widgets/notice';
import { DriveButton } from '../../samples/upload/drive-button';
import type { SampleDataType } from '../../samples/upload/file-rows';
import { DATA_FILE_ENDINGS } from '../transfer/accepted-endings';
import { ChosenFiles } from '../transfer/chosen-files';
import { hasBamAndFastq } from '../transfer/has-bam-and-fastq';
import { TransferProgress } from '../transfer/transfer-progress';
import type { GenomicSource, GenomicSourceFile } from './genomic-source';

const isPending = ({ status }: GenomicSourceFile) => status === 'pending';

/** Chooses the data files of one sample, and shows how far each has come once they are sent. */
@Component({
  selector: 'app-genomic-file-source',
  imports: [ChosenFiles, DriveButton, FileChooser, FileDrop, InlineError, Notice, TransferProgress],
  hostDirectives: [KeepFocus],
  host: { class: 'flex flex-col gap-2', '[class.opacity-60]': 'disabled()' },
  templateUrl: './genomic-file-source.component.html',
})
export class GenomicFileSource {
  readonly source = input.required<GenomicSource>();
  /** "vcf" for one VCF file, "fastq" for any number of FASTQ and BAM files. */
  readonly dataType = input.required<SampleDataType>();
  readonly driveAvailable = input(false, { transform: booleanAttribute });
  readonly rememberGoogleAccount = input(true);
  readonly disabled = input(false, { transform: booleanAttribute });
  /** What to drop here, in the words of the form around it. */
  readonly wanted = input<string>();
  readonly moreLabel = input('+ Add more files');

  protected readonly drive = computed(() => this.source().drive);
  /** What can still be taken off stands below what was sent. */
  protected readonly waiting = computed(() => (this.disabled() ? [] : this.source().files().filter(isPending)));
  protected readonly sent = computed(() =>
    this.source()
      .files()
      .filter((row) => this.disabled() || !isPending(row)),
  );
  protected readonly areReads = computed(() => this.dataType() === 'fastq');

  protected readonly endings = DATA_FILE_ENDINGS;
  protected readonly hasBamAndFastq = hasBamAndFastq;

  protected add(files: readonly File[]): void {
    if (!this.disabled()) this.source().add(files, this.dataType());
  }

  protected addFromDrive(): void {
    void this.source().addFromDrive(this.rememberGoogleAccount(), this.dataType());
  }
}
