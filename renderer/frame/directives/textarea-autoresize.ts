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
    this.area.style.height = `${this.area.scrollHeight}px`;
  }
}
