import { Component, computed, effect, inject, untracked } from '@angular/core';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { NoSession } from '../settings/no-session';
import { ApiKeysList } from './api-keys-list';
import { ApiKeysStore } from './api-keys-store';

@Component({
  selector: 'app-settings-tab-api-keys',
  imports: [ApiKeysList, NoSession, Page],
  providers: [ApiKeysStore],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    @if (session.account()) {
      <app-page
        heading="Personal Access Tokens"
        subtitle="Tokens function like ordinary OAuth access tokens. They can be used instead of a password for Git over HTTPS, or to authenticate to the API."
      >
        <app-api-keys-list
          [apiKeys]="keys.apiKeys()"
          [loading]="keys.loading()"
          [creating]="keys.creating()"
          [failure]="keys.failure()"
          (retry)="keys.reload()"
          (createApiKey)="keys.create($event)"
          (deleteApiKey)="keys.remove($event.keyId)"
        />
      </app-page>
    } @else {
      <app-no-session pageName="API Keys" />
    }
  `,
})
export class TabApiKeys {
  protected readonly session = inject(AppSignalStateService);
  protected readonly keys = inject(ApiKeysStore);

  constructor() {
    // The desktop can be connected while this tab is open.
    const accountId = computed(() => this.session.account()?.id);
    effect(() => {
      if (accountId()) untracked(() => void this.keys.load());
    });
  }
}
