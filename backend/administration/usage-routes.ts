/*
 * Serves the counts of API use and of audit events. Signed-in callers get the days of their own
 * use, while the two series over a range are for administrators and go through `everyDay`, which
 * checks the range and fills the gaps with zeros. The counts are fetched before that check, as
 * they are arguments of the call. Days are UTC days throughout.
 */
import { getApiStatistics, getEventCounts, getUsageStatistics } from '#shared/api/usage';
import { type DayRange, utcDay } from '#shared/calendar-date';
import type { AccountStores } from '../account/account-stores.ts';
import { startOfDay } from '../account/usage/api-use.ts';
import { checkRight } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { countEventsByDay } from './audit-search.ts';

const DAY_MS = 86_400_000;
/**
 * Ten years of 365 days and three leap days.
 */
const MOST_DAYS = 3653;

export function usageRoutes({ database, accounts, apiUse }: AccountStores): Route[] {
  return [
    route(getApiStatistics, 'signed-in', ({ caller, query: { accountId, ip } }) => {
      if (ip) checkRight(caller, 'administrator');
      // Called for its refusal; the account it finds is not needed.
      if (accountId !== undefined && accountId !== caller.id) accounts.ownOrAdministered(caller, accountId);
      // With an address alone `callerId` stays undefined, so the address is not narrowed to the
      // caller's own use. With neither, the caller's own days are meant.
      return apiUse.daysOf({ callerId: accountId ?? (ip ? undefined : caller.id), ip });
    }),

    route(getUsageStatistics, 'administrator', ({ query }) => ({
      dailyTotals: everyDay(query, apiUse.daysWithin(query), { reqGetVarApi: 0, reqPostVarApi: 0, varPostVarApi: 0 }),
      topIdentities: apiUse.mostActive(query, query.topLimit),
    })),

    route(getEventCounts, 'administrator', ({ query }) =>
      everyDay(query, countEventsByDay(database, query.type, query), { count: 0 }),
    ),
  ];
}

/** Oldest first. The charts place a day by its position, so none may be missing. */
function everyDay<Day extends { date: string }>({ from, to }: DayRange, counted: Day[], zeros: Omit<Day, 'date'>) {
  const first = midnightOf(from);
  // Both ends belong to the range: the same day twice gives 1, and 15 January to 14 April 2026
  // gives 89 + 1 = 90. Both are UTC midnights, so the division leaves no rest.
  const length = (midnightOf(to) - first) / DAY_MS + 1;
  if (length < 1) throw new HttpError(400, 'The range ends before it starts.');
  if (length > MOST_DAYS) throw new HttpError(400, 'Choose a range of ten years at most.');

  // The counted entries must write their dates as `startOfDay` does. Any other form would miss the
  // lookup below and show as zero.
  const byDate = new Map(counted.map((entry) => [entry.date, entry]));
  return Array.from({ length }, (_, index) => {
    const date = startOfDay(utcDay(first + index * DAY_MS));
    return byDate.get(date) ?? { date, ...zeros };
  });
}

function midnightOf(day: string): number {
  const instant = Date.parse(day);
  // A day such as 2026-02-30 may parse by rolling over into March, so it is also read back and
  // compared.
  if (Number.isNaN(instant) || utcDay(instant) !== day) throw new HttpError(400, `There is no such day as ${day}.`);
  return instant;
}
