/*
 * Offers administrators a search of the audit trail and a readable log of its newest events. Both
 * read through `findEvents`; the log then has each event put into words by `logEntry`, which gets
 * lookups for the names behind the ids.
 */
import { getLog, LOG_LENGTH, searchAuditEvents } from '#shared/api/audit-log';
import type { AccountStores } from '../account/account-stores.ts';
import type { Caller } from '../http/caller.ts';
import { route, type Route } from '../http/route.ts';
import { findEvents } from './audit-search.ts';
import { logEntry, type Names, sampleIdOf } from './log-entry.ts';

/** `sampleNames` gives those of the samples that the caller may open, by their numbers. */
export function auditRoutes(
  { database, accounts, organizations }: AccountStores,
  sampleNames: (caller: Caller, ids: string[]) => ReadonlyMap<string, string>,
): Route[] {
  // Sample names are missing here because they depend on who asks.
  const names: Omit<Names, 'sample'> = {
    account: (id) => accounts.find(id),
    organization: (id) => organizations.shortNameOf(id),
  };

  return [
    route(searchAuditEvents, 'administrator', ({ body }) => ({ events: findEvents(database, body) })),

    route(getLog, 'administrator', ({ caller }) => {
      const events = findEvents(database, { page: 0, size: LOG_LENGTH });
      // All names are fetched in one go; events without a sample add nothing to the list.
      const known = sampleNames(
        caller,
        events.flatMap((event) => sampleIdOf(event) ?? []),
      );
      // A sample the caller may not open yields undefined, and the entry then shows its number.
      return events.map((event) => logEntry(event, { ...names, sample: (id) => known.get(id) }));
    }),
  ];
}
