import type { ApiUsageEntry, UsageIdentity } from '#shared/api/usage';
import { type DayRange, utcDay } from '#shared/calendar-date';
import type { Database } from '../../database/database.ts';
import { sql, type Sql } from '../../database/sql.ts';
import type { Caller, Client } from '../../http/caller.ts';

export type VariantRequest = { method: 'GET' } | { method: 'POST'; variants: number };

/** Without a zone: a bare date would be read as UTC, which in New York is the evening before. */
export const startOfDay = (day: string) => `${day}T00:00:00`;

/** How much the variant API was used, per UTC day, caller and address. */
export class ApiUse {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  /** For the routes of the variant API, once for each request. */
  count(by: { caller?: Pick<Caller, 'id'>; client: Client }, request: VariantRequest, now = Date.now()): void {
    const [gets, posts, variants] = request.method === 'GET' ? [1, 0, 0] : [0, 1, request.variants];
    this.database.run`
      INSERT INTO api_use (day, callerId, ip, reqGetVarApi, reqPostVarApi, varPostVarApi)
      VALUES (${utcDay(now)}, ${by.caller?.id ?? 0}, ${by.client.ip ?? ''}, ${gets}, ${posts}, ${variants})
      ON CONFLICT DO UPDATE SET
        reqGetVarApi = reqGetVarApi + excluded.reqGetVarApi,
        reqPostVarApi = reqPostVarApi + excluded.reqPostVarApi,
        varPostVarApi = varPostVarApi + excluded.varPostVarApi`;
  }

  /** The days with any use, newest first. */
  daysOf({ callerId, ip }: { callerId?: number; ip?: string }): ApiUsageEntry[] {
    const byCaller = callerId === undefined ? sql`TRUE` : sql`callerId = ${callerId}`;
    return this.days(ip ? sql`${byCaller} AND ip = ${ip}` : byCaller);
  }

  /** Of everybody together. */
  daysWithin({ from, to }: DayRange): ApiUsageEntry[] {
    return this.days(sql`day BETWEEN ${from} AND ${to}`);
  }

  /** An account counts as one from all its addresses. Whoever has none goes by their address. */
  mostActive({ from, to }: DayRange, limit: number): UsageIdentity[] {
    return this.database.all`
      SELECT iif(id IS NULL, 'IP', 'ACCOUNT') AS type, id AS accountId, publicId, login,
        iif(id IS NULL, ip, NULL) AS ip, sum(reqGetVarApi + reqPostVarApi) AS totalRequests
      FROM api_use LEFT JOIN accounts ON id = callerId
      WHERE day BETWEEN ${from} AND ${to}
      GROUP BY coalesce(id, api_use.ip)
      ORDER BY totalRequests DESC, coalesce(id, api_use.ip) LIMIT ${limit}`;
  }

  private days(condition: Sql): ApiUsageEntry[] {
    return this.database.all<ApiUsageEntry>`
      SELECT day AS date, sum(reqGetVarApi) AS reqGetVarApi, sum(reqPostVarApi) AS reqPostVarApi,
        sum(varPostVarApi) AS varPostVarApi
      FROM api_use WHERE ${condition} GROUP BY day ORDER BY day DESC`.map((entry) => ({
      ...entry,
      date: startOfDay(entry.date),
    }));
  }
}
