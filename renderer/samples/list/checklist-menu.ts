/*
 * Shows a button with a popup of checkboxes and keeps the ticked keys in a two-way model. The
 * button, a click outside and the overlay's own detaching all act on one open signal, which drives
 * the popup, the arrow and the expanded state for screen readers. Ticking changes only the model,
 * so the popup stays open for further choices.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, CdkOverlayOrigin, type ConnectedPosition } from '@angular/cdk/overlay';
import { Component, computed, input, model, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown } from '@ng-icons/lucide';
import { toggled } from '../../query/toggled';

/**
 * Both positions align the right edges in left-to-right text and leave a gap of 4 pixels to the
 * button.
 */
const BELOW: ConnectedPosition = { originX: 'end', originY: 'bottom', overlayX: 'end', overlayY: 'top', offsetY: 4 };
const ABOVE: ConnectedPosition = { originX: 'end', originY: 'top', overlayX: 'end', overlayY: 'bottom', offsetY: -4 };

/**
 * The overlay takes the first position that fits, so the order is a preference: above the button,
 * and below it only without room there.
 */
export const UPWARDS = [ABOVE, BELOW];

/** A button that opens a list of boxes to tick. Its content is the button's; a `<footer>` ends the list. */
@Component({
  selector: 'app-checklist-menu',
  imports: [CdkConnectedOverlay, CdkOverlayOrigin, CdkTrapFocus, NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown })],
  template: `
    <button
      #origin="cdkOverlayOrigin"
      cdkOverlayOrigin
      type="button"
      class="btn"
      [attr.aria-expanded]="isOpen()"
      (click)="isOpen.set(!isOpen())"
    >
      <ng-content />
      <ng-icon name="lucideChevronDown" class="transition-transform" [class.rotate-180]="isOpen()" />
    </button>
    <ng-template
      cdkConnectedOverlay
      cdkConnectedOverlayPush
      [cdkConnectedOverlayPositions]="positions()"
      [cdkConnectedOverlayOrigin]="origin"
      [cdkConnectedOverlayOpen]="isOpen()"
      (overlayOutsideClick)="isOpen.set(false)"
      (detach)="isOpen.set(false)"
    >
      <div class="popup w-52" role="group" cdkTrapFocus cdkTrapFocusAutoCapture [attr.aria-label]="heading()">
        <h3 class="eyebrow px-2 py-1">{{ heading() }}</h3>
        @for (option of options(); track option.key) {
          <label class="popup-item cursor-pointer">
            <input
              type="checkbox"
              class="checkbox checkbox-xs"
              [checked]="ticked().includes(option.key)"
              (change)="flip(option.key)"
            />
            {{ option.label }}
          </label>
        }
        <ng-content select="footer" />
      </div>
    </ng-template>
  `,
})
export class ChecklistMenu {
  readonly heading = input.required<string>();
  /**
   * Keys have to be unique, since they track the rows and two options with one key would be ticked
   * together.
   */
  readonly options = input.required<readonly { key: string; label: string }[]>();
  readonly ticked = model.required<readonly string[]>();
  readonly opens = input<'down' | 'up'>('down');
  /**
   * Must also be reset when the overlay detaches by itself, as it does at Escape. Otherwise the
   * button would still claim to be open, and the next click would only correct that.
   */
  readonly isOpen = signal(false);

  protected readonly positions = computed(() => (this.opens() === 'up' ? UPWARDS : [BELOW, ABOVE]));

  protected flip(key: string): void {
    // The model gets its new value through update(), which is what tells the host of the change.
    this.ticked.update((keys) => toggled(keys, key));
  }
}
