/*
 * Searches visited variants and sorts them into age groups, as plain functions without state. The
 * caller passes in the present time, so the result depends on the arguments and the local time
 * zone alone.
 */
import type { VariantVisit } from '#shared/api/visits';
import { variantText } from '#shared/variant-text';

export function visitedVariantText({ variant }: VariantVisit): string | undefined {
  return variant ? variantText(variant) : undefined;
}

export function filterVisits(visits: VariantVisit[] = [], term: string): VariantVisit[] {
  const wanted = term.trim().toLowerCase();
  if (!wanted) return visits;
  return visits.filter((visit) =>
    [visit.gene, visitedVariantText(visit), visit.hgvs].some((text) => text?.toLowerCase().includes(wanted)),
  );
}

const VISIT_AGES = ['Today', 'Yesterday', 'Last 7 days', 'Last month', 'Older'] as const;

type VisitAge = (typeof VISIT_AGES)[number];

export function groupVisits(visits: VariantVisit[], now: number): { label: VisitAge; visits: VariantVisit[] }[] {
  const today = new Date(now);
  // By the calendar: a day on which the clocks change does not have 24 hours.
  const midnight = (days: number, months = 0) =>
    new Date(today.getFullYear(), today.getMonth() + months, today.getDate() + days).getTime();
  // The order matters, latest start first, because the first start that is not after the visit
  // decides. The first row catches dates from tomorrow on, which would otherwise count as "Today".
  const starts: [number, VisitAge][] = [
    [midnight(1), 'Last 7 days'],
    [midnight(0), 'Today'],
    [midnight(-1), 'Yesterday'],
    [midnight(-7), 'Last 7 days'],
    [midnight(0, -1), 'Last month'],
  ];
  // A missing or unreadable date parses to NaN, which no comparison accepts, so the visit lands in
  // "Older".
  const ageOf = ({ date }: VariantVisit) => starts.find(([start]) => Date.parse(date ?? '') >= start)?.[1] ?? 'Older';
  // Groups follow the order of VISIT_AGES, and visits keep their given order within a group.
  return VISIT_AGES.map((label) => ({ label, visits: visits.filter((visit) => ageOf(visit) === label) })).filter(
    (group) => group.visits.length > 0,
  );
}
