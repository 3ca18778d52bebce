/*
 * Shows the tab's image in a viewport where it can be zoomed and dragged. One signal, the
 * placement, holds zoom and pan together; buttons, wheel and pointer each replace it with a new
 * value, and the CSS transform and the percentage are computed from it. A drag needs startDrag()
 * first, since drag() does nothing without a grip. The arithmetic itself lives in the functions of
 * image-placement, which are given sizes measured at the moment of the call.
 */
import { Component, computed, type ElementRef, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideImageOff, lucideMaximize, lucideMinus, lucideMoveHorizontal, lucidePlus } from '@ng-icons/lucide';
import { ScreenState } from '../../frame/widgets/screen-state';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { FileViewerToolbar } from './file-viewer-toolbar';
import { fitEntireImage, fitWidth, type Placement, type Size, ZOOM_STEP, zoomAround } from './image-placement';
import { injectTabFileUrl } from '../../notebook/editors/tab-file-url';

@Component({
  selector: 'app-workspace-image-viewer',
  imports: [FileViewerToolbar, NgIcon, ScreenState],
  viewProviders: [provideIcons({ lucideImageOff, lucideMaximize, lucideMinus, lucideMoveHorizontal, lucidePlus })],
  host: { class: 'flex h-full min-h-0 flex-1 flex-col overflow-hidden' },
  templateUrl: './workspace-image-viewer.component.html',
})
export class WorkspaceImageViewer {
  protected readonly tab = inject(EDITOR_TAB_DATA);
  protected readonly file = injectTabFileUrl();
  private readonly viewport = viewChild.required<ElementRef<HTMLElement>>('viewport');
  /**
   * Optional, unlike the viewport: fit() copes with an image element that is not there.
   */
  private readonly image = viewChild<ElementRef<HTMLImageElement>>('image');

  private readonly placement = signal<Placement>({ zoom: 1, panX: 0, panY: 0 });
  /** While dragging: where the pointer holds the image, from its top-left corner. */
  protected readonly grip = signal<{ x: number; y: number } | null>(null);
  /**
   * Falls back to false whenever the address changes, so that one broken image does not condemn
   * the next. Between changes it keeps what is set.
   */
  protected readonly isBroken = linkedSignal({ source: this.file.url, computation: () => false });

  protected readonly zoomPercent = computed(() => Math.round(this.placement().zoom * 100));
  /**
   * The translation stands before the scale, so the pan counts in viewport pixels and is not
   * multiplied by the zoom. This matches Placement only while the transform's origin is the
   * image's top-left corner.
   */
  protected readonly transform = computed(() => {
    const { zoom, panX, panY } = this.placement();
    return `translate(${panX}px, ${panY}px) scale(${zoom})`;
  });

  protected zoomIn(): void {
    this.zoomAroundCentre(this.placement().zoom * ZOOM_STEP);
  }

  /**
   * Divides by the factor that zoomIn() multiplies by, so one step undoes the other unless a zoom
   * limit cut it short.
   */
  protected zoomOut(): void {
    this.zoomAroundCentre(this.placement().zoom / ZOOM_STEP);
  }

  protected zoomAroundCentre(target: number): void {
    const { width, height } = this.viewportSize();
    this.placement.update((placement) => zoomAround(placement, target, width / 2, height / 2));
  }

  protected fitWidth(): void {
    this.fit(fitWidth);
  }

  protected fitEntireImage(): void {
    this.fit(fitEntireImage);
  }

  protected onWheel(event: WheelEvent): void {
    // Keeps the wheel from scrolling what lies around the image as well.
    event.preventDefault();
    // The event counts from the browser's window, but the anchor must count from the viewport's
    // corner, as the pan does.
    const { left, top } = this.viewport().nativeElement.getBoundingClientRect();
    const factor = event.deltaY < 0 ? ZOOM_STEP : 1 / ZOOM_STEP;
    this.placement.update((from) => zoomAround(from, from.zoom * factor, event.clientX - left, event.clientY - top));
  }

  protected startDrag({ button, clientX, clientY }: PointerEvent): void {
    const { panX, panY } = this.placement();
    // With panX 30, a press at clientX 130 gives a grip of 100; the pointer at 150 then sets panX
    // to 50. The viewport's own offset cancels out and need not be subtracted. Other buttons start
    // no drag.
    if (button === 0) this.grip.set({ x: clientX - panX, y: clientY - panY });
  }

  protected drag({ clientX, clientY }: PointerEvent): void {
    const grip = this.grip();
    if (grip) this.placement.update(({ zoom }) => ({ zoom, panX: clientX - grip.x, panY: clientY - grip.y }));
  }

  private fit(place: (image: Size, viewport: Size) => Placement): void {
    // The natural size is 0 until the image has loaded and undefined without an element. Both
    // leave the placement alone, which also keeps a division by zero out of the fit.
    const { naturalWidth: width, naturalHeight: height } = this.image()?.nativeElement ?? {};
    if (width && height) this.placement.set(place({ width, height }, this.viewportSize()));
  }

  private viewportSize(): Size {
    const { clientWidth: width, clientHeight: height } = this.viewport().nativeElement;
    return { width, height };
  }
}
