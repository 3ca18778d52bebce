import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, type ConnectedPosition } from '@angular/cdk/overlay';
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  inject,
  input,
  output,
  untracked,
  viewChild,
} from '@angular/core';

export interface Point {
  x: number;
  y: number;
}

export function belowElement(element: Element): Point {
  const { left, bottom } = element.getBoundingClientRect();
  return { x: left, y: bottom };
}

/** Floats its content at a point of the window, turned to where there is room, and lends it the keyboard. */
@Component({
  selector: 'app-point-popup',
  imports: [CdkConnectedOverlay, CdkTrapFocus],
  host: { class: 'contents' },
  template: `
    <ng-template
      cdkConnectedOverlay
      [cdkConnectedOverlayOpen]="true"
      cdkConnectedOverlayPush
      [cdkConnectedOverlayDisableClose]="true"
      cdkConnectedOverlayBackdropClass="cdk-overlay-transparent-backdrop"
      [cdkConnectedOverlayOrigin]="at()"
      [cdkConnectedOverlayPositions]="positions()"
      [cdkConnectedOverlayHasBackdrop]="hasBackdrop()"
      (overlayOutsideClick)="onOutsideClick($event)"
      (overlayKeydown)="onKey($event)"
    >
      <div cdkTrapFocus (contextmenu)="hasBackdrop() || $event.preventDefault()">
        <ng-content />
      </div>
    </ng-template>
  `,
})
export class PointPopup {
  private readonly trap = viewChild(CdkTrapFocus);

  readonly at = input.required<Point>();
  readonly gap = input(0);
  /** Catches the dismissing click, which otherwise also acts on what it hits. */
  readonly hasBackdrop = input(false);
  readonly dismissed = output();

  protected readonly positions = computed(() =>
    (['start', 'end'] as const).flatMap((overlayX): ConnectedPosition[] => [
      { originX: 'start', originY: 'bottom', overlayX, overlayY: 'top', offsetY: this.gap() },
      { originX: 'start', originY: 'top', overlayX, overlayY: 'bottom', offsetY: -this.gap() },
    ]),
  );

  constructor() {
    // Also when it only moves: the click that moved it took the keyboard away.
    afterRenderEffect(() => {
      this.at();
      const trap = this.trap();
      // A menu reads which of its entries has the focus: heard here, each arrow key would lead back to the first one.
      untracked(() => trap?.focusTrap.focusInitialElement({ preventScroll: true }));
    });

    const page = inject(DOCUMENT);
    const opener = page.activeElement;
    inject(DestroyRef).onDestroy(() => {
      // A field that the dismissing click hit keeps the keyboard.
      const isUnclaimed = page.activeElement === page.body || page.activeElement?.closest('.cdk-overlay-pane');
      if (isUnclaimed && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
    });
  }

  protected onOutsideClick({ type }: MouseEvent): void {
    // The release of the right button that opened a menu arrives as an "auxclick".
    if (type !== 'auxclick') this.dismissed.emit();
  }

  protected onKey(event: KeyboardEvent): void {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    event.stopPropagation();
    this.dismissed.emit();
  }
}
