/*
 * Sets a new password for the account named by the inputs of the page. The form holds one bare
 * string, checked by the shared password rule, and submitting it runs an action that sends the
 * password together with those inputs. Success replaces the form with a notice; a failure leaves
 * it in place with a text below.
 */
import { Component, inject, input, signal } from '@angular/core';
import { form, FormRoot } from '@angular/forms/signals';
import { firstValueFrom } from 'rxjs';
import { setNewPassword } from '#shared/api/sign-in';
import { ApiHttp } from '../../frame/api/api-http';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Notice } from '../../frame/widgets/notice';
import { EntryCard } from './entry-card';
import { NewPasswordField, passwordRule } from './new-password-field';

/** Where the link in a reset mail leads. The server alone judges the link. */
@Component({
  selector: 'app-page-reset-password',
  imports: [EntryCard, FormRoot, InlineError, NewPasswordField, Notice],
  template: `
    <app-entry-card [heading]="user() ? 'Welcome' : 'Set new password'">
      @if (user(); as user) {
        <div class="text-center">
          <p>Hi, {{ user.name }}.</p>
          <p>If you need to reset your password, please logout first.</p>
        </div>
      } @else if (sent()) {
        <app-notice tone="info" class="font-medium">Password was set.</app-notice>
      } @else {
        <form [formRoot]="passwordForm">
          <app-new-password-field [password]="passwordForm" />
          <button class="btn w-full btn-primary" [disabled]="passwordForm().invalid() || setPassword.isRunning()">
            Set password
          </button>
        </form>
        <app-inline-error [text]="setPassword.failure()" />
      }
    </app-entry-card>
  `,
})
export class PageResetPasswordComponent {
  private readonly http = inject(ApiHttp);
  protected readonly user = inject(AppSignalStateService).user;

  readonly accountId = input<string>();
  readonly time = input<string>();
  readonly hash = input<string>();

  protected readonly sent = signal(false);
  /**
   * The whole form is a single field, which is why the template hands it to the password input as
   * it is. The rule keeps its defaults, so 31 characters leave the button disabled.
   */
  protected readonly passwordForm = form(signal(''), passwordRule(), {
    submission: { action: () => this.setPassword.run() },
  });

  protected readonly setPassword = action(async () => {
    const password = this.passwordForm().value();
    const link = { accountId: this.accountId(), hash: this.hash(), time: this.time() };
    // The password is typed once, with a toggle to read it, so the confirmation in the body is the
    // same value.
    await firstValueFrom(this.http.call(setNewPassword, { body: { password, passwordConfirm: password, ...link } }));
    // Reached only after the call has succeeded, as a failed one rejects in the line before.
    this.sent.set(true);
  }, 'The password was not set.');
}
