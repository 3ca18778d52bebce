/*
 * Lists, makes and deletes API keys. Reading needs an account and changing needs a confirmed one,
 * while access to another's keys is checked in the stores.
 */
import { createApiKey, deleteApiKey, listApiKeys } from '#shared/api/api-keys';
import { route, type Route } from '../../http/route.ts';
import type { AccountStores } from '../account-stores.ts';

export function apiKeyRoutes({ accounts, apiKeys }: AccountStores): Route[] {
  return [
    route(listApiKeys, 'account', ({ caller, query }) =>
      apiKeys.list(accounts.ownOrAdministered(caller, query.accountId).id),
    ),

    route(createApiKey, 'confirmed', ({ caller, body }) => ({ key: apiKeys.create(caller, body.name).key })),

    route(deleteApiKey, 'confirmed', ({ caller, params }) => {
      // Throws if nothing was deleted, so true means a key is gone.
      apiKeys.delete(caller, params.keyId);
      return true;
    }),
  ];
}
