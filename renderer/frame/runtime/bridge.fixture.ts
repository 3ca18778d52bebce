import type { DesktopBridge } from '#shared/desktop-api';
import { DESKTOP_BRIDGE } from '../boot/runtime-tokens';

/** A host that is ready, needs no token and has nothing to say, but for the members given. */
export function provideTestBridge(members: Partial<DesktopBridge> = {}) {
  const done = async () => {};
  const canceled = async () => ({ canceled: true });
  const listen = () => () => {};
  const bridge: DesktopBridge = {
    apiBaseUrl: 'http://backend/cloud',
    getBackendStatus: async () => ({ state: 'ready', apiBaseUrl: bridge.apiBaseUrl }),
    getBackendHeaders: async () => ({}),
    getBackendLogs: async () => [],
    onBackendStatus: listen,
    onBackendLog: listen,
    openBackendLogs: done,
    copyBackendDiagnostics: done,
    notifyRendererReady() {},
    openLocalGenomicFile: canceled,
    openLocalFolder: canceled,
    onLocalGenomicFileOpened: listen,
    saveFileToDisk: canceled,
    getUserSettings: async () => ({
      overrides: {},
      defaults: { dataDir: '/d', cacheDir: '/c', tempDir: '/t', logsDir: '/l' },
    }),
    saveUserSettings: done,
    restartApp() {},
    getVcfOpenStrategyPreferences: async () => ({}),
    saveVcfOpenStrategyPreferences: done,
    ...members,
  };
  return { provide: DESKTOP_BRIDGE, useValue: bridge };
}
