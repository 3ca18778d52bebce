import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { count, integer } from '#shared/api/fields';
import { AuditEventType } from '#shared/enumerations';

/** One UTC day of the variant API. An absent number counts as 0. */
export interface ApiUsageEntry {
  /** "2026-03-05T00:00:00": without a zone, so that it reads as the same day everywhere. */
  date: string;
  reqGetVarApi?: number;
  reqPostVarApi?: number;
  /** The variants that those POST requests held. */
  varPostVarApi?: number;
}

export interface UsageIdentity {
  type: 'ACCOUNT' | 'IP';
  login?: string;
  accountId?: number;
  publicId?: string;
  ip?: string;
  totalRequests: number;
}

export interface UsageStatistics {
  dailyTotals: ApiUsageEntry[];
  topIdentities: UsageIdentity[];
}

export interface DailyEventCount {
  date: string;
  count: number;
}

/** UTC days, "2026-03-05". Both ends count, and the answer holds every day between them. */
const days = { from: v.pipe(v.string(), v.isoDate()), to: v.pipe(v.string(), v.isoDate()) };

/** The days with any use, newest first: the caller's, or for an administrator an account's or an address's. */
export const getApiStatistics = endpoint('GET', '/api-x/v1/visits-statistics', {
  query: v.object({ accountId: v.optional(integer), ip: v.optional(v.string()) }),
  answer: answers<ApiUsageEntry[]>(),
});

export const getUsageStatistics = endpoint('GET', '/api-admin/statistics/usage', {
  query: v.object({ ...days, topLimit: v.optional(count, 10) }),
  answer: answers<UsageStatistics>(),
});

export const getEventCounts = endpoint('GET', '/api-admin/statistics/event-counts', {
  query: v.object({ ...days, type: v.enum(AuditEventType) }),
  answer: answers<DailyEventCount[]>(),
});
