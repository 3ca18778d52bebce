/*
 * Lets the desktop list, clear and remove recent files; each handler hands its caller on to
 * `RecentFiles`, which limits the statement to that caller's rows.
 */
import { clearRecentFiles, listRecentFiles, removeRecentFile } from '#shared/api/local-files';
import { route, type Route } from '../http/route.ts';
import type { RecentFiles } from './recent-files.ts';

export function recentFileRoutes(recentFiles: RecentFiles): Route[] {
  return [
    route(listRecentFiles, 'desktop', ({ caller }) => recentFiles.newestFirst(caller)),
    route(clearRecentFiles, 'desktop', ({ caller }) => recentFiles.clear(caller)),
    route(removeRecentFile, 'desktop', ({ caller, params }) => recentFiles.remove(caller, params.id)),
  ];
}
