/*
 * Shows a button with the number of saved panels, and below it a popup that lists them. The popup
 * holds no list of its own: it draws what the parent hands in and reports a choice or a deletion
 * back. Choosing a panel closes the popup before the panel is sent, while deleting leaves it open,
 * so that several can go in a row. The overlay's own closing by Escape is switched off; the
 * topmost layer directive reports that key instead.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import { Component, input, output, signal } from '@angular/core';
import { TopmostLayer } from '../../../frame/directives/topmost-layer';
import { ANCHORED_BELOW } from '../../../frame/widgets/anchored-below';
import type { SavedGenePanel } from './gene-panel';

/** Loads or deletes the panels that this browser keeps. */
@Component({
  selector: 'app-saved-panels-menu',
  imports: [CdkConnectedOverlay, CdkTrapFocus, TopmostLayer],
  template: `
    <button #opener type="button" class="btn btn-xs" [attr.aria-expanded]="isOpen()" (click)="isOpen.set(!isOpen())">
      Saved Panels ({{ panels().length }})
    </button>
    <ng-template
      cdkConnectedOverlay
      [cdkConnectedOverlayDisableClose]="true"
      [cdkConnectedOverlayOrigin]="opener"
      [cdkConnectedOverlayOpen]="isOpen()"
      [cdkConnectedOverlayPositions]="positions"
      (overlayOutsideClick)="isOpen.set(false)"
    >
      <div
        role="dialog"
        aria-label="Saved panels"
        tabindex="-1"
        appTopmostLayer
        cdkTrapFocus
        cdkTrapFocusAutoCapture
        class="popup max-h-72 w-80 max-w-[90vw] overflow-y-auto"
        (escaped)="isOpen.set(false)"
      >
        @for (panel of panels(); track panel.id) {
          <div class="flex items-center gap-1">
            <button
              type="button"
              class="popup-item min-w-0"
              [title]="panel.description"
              (click)="isOpen.set(false); chosen.emit(panel)"
            >
              <span class="min-w-0 grow wrap-anywhere">{{ panel.name }}</span>
              <span class="text-xs whitespace-nowrap text-muted"
                >{{ panel.createdAt }} · {{ panel.geneSymbols.length }}
                {{ panel.geneSymbols.length === 1 ? 'gene' : 'genes' }}</span
              >
            </button>
            <button
              type="button"
              class="icon-button"
              [attr.aria-label]="'Delete ' + panel.name"
              (click)="deleted.emit(panel.id)"
            >
              ✕
            </button>
          </div>
        } @empty {
          <p role="status" class="px-2 py-1 text-muted">No saved panels yet.</p>
        }
      </div>
    </ng-template>
  `,
})
export class SavedPanelsMenu {
  /**
   * Rows are tracked by the panel's id, so ids must differ. A deleted row disappears when the
   * parent passes a list without it.
   */
  readonly panels = input.required<readonly SavedGenePanel[]>();
  /**
   * Carries the whole panel, so the parent need not look it up again.
   */
  readonly chosen = output<SavedGenePanel>();
  /** With the panel's id. */
  readonly deleted = output<string>();

  protected readonly positions = ANCHORED_BELOW;
  /**
   * Switched by the button, and set to false by a click outside, by Escape and by a choice. It
   * also feeds aria-expanded, so the button tells the same state as the popup.
   */
  protected readonly isOpen = signal(false);
}
