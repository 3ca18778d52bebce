/*
 * Creates an account from an address, a login, a password and the accepted terms. The login can be
 * proposed from the address and is then checked like one typed by hand. The server can refuse in
 * two ways, by an answer that carries an error or by a failed call, and each has its own text.
 * Success refreshes the session and records that the mail was sent.
 */
import { Component, inject, signal } from '@angular/core';
import { apply, email, form, FormField, FormRoot, required, validate } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { signUp } from '#shared/api/sign-in';
import { isLogin } from '#shared/credentials';
import { ApiHttp } from '../../frame/api/api-http';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { Notice } from '../../frame/widgets/notice';
import { EntryCard } from './entry-card';
import { NewPasswordField, passwordRule } from './new-password-field';
import { OutboxHint } from './outbox-hint';
import { generateLogin } from './proposed-login';
import { WelcomeCard } from './welcome-card';

/**
 * No kind here, because the built-in rules bring their own; the login error below is returned
 * whole and must name one.
 */
const WRONG_EMAIL = { message: 'Provide a correct email address.' };
const WRONG_LOGIN = {
  kind: 'login',
  message:
    "It has to start with a letter. It can contain - but cannot start or end with - and two - cannot be next to each other. It's length must be within 4-24.",
};

@Component({
  selector: 'app-page-signup',
  imports: [
    EntryCard,
    Field,
    FormField,
    FormRoot,
    InlineError,
    NewPasswordField,
    Notice,
    OutboxHint,
    RouterLink,
    WelcomeCard,
  ],
  templateUrl: './page-signup.component.html',
})
export class PageSignupComponent {
  private readonly http = inject(ApiHttp);
  protected readonly session = inject(AppSignalStateService);

  protected readonly emailWasSent = signal(false);
  protected readonly refusal = signal('');
  protected readonly signupForm = form(
    signal({ email: '', login: '', password: '', terms: false, newsletter: false }),
    (account) => {
      required(account.email, WRONG_EMAIL);
      email(account.email, WRONG_EMAIL);
      validate(account.login, ({ value }) => (isLogin(value()) ? undefined : WRONG_LOGIN));
      apply(account.password, passwordRule());
      // An unticked box counts as empty, so the terms have to be true.
      required(account.terms);
    },
    { submission: { action: () => this.createAccount.run() } },
  );

  protected readonly createAccount = action(
    async (): Promise<void> => {
      // Otherwise an old "Taken." would remain beside the text of a failed call.
      this.refusal.set('');
      // The terms only guard the form and are not part of the request.
      const { terms: _, ...account } = this.signupForm().value();
      const body = { ...account, password_confirm: account.password, firstName: '', lastName: '' };
      const answer = await firstValueFrom(this.http.call(signUp, { body }));
      // This refusal arrives as a successful response, so it does not reach the failure text
      // below.
      if (answer.error) return this.refusal.set(answer.text);
      void this.session.checkIfLogged();
      this.emailWasSent.set(true);
    },
    () => 'Some error occured',
  );

  protected proposeLogin(address: string): void {
    // An empty address leaves the login alone; any other overwrites it, even one edited by hand.
    if (address) this.signupForm.login().value.set(generateLogin(address));
  }
}
