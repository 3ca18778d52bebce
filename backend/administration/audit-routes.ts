import { getLog, LOG_LENGTH, searchAuditEvents } from '#shared/api/audit-log';
import type { AccountStores } from '../account/account-stores.ts';
import { route, type Route } from '../http/route.ts';
import { findEvents } from './audit-search.ts';
import { logEntry, type Names } from './log-entry.ts';

export function auditRoutes({ database, accounts, organizations }: AccountStores): Route[] {
  const names: Names = {
    account: (id) => accounts.find(id),
    organization: (id) => organizations.shortNameOf(id),
  };

  return [
    route(searchAuditEvents, 'administrator', ({ body }) => ({ events: findEvents(database, body) })),

    route(getLog, 'administrator', () =>
      findEvents(database, { page: 0, size: LOG_LENGTH }).map((event) => logEntry(event, names)),
    ),
  ];
}
