/*
 * Shows the API keys of one account along with a usage example made out for its email. The list
 * only displays and emits, while the store does the loading, creating and deleting, so every
 * change goes from the list's events to the store and returns through its signals. The example
 * waits for the public API address on its own and doesn't hold up the list.
 */
import { afterNextRender, Component, computed, inject, input } from '@angular/core';
import { publicApiAddress } from '../../frame/api/public-api-address';
import { environment } from '../../frame/boot/environment';
import { LoadState } from '../../frame/loading/load-state';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { MarkdownBlock } from '../../frame/widgets/markdown-block';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';
import { ApiKeysList } from '../api-keys/api-keys-list';
import { ApiKeysStore } from '../api-keys/api-keys-store';
import { usageExample } from './usage-example';

/**
 * The store is provided here, so each instance of this component has its own and the keys of one
 * account don't linger in a shared one.
 */
@Component({
  selector: 'app-profile-api-keys',
  imports: [ApiKeysList, ExternalLinkComponent, LoadState, MarkdownBlock, Notice, Section],
  providers: [ApiKeysStore],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @if (!isOwnProfile()) {
      <app-notice tone="info" role="status" icon>Viewing API keys for this user (read-only, admin view).</app-notice>
    }
    <app-api-keys-list
      [apiKeys]="keys.apiKeys()"
      [loading]="keys.loading()"
      [creating]="keys.creating()"
      [failure]="keys.failure()"
      [showActions]="isOwnProfile()"
      (retry)="keys.reload()"
      (createApiKey)="keys.create($event)"
      (deleteApiKey)="keys.remove($event.keyId)"
    />
    <app-section heading="API Usage Example">
      <p class="mb-2">Use your email as username and API key as password:</p>
      @if (example(); as example) {
        <app-markdown [data]="example" />
      } @else {
        <app-load-state failed="The address of the API could not be loaded." [of]="apiAddress" />
      }
      <p class="mt-2">
        Find more about API keys in the <app-external-link [href]="docsAddress">documentation</app-external-link>.
      </p>
    </app-section>
  `,
})
export class ProfileApiKeys {
  protected readonly keys = inject(ApiKeysStore);

  readonly accountId = input.required<number>();
  readonly email = input.required<string>();
  /**
   * When false, the list is told to hide its actions and a read-only notice appears above it.
   */
  readonly isOwnProfile = input.required<boolean>();

  protected readonly docsAddress = environment.apiAccountDocsUrl;
  protected readonly apiAddress = publicApiAddress();
  /**
   * Gives false until the address has a value, which makes the template fall through to the load
   * state. After that the example is set between two fence lines, so the markdown block renders it
   * as bash code.
   */
  protected readonly example = computed(
    () =>
      this.apiAddress.hasValue() && ['```bash', usageExample(this.email(), this.apiAddress.value()), '```'].join('\n'),
  );

  constructor() {
    // Runs in the browser only, once per instance, and late enough for the required `accountId` to
    // be set; reading it in the constructor itself would throw.
    afterNextRender(() => void this.keys.load(this.accountId()));
  }
}
