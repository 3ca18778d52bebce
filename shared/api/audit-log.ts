import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { instant, integer, pageIndex, pageSize } from '#shared/api/fields';
import type { AuditEvent } from '#shared/audit-event';
import { ActionResult, AuditEventType } from '#shared/enumerations';

export interface LogEntry {
  body?: string;
  user?: { id: number; publicId?: string; name?: string };
  sampleId?: string;
  sample?: { name: string };
  organization?: { name: string };
  date?: string;
}

/** How many of the newest events the log tells. */
export const LOG_LENGTH = 1000;

/** Newest first. Both ends of the range count; an empty `subjectId` and a null `actorId` filter nothing. */
export const searchAuditEvents = endpoint('POST', '/api-x/audit-events/search', {
  body: v.object({
    from: v.optional(instant),
    to: v.optional(instant),
    eventType: v.optional(v.enum(AuditEventType)),
    result: v.optional(v.enum(ActionResult)),
    actorId: v.nullish(integer),
    subjectId: v.optional(v.string()),
    page: v.optional(pageIndex, 0),
    size: v.optional(pageSize, 50),
  }),
  answer: answers<{ events: AuditEvent[] }>(),
});

export const getLog = endpoint('GET', '/api-x/log', { answer: answers<LogEntry[]>() });
