/*
 * Maps the HTTP routes of imports onto the import service. The routes for one import are made per
 * kind of file, but the lookup goes by caller and id. Parquet files get only the routes for status
 * and deletion, not those for caching, indexing or regions.
 */
import {
  clearCache,
  deleteImport,
  getImportStatus,
  loadRegion,
  materializeImport,
  reindexImport,
} from '#shared/api/imports';
import type { Caller } from '../../http/caller.ts';
import { queries, route, type Route } from '../../http/route.ts';
import type { Imports } from './imports.ts';
import { spanOf } from './region-span.ts';

export function importRoutes(imports: Imports): Route[] {
  async function startWork(caller: Caller, id: string, work: 'materialize' | 'reindex') {
    const file = await imports.get(caller, id);
    // The end of the work is not waited for: the answer is the status just after the start, and
    // clients ask for later ones.
    file[work]();
    return file.status(id);
  }

  return [
    route(clearCache, 'desktop', () => imports.clearCache()),
    ...(['vcf', 'bed', 'parquet'] as const).flatMap((kind) => [
      route(getImportStatus(kind), 'signed-in', async ({ caller, params }) => {
        const file = await imports.follow(caller, params.id);
        return file.status(params.id);
      }),
      route(deleteImport(kind), 'signed-in', ({ caller, params }) => imports.release(caller, params.id)),
    ]),
    ...(['vcf', 'bed'] as const).flatMap((kind) => [
      route(materializeImport(kind), 'signed-in', ({ caller, params }) => startWork(caller, params.id, 'materialize')),
      route(reindexImport(kind), 'signed-in', ({ caller, params }) => startWork(caller, params.id, 'reindex')),
      ...queries([
        route(loadRegion(kind), 'signed-in', async ({ caller, params, body }) => {
          const file = await imports.get(caller, params.id);
          // The span follows the kind of the opened file, not the kind in the route.
          return file.loadRegion(body, spanOf(file.opened.kind, body));
        }),
      ]),
    ]),
  ];
}
