import { Component, computed, effect, inject, untracked } from '@angular/core';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { SignInToSeeComponent } from '../../frame/widgets/sign-in-to-see';
import { ApiKeysList } from './api-keys-list';
import { ApiKeysStore } from './api-keys-store';

@Component({
  selector: 'app-settings-tab-api-keys',
  imports: [ApiKeysList, ScreenState, SignInToSeeComponent],
  providers: [ApiKeysStore],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @if (!session.userCheckDone()) {
      <app-screen-state state="loading" heading="Loading..." />
    } @else if (!session.account()) {
      <app-sign-in-to-see pageName="API Keys" />
    } @else {
      <header>
        <h2 class="text-title">Personal Access Tokens</h2>
        <p class="text-muted">
          Tokens function like ordinary OAuth access tokens. They can be used instead of a password for Git over HTTPS,
          or to authenticate to the API.
        </p>
      </header>
      <app-api-keys-list
        [apiKeys]="keys.apiKeys()"
        [loading]="keys.loading()"
        [creating]="keys.creating()"
        [failure]="keys.failure()"
        (retry)="keys.reload()"
        (createApiKey)="keys.create($event)"
        (deleteApiKey)="keys.remove($event.keyId)"
      />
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
