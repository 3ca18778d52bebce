import { Component, input } from '@angular/core';
import type { SignedInUser } from '#shared/signed-in-user';
import { injectConnectDialog } from '../../frame/session/connect-account-dialog';
import { EntryCard } from './entry-card';

/** For somebody who needs no way in. The computer's own user came here for an account, and gets one by connecting. */
@Component({
  selector: 'app-welcome-card',
  imports: [EntryCard],
  template: `
    <app-entry-card heading="Welcome">
      <p class="text-center">Hi, {{ user().name }}</p>
      @if (user().local) {
        <button type="button" class="btn btn-primary" (click)="openConnectDialog()">Connect account</button>
      }
    </app-entry-card>
  `,
})
export class WelcomeCard {
  readonly user = input.required<SignedInUser>();

  protected readonly openConnectDialog = injectConnectDialog();
}
