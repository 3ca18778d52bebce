import { Component, inject, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucideCopy } from '@ng-icons/lucide';
import { CopyService } from '../../frame/browser/copy-service';
import { DialogGeneralComponent } from '../../frame/dialogs/dialog-general';
import { InlineError } from '../../frame/loading/inline-error';
import { Notice } from '../../frame/widgets/notice';

const COPIED_MS = 2000;

@Component({
  selector: 'app-dialog-show-api-key',
  imports: [DialogGeneralComponent, InlineError, NgIcon, Notice],
  viewProviders: [provideIcons({ lucideCheck, lucideCopy })],
  template: `
    <app-dialog-general (exit)="closeValue.emit(true)">
      <h2 class="dialog-title pr-6">{{ title() }}</h2>
      <p class="mt-2 wrap-anywhere">
        {{ keyName() ? 'API key "' + keyName() + '"' : 'Your new API key' }} has been created successfully.
      </p>
      <app-notice tone="warning" role="note" class="my-4" icon>
        <p class="font-semibold text-warning">Important!</p>
        <p>Please copy this API key now. You won't be able to see it again. Store it in a secure location.</p>
      </app-notice>
      <label for="new-api-key" class="font-medium">Your new API key:</label>
      <div class="mt-1 flex gap-2">
        <input
          #field
          id="new-api-key"
          readonly
          autocomplete="off"
          class="input grow font-mono text-xs"
          [value]="apiKey()"
          (click)="field.select()"
        />
        <button type="button" class="btn w-24" [class.btn-success]="copied()" (click)="copy()">
          <ng-icon size="14" [name]="copied() ? 'lucideCheck' : 'lucideCopy'" />{{ copied() ? 'Copied!' : 'Copy' }}
        </button>
      </div>
      <app-inline-error class="mt-2" [text]="failure()" />
      <div class="dialog-actions">
        <button type="button" class="btn btn-primary btn-sm" (click)="closeValue.emit(true)">
          I've copied the key
        </button>
      </div>
    </app-dialog-general>
  `,
})
export class DialogShowApiKey {
  private readonly clipboard = inject(CopyService);

  readonly title = input('API Key Created');
  readonly apiKey = input.required<string>();
  readonly keyName = input<string>();
  readonly closeValue = output<true>();

  protected readonly copied = signal(false);
  protected readonly failure = signal('');
  private timer: ReturnType<typeof setTimeout> | undefined;

  protected async copy(): Promise<void> {
    const copied = await this.clipboard.copyToClipboard(this.apiKey());
    this.copied.set(copied);
    this.failure.set(copied ? '' : 'The key was not copied. Select it and copy it by hand.');
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.copied.set(false), COPIED_MS);
  }
}
