import { Component, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleAlert } from '@ng-icons/lucide';

/** Why an action failed, beside the button that set it off. Without a text it takes no room. */
@Component({
  selector: 'app-inline-error',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideCircleAlert })],
  host: { class: 'flex min-w-0 gap-2 rounded-field bg-error/10 px-3 py-1.5 text-error empty:hidden', role: 'alert' },
  template: `
    @if (text()) {
      <ng-icon name="lucideCircleAlert" size="16" class="mt-0.5" />
      <p class="wrap-anywhere">{{ text() }}</p>
    }
  `,
})
export class InlineError {
  readonly text = input.required<string | null | undefined>();
}
