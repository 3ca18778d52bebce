import { Component, effect, inject } from '@angular/core';
import { environment } from '../boot/environment';
import { injectDialogRef } from '../dialogs/dialog-ref';
import { DialogService } from '../dialogs/dialog-service';
import { AppSignalStateService } from './app-signal-state-service';
import { ConnectService } from './connect-service';

@Component({
  selector: 'app-connect-account-dialog',
  host: { class: 'dialog-body flex max-w-md flex-col gap-3 sm:min-w-88' },
  template: `
    @if (connect.verificationUriComplete(); as address) {
      <h2 class="dialog-title">Approve the connection</h2>
      <p>Open this page and approve the request:</p>
      <a class="link break-all link-primary" target="_blank" rel="noopener noreferrer" [href]="address">{{
        address
      }}</a>
      <p class="text-muted" role="status">Waiting for approval…</p>
      <button type="button" class="btn self-end btn-sm" (click)="connect.cancel()">Cancel</button>
    } @else {
      <h2 class="dialog-title pr-6">Connect your {{ domain }} account</h2>
      <p>You'll be connected to a free {{ domain }} account, shared between {{ domain }} and this app.</p>
      <ul class="list-disc pl-5">
        <li>Higher daily limits for annotating variants</li>
        <li>One shared history across {{ domain }} and this app</li>
      </ul>
      <a class="link w-fit link-primary" target="_blank" rel="noopener noreferrer" [href]="docsUrl">Learn more</a>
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
    @if (connect.error(); as error) {
      <p role="alert" class="text-error">{{ error }}</p>
      <p class="flex flex-wrap gap-x-4 empty:hidden">
        @for (link of connect.errorLinks(); track link.href) {
          <a class="link link-primary" target="_blank" rel="noopener noreferrer" [href]="link.href">{{ link.label }}</a>
        }
      </p>
    }
  `,
})
export class ConnectAccountDialog {
  protected readonly connect = inject(ConnectService);
  protected readonly domain = environment.portalDomain;
  protected readonly docsUrl = environment.docsUrl;

  constructor() {
    const dialog = injectDialogRef();
    const { account } = inject(AppSignalStateService);
    effect(() => {
      if (account()) dialog.close();
    });
  }
}

/** Gives the function that opens the dialog. Call it where `inject` may be called. */
export function injectConnectDialog(): () => void {
  const dialogs = inject(DialogService);
  return () => void dialogs.open(ConnectAccountDialog, undefined, {}, { closeOnBackdrop: true, showCloseButton: true });
}
