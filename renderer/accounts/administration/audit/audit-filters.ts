import type { ActionResult, AuditEventType } from '#shared/enumerations';
import { daysBefore, toDateTimeLocalValue } from '../time-ranges';
import type { AuditEventSearchRequest } from './audit-service';

export const PAGE_SIZE = 50;

const PRESET_DAYS = { '24h': 1, '7d': 7, '30d': 30 };

export type TimePreset = keyof typeof PRESET_DAYS;

/** As the fields hold them: times are local, and an empty text filters nothing. */
export interface AuditFilters {
  from: string;
  to: string;
  eventType: AuditEventType | '';
  result: ActionResult | '';
  subjectId: string;
  actorId: number | null;
}

export const NO_FILTERS: AuditFilters = { from: '', to: '', eventType: '', result: '', subjectId: '', actorId: null };

export function timeRange(from: number, to: number): Pick<AuditFilters, 'from' | 'to'> {
  return { from: toDateTimeLocalValue(from), to: toDateTimeLocalValue(to) };
}

export const presetRange = (preset: TimePreset, now: number) => timeRange(daysBefore(now, PRESET_DAYS[preset]), now);

/** `isActorTyped`: the actor's field has been typed in, and so is sent also when it is empty again. */
export function searchOf(filters: AuditFilters, isActorTyped: boolean): AuditEventSearchRequest {
  return {
    from: instantOf(filters.from),
    to: instantOf(filters.to),
    eventType: filters.eventType || undefined,
    result: filters.result || undefined,
    actorId: isActorTyped ? filters.actorId : undefined,
    subjectId: filters.subjectId,
  };
}

function instantOf(localTime: string): string | undefined {
  const date = new Date(localTime);
  return Number.isNaN(date.getTime()) ? undefined : date.toISOString();
}
