import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  type ElementRef,
  input,
  model,
  viewChild,
} from '@angular/core';

/**
 * Slides its content over the page from the left, and takes the focus. The page beneath should be `inert` meanwhile.
 * In a wide window the content stands beside the page instead.
 */
@Component({
  selector: 'app-sliding-sidebar',
  host: { class: 'contents' },
  template: `
    @if (isOpen()) {
      <!-- In a window that has grown wide, and on the page before, nothing slides, and the page must not stay inert. -->
      <div
        #shade
        class="fixed inset-0 z-40 bg-black/40 backdrop-blur-xs"
        [class.lg:hidden]="!alwaysSlides()"
        (click)="isOpen.set(false)"
        (document:keydown.escape)="isOpen.set(false)"
        (window:popstate)="isOpen.set(false)"
        (window:resize)="closeUnseen()"
      ></div>
    }
    <div
      #drawer
      class="fixed top-0 z-50 flex h-dvh shrink-0"
      [class]="alwaysSlides() ? '' : 'lg:visible lg:sticky lg:translate-x-0'"
      [class.transition-[translate]]="isOpen()"
      [class.transition-[translate,visibility]]="!isOpen()"
      [class.invisible]="!isOpen()"
      [class.-translate-x-full]="!isOpen()"
    >
      <ng-content />
    </div>
  `,
})
export class SlidingSidebar {
  private readonly shade = viewChild<ElementRef<HTMLElement>>('shade');
  private readonly drawer = viewChild.required<ElementRef<HTMLElement>>('drawer');

  readonly isOpen = model.required<boolean>();
  readonly alwaysSlides = input(false, { transform: booleanAttribute });

  constructor() {
    // The window may have grown just before, and a page that filled it may have gone.
    afterRenderEffect(() => {
      this.alwaysSlides();
      this.closeUnseen();
    });

    let opener: Element | null = null;
    afterRenderEffect(() => {
      if (this.isOpen()) {
        const drawer = this.drawer().nativeElement;
        opener = drawer.ownerDocument.activeElement;
        drawer.querySelector<HTMLElement>('a, button')?.focus({ preventScroll: true });
      } else if (opener instanceof HTMLElement) {
        opener.focus({ preventScroll: true });
        opener = null;
      }
    });
  }

  protected closeUnseen(): void {
    if (this.shade()?.nativeElement.checkVisibility() === false) this.isOpen.set(false);
  }
}
