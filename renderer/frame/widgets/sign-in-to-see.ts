/*
 * Asks for a sign-in where content needs one, and offers the way in that fits the platform: a
 * button for the connect dialog where there is a desktop bridge, a link to `/login` elsewhere. It
 * does not look at the session itself, so whoever renders it has to decide that a sign-in is
 * needed.
 */
import { Component, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideKeyRound, lucideShield } from '@ng-icons/lucide';
import { DESKTOP_BRIDGE } from '../boot/runtime-tokens';
import { injectConnectDialog } from '../session/connect-account-dialog';

@Component({
  selector: 'app-sign-in-to-see',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideKeyRound, lucideShield })],
  host: { class: 'flex min-h-full flex-1 items-center justify-center p-4' },
  template: `
    <div class="panel flex max-w-md flex-col items-center gap-3 p-8 text-center">
      <span class="grid place-items-center text-muted *:[grid-area:1/1]">
        <ng-icon name="lucideShield" size="64" strokeWidth="1" />
        <ng-icon name="lucideKeyRound" size="22" />
      </span>
      <h1 class="text-title wrap-anywhere">
        {{ pageName() ? 'Sign in to access ' + pageName() : 'Sign in required' }}
      </h1>
      <p class="text-muted">
        You must be logged in to view this content and interact with this feature. Please sign in to your account to
        continue.
      </p>
      @if (isDesktop) {
        <button type="button" class="btn btn-primary" (click)="openConnectDialog()">Connect account</button>
      } @else {
        <a href="/login" class="btn btn-primary">Sign in</a>
      }
    </div>
  `,
})
export class SignInToSeeComponent {
  /**
   * Unset or empty, the heading reads "Sign in required" instead of naming a page.
   */
  readonly pageName = input<string>();

  /** The desktop takes no password. */
  protected readonly isDesktop = inject(DESKTOP_BRIDGE) !== null;
  /**
   * The call here yields the function that the button runs. Field initialisers run in an injection
   * context, click handlers do not.
   */
  protected readonly openConnectDialog = injectConnectDialog();
}
