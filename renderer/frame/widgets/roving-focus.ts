import { Directive, ElementRef, inject } from '@angular/core';

/** Left, Right, Home and End move the focus among the tabs of a tab list. */
@Directive({ selector: '[appRovingFocus]', host: { role: 'tablist', '(keydown)': 'move($event)' } })
export class RovingFocus {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected move(event: KeyboardEvent): void {
    const tabs = [...this.list.querySelectorAll<HTMLElement>('[role=tab]')];
    const current = tabs.findIndex((tab) => tab === event.target);
    const next = { ArrowLeft: current - 1, ArrowRight: (current + 1) % tabs.length, Home: 0, End: -1 }[event.key];
    if (current < 0 || next === undefined) return;
    event.preventDefault();
    tabs.at(next)?.focus();
  }
}
