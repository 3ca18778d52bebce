/*
 * Fetches the administrator's record of one account on request, prints it as JSON and hands it to
 * the edit form. Nothing is loaded until the button sets `request`, which in turn drives the
 * resource.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject, input, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { getAdminAccount } from '#shared/api/profile';
import { ApiHttp } from '../../frame/api/api-http';
import { LoadState } from '../../frame/loading/load-state';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { Section } from '../../frame/widgets/section';
import { AccountForm } from './account-form';

@Component({
  selector: 'app-account-details',
  imports: [AccountForm, JsonPipe, LoadState, RouterLink, Section],
  template: `
    <app-section heading="Account details (admin only)">
      <div class="flex flex-col gap-4">
        <button type="button" class="btn w-fit" (click)="fetchAccountData()">Fetch account data</button>
        @if (accountData.hasValue()) {
          <pre tabindex="0" class="max-h-96 overflow-auto rounded-field bg-base-200 p-3 text-xs">{{
            accountData.value() | json
          }}</pre>
          <app-account-form [account]="accountData.value()" />
        } @else if (request()) {
          <app-load-state failed="The account could not be loaded." [of]="accountData" />
        }
      </div>
      <footer>
        <a class="btn btn-sm" routerLink="/history" [queryParams]="{ accountId: accountId() }">View History</a>
      </footer>
    </app-section>
  `,
})
export class AccountDetails {
  private readonly http = inject(ApiHttp);

  readonly accountId = input.required<number>();

  /**
   * Falls back to undefined whenever the account id changes. A record fetched for account 7 is
   * therefore not left standing under account 8, which waits for its own press.
   */
  protected readonly request = linkedSignal<number, { accountId: number } | undefined>({
    source: this.accountId,
    computation: () => undefined,
  });
  /**
   * Undefined params keep the resource idle; otherwise the request object is sent as the query
   * just as it is.
   */
  protected readonly accountData = rxResource({
    params: this.request,
    stream: ({ params: query }) => this.http.call(getAdminAccount, { query }),
  });

  /**
   * After a failure this sets a fresh object, which counts as a new value even with the same id,
   * so a second press does load again.
   */
  protected fetchAccountData(): void {
    // A new request would take the form off the screen, with what was changed in it.
    if (this.accountData.hasValue()) reloadAfresh(this.accountData);
    else this.request.set({ accountId: this.accountId() });
  }
}
