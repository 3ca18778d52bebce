import { DestroyRef, inject, Injectable, signal, ViewContainerRef } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { type ApiKey, createApiKey, deleteApiKey, listApiKeys } from '#shared/api/api-keys';
import { ApiHttp } from '../../frame/api/api-http';
import { causeText } from '../../frame/api/failure-text';
import { DialogOpenerService } from '../../frame/dialogs/dialog-opener-service';
import { ToastService } from '../../frame/dialogs/toast-service';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { DialogShowApiKey } from './dialog-show-api-key';

/** One account's keys, provided by the screen that shows them. */
@Injectable()
export class ApiKeysStore {
  private readonly http = inject(ApiHttp);
  private readonly dialogs = inject(DialogOpenerService);
  private readonly toasts = inject(ToastService);
  private readonly session = inject(AppSignalStateService);
  private readonly view = inject(ViewContainerRef);
  private readonly screen = inject(DestroyRef);

  private readonly keys = signal<ApiKey[] | undefined>(undefined);
  private readonly isLoading = signal(false);
  private readonly isCreating = signal(false);
  private readonly cause = signal('');
  private newest: { accountId?: number; ownerId?: number } = {};

  /** Absent until the server has listed them: "none" is said of a real answer only. */
  readonly apiKeys = this.keys.asReadonly();
  readonly loading = this.isLoading.asReadonly();
  readonly creating = this.isCreating.asReadonly();
  /** Why the last request failed; empty unless it did. */
  readonly failure = this.cause.asReadonly();

  async load(accountId?: number): Promise<void> {
    const request = { accountId, ownerId: accountId ?? this.session.user()?.id };
    if (request.ownerId !== this.newest.ownerId) this.keys.set(undefined);
    this.newest = request;
    this.isLoading.set(true);
    this.cause.set('');
    try {
      const keys = await firstValueFrom(this.http.call(listApiKeys, { query: { accountId } }));
      if (request === this.newest) this.keys.set(keys ?? []);
    } catch (cause) {
      if (request !== this.newest) return;
      if (!this.keys()?.length) this.keys.set(undefined);
      this.cause.set(causeText(cause));
      this.tell('Failed to load API keys', 5000);
    } finally {
      if (request === this.newest) this.isLoading.set(false);
    }
  }

  reload(): Promise<void> {
    return this.load(this.newest.accountId);
  }

  async create(name?: string): Promise<void> {
    if (this.creating()) return;
    this.isCreating.set(true);
    this.cause.set('');
    try {
      const created = await firstValueFrom(this.http.call(createApiKey, { body: { name } }));
      if (!created) return;
      if (this.screen.destroyed) {
        return this.tell('The API key was created after you left, so it cannot be shown. Please delete it.', 0);
      }
      await this.dialogs.openDialog(DialogShowApiKey, this.view, { apiKey: created.key, keyName: name });
      await this.loadAfterChange();
      this.tell('API key created successfully', 3000);
    } catch (cause) {
      this.cause.set(causeText(cause));
      this.tell('Failed to create API key', 5000);
    } finally {
      this.isCreating.set(false);
    }
  }

  async remove(keyId: string): Promise<void> {
    try {
      if (!(await firstValueFrom(this.http.call(deleteApiKey, { params: { keyId } })))) return;
      // It may have been the key by which this desktop is connected.
      await this.session.noticeChangedUser();
      await this.loadAfterChange();
      this.tell('API key deleted successfully', 3000);
    } catch (cause) {
      this.cause.set(causeText(cause));
      this.tell('Failed to delete API key', 5000);
    }
  }

  /** One's own keys have changed, but meanwhile the screen may have gone on to another account's. */
  private async loadAfterChange(): Promise<void> {
    if (this.newest.ownerId === this.session.account()?.id) await this.load();
  }

  private tell(message: string, duration: number): void {
    this.toasts.open(this.view, { message, duration });
  }
}
