/*
 * Collects a file name and a password, sends them for the sample in the dialog's data, and keeps
 * the link that comes back. The form edits `draft`; `onSubmit` takes a snapshot of it and, on
 * success, stores that with the link in `generated`. A failure is thrown inside `action` and shown
 * after its prefix. `copy` marks the text it has copied for two seconds.
 */
import { Component, inject, signal } from '@angular/core';
import { form, FormField, pattern, required, validate } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideClipboard, lucideRefreshCw } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import { environment } from '../../frame/boot/environment';
import { CopyService } from '../../frame/browser/copy-service';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Field } from '../../frame/widgets/field';
import { Notice } from '../../frame/widgets/notice';
import { randomPassword } from './random-password';
import { SampleActionsService } from './sample-actions-service';

export interface FastqLinksDialogData {
  sampleId?: number;
  samplePublicId: string;
  sampleName: string;
}

const COPIED_MS = 2000;

/** Not `maxLength`: the box would cut a pasted password short without a word. */
const lengthWithin =
  (min: number, max: number) =>
  ({ value }: { value: () => string }) =>
    value().length < min || value().length > max ? { kind: 'length' } : undefined;

/** Asks for a link to the sample's FASTQ files, packed under a password. */
@Component({
  selector: 'app-fastq-links-dialog',
  imports: [ExternalLinkComponent, Field, FormField, InlineError, NgIcon, Notice],
  viewProviders: [provideIcons({ lucideClipboard, lucideRefreshCw })],
  hostDirectives: [KeepFocus],
  host: { class: 'dialog-body flex w-lg max-w-full flex-col gap-2 wrap-anywhere' },
  templateUrl: './fastq-links-dialog.component.html',
})
export class FastqLinksDialogComponent {
  private readonly sampleActions = inject(SampleActionsService);
  private readonly copyService = inject(CopyService);
  readonly dialog = injectDialogRef<FastqLinksDialogData>();

  /**
   * Reads `dialog` at once, so it must stay declared after it. A sample named Anna starts with
   * Anna.7z.
   */
  private readonly draft = signal({ filename: `${this.dialog.data.sampleName}.7z`, password: '' });
  protected readonly form = form(this.draft, ({ filename, password }) => {
    required(filename, { message: 'Filename is required' });
    pattern(filename, /^[\w-]+\.7z$/, { message: 'Filename must contain only letters, digits, -, _ and end with .7z' });
    // Both limits are allowed: 255 characters pass, 256 do not. This error has no message of its
    // own.
    validate(filename, lengthWithin(3, 255));
    required(password, { message: 'Password is required' });
    // The `*` lets an empty text pass, so an empty box gets the message of `required` and not this
    // one.
    pattern(password, /^[a-zA-Z0-9]*$/, {
      message: 'Password must contain only letters and digits (a-zA-Z0-9). Min 6 characters.',
    });
    validate(password, lengthWithin(6, 32));
  });

  /** With the name and the password that were sent: the boxes may have been changed since. */
  protected readonly generated = signal<{ link: string; filename: string; password: string } | undefined>(undefined);
  /** The text that has just reached the clipboard. */
  protected readonly copied = signal<string | undefined>(undefined);
  private copiedTimer?: ReturnType<typeof setTimeout>;
  protected readonly sevenZip = environment.outsideResources.sevenZip;

  protected readonly onSubmit = action(async () => {
    const { samplePublicId } = this.dialog.data;
    // Read once before the wait, so that later typing cannot alter what is shown beside the link.
    const sent = this.draft();
    const answer = await firstValueFrom(
      this.sampleActions.generateFastqLink(samplePublicId, { samplePublicId, ...sent }),
    );
    // An answer without an error may still lack the link; throwing shows that as a failure instead
    // of an empty result.
    if (!answer?.downloadUrl) throw new Error('The answer holds no link.');
    this.generated.set({ link: answer.downloadUrl, ...sent });
  }, 'Failed to generate link:');

  protected generatePassword(): void {
    // Setting the value from code does not touch the field, so it is marked by hand afterwards.
    this.form.password().value.set(randomPassword());
    this.form.password().markAsTouched();
  }

  protected async copy(text: string): Promise<void> {
    // A failed copy leaves the mark as it is.
    if (!(await this.copyService.copyToClipboard(text))) return;
    this.copied.set(text);
    // Without this, a second copy 1.5 s after the first would lose its mark 0.5 s later, when the
    // first timer fires.
    clearTimeout(this.copiedTimer);
    this.copiedTimer = setTimeout(() => this.copied.set(undefined), COPIED_MS);
  }
}
