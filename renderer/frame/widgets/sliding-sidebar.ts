import { booleanAttribute, Component, input, model } from '@angular/core';

/** Slides its content over the page from the left. In a wide window the content stands beside the page instead. */
@Component({
  selector: 'app-sliding-sidebar',
  host: { class: 'contents' },
  template: `
    @if (isOpen()) {
      <div
        class="fixed inset-0 z-40 bg-black/40 backdrop-blur-xs"
        [class.lg:hidden]="!alwaysSlides()"
        (click)="isOpen.set(false)"
        (document:keydown.escape)="isOpen.set(false)"
      ></div>
    }
    <div
      class="fixed top-0 z-50 flex h-dvh shrink-0 transition-[translate,visibility]"
      [class]="alwaysSlides() ? '' : 'lg:visible lg:sticky lg:translate-x-0'"
      [class.invisible]="!isOpen()"
      [class.-translate-x-full]="!isOpen()"
    >
      <ng-content />
    </div>
  `,
})
export class SlidingSidebar {
  readonly isOpen = model.required<boolean>();
  readonly alwaysSlides = input(false, { transform: booleanAttribute });
}
