/*
 * Offers the menu item that empties the backend's cache. A click asks the user first; after a yes
 * the request is sent, and its outcome is told in a second message. clearCache throws for a
 * backend that is not ready and for an error status alike, and confirmAndClearCache turns both
 * into an error dialog.
 */
import type { MenuItemConstructorOptions } from 'electron';
import { errorMessage } from '#shared/error-message';
import { formatBytes } from '#shared/format-bytes';
import { showMessage } from '../dialogs.ts';
import { readyBackend } from '../host-state.ts';

async function clearCache(): Promise<string> {
  // Looked up after the question, since the backend may have stopped while the dialog was open.
  const backend = readyBackend();
  if (!backend) throw new Error('The local backend is not ready.');
  const answer = await backend.request('/api-x/v1/desktop/cache', { method: 'DELETE' });
  if (!answer.ok) throw new Error(`Clear cache failed (${answer.status}): ${answer.body}`);
  const { deletedFiles, deletedBytes }: { deletedFiles: number; deletedBytes: number } = JSON.parse(answer.body);
  return `Removed ${deletedFiles} file(s), ${formatBytes(deletedBytes)}.`;
}

async function confirmAndClearCache(): Promise<void> {
  const choice = await showMessage({
    type: 'question',
    title: 'Clear cache',
    message: 'Clear the local VCF/BED cache?',
    detail:
      'Removes cached imported files, rebuilt indexes, and annotation results. ' +
      'Any open local file tabs will need to be reopened. Downloaded reference databases are not affected.',
    buttons: ['Clear Cache', 'Cancel'],
    defaultId: 1,
    cancelId: 1,
  });
  // 0 is "Clear Cache" by its place in the buttons; a new order there also needs new numbers here,
  // in defaultId and in cancelId.
  if (choice !== 0) return;

  // With both handlers in one then, a failure to show the success message is not reported as a
  // failed clearing.
  await clearCache().then(
    (message) => showMessage({ type: 'info', title: 'Cache cleared', message }),
    (error: unknown) => showMessage({ type: 'error', title: 'Could not clear cache', message: errorMessage(error) }),
  );
}

export function createClearCacheMenuItem(): MenuItemConstructorOptions {
  return { label: 'Clear Cache...', click: () => void confirmAndClearCache() };
}
