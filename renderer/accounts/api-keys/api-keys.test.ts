import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { CopyService } from '../../frame/browser/copy-service';
import { ToastService } from '../../frame/dialogs/toast-service';
import { mount } from '../../query/query.fixture';
import { answer, press, rendered, textOf } from '../../screen.fixture';
import { ApiKeysList } from './api-keys-list';
import { ApiKeysStore } from './api-keys-store';

const KEYS = '/api-x/v1/api-keys';
const key = (name: string) => ({ keyId: 'k1', name, createdAt: '2026-03-05T10:00:00Z' });
const shown = () => textOf('app-api-keys-list').join();

@Component({
  imports: [ApiKeysList],
  providers: [ApiKeysStore],
  template: `<app-api-keys-list
    [apiKeys]="keys.apiKeys()"
    [loading]="keys.loading()"
    [creating]="keys.creating()"
    [failure]="keys.failure()"
    (retry)="keys.reload()"
    (createApiKey)="keys.create($event)"
    (deleteApiKey)="keys.remove($event.keyId)"
  />`,
})
class Host {
  readonly keys = inject(ApiKeysStore);
}

function open() {
  const toasts: string[] = [];
  const useValue: Pick<ToastService, 'open'> = { open: (_, { message }) => void toasts.push(message) };
  const { keys } = mount(Host, {}, [{ provide: ToastService, useValue }]).shown;
  void keys.load();
  return { keys, toasts };
}

it('says "none" of a real empty answer only', async () => {
  const { keys, toasts } = open();
  expect(shown()).toContain('Loading API keys...');
  await answer('GET', KEYS, {}, 500);
  expect([shown().includes('No API keys'), toasts]).toEqual([false, ['Failed to load API keys']]);
  press('Try again');
  await answer('GET', KEYS, null);
  expect(shown()).toContain('No API keys yet.');
  void keys.reload();
  await answer('GET', KEYS, {}, 500);
  expect(shown()).not.toContain('No API keys');
});

it("never shows one account's keys for another's", async () => {
  const { keys } = open();
  await answer('GET', KEYS, [key('Mine')]);
  void keys.load(7);
  void keys.load(8);
  const [late, newest] = takeRequests();
  late?.flush([key('Theirs')]);
  await rendered();
  expect(keys.loading()).toBe(true);
  newest?.flush({}, { status: 500, statusText: 'Failed' });
  await rendered();
  expect(shown()).not.toMatch(/Mine|Theirs|No API keys/);
});

it('shows a new key once, and says "Copied!" only when it was', async () => {
  const { toasts } = open();
  await answer('GET', KEYS, []);
  press('Create your first API key');
  press('Create API Key', 1);
  expect(JSON.stringify(await answer('POST', KEYS, { key: 'secret' }))).toBe('{}');

  const copy = vi.spyOn(TestBed.inject(CopyService), 'copyToClipboard');
  for (const copied of [false, true]) {
    copy.mockResolvedValue(copied);
    press('Copy');
    await rendered();
    expect(textOf('[role=dialog]').join().includes('Copied!')).toBe(copied);
  }
  expect(copy).toHaveBeenCalledWith('secret');
  press("I've copied the key");
  await answer('GET', KEYS, [key('')]);
  expect([textOf('input'), toasts]).toEqual([[], ['API key created successfully']]);
  expect(shown()).toMatch(/01\s*Unnamed API Key/);
});

it('deletes after a confirmation only, and keeps the key when that fails', async () => {
  const { toasts } = open();
  await answer('GET', KEYS, [key('Pipeline')]);
  press('Delete API key');
  press('Close');
  await rendered();
  expect(takeRequests()).toEqual([]);
  press('Delete API key');
  press('Confirm');
  await answer('DELETE', `${KEYS}/k1`, { message: 'The disk is full.' }, 500);
  expect(shown()).toMatch(/The disk is full.*Pipeline/);
  expect(toasts).toEqual(['Failed to delete API key']);
});
