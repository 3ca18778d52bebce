import { Component, inject } from '@angular/core';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { NoSession } from '../settings/no-session';
import { ConnectedAccountsList } from './connected-accounts-list';
import { ConnectedAccountsStore } from './connected-accounts-store';

@Component({
  selector: 'app-settings-tab-connected-accounts',
  imports: [ConnectedAccountsList, LoadState, NoSession, Page, Section],
  providers: [ConnectedAccountsStore],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    @if (user()) {
      <app-page heading="Connected Accounts" subtitle="Third-party accounts Mirevo can read files from on your behalf.">
        <app-section
          flush
          heading="Google Drive"
          subtitle='Accounts you chose to "remember" when importing files from Google Drive, so picking files again does not need a fresh consent each time. Each connection only ever grants access to the specific files you picked — never your whole Drive.'
        >
          @if (store.grants.hasValue() && !store.grants.isLoading()) {
            <app-connected-accounts-list [grants]="store.grants.value()" (disconnect)="store.disconnect($event)" />
          } @else {
            <app-load-state
              loading="Loading connected accounts..."
              failed="Failed to load connected accounts"
              [of]="store.grants"
            />
          }
        </app-section>
      </app-page>
    } @else {
      <app-no-session pageName="Connected Accounts" />
    }
  `,
})
export class TabConnectedAccounts {
  protected readonly user = inject(AppSignalStateService).user;
  protected readonly store = inject(ConnectedAccountsStore);
}
