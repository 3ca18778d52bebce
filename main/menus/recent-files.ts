import type { RecentFileEntry } from '#shared/desktop-api';
import { parseJson } from '#shared/json';
import { readyBackend } from '../host-state.ts';

/** Start-up waits for the list, and must not wait for ever. */
const REQUEST_LIMIT_MS = 10_000;

/** Resolves to nothing when the backend is not ready or cannot be reached: a menu has nowhere to say so. */
async function requestRecentFiles(method: 'GET' | 'DELETE') {
  return readyBackend()
    ?.request('/api/desktop/recent-files', { method, signal: AbortSignal.timeout(REQUEST_LIMIT_MS) })
    .catch(() => undefined);
}

export async function fetchRecentFiles(): Promise<RecentFileEntry[]> {
  const answer = await requestRecentFiles('GET');
  const entries = answer?.ok ? parseJson(answer.body) : undefined;
  return Array.isArray(entries) ? entries : [];
}

export async function clearRecentFiles(): Promise<void> {
  await requestRecentFiles('DELETE');
}
