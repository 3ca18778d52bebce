/*
 * Has the backend import one local file or folder and turns its JSON answer into the result for
 * the page. Both exported functions go through requestImport, which throws when the backend is not
 * ready or answers with an error status, so callers have to handle a rejection.
 */
import type { LocalFileOpenResult } from '#shared/desktop-api';
import type { DesktopBackendManager } from '../backend/backend-manager.ts';
import type { LocalOpenTarget } from './open-targets.ts';

export const BACKEND_NOT_READY = 'Local backend is not ready.';

type ImportRecord = Omit<LocalFileOpenResult, 'canceled'>;

async function requestImport(backend: DesktopBackendManager, { kind, path }: LocalOpenTarget): Promise<ImportRecord> {
  const { state, message } = backend.getStatus();
  // The backend's own message goes first; a missing or empty one gives way to the fixed text.
  if (state !== 'ready') throw new Error(message || BACKEND_NOT_READY);

  const resource = `/api-x/v1/desktop/local-files/${kind === 'file' ? 'import' : 'import-folder'}`;
  const answer = await backend.request(resource, { method: 'POST', json: { path, liftover: false } });
  if (!answer.ok) throw new Error(`Local ${kind} import failed (${answer.status}): ${answer.body}`);
  return JSON.parse(answer.body);
}

export async function importLocalFile(backend: DesktopBackendManager, path: string): Promise<LocalFileOpenResult> {
  return { canceled: false, ...(await requestImport(backend, { kind: 'file', path })) };
}

export async function importLocalFolder(backend: DesktopBackendManager, path: string): Promise<LocalFileOpenResult> {
  // Fields are picked by name, so a new one in the folder answer has to be added here to reach the
  // page. A falsy unreadEntries, such as 0, yields no key at all.
  const { samplePublicId, workspaceId, ...folder } = await requestImport(backend, { kind: 'folder', path });
  const { sampleName, fileCount, unreadEntries, lacksGenomicFile, changed } = folder;
  return {
    canceled: false,
    samplePublicId,
    workspaceId: workspaceId ?? samplePublicId,
    sampleName,
    fileCount,
    ...(unreadEntries && { unreadEntries }),
    ...(lacksGenomicFile && { lacksGenomicFile }),
    ...(changed && { changed }),
  };
}
