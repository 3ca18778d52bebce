/*
 * Offers to connect an account and guides the user through the approval. The session state decides
 * whether the panel is there at all, and the connect service decides which of its two faces is
 * shown: the invitation, or the address to open with a waiting note. The component holds no state
 * of its own; its buttons call the service, and the template follows the service's signals.
 */
import { Component, inject } from '@angular/core';
import { environment } from '../../frame/boot/environment';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ConnectFailureComponent } from '../../frame/session/connect-failure';
import { ConnectService } from '../../frame/session/connect-service';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';

/**
 * The panel waits for userCheckDone, because until then a missing account may just mean that the
 * check is still running. When nothing is rendered, empty:hidden takes the host out of the layout.
 * The failure notice stands outside the inner condition, so it has a place beside either face.
 */
@Component({
  selector: 'app-desktop-account-connect',
  imports: [ConnectFailureComponent, ExternalLinkComponent, KeepFocus],
  host: { class: 'block empty:hidden' },
  template: `
    @if (session.userCheckDone() && !session.account()) {
      <section appKeepFocus class="panel bg-base-200 px-4 py-3">
        <div class="flex flex-wrap items-center gap-x-6 gap-y-2">
          @if (connect.verificationUriComplete(); as address) {
            <div class="min-w-0 flex-1 basis-72">
              <p class="font-medium">Open this page and approve the request:</p>
              <app-external-link classes="wrap-anywhere" [href]="address">{{ address }}</app-external-link>
            </div>
            <p role="status" class="flex items-center gap-2 text-muted">
              <span class="loading loading-xs loading-spinner"></span>
              Waiting for approval…
            </p>
            <button type="button" class="btn" (click)="connect.cancel()">Cancel</button>
          } @else {
            <div class="min-w-0 flex-1 basis-72">
              <h2 class="font-semibold">Connect your {{ portalDomain }} account</h2>
              <p class="text-muted">
                Sign in to raise your daily limits and keep one history across {{ portalDomain }} and this app.
              </p>
            </div>
            <button
              type="button"
              class="btn btn-outline btn-primary"
              [disabled]="connect.connecting()"
              (click)="connect.startConnect()"
            >
              Connect account
            </button>
          }
        </div>
        <app-connect-failure class="mt-2" />
      </section>
    }
  `,
})
export class DesktopAccountConnectComponent {
  protected readonly session = inject(AppSignalStateService);
  /**
   * An address in verificationUriComplete switches the panel to waiting; once it is empty again,
   * the invitation returns.
   */
  protected readonly connect = inject(ConnectService);
  protected readonly portalDomain = environment.portalDomain;
}
