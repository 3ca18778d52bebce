/*
 * Lists files that are being copied from Google Drive, in a box whose `status` role lets screen
 * readers announce changes. An entry shows its error if it has one, else its progress, and its
 * public id where the file name is missing.
 */
import { Component, input } from '@angular/core';
import type { DriveImport } from '#shared/api/drive';
import { driveImportProgress } from '../samples/drive-import-progress';

@Component({
  selector: 'app-drive-import-notice',
  host: { role: 'status', class: 'block rounded-field bg-info/10 px-3 py-2 wrap-anywhere' },
  template: `
    <p class="flex items-center gap-2 font-medium">
      <span class="size-2 shrink-0 animate-pulse rounded-full bg-info"></span>
      {{ imports().length }} {{ imports().length === 1 ? 'file is' : 'files are' }} still being copied from Google Drive
    </p>
    <ul class="pl-4">
      @for (one of imports(); track one.publicId) {
        <li>
          {{ one.fileName || one.publicId }}
          @if (one.errorMessage) {
            <span class="text-error">— {{ one.errorMessage }}</span>
          } @else {
            <span class="text-muted">{{ progressOf(one) }}</span>
          }
        </li>
      }
    </ul>
  `,
})
export class DriveImportNotice {
  /**
   * An empty list would still show the heading, with "0 files", so the parent should leave the
   * notice out then.
   */
  readonly imports = input.required<readonly DriveImport[]>();

  protected readonly progressOf = driveImportProgress;
}
