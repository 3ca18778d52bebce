/*
 * Shows a dialog with three files to choose from and passes the chosen one to the shared Sandbox.
 * The picker keeps no state of its own: its visibility is a signal on the Sandbox, which the close
 * and cancel buttons both set to false through one method.
 */
import { Component, inject } from '@angular/core';
import { DialogHostComponent } from '../../../frame/dialogs/dialog-host';
import { FileTypeBadge } from './file-type-badge';
import { Sandbox } from './sandbox';

/** Opens a built-in file. Only its own buttons close it. */
@Component({
  selector: 'app-sandbox-file-picker',
  imports: [DialogHostComponent, FileTypeBadge],
  template: `
    <app-dialog-host class="backdrop-blur-xs">
      <div class="w-110 max-w-full p-5">
        <div class="mb-2 flex items-center justify-between gap-2">
          <h2 class="dialog-title">Mirevo Importer</h2>
          <button type="button" class="icon-button text-base" aria-label="Close" (click)="hide()">×</button>
        </div>
        <p class="text-muted">Choose a coordinate stream format to load directly into the Mirevo visualizer:</p>
        <div class="mt-4 flex flex-col gap-2">
          @for (file of files; track file.name) {
            <button
              type="button"
              class="flex items-center gap-3 rounded-field border px-3 py-2 text-left hover:border-primary hover:bg-base-200"
              (click)="sandbox.importSimulatedTrack(file)"
            >
              <app-file-type-badge class="w-10 shrink-0" [type]="file.type" />
              <span class="min-w-0">
                <span class="block font-medium wrap-anywhere">{{ file.name }}</span>
                <span class="block text-xs text-muted">{{ file.description }}</span>
              </span>
            </button>
          }
        </div>
        <div class="dialog-actions"><button type="button" class="btn" (click)="hide()">Cancel</button></div>
      </div>
    </app-dialog-host>
  `,
})
export class FilePicker {
  /**
   * Must be the instance that the surrounding mockup provides, or hiding the dialog would change a
   * signal that nobody else reads.
   */
  protected readonly sandbox = inject(Sandbox);
  /**
   * The const assertion keeps each type a literal such as 'vcf'. Widened to string, it would no
   * longer be a FileType, which the badge asks for. Names serve as tracking keys and must differ.
   */
  protected readonly files = [
    { type: 'vcf', name: 'germline_variants.vcf', description: 'BRCA1 high risk variations' },
    { type: 'bam', name: 'brca_region.bam', description: 'NGS sequence read maps' },
    { type: 'bed', name: 'target_regions.bed', description: 'Target genomic coordination frames' },
  ] as const;

  protected hide(): void {
    this.sandbox.showFilePickerModal.set(false);
  }
}
