import { Directive, ElementRef, inject, output } from '@angular/core';

@Directive({ selector: '[appClickOutside]', host: { '(document:click)': 'onClick($event)' } })
export class ClickOutsideDirective {
  private readonly element = inject<ElementRef<Element>>(ElementRef).nativeElement;

  readonly appClickOutside = output<MouseEvent>();

  protected onClick(event: MouseEvent): void {
    // The path, not `contains`: the click may already have removed its target from the page.
    if (event.target && !event.composedPath().includes(this.element)) this.appClickOutside.emit(event);
  }
}
