import { computed, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '../api/api-service';
import { PollChain } from '../api/poll-chain';
import { environment } from '../boot/environment';
import { AppSignalStateService } from './app-signal-state-service';

interface ConnectFailure {
  text: string;
  links?: readonly { label: string; href: string }[];
}

const POLL_MS = 2000;

const NOT_STARTED: ConnectFailure = { text: 'Could not start the connection. Please try again.' };
const DENIED: ConnectFailure = { text: 'The connection request was denied.' };
const EXPIRED: ConnectFailure = { text: 'The code expired before it was approved. Please try again.' };
const UNEXPLAINED: ConnectFailure = { text: 'Something went wrong while connecting. Please try again.' };

/** The portal is wherever the request was to be approved. */
const tooManyKeys = (approvalAddress: string): ConnectFailure => ({
  text: 'This account already has the maximum number of API keys. Remove some existing keys, then try connecting again.',
  links: [
    {
      label: `Manage API keys on ${environment.portalDomain}`,
      href: new URL('/settings/api-keys', approvalAddress).href,
    },
    { label: 'Learn more', href: new URL(environment.apiAccountDocsUrl, approvalAddress).href },
  ],
});

/** Links the desktop application to a portal account: the user approves in a browser while this service waits. */
@Injectable({ providedIn: 'root' })
export class ConnectService {
  private readonly api = inject(ApiService);
  private readonly session = inject(AppSignalStateService);
  private readonly flow = new PollChain();
  /** A start that overtook it would have its own code withdrawn. */
  private withdrawal: Promise<unknown> = Promise.resolve();

  private readonly running = signal(false);
  private readonly address = signal<string | null>(null);
  private readonly failure = signal<ConnectFailure | null>(null);

  readonly connecting = this.running.asReadonly();
  readonly verificationUriComplete = this.address.asReadonly();
  readonly error = computed(() => this.failure()?.text ?? null);
  readonly errorLinks = computed(() => this.failure()?.links ?? null);

  startConnect(): void {
    this.running.set(true);
    this.address.set(null);
    this.failure.set(null);
    // The start request is part of the chain, so that a cancelled flow drops its answer too.
    this.flow.start({
      request: () => this.withdrawal.then(() => firstValueFrom(this.api.startDesktopAccountConnect())),
      onAnswer: ({ verificationUriComplete }) => {
        this.address.set(verificationUriComplete);
        this.waitForApproval(verificationUriComplete);
        return null;
      },
      onFailure: () => this.end(NOT_STARTED),
    });
  }

  cancel(): void {
    this.flow.stop();
    this.end(this.failure());
    // Should this fail, the code still expires.
    this.withdrawal = firstValueFrom(this.api.cancelDesktopAccountConnect()).catch(() => undefined);
    // A poll that was already under way may have taken up an approval.
    void this.session.noticeChangedUser();
  }

  private waitForApproval(address: string): void {
    this.flow.startAfter(POLL_MS, {
      request: () => firstValueFrom(this.api.getDesktopAccountConnectStatus()),
      onAnswer: ({ status, reason }) => {
        switch (status) {
          case 'idle':
          case 'pending':
            return POLL_MS;
          case 'connected':
            void this.session.checkIfLogged();
            return this.end(null);
          case 'denied':
            return this.end(DENIED);
          case 'expired':
            return this.end(EXPIRED);
          default:
            return this.end(reason === 'api_key_limit_reached' ? tooManyKeys(address) : UNEXPLAINED);
        }
      },
      onFailure: () => {
        // The address stays on screen: the request behind it may still be open.
        this.running.set(false);
        this.failure.set(UNEXPLAINED);
        return null;
      },
    });
  }

  /** Returns the null that ends a chain. */
  private end(failure: ConnectFailure | null): null {
    this.running.set(false);
    this.address.set(null);
    this.failure.set(failure);
    return null;
  }
}
