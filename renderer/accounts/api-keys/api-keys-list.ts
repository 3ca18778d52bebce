import { Component, inject, input, output, ViewContainerRef } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideKeyRound, lucidePlus, lucideTrash2 } from '@ng-icons/lucide';
import { type ApiKey, MAX_API_KEYS } from '#shared/api/api-keys';
import { DialogConfirmationComponent } from '../../frame/dialogs/dialog-confirmation';
import { DialogOpenerService } from '../../frame/dialogs/dialog-opener-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { InlineError } from '../../frame/loading/inline-error';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import { DialogCreateApiKey } from './dialog-create-api-key';

/** Shows keys and asks the user; its host connects it to an `ApiKeysStore`. */
@Component({
  selector: 'app-api-keys-list',
  imports: [AppDatePipe, InlineError, NgIcon, ScreenState, Section],
  viewProviders: [provideIcons({ lucideKeyRound, lucidePlus, lucideTrash2 })],
  hostDirectives: [KeepFocus],
  host: { class: 'block' },
  templateUrl: './api-keys-list.component.html',
})
export class ApiKeysList {
  private readonly dialogs = inject(DialogOpenerService);
  private readonly view = inject(ViewContainerRef);

  /** Absent while they are not known. */
  readonly apiKeys = input<readonly ApiKey[]>();
  readonly loading = input(false);
  readonly creating = input(false);
  readonly failure = input('');
  readonly showActions = input(true);
  readonly createApiKey = output<string | undefined>();
  readonly deleteApiKey = output<{ keyId: string; keyName?: string }>();
  readonly retry = output();

  protected readonly limit = MAX_API_KEYS;

  protected async askForName(): Promise<void> {
    const chosen = await this.dialogs.openDialog(DialogCreateApiKey, this.view);
    if (chosen) this.createApiKey.emit(chosen.name);
  }

  protected async confirmDeletion({ keyId, name }: ApiKey): Promise<void> {
    const confirmed = await this.dialogs.openDialog(DialogConfirmationComponent, this.view, {
      title: 'Delete API Key',
      message: `Are you sure you want to delete "${name || 'this API key'}"? This action cannot be undone and any applications using this key will lose access.`,
    });
    if (confirmed) this.deleteApiKey.emit({ keyId, keyName: name });
  }
}
