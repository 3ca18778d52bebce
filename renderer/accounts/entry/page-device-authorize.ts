import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { ApiService } from '../../frame/api/api-service';
import { causeText } from '../../frame/api/failure-text';
import { environment } from '../../frame/boot/environment';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { Notice } from '../../frame/widgets/notice';
import { ScreenState } from '../../frame/widgets/screen-state';
import { EntryCard } from './entry-card';

const UNKNOWN_CODE = 'This code is invalid or has expired. Please restart the connection from the app.';
const UNEXPLAINED = 'Something went wrong. Please try again.';

/** Where the signed-in user lets a device act for the account, or refuses. */
@Component({
  selector: 'app-page-device-authorize',
  imports: [EntryCard, Field, FormField, FormRoot, InlineError, Notice, RouterLink, ScreenState],
  templateUrl: './page-device-authorize.component.html',
})
export class PageDeviceAuthorizeComponent {
  private readonly api = inject(ApiService);
  protected readonly session = inject(AppSignalStateService);
  protected readonly domain = environment.portalDomain;

  readonly userCodeInput = input<string | undefined>('', { alias: 'user_code' });

  /** Empty until one is chosen. The link's code comes back with every change of the user. */
  protected readonly code = linkedSignal({
    source: () => [this.userCodeInput(), this.session.user()] as const,
    computation: ([fromLink], last): string => fromLink || (last?.value ?? ''),
  });
  protected readonly manualEntry = form(signal(''), (code) => required(code), {
    submission: { action: async (code) => this.code.set(code().value().trim().toUpperCase()) },
  });
  protected readonly details = rxResource({
    params: () => (this.session.user() && this.code() ? { code: this.code() } : undefined),
    stream: ({ params }) => this.api.getDeviceAuthorizeDetails(params.code),
  });

  protected readonly decision = signal<'approved' | 'denied' | undefined>(undefined);
  private readonly refusal = linkedSignal({ source: this.details.snapshot, computation: () => '' });
  protected readonly error = computed(() => (this.details.error() ? UNKNOWN_CODE : this.refusal()));

  /** The server takes one decision only, so of a hasty "Connect" and "Deny" only the one that holds is shown. */
  protected decide(approve: boolean): void {
    const userCode = this.code();
    const refuse = (text: string) => {
      if (userCode === this.code()) this.refusal.set(text);
    };
    this.api.decideDeviceAuthorize({ userCode, approve }).subscribe({
      next: (answer) =>
        answer?.obstacle ? refuse(answer.obstacle) : this.decision.set(approve ? 'approved' : 'denied'),
      error: (cause: unknown) => refuse(isFinal(cause) ? causeText(cause, UNEXPLAINED) : UNEXPLAINED),
    });
  }

  protected tryAnotherCode(): void {
    this.code.set('');
    this.manualEntry().reset('');
  }
}

/** Trying again does not help with an unconfirmed address, a code that is gone or a decision already taken. */
function isFinal(cause: unknown): boolean {
  return (
    cause instanceof HttpErrorResponse &&
    [HttpStatusCode.Forbidden, HttpStatusCode.NotFound, HttpStatusCode.Conflict].includes(cause.status)
  );
}
