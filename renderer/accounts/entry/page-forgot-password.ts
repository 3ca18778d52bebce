/*
 * Asks the server to mail a reset link to the address typed in. Submitting the form runs an
 * action, which supplies both the running state that disables the button and the text of a
 * failure. Success swaps the form for a notice with the outbox hint, while a signed-in user sees
 * only the advice to log out first.
 */
import { Component, inject, signal } from '@angular/core';
import { email, form, FormField, FormRoot, required } from '@angular/forms/signals';
import { firstValueFrom } from 'rxjs';
import { forgotPassword } from '#shared/api/sign-in';
import { ApiHttp } from '../../frame/api/api-http';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { Notice } from '../../frame/widgets/notice';
import { EntryCard } from './entry-card';
import { OutboxHint } from './outbox-hint';

@Component({
  selector: 'app-page-forgot-password',
  imports: [EntryCard, Field, FormField, FormRoot, InlineError, Notice, OutboxHint],
  template: `
    <app-entry-card [heading]="user() ? 'Welcome' : 'Reset password'">
      @if (user(); as user) {
        <p class="text-center">Hi, {{ user.name }}. If you've forgot your password please logout and reset password.</p>
      } @else if (sent()) {
        <app-notice tone="info" class="font-medium">An email was sent.</app-notice>
        <app-outbox-hint />
      } @else {
        <form [formRoot]="forgotForm">
          <app-field label="Your email">
            <input type="email" class="input" autocomplete="email" [formField]="forgotForm.email" />
          </app-field>
          <button class="btn w-full btn-primary" [disabled]="forgotForm().invalid() || askForLink.isRunning()">
            Send email
          </button>
        </form>
        <app-inline-error [text]="askForLink.failure()" />
      }
    </app-entry-card>
  `,
})
export class PageForgotPasswordComponent {
  private readonly http = inject(ApiHttp);
  protected readonly user = inject(AppSignalStateService).user;

  protected readonly sent = signal(false);
  protected readonly forgotForm = form(
    signal({ email: '' }),
    (account) => {
      // Both rules are needed, because the e-mail rule alone lets an empty field pass.
      required(account.email);
      email(account.email);
    },
    { submission: { action: () => this.askForLink.run() } },
  );

  /**
   * The form above reaches this field through an arrow function, since it is initialised after the
   * form.
   */
  protected readonly askForLink = action(async () => {
    // A failed call rejects here, so the next line is skipped and the form stays for another try.
    await firstValueFrom(this.http.call(forgotPassword, { body: this.forgotForm().value() }));
    this.sent.set(true);
  }, 'The email was not sent.');
}
