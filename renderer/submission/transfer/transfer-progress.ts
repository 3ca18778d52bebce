/*
 * Draws one file's transfer from its row: icon, percentage, bar and a line of text. The status
 * picks the icon, the colours and the wording, while `progress` only sets the number and the bar.
 * Content that the parent projects, such as a button, shows only in the error state, beside the
 * reason.
 */
import { Component, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleCheck, lucideCircleX } from '@ng-icons/lucide';
import type { TransferRow } from '../../samples/upload/file-rows';
import { sizeInMegabytes } from './size-in-megabytes';

/** How far a file has come. Complete is only what the server has stored: all bytes may be sent before that. */
@Component({
  selector: 'app-transfer-progress',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideCircleCheck, lucideCircleX })],
  host: { class: 'block' },
  template: `
    @let file = row();
    <div class="flex items-center gap-2">
      @switch (file.status) {
        @case ('completed') {
          <ng-icon name="lucideCircleCheck" size="16" class="text-success!" />
        }
        @case ('error') {
          <ng-icon name="lucideCircleX" size="16" class="text-error!" />
        }
        @case ('uploading') {
          <span class="loading loading-xs loading-spinner text-primary"></span>
        }
        @case ('pending') {
          <span class="mx-1 size-2 rounded-full bg-line-strong"></span>
        }
      }
      <span class="min-w-0 grow truncate font-medium" [title]="file.name">{{ file.name }}</span>
      <span [class]="file.status === 'completed' ? 'text-success' : 'text-muted'">{{ file.progress }}%</span>
    </div>
    <progress
      max="100"
      class="progress my-1 block h-1 w-full"
      [class]="file.status === 'completed' ? 'progress-success' : 'progress-primary'"
      [attr.aria-label]="file.name"
      [value]="file.progress"
    ></progress>
    <div class="flex flex-wrap items-center justify-between gap-x-3 text-xs text-muted">
      <span>{{ sizeText()(file.size) }}</span>
      @switch (file.status) {
        @case ('completed') {
          <span>Complete</span>
        }
        @case ('error') {
          <span class="flex min-w-0 flex-wrap items-center gap-x-2 text-error">
            <b class="font-medium">Upload error</b>
            <span class="wrap-anywhere">{{ file.transferLabel }}</span>
            <ng-content />
          </span>
        }
        @case ('uploading') {
          <span>{{ file.transferLabel || 'Uploading...' }}</span>
        }
        @case ('pending') {
          <span>Queued</span>
        }
      }
    </div>
  `,
})
export class TransferProgress {
  /**
   * A row at 100 that is still 'uploading' keeps the spinner and the primary colour; green waits
   * for 'completed'. `transferLabel` gives the reason after an error, and replaces "Uploading..."
   * while a file is on its way.
   */
  readonly row = input.required<TransferRow>();
  /**
   * The input holds a function, hence the double call in the template: the first reads the input,
   * the second formats the bytes. By default 1572864 gives "1.50 MB".
   */
  readonly sizeText = input(sizeInMegabytes);
}
