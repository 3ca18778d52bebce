import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, CdkOverlayOrigin } from '@angular/cdk/overlay';
import { Component, inject, input, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideEllipsisVertical, lucideTrash2 } from '@ng-icons/lucide';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { TriageActions } from './triage-actions';
import type { TriageEntry } from './triage-entry';

/** The three dots of a row or a card. Its backdrop and focus trap keep a second menu from opening. */
@Component({
  selector: 'app-variant-menu',
  imports: [CdkConnectedOverlay, CdkOverlayOrigin, CdkTrapFocus, NgIcon],
  viewProviders: [provideIcons({ lucideEllipsisVertical, lucideTrash2 })],
  host: { class: 'inline-flex align-middle', '(click)': '$event.stopPropagation()' },
  template: `
    <button
      #origin="cdkOverlayOrigin"
      cdkOverlayOrigin
      type="button"
      class="icon-button"
      title="More actions"
      aria-haspopup="menu"
      [attr.aria-expanded]="isOpen()"
      [disabled]="!actions.canEdit(entry())"
      (click)="isOpen.set(!isOpen())"
    >
      <ng-icon name="lucideEllipsisVertical" />
    </button>
    <ng-template
      cdkConnectedOverlay
      cdkConnectedOverlayHasBackdrop
      cdkConnectedOverlayBackdropClass="cdk-overlay-transparent-backdrop"
      [cdkConnectedOverlayOrigin]="origin"
      [cdkConnectedOverlayOpen]="isOpen()"
      [cdkConnectedOverlayPositions]="positions"
      (backdropClick)="isOpen.set(false)"
      (detach)="isOpen.set(false)"
    >
      <div class="popup" role="menu" cdkTrapFocus cdkTrapFocusAutoCapture>
        <button type="button" role="menuitem" class="popup-item text-error" (click)="remove()">
          <ng-icon name="lucideTrash2" />Remove from Panel
        </button>
      </div>
    </ng-template>
  `,
})
export class VariantMenu {
  readonly entry = input.required<TriageEntry>();

  protected readonly actions = inject(TriageActions);
  protected readonly isOpen = signal(false);
  protected readonly positions = ANCHORED_BELOW;

  protected remove(): void {
    this.isOpen.set(false);
    void this.actions.deleteVariant(this.entry().id);
  }
}
