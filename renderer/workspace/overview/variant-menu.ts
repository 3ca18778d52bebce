/*
 * Draws a button that opens a popup with a single item, which asks for the removal of a variant.
 * One signal holds whether the popup is open: the button toggles it, and an outside click, a
 * detach or the choice itself clears it. The menu changes no data, as the parent hears of the
 * choice through an output and acts on it. Clicks stop at the host, so using the button does not
 * also trigger the row around it.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, CdkOverlayOrigin } from '@angular/cdk/overlay';
import { afterNextRender, Component, DOCUMENT, inject, Injector, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideEllipsisVertical, lucideTrash2 } from '@ng-icons/lucide';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';

/** The three dots of a row or a card. A second menu never opens beside it. */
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
      [disabled]="disabled()"
      (click)="isOpen.set(!isOpen())"
    >
      <ng-icon name="lucideEllipsisVertical" />
    </button>
    <ng-template
      cdkConnectedOverlay
      cdkConnectedOverlayUsePopover="inline"
      [cdkConnectedOverlayHasBackdrop]="hasBackdrop()"
      cdkConnectedOverlayBackdropClass="cdk-overlay-transparent-backdrop"
      [cdkConnectedOverlayOrigin]="origin"
      [cdkConnectedOverlayOpen]="isOpen()"
      [cdkConnectedOverlayPositions]="positions"
      (overlayOutsideClick)="onOutsideClick()"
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
  readonly disabled = input.required<boolean>();
  /** Catches the dismissing click, which otherwise also acts on what it hits. */
  readonly hasBackdrop = input.required<boolean>();
  /**
   * Carries no value: the parent that placed the menu has to know which variant it belongs to.
   */
  readonly removed = output();

  private readonly page = inject(DOCUMENT);
  /**
   * Needed because afterNextRender is called from an event handler, where there is no injection
   * context.
   */
  private readonly injector = inject(Injector);
  protected readonly isOpen = signal(false);
  protected readonly positions = ANCHORED_BELOW;

  protected onOutsideClick(): void {
    // Read before closing, since afterwards the focus may already be back on the button.
    const focused = this.page.activeElement;
    this.isOpen.set(false);
    // When nothing holds the focus, the document reports its body. There is then no field to
    // return to, and the trap may keep its choice.
    if (!(focused instanceof HTMLElement) || focused === this.page.body) return;
    // The trap hands the focus back to the button, but the click has put it into a field.
    afterNextRender(() => focused.focus({ preventScroll: true }), { injector: this.injector });
  }

  protected remove(): void {
    // Closed before the parent is told, so the popup does not stay open if the row remains.
    this.isOpen.set(false);
    this.removed.emit();
  }
}
