// Paths from command lines and from the operating system wait here until the page can take their results.
import { app } from 'electron';
import type { LocalFileOpenResult } from '#shared/desktop-api';
import { errorMessage } from '../failure-message.ts';
import { host, hostEvents, liveMainWindow, sendToMainWindow } from '../host-state.ts';
import { BACKEND_NOT_READY, importLocalFile, importLocalFolder } from './local-import.ts';
import { localOpenTargetFromPath, type LocalOpenTarget, readsLast } from './open-targets.ts';

const pendingTargets: LocalOpenTarget[] = [];

export function queueOpenPaths(paths: string[]): void {
  for (const path of paths) {
    const target = localOpenTargetFromPath(path);
    // Compared by path, and only with what is still waiting: a path can be queued again once a
    // flush has taken it out.
    if (target && !pendingTargets.some((queued) => queued.path === path)) pendingTargets.push(target);
  }
}

export async function flushPendingLocalFiles(): Promise<void> {
  const window = liveMainWindow();
  // The queue is left untouched until backend, window and page are there, so a call that comes too
  // early loses nothing.
  if (!host.backend || !window || !host.pageReady) return;

  // splice(0) empties the queue before the first await, so a second flush running meanwhile does
  // not import the same targets again.
  for (const target of readsLast(pendingTargets.splice(0))) {
    const result = await importLocalOpenTargetForRenderer(target);
    // An import can outlast the window it was meant for; the rest of the batch ends with that
    // window.
    if (window.isDestroyed()) return;
    sendLocalFileOpenResult(result);
  }
}

/** Never fails: a failure becomes a result that the page shows. */
export async function importLocalOpenTargetForRenderer({ kind, path }: LocalOpenTarget): Promise<LocalFileOpenResult> {
  try {
    if (kind === 'missing') throw new Error(`The file "${path}" was not found.`);
    if (!host.backend) throw new Error(BACKEND_NOT_READY);
    // The await keeps a rejection inside this try; a bare return would let it pass the catch.
    if (kind === 'folder') return await importLocalFolder(host.backend, path);
    const result = await importLocalFile(host.backend, path);
    addRecentLocalFile(path);
    return result;
  } catch (error) {
    return { canceled: false, fileLocation: path, error: errorMessage(error) };
  }
}

export function sendLocalFileOpenResult(result: LocalFileOpenResult): void {
  sendToMainWindow('local-files:opened-genomic', result);
}

export function addRecentLocalFile(path: string): void {
  app.addRecentDocument(path);
  // The host's listener answers this by fetching the recent files and building the application
  // menu again.
  hostEvents.emit('recent-files-stale');
}
