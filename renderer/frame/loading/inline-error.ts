import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleAlert } from '@ng-icons/lucide';
import { SIGN_IN_FIRST } from '#shared/api/account';
import { injectHelpTarget } from '../browser/help-target';

/** Why an action failed, beside the button that set it off. Without a text it takes no room. */
@Component({
  selector: 'app-inline-error',
  imports: [NgIcon, RouterLink],
  viewProviders: [provideIcons({ lucideCircleAlert })],
  host: { class: 'flex min-w-0 gap-2 rounded-field bg-error/10 px-3 py-1.5 text-error empty:hidden', role: 'alert' },
  template: `
    @if (text()) {
      <ng-icon name="lucideCircleAlert" size="16" class="mt-0.5" />
      <p class="wrap-anywhere">{{ text() }}</p>
      @if (needsSignIn()) {
        <a class="link shrink-0" routerLink="/login" [target]="helpTarget">Sign in</a>
      }
    }
  `,
})
export class InlineError {
  readonly text = input.required<string | null | undefined>();

  /** In a window of its own: what is entered here stays, and can be sent afterwards. */
  protected readonly helpTarget = injectHelpTarget();
  protected readonly needsSignIn = computed(() => this.text()?.includes(SIGN_IN_FIRST));
}
