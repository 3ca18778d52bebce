// The built desktop page in the worker's own browser, with a real backend behind it and no host.
// Fill the backend by requests; intercept only to delay or to fail an answer.
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, statSync, writeFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { createServer } from 'node:http';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { test as base, expect, type Page } from '@playwright/test';
import type { LocalFileOpenResult } from '#shared/desktop-api';
import { idleBridge } from '#shared/idle-bridge.fixture';
import { openFile, openFolder } from '../backend/samples/open.fixture.ts';
import { startBuiltBackend } from './backends.fixture.ts';
import { answerReloadQuestion } from './reload-question.fixture.ts';
import { servePackagedPage } from '../backend/http/packaged-page.ts';

const PAGE_FOLDER = join(import.meta.dirname, '../dist/renderer');

export type Screens = Awaited<ReturnType<typeof startScreens>>;

/** `screens` has the backend and opens files; `page` is still blank until `screens.goto` or `screens.open`. */
export const test = base.extend<{ backendEnvironment: NodeJS.ProcessEnv; screens: Screens }>({
  backendEnvironment: [{}, { option: true }],
  viewport: { width: 1440, height: 960 },
  screens: async ({ page, backendEnvironment }, use) => {
    await using screens = await startScreens(page, backendEnvironment);
    await use(screens);
  },
});

/** Also for plain Node programs that bring their own page. Use with `await using`. */
export async function startScreens(page: Page, environment: NodeJS.ProcessEnv = {}) {
  const folder = mkdtempSync(join(tmpdir(), 'mirevo-screens-'));
  const server = createServer(async (request, response) => {
    const answer = await servePackagedPage(PAGE_FOLDER, origin + request.url, backend.baseUrl);
    response.setHeaders(answer.headers).writeHead(answer.status);
    response.end(await answer.bytes());
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const address = server.address();
  const origin = `http://127.0.0.1:${typeof address === 'object' && address?.port}`;
  const startBackend = (port?: string) =>
    startBuiltBackend(folder, { MIREVO_ALLOWED_ORIGINS: origin, ...environment }, [`--server.port=${port ?? 0}`]);
  let backend = await startBackend();
  const openPath = (path: string) => (statSync(path).isDirectory() ? openFolder : openFile)(backend, path);
  let chosenPath = '';
  await answerReloadQuestion(page);
  await page.exposeFunction('openChosenPath', () => (chosenPath ? openPath(chosenPath) : { canceled: true }));
  await page.addInitScript(`(${standInForHost.toString()})(${idleBridge.toString()}, '${backend.baseUrl}')`);

  async function goto(path: string): Promise<void> {
    await page.goto(new URL(path, origin).href);
    await expect(page.locator('main > router-outlet + *')).toBeAttached();
  }

  return {
    page,
    get backend() {
      return backend;
    },
    /** On the same address, with what it has stored and no file open. */
    async restartBackend(): Promise<void> {
      await backend.kill();
      backend = await startBackend(new URL(backend.baseUrl).port);
    },
    /** A place for the test's own files. Removed at the end. */
    folder,
    goto,
    writeFile(name: string, content: string | Uint8Array): string {
      const path = join(folder, 'files', name);
      mkdirSync(dirname(path), { recursive: true });
      writeFileSync(path, content);
      return path;
    },
    /** Opens a file or a folder as the File menu does. */
    async open(path: string): Promise<LocalFileOpenResult> {
      const [detail] = await Promise.all([openPath(path), page.url().startsWith(origin) || goto('/')]);
      await page.evaluate((detail) => dispatchEvent(new CustomEvent('file-opened', { detail })), detail);
      await page.waitForURL('**/workspace/**');
      return detail;
    },
    /** From now on the dialogs that the page opens choose this file or folder. */
    answerDialogs(path: string): void {
      chosenPath = path;
    },
    /** Does something that saves a file, and gives the file's path. */
    async savedBy(action: () => Promise<unknown>): Promise<string> {
      const [download] = await Promise.all([page.waitForEvent('download'), action()]);
      return download.path();
    },
    async [Symbol.asyncDispose]() {
      server.close().closeAllConnections();
      await backend.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}

declare function openChosenPath(): Promise<LocalFileOpenResult>;

/** Runs in the page. A saved file arrives as the browser's download. */
function standInForHost(bridgeWith: typeof idleBridge, apiBaseUrl: string): void {
  if (window !== top) return;
  window.mirevoDesktop = bridgeWith({
    apiBaseUrl,
    openLocalGenomicFile: () => openChosenPath(),
    openLocalFolder: () => openChosenPath(),
    onLocalGenomicFileOpened(listener) {
      const relay = (event: Event) => event instanceof CustomEvent && listener(event.detail);
      addEventListener('file-opened', relay);
      return () => removeEventListener('file-opened', relay);
    },
    async saveFileToDisk({ suggestedName, data }) {
      const href = URL.createObjectURL(data instanceof Blob ? data : new Blob([data.slice()]));
      Object.assign(document.createElement('a'), { href, download: suggestedName }).click();
      return { canceled: false, filePath: suggestedName };
    },
  });
}
