import { afterNextRender, Component, computed, inject, input, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { usageExample } from '#shared/accounts';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import { ApiService } from '../../frame/api/api-service';
import { environment } from '../../frame/boot/environment';
import { API_BASE_URL, DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { LoadState } from '../../frame/loading/load-state';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { MarkdownBlock } from '../../frame/widgets/markdown-block';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';
import { ApiKeysList } from '../api-keys/api-keys-list';
import { ApiKeysStore } from '../api-keys/api-keys-store';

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
  private readonly api = inject(ApiService);
  private readonly baseUrl = inject(API_BASE_URL);
  private readonly isDesktop = inject(DESKTOP_BRIDGE) !== null;
  protected readonly keys = inject(ApiKeysStore);

  readonly accountId = input.required<number>();
  readonly email = input.required<string>();
  readonly isOwnProfile = input.required<boolean>();

  protected readonly docsAddress = environment.apiAccountDocsUrl;
  /** Keys open the web door only, which is not where the desktop's own requests go. */
  protected readonly apiAddress = resource({
    loader: async () =>
      this.isDesktop ? (await firstValueFrom(this.api.getDesktopEnvironment())).host + BACKEND_BASE_PATH : this.baseUrl,
  });
  protected readonly example = computed(
    () =>
      this.apiAddress.hasValue() && ['```bash', usageExample(this.email(), this.apiAddress.value()), '```'].join('\n'),
  );

  constructor() {
    afterNextRender(() => void this.keys.load(this.accountId()));
  }
}
