// Loads the page and waits for its word that it has something to show.
import type { BrowserWindow } from 'electron';
import { errorDesktop, logDesktop } from '../host-log.ts';
import { choosePageUrl } from './page-address.ts';

const RENDERER_READY_TIMEOUT_MS = 15_000;

/**
 * One window is awaited at a time. The id tells its signal from that of another window, which is
 * logged and ignored.
 */
let waiter: { windowId: number; complete: () => void } | undefined;

/**
 * Resolves when the page has both loaded and reported ready, in either order. The first failure of
 * the two rejects, and the listeners and the timer go in every case.
 */
export async function loadRendererAndWaitUntilReady(window: BrowserWindow): Promise<void> {
  logDesktop('renderer: waiting for ready signal', { windowId: window.id, timeoutMs: RENDERER_READY_TIMEOUT_MS });
  // The handle comes before the load, so that neither the start of loading nor an early ready
  // signal is missed.
  const { ready, dispose } = createRendererReadyHandle(window);
  try {
    await Promise.all([ready, loadMainFrame(window, choosePageUrl())]);
  } finally {
    dispose();
  }
}

export function handleRendererReady({ id: windowId }: BrowserWindow): void {
  if (waiter?.windowId === windowId) {
    logDesktop('renderer: ready received', { windowId });
    waiter.complete();
  } else {
    logDesktop('renderer: ready ignored', { windowId, awaitedWindowId: waiter?.windowId ?? null });
  }
}

/**
 * Its promise settles once: resolved by complete, or rejected by a closed window or the timeout,
 * whichever is first.
 */
function createRendererReadyHandle(window: BrowserWindow) {
  const { id: windowId, webContents } = window;
  const { promise: ready, resolve, reject } = Promise.withResolvers<void>();
  const onClosed = () => reject(new Error('Renderer window closed before reporting ready.'));
  const onTimeout = () => {
    const message = `Renderer did not report ready within ${Math.round(RENDERER_READY_TIMEOUT_MS / 1000)} seconds.`;
    errorDesktop('renderer: ready timeout', { windowId, message });
    reject(new Error(message));
  };
  let timer: NodeJS.Timeout | undefined;
  const startTimer = () => (timer = setTimeout(onTimeout, RENDERER_READY_TIMEOUT_MS));

  function dispose(): void {
    clearTimeout(timer);
    webContents.off('did-start-loading', startTimer);
    window.off('closed', onClosed);
    // A waiter that a later window has set in the meantime stays.
    if (waiter?.windowId === windowId) waiter = undefined;
  }

  function complete(): void {
    // This runs again from the caller's finally block, so each step of dispose must bear
    // repetition.
    dispose();
    resolve();
  }

  window.once('closed', onClosed);
  // Not at once: the backend may be up before the browser is, and a slow start of that is no fault of the page.
  webContents.once('did-start-loading', startTimer);
  waiter = { windowId, complete };
  return { ready, dispose };
}

/**
 * The failure promise never resolves, so success comes from loadURL alone. The listener adds a
 * message with the address and the code to a failed load.
 */
async function loadMainFrame({ webContents }: BrowserWindow, url: string): Promise<void> {
  const failure = Promise.withResolvers<never>();
  function onFailure(_event: unknown, code: number, description: string, failedUrl: string, isMainFrame: boolean) {
    // A frame inside the page may fail without ending the start.
    if (!isMainFrame) return;
    const message = `Renderer failed to load ${failedUrl || url}: ${description} (${code}).`;
    errorDesktop('renderer: did-fail-load', { message });
    failure.reject(new Error(message));
  }

  webContents.on('did-fail-load', onFailure);
  try {
    await Promise.race([failure.promise, webContents.loadURL(url)]);
  } finally {
    webContents.off('did-fail-load', onFailure);
  }
}
