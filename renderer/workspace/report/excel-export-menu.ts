/*
 * Offers a popup in which the user picks the columns of the Excel export and starts the download.
 * The choice is a two-way model owned by the host, while only the open state is kept here.
 * Download closes the popup and emits without a value, so the host builds the file from the
 * columns it already holds.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, CdkOverlayOrigin } from '@angular/cdk/overlay';
import { Component, model, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideDownload } from '@ng-icons/lucide';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { EXPORT_COLUMNS, type ExportColumn } from './report-exports';

/**
 * The backdrop and the detach event both clear the open state. Detach covers closings that the
 * overlay makes itself, such as on Escape; without it the state would stay true and the next click
 * on the button would only reset it.
 */
@Component({
  selector: 'app-excel-export-menu',
  imports: [CdkConnectedOverlay, CdkOverlayOrigin, CdkTrapFocus, NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown, lucideDownload })],
  template: `
    <button
      #origin="cdkOverlayOrigin"
      cdkOverlayOrigin
      type="button"
      class="btn btn-sm"
      [attr.aria-expanded]="isOpen()"
      (click)="isOpen.set(!isOpen())"
    >
      Export Excel<ng-icon name="lucideChevronDown" class="transition-transform" [class.rotate-180]="isOpen()" />
    </button>
    <ng-template
      cdkConnectedOverlay
      cdkConnectedOverlayHasBackdrop
      cdkConnectedOverlayBackdropClass="cdk-overlay-transparent-backdrop"
      [cdkConnectedOverlayPositions]="positions"
      [cdkConnectedOverlayOrigin]="origin"
      [cdkConnectedOverlayOpen]="isOpen()"
      (backdropClick)="isOpen.set(false)"
      (detach)="isOpen.set(false)"
    >
      <div class="popup w-48" role="group" aria-label="Include Columns" cdkTrapFocus cdkTrapFocusAutoCapture>
        <h3 class="eyebrow px-2 py-1">Include Columns</h3>
        @for (column of allColumns; track column.key) {
          <label class="popup-item cursor-pointer">
            <input
              type="checkbox"
              class="checkbox checkbox-xs"
              [checked]="columns().includes(column)"
              (change)="flip(column)"
            />
            {{ column.label }}
          </label>
        }
        <button
          type="button"
          class="btn mt-1 btn-block btn-primary btn-sm"
          [disabled]="columns().length === 0"
          (click)="isOpen.set(false); download.emit()"
        >
          <ng-icon name="lucideDownload" />Download
        </button>
      </div>
    </ng-template>
  `,
})
export class ExcelExportMenu {
  /** The columns to export, in the sheet's order. */
  readonly columns = model.required<readonly ExportColumn[]>();
  /**
   * Cannot fire with no columns chosen, because the button is disabled then.
   */
  readonly download = output();

  protected readonly allColumns = EXPORT_COLUMNS;
  protected readonly positions = ANCHORED_BELOW;
  protected readonly isOpen = signal(false);

  /**
   * Filtering the full list, and not appending to the chosen one, keeps the sheet's order. A
   * column stays if exactly one of two things holds: it was chosen, or it is the flipped one. With
   * A and C chosen out of A, B and C, flipping B gives A, B, C, and flipping C gives A.
   */
  protected flip(flipped: ExportColumn): void {
    // Columns are compared by identity, so the host has to pass the objects of EXPORT_COLUMNS. A
    // copy would show as unchecked and be dropped at the next flip.
    this.columns.update((chosen) =>
      EXPORT_COLUMNS.filter((column) => chosen.includes(column) !== (column === flipped)),
    );
  }
}
