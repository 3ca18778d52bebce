/*
 * Signs a visitor in with an e-mail address or login and a password. A submit starts the request
 * and returns at once, so the form stays usable while the answer is under way. An accepted login
 * refreshes the shared session and leads to the first page; a refused one shows a single fixed
 * text below the form. Somebody already signed in gets the welcome card instead of the form.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { Router, RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideEye, lucideEyeOff } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import { login } from '#shared/api/sign-in';
import { ApiHttp } from '../../frame/api/api-http';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { EntryCard } from './entry-card';
import { WelcomeCard } from './welcome-card';

@Component({
  selector: 'app-page-login',
  imports: [EntryCard, Field, FormField, FormRoot, InlineError, NgIcon, RouterLink, WelcomeCard],
  viewProviders: [provideIcons({ lucideEye, lucideEyeOff })],
  template: `
    @if (session.user(); as user) {
      <app-welcome-card [user]="user" />
    } @else {
      <app-entry-card heading="Sign in to your account">
        <form [formRoot]="loginForm">
          <app-field label="Your email or login">
            <input
              class="input"
              autocomplete="username"
              autocapitalize="none"
              spellcheck="false"
              [formField]="loginForm.username"
            />
          </app-field>
          <app-field label="Password">
            <div class="relative">
              <input
                class="input w-full pr-9"
                autocomplete="current-password"
                spellcheck="false"
                [type]="showPassword() ? 'text' : 'password'"
                [formField]="loginForm.password"
              />
              <button
                type="button"
                class="icon-button absolute top-1 right-1 z-1"
                [attr.aria-label]="showPassword() ? 'Hide password' : 'Show password'"
                (click)="showPassword.set(!showPassword())"
              >
                <ng-icon size="16" [name]="showPassword() ? 'lucideEyeOff' : 'lucideEye'" />
              </button>
            </div>
          </app-field>
          <button class="btn w-full btn-primary" [disabled]="loginForm().invalid()">Sign in</button>
        </form>
        <app-inline-error [text]="wrongLogin() ? 'Incorrect login or password. Please try again.' : ''" />
        <footer class="space-y-1">
          <p>Don’t have an account yet? <a routerLink="/signup" class="link link-primary">Sign up</a></p>
          <p><a routerLink="/forgot-password" class="link link-primary">Forgot password?</a></p>
        </footer>
      </app-entry-card>
    }
  `,
})
export class PageLoginComponent {
  private readonly http = inject(ApiHttp);
  private readonly router = inject(Router);
  private readonly page = inject(DestroyRef);
  protected readonly session = inject(AppSignalStateService);

  protected readonly wrongLogin = signal(false);
  /**
   * Switches only the type of the input, so the typed password is kept.
   */
  protected readonly showPassword = signal(false);
  protected readonly loginForm = form(
    signal({ username: '', password: '' }),
    ({ username, password }) => {
      // Only presence is checked: the field takes an address or a login, so no single format would
      // fit.
      required(username);
      required(password);
    },
    // Not awaited: a visitor who has mended a typing error need not wait for its refusal.
    { submission: { action: async () => void this.loginFormSubmit() } },
  );

  private async loginFormSubmit(): Promise<void> {
    // Cleared before the call, so that the refusal of an earlier attempt does not stand beside a
    // new one.
    this.wrongLogin.set(false);
    // Read before the wait, so that typing in the meantime does not change what this attempt
    // sends.
    const body = this.loginForm().value();
    // Nobody awaits this method, so a rejected call is turned into false here instead of escaping
    // as an unhandled rejection. It then ends like an answer of false.
    const accepted = await firstValueFrom(this.http.call(login, { body })).catch(() => false);
    if (!accepted) return this.wrongLogin.set(true);
    void this.session.checkIfLogged();
    // The visitor may have left while the answer was under way, and must not be pulled away from
    // the page they went to.
    if (!this.page.destroyed) await this.router.navigateByUrl('/');
  }
}
