/*
 * Offers signed-in users the links to their profile and settings, and everybody else the ways to
 * sign in or sign up. Until the session check is done neither branch applies and the page stays
 * blank, so that a signed-in user does not see the sign-in buttons flash past.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { EntryCard } from './entry-card';
import { WelcomeCard } from './welcome-card';

/** The portal's first page and where a sign-in ends, for as long as there is no landing page. */
@Component({
  selector: 'app-page-welcome',
  imports: [EntryCard, RouterLink, WelcomeCard],
  template: `
    @if (session.user(); as user) {
      <app-welcome-card [user]="user">
        <nav class="grid grid-cols-2 gap-2" aria-label="Your account">
          <a routerLink="/profile" class="btn">Your profile</a>
          <a routerLink="/settings" class="btn">Your settings</a>
        </nav>
      </app-welcome-card>
    } @else if (session.userCheckDone()) {
      <app-entry-card heading="Welcome to Mirevo">
        <p class="text-center text-balance text-muted">Look after your profile, report templates and API keys here.</p>
        <nav class="grid grid-cols-2 gap-2" aria-label="Your account">
          <a routerLink="/login" class="btn btn-primary">Sign in</a>
          <a routerLink="/signup" class="btn">Sign up</a>
        </nav>
      </app-entry-card>
    }
  `,
})
export class PageWelcome {
  /**
   * The template reads its signals, so the page follows a sign-in without a reload.
   */
  protected readonly session = inject(AppSignalStateService);
}
