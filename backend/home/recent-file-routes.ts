import { LOCAL_USER as caller } from '../account/local-user.ts';
import { route, type Route } from '../http/route.ts';
import type { RecentFiles } from './recent-files.ts';

export function recentFileRoutes(recentFiles: RecentFiles): Route[] {
  return [
    route('GET', '/api/desktop/recent-files', () => recentFiles.newestFirst(caller)),
    route('DELETE', '/api/desktop/recent-files', () => recentFiles.clear(caller)),
    route('DELETE', '/api/desktop/recent-files/:id', ({ params }) => recentFiles.remove(caller, params.id)),
  ];
}
