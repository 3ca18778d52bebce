/*
 * Binds each declared hub request to a method of one `Hub`. Reading is open to anyone, so those
 * handlers may pass on an absent caller, while saving and deleting are declared for signed-in
 * callers. The handlers hold no state and leave the access checks to `Hub`.
 */
import * as api from '#shared/api/hub';
import { parseInput } from '../http/parse-input.ts';
import { route, type Route } from '../http/route.ts';
import type { Hub } from './hub.ts';

export function hubRoutes(hub: Hub): Route[] {
  return [
    route(api.findHubDatabase, 'anyone', ({ caller, query }) => hub.find(caller, query.id)),
    route(api.listHubVersions, 'anyone', ({ caller, query }) => hub.versions(caller, query.id)),
    route(api.listHubDatabasesOf, 'anyone', async ({ caller, params, query: { page, size, showAllTypes } }) => {
      const databases = await hub.ofOwner(caller, parseInput(api.hubOwner, params.owner), showAllTypes);
      // Pages count from 0: page 1 of size 20 takes entries 20 to 39, and a page past the end is
      // empty.
      return databases.slice(page * size, (page + 1) * size);
    }),
    route(api.browseHub, 'anyone', ({ caller, body }) => hub.browse(caller, body)),
    route(api.viewHubRows, 'anyone', ({ caller, body: { owner, name, version, ...region }, signal }) =>
      hub.rows(caller, `${owner}/${name}:${version}`, region, signal),
    ),
    route(api.saveHubDatabase, 'signed-in', ({ caller, body }) => hub.save(caller, body)),
    route(api.deleteHubDatabase, 'signed-in', ({ caller, query }) => hub.delete(caller, query.id)),
  ];
}
