/*
 * Lists the files of a running transfer in a scrolling panel, one progress row for each, and
 * leaves the progress itself to whoever updates the input.
 */
import { Component, input } from '@angular/core';
import { Page } from '../../../frame/widgets/page';
import type { TransferRow } from '../../../samples/upload/file-rows';
import { TransferProgress } from '../../../submission/transfer/transfer-progress';

/**
 * Rows are tracked by position because two files may share a name. The tabindex lets the keyboard
 * reach and scroll the panel, and an empty panel is hidden.
 */
@Component({
  selector: 'app-upload-progress',
  imports: [Page, TransferProgress],
  template: `
    <app-page
      heading="Uploading Genomic Data"
      subtitle="Please wait while your files are securely transferred to the project repository."
    >
      <div
        class="panel max-h-[60vh] divide-y overflow-y-auto empty:hidden"
        tabindex="0"
        role="group"
        aria-label="Files"
      >
        @for (file of files(); track $index) {
          <app-transfer-progress class="px-4 py-3" [row]="file" [sizeText]="sizeInGigabytes" />
        }
      </div>
    </app-page>
  `,
})
export class UploadProgress {
  readonly files = input.required<readonly TransferRow[]>();

  /**
   * Handed to the row as a plain function, so it must not use this, which the void type enforces.
   */
  protected sizeInGigabytes(this: void, bytes: number): string {
    // Counts 1024 to the third power: 1610612736 bytes give 1.50 GB, and 5 MB already round to
    // 0.00 GB.
    return `${(bytes / 1024 ** 3).toFixed(2)} GB`;
  }
}
