/*
 * Confirms an e-mail address as soon as the page is rendered in a browser, using the id and hash
 * it receives as inputs. The answer sets one of two signals, and the template tests these before
 * the session's user. A signed-in user is therefore greeted only while the request is open, and
 * anybody else reads that the page is waiting.
 */
import { JsonPipe } from '@angular/common';
import { afterNextRender, Component, inject, input, signal } from '@angular/core';
import { confirmEmail } from '#shared/api/sign-in';
import { ApiHttp } from '../../frame/api/api-http';
import { causeText } from '../../frame/api/failure-text';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Notice } from '../../frame/widgets/notice';
import { EntryCard } from './entry-card';

@Component({
  selector: 'app-page-confirm-email',
  imports: [EntryCard, InlineError, JsonPipe, Notice],
  template: `
    @if (confirmed()) {
      <app-entry-card>
        <app-notice tone="success">
          <h1 class="text-section">Email Confirmation</h1>
          <p>Thank you for confirming your email address. You now have full access to our scientific portal.</p>
        </app-notice>
      </app-entry-card>
    } @else if (failure()) {
      <app-entry-card><app-inline-error [text]="failure()" /></app-entry-card>
    } @else if (session.user(); as user) {
      <app-entry-card heading="Welcome">
        <p class="text-center">Hi, {{ user.name }}. You're roles in portal are {{ user.roles | json }} now.</p>
      </app-entry-card>
    } @else {
      <app-entry-card><p role="status" class="text-center text-muted">Waiting for confirmation...</p></app-entry-card>
    }
  `,
})
export class PageConfirmEmailComponent {
  private readonly http = inject(ApiHttp);
  protected readonly session = inject(AppSignalStateService);

  /**
   * Either may be undefined; the request goes out all the same and its answer decides.
   */
  readonly id = input<string>();
  readonly hash = input<string>();

  protected readonly confirmed = signal(false);
  protected readonly failure = signal('');

  constructor() {
    // Not on a server: a mail scanner that fetches the link must not confirm it.
    afterNextRender(() => this.confirm());
  }

  private confirm(): void {
    this.http.call(confirmEmail, { body: { id: this.id(), hash: this.hash() }, withCredentials: false }).subscribe({
      next: () => {
        // The thanks do not wait for the refreshed session, and a user found by it does not
        // replace them.
        void this.session.checkIfLogged();
        this.confirmed.set(true);
      },
      // The fixed sentence keeps the text from being empty, which the template would take for no
      // failure.
      error: (cause: unknown) => this.failure.set(`Your e-mail address was not confirmed. ${causeText(cause)}`),
    });
  }
}
