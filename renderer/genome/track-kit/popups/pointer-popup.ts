import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, type ConnectedPosition } from '@angular/cdk/overlay';
import { Component, DestroyRef, DOCUMENT, ElementRef, inject, input, output } from '@angular/core';
import { TopmostLayer } from '../../../frame/directives/topmost-layer';
import type { ScreenPoint } from './position-card';

/** Below the pointer, or else above it. */
const PLACES = (['start', 'end'] as const).flatMap((overlayX): ConnectedPosition[] => [
  { originX: 'start', originY: 'top', overlayX, overlayY: 'top', offsetY: 4 },
  { originX: 'start', originY: 'top', overlayX, overlayY: 'bottom', offsetY: -4 },
]);

/** The place of a click. */
export interface PopupPlace {
  at: ScreenPoint;
  /** The focus then moves into the popup. */
  isByKey: boolean;
}

export function placeOf({ clientX, clientY, detail }: MouseEvent): PopupPlace {
  return { at: { x: clientX, y: clientY }, isByKey: detail === 0 };
}

/** What it holds floats beside the place of a click. Each click needs a popup of its own, which is placed by its own size. */
@Component({
  selector: 'app-pointer-popup',
  imports: [CdkConnectedOverlay, CdkTrapFocus, TopmostLayer],
  template: `
    <ng-template
      cdkConnectedOverlay
      [cdkConnectedOverlayOpen]="true"
      cdkConnectedOverlayPush
      [cdkConnectedOverlayOrigin]="place().at"
      [cdkConnectedOverlayPositions]="places"
      [cdkConnectedOverlayViewportMargin]="8"
    >
      <div
        appTopmostLayer
        cdkTrapFocus
        class="min-w-0"
        [cdkTrapFocusAutoCapture]="place().isByKey"
        (escaped)="closed.emit()"
        (click)="$event.stopPropagation()"
      >
        <ng-content />
      </div>
    </ng-template>
  `,
})
export class PointerPopup {
  readonly place = input.required<PopupPlace>();
  readonly closed = output();

  protected readonly places = PLACES;

  constructor() {
    const host = inject<ElementRef<Element>>(ElementRef).nativeElement;
    const page = inject(DOCUMENT);
    // What was clicked then moves away from under the popup.
    const closeWithPage = ({ target }: Event) => {
      if (target instanceof Node && target.contains(host)) this.closed.emit();
    };
    page.addEventListener('scroll', closeWithPage, { capture: true, passive: true });
    inject(DestroyRef).onDestroy(() => page.removeEventListener('scroll', closeWithPage, { capture: true }));
  }
}
