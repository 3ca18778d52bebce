import { Component, input } from '@angular/core';

/** The frame of the pages by which one gets into an account. A `<footer>` stands below the card. */
@Component({
  selector: 'app-entry-card',
  host: { class: 'mx-auto flex w-full max-w-md flex-col gap-4 px-4 pt-[clamp(1rem,9vh-2rem,6rem)] pb-8' },
  template: `
    <section class="panel flex flex-col gap-4 p-6 wrap-anywhere shadow-xs sm:p-8">
      <header class="mb-1 flex flex-col items-center gap-3 text-center">
        <img src="icon.svg" alt="" width="36" height="36" />
        @if (heading()) {
          <h1 class="text-title">{{ heading() }}</h1>
        }
      </header>
      <ng-content />
    </section>
    <div class="text-center text-muted empty:hidden"><ng-content select="footer" /></div>
  `,
})
export class EntryCard {
  readonly heading = input<string>();
}
