/*
 * Lists and records visits. Callers read their own directly, other accounts' only through the
 * check in `ownOrAdministered`, and a visit by nobody is dropped without an error.
 */
import { listVisits, markVisit } from '#shared/api/visits';
import { route, type Route } from '../../http/route.ts';
import type { Accounts } from '../accounts.ts';
import type { Visits } from './visits.ts';

export function visitRoutes(visits: Visits, accounts: Accounts): Route[] {
  return [
    route(listVisits, 'signed-in', ({ caller, query: { accountId = caller.id } }) =>
      accountId === caller.id ? visits.own(caller) : visits.ofAccount(accounts.ownOrAdministered(caller, accountId)),
    ),
    route(markVisit, 'anyone', ({ caller, body }) => caller && visits.add(caller, body)),
  ];
}
