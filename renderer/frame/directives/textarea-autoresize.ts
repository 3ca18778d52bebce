import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

@Directive({ selector: 'textarea[appTextareaAutoresize]', host: { '(input)': 'fit()' } })
export class TextareaAutoresizeDirective {
  private readonly area = inject<ElementRef<HTMLTextAreaElement>>(ElementRef).nativeElement;

  constructor() {
    afterNextRender(() => {
      // Forms write their first value a moment after the render.
      if (this.area.scrollHeight) setTimeout(() => this.fit());
    });
  }

  protected fit(): void {
    this.area.style.height = '0';
    // The height includes the borders; without them a scroll bar would stay.
    const borders = this.area.offsetHeight - this.area.clientHeight;
    this.area.style.height = `${this.area.scrollHeight + borders}px`;
  }
}
