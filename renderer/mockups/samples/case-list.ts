/**
 * Generates a fixed set of mock cases and answers queries for one page of them. Each query builds
 * the list anew from the given time, filters it by text, status and priority, and only then cuts
 * out the page, so the total counts the matches over all pages. Nothing is stored between calls.
 */
export const STATUSES = ['Open', 'In Progress', 'Resolved', 'Closed'] as const;
export const PRIORITIES = ['Low', 'Medium', 'High', 'Critical'] as const;
const ASSIGNEES = ['Leonie Hartwell', 'Samir Castellan', 'Greta Nyström', 'Owen Adebari', 'System'] as const;

const CASE_COUNT = 87;
const FIRST_NUMBER = 1000;
const DAY_MS = 24 * 60 * 60 * 1000;

export interface MockCase {
  id: string;
  title: string;
  status: (typeof STATUSES)[number];
  assignee: string;
  priority: (typeof PRIORITIES)[number];
  /** Year-month-day. */
  createdAt: string;
}

/** Empty texts ask for nothing. */
export const NO_FILTERS = { query: '', status: '', assignment: '', priority: '', dateFrom: '', dateTo: '' };
export type CaseFilters = typeof NO_FILTERS;

export interface MockCasePage {
  data: MockCase[];
  /** Over all pages. */
  total: number;
  page: number;
  pageSize: number;
}

/**
 * Wraps around at the end: index 5 of four values gives the second. The type demands at least one
 * value, so the fallback exists.
 */
const takeInTurn = <Value>(values: readonly [Value, ...Value[]], index: number): Value =>
  values[index % values.length] ?? values[0];

/**
 * Statuses and priorities both have four values and turn together, so an Open case is always Low
 * and a Closed one Critical.
 */
function makeCases(now: number): MockCase[] {
  return Array.from({ length: CASE_COUNT }, (_, index) => {
    const number = FIRST_NUMBER + index;
    return {
      id: `CAS-2026-${number}`,
      title: `Diagnostic sequencing request #${number}`,
      status: takeInTurn(STATUSES, index),
      assignee: takeInTurn(ASSIGNEES, index),
      priority: takeInTurn(PRIORITIES, index),
      createdAt: new Date(now - index * DAY_MS).toISOString().slice(0, 10),
    };
  });
}

/** The newest case is of today. Assignment and dates are taken, and filter nothing yet. */
export function findCasePage(
  { query, status, priority }: CaseFilters,
  page: number,
  pageSize: number,
  now = Date.now(),
): MockCasePage {
  // Case is ignored but spaces count: '1086 ' with its trailing space finds nothing.
  const text = query.toLowerCase();
  const found = makeCases(now).filter(
    (one) =>
      (one.title.toLowerCase().includes(text) || one.id.toLowerCase().includes(text)) &&
      (!status || one.status === status) &&
      (!priority || one.priority === priority),
  );
  // Pages start at 1. With 87 matches and a size of 10, page 9 takes the last 7, and a page past
  // the end is empty but keeps the total.
  return { data: found.slice((page - 1) * pageSize, page * pageSize), total: found.length, page, pageSize };
}
