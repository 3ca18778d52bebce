/*
 * Drives the whole desktop settings page with a partial fake bridge and answered HTTP calls, and
 * checks what each of its three panels does when loading or saving fails. The helper mounts the
 * page and answers the request for the backend address, so each test begins with that panel
 * loaded.
 */
import { expect, it, vi } from 'vitest';
import type { DesktopBridge, VcfOpenStrategyPreferences } from '#shared/desktop-api';
import { provideTestBridge } from '../../frame/runtime/bridge.fixture';
import { mount } from '../../query/query.fixture';
import { all, answer, buttons, first, press, rendered, textOf, type } from '../../screen.fixture';
import { TabDesktopSettings } from './tab-desktop-settings';

const ENVIRONMENT = '/api-x/v1/desktop/environment';
const defaults = { dataDir: '/d', cacheDir: '/c', tempDir: '/t', logsDir: '/l' };

async function open(bridge: Partial<DesktopBridge> = {}): Promise<void> {
  mount(TabDesktopSettings, {}, [provideTestBridge(bridge)]);
  await answer('GET', ENVIRONMENT, { host: 'http://door' });
}

it('offers nothing to save over values that did not come', async () => {
  await open({
    getUserSettings: () => Promise.reject(new Error('No disk.')),
    // Never settles, which keeps the panel for large files in its loading state, without a select.
    getVcfOpenStrategyPreferences: () => new Promise(() => {}),
  });
  expect(textOf('app-local-storage-panel [role=alert]')[0]).toContain('No disk.');
  expect(all('app-local-storage-panel input, select')).toEqual([]);
});

it('saves the stored folders with the typed ones, and offers the restart only once that worked', async () => {
  // Only the first call rejects. Later ones return undefined, which counts as a save that worked.
  const saveUserSettings = vi.fn().mockRejectedValueOnce(new Error('Full.'));
  const overrides = { dataDir: '/notebooks', cacheDir: '/old' };
  await open({ saveUserSettings, getUserSettings: async () => ({ overrides, defaults }) });
  type('Cache', '');
  type('Logs', 'logs');
  // Index 1 is the button of the folders, since the panel for the backend address comes first on
  // the page. The relative path "logs" blocks it.
  expect(buttons('Save')[1]?.disabled).toBe(true);

  type('Logs', '/logs');
  // The first press meets the rejection and offers no restart, the second succeeds and offers one.
  for (const restarts of [0, 1]) {
    press('Save', 1);
    await rendered();
    expect(buttons('Restart app to apply')).toHaveLength(restarts);
  }
  // The untouched data folder is sent along, the emptied cache as "", and the temp folder, neither
  // stored nor typed, not at all.
  expect(saveUserSettings.mock.lastCall).toEqual([{ dataDir: '/notebooks', cacheDir: '', logsDir: '/logs' }]);
});

it('takes back a strategy that was not stored, and keeps it out of the next save', async () => {
  let stored: VcfOpenStrategyPreferences = { LARGE: 'PREVIEW_ONLY', HUGE: 'FULL_CACHE' };
  await open({
    getVcfOpenStrategyPreferences: async () => stored,
    async saveVcfOpenStrategyPreferences(preferences) {
      // Refuses any set that holds this strategy for LARGE, so the save for HUGE would fail too if
      // it still carried the refused choice.
      if (preferences.LARGE === 'FULL_CACHE') throw new Error('Full.');
      stored = preferences;
    },
  });
  // The three changes are fired without waiting, so the later ones have to queue behind the first.
  for (const [tier, value] of Object.entries({ MEDIUM: 'INDEXED_REGION', LARGE: 'FULL_CACHE', HUGE: '' })) {
    Object.assign(first(`#strategy-${tier}`), { value }).dispatchEvent(new Event('change'));
  }
  await rendered();
  // MEDIUM was added, LARGE kept its old strategy, and HUGE was dropped by its empty choice.
  expect(stored).toEqual({ MEDIUM: 'INDEXED_REGION', LARGE: 'PREVIEW_ONLY' });
  expect(all('select').map((select) => Reflect.get(select, 'value'))).toEqual(['INDEXED_REGION', 'PREVIEW_ONLY', '']);
  // The failure of LARGE is still shown although the save for HUGE worked after it.
  expect(textOf('app-large-files-panel app-inline-error')).toEqual(['The choice was not saved. Full.']);
});

it('shows why a host was refused', async () => {
  await open();
  type('Backend URL', ' elsewhere');
  press('Save');
  // The host goes out as typed, with its leading space. It is left to the server to refuse it.
  expect(await answer('POST', ENVIRONMENT, { message: 'Not there.' }, 400)).toEqual({ host: ' elsewhere' });
  // The only paragraph in the form is the failure, so "Saved." is not shown.
  expect(textOf('app-backend-connection-panel form p')).toEqual(['Not there.']);
});
