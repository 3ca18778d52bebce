import { Component, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleAlert, lucideInbox } from '@ng-icons/lucide';

/** What an area shows in place of its content. Buttons that help are projected below the text. */
@Component({
  selector: 'app-screen-state',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideCircleAlert, lucideInbox })],
  host: {
    // Below a table's head, the full height of the area would reach past its end.
    class: 'flex min-h-fit flex-1 flex-col items-center justify-center gap-2 p-6 text-center only:h-full',
    '[attr.role]': 'state() === "failed" ? "alert" : "status"',
  },
  template: `
    @switch (state()) {
      @case ('loading') {
        <span class="loading loading-sm loading-spinner text-muted"></span>
      }
      @case ('failed') {
        <ng-icon name="lucideCircleAlert" size="20" class="box-content rounded-full bg-current/10 p-2.5 text-error!" />
      }
      @case ('empty') {
        <ng-icon size="20" class="box-content rounded-full bg-current/10 p-2.5 text-muted!" [name]="icon()" />
      }
    }
    <p class="max-w-lg font-medium wrap-anywhere" [class.text-muted]="state() === 'loading'">
      <span>{{ heading() }}</span>
      <ng-content select="[heading]" />
    </p>
    @if (detail()) {
      <p class="max-w-lg wrap-anywhere text-muted">{{ detail() }}</p>
    }
    <ng-content />
  `,
})
export class ScreenState {
  readonly state = input.required<'empty' | 'loading' | 'failed'>();
  /** What follows it in the same line, such as a link, is projected as `heading`. */
  readonly heading = input.required<string>();
  readonly detail = input<string | null>();
  /** Of what is missing, from the icons that the screen provides. */
  readonly icon = input('lucideInbox');
}
