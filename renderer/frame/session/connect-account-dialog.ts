/*
 * Offers to link the app to a portal account and shows how the attempt stands. The template has
 * two faces, chosen by whether `ConnectService` holds an approval address: the offer with its
 * button, or the link to approve with a wait notice and Cancel. The failure component sits beneath
 * both, so a reason can appear with either. Closing hangs on the session's `account`, not on an
 * answer from the connect service.
 */
import { Component, effect, inject } from '@angular/core';
import { environment } from '../boot/environment';
import { injectDialogRef } from '../dialogs/dialog-ref';
import { DialogService } from '../dialogs/dialog-service';
import { KeepFocus } from '../directives/keep-focus';
import { ExternalLinkComponent } from '../widgets/external-link';
import { AppSignalStateService } from './app-signal-state-service';
import { ConnectFailureComponent } from './connect-failure';
import { ConnectService } from './connect-service';

@Component({
  selector: 'app-connect-account-dialog',
  imports: [ConnectFailureComponent, ExternalLinkComponent],
  hostDirectives: [KeepFocus],
  host: { class: 'dialog-body flex max-w-md flex-col gap-3 sm:min-w-88' },
  template: `
    @if (connect.verificationUriComplete(); as address) {
      <h2 class="dialog-title">Approve the connection</h2>
      <p>Open this page and approve the request:</p>
      <app-external-link classes="text-xs wrap-anywhere" [href]="address">{{ address }}</app-external-link>
      <div class="flex items-center gap-2">
        <span class="loading loading-xs loading-spinner text-muted"></span>
        <p class="grow text-muted" role="status">Waiting for approval…</p>
        <button type="button" class="btn" (click)="connect.cancel()">Cancel</button>
      </div>
    } @else {
      <h2 class="dialog-title pr-6">Connect your {{ domain }} account</h2>
      <p>You'll be connected to a free {{ domain }} account, shared between {{ domain }} and this app.</p>
      <ul class="list-disc pl-5">
        <li>Higher daily limits for annotating variants</li>
        <li>One shared history across {{ domain }} and this app</li>
      </ul>
      <app-external-link [href]="docsUrl" (click)="dialog.close()">Learn more</app-external-link>
      <button
        type="button"
        cdkFocusInitial
        class="btn w-full btn-primary"
        [disabled]="connect.connecting()"
        (click)="connect.startConnect()"
      >
        Connect account
      </button>
    }
    <app-connect-failure />
  `,
})
export class ConnectAccountDialog {
  /**
   * Provided in root, so an attempt does not belong to this dialog: nothing here cancels it on
   * closing, and a dialog opened later shows an address that is still set.
   */
  protected readonly connect = inject(ConnectService);
  protected readonly domain = environment.portalDomain;
  protected readonly docsUrl = environment.apiAccountDocsUrl;
  protected readonly dialog = injectDialogRef();

  constructor() {
    const { account } = inject(AppSignalStateService);
    // Runs once after opening and again whenever `account` changes, which covers both an account
    // that arrives while the dialog is up and one that was there before.
    effect(() => {
      if (account()) this.dialog.close();
    });
  }
}

/** Gives the function that opens the dialog. Call it where `inject` may be called. */
export function injectConnectDialog(): () => void {
  // Injected here and not inside the returned function, which runs later, outside an injection
  // context.
  const dialogs = inject(DialogService);
  return () => void dialogs.open(ConnectAccountDialog, undefined, {}, { closeOnBackdrop: true, showCloseButton: true });
}
