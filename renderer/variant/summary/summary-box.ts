import { Component, input, output } from '@angular/core';

/** One fact at a glance. With a `section`, a click anywhere but on a link leads there; by keyboard, its heading does. */
@Component({
  selector: 'app-summary-box',
  host: {
    class: 'grid content-start gap-x-2 bg-base-100 px-2 py-1.5 @max-md:grid-cols-[5.25rem_1fr] @md:px-3 @md:py-2',
    role: 'group',
    '[attr.aria-label]': 'heading()',
    '[class]': 'section() ? "cursor-pointer hover:bg-base-200" : ""',
    '(click)': 'choose($event)',
  },
  template: `
    <div class="text-label/5 text-muted">
      @if (section()) {
        <button type="button" class="text-left">{{ heading() }}</button>
      } @else {
        {{ heading() }}
      }
    </div>
    <div class="min-w-0"><ng-content /></div>
  `,
})
export class SummaryBox {
  readonly heading = input.required<string>();
  readonly section = input<string>();
  readonly chosen = output<string>();

  protected choose({ target }: Event): void {
    const section = this.section();
    if (section && !(target instanceof Element && target.closest('a'))) this.chosen.emit(section);
  }
}
