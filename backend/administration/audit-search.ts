import type { searchAuditEvents } from '#shared/api/audit-log';
import type { DailyEventCount } from '#shared/api/usage';
import type { AuditEvent } from '#shared/audit-event';
import type { DayRange } from '#shared/calendar-date';
import type { AuditEventType } from '#shared/enumerations';
import { startOfDay } from '../account/usage/api-use.ts';
import type { Database } from '../database/database.ts';
import { sql, type Sql } from '../database/sql.ts';
import type { Asked } from '../http/route.ts';

export type AuditSearch = Asked<typeof searchAuditEvents>['body'];

/** Newest first. */
export function findEvents(database: Database, search: AuditSearch): AuditEvent[] {
  const { from, to, eventType, result, actorId, subjectId, page, size } = search;
  const condition = [
    from && sql`createdAt >= ${from}`,
    to && sql`createdAt <= ${endOfMinute(to)}`,
    eventType && sql`eventType = ${eventType}`,
    result && sql`result = ${result}`,
    actorId != null && sql`actorId = ${actorId}`,
    subjectId && sql`subjectId = ${subjectId}`,
  ].reduce<Sql>((all, one) => (one ? sql`${all} AND ${one}` : all), sql`TRUE`);

  return database.documents`
    SELECT json_set(document, '$.id', id) AS document FROM audit_events INDEXED BY ${narrowestIndex(search)}
    WHERE ${condition} ORDER BY createdAt DESC, id DESC LIMIT ${size} OFFSET ${page * size}`;
}

/** The page's fields know no seconds: "until 10:07" also asks for what has just happened, at 10:07:05. */
const endOfMinute = (time: string) => time.replace(/:00\.000Z$/, ':59.999Z');

/** Left to itself, SQLite takes "all successes" for as few events as "all of one subject". */
function narrowestIndex({ eventType, result, actorId, subjectId }: AuditSearch): Sql {
  if (subjectId) return sql`audit_events_by_subject`;
  if (actorId != null) return sql`audit_events_by_actor`;
  if (eventType) return result ? sql`audit_events_by_outcome` : sql`audit_events_by_type`;
  return result ? sql`audit_events_by_result` : sql`audit_events_by_time`;
}

/** The UTC days on which it happened. A refused attempt does not count. */
export function countEventsByDay(database: Database, type: AuditEventType, { from, to }: DayRange): DailyEventCount[] {
  const days = database.all<{ day: string; count: number }>`
    SELECT substr(createdAt, 1, 10) AS day, count(*) AS count FROM audit_events
    WHERE eventType = ${type} AND result = 'SUCCESS' AND createdAt BETWEEN ${from} AND ${`${to}T23:59:59.999Z`}
    GROUP BY day`;
  return days.map(({ day, count }) => ({ date: startOfDay(day), count }));
}
