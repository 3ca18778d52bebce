import type { DesktopBridge } from './desktop-api.ts';

/**
 * A host that is ready, needs no token and has nothing to say, but for the members given.
 * Browser tests send this function into the page as text, so it uses nothing from outside itself.
 */
export function idleBridge(members: Partial<DesktopBridge> = {}): DesktopBridge {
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
  return bridge;
}
