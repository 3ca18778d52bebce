/*
 * Tests the audit log page through its buttons and fields, against answers given by hand. Opening
 * the page already sends a search, so beforeEach answers that one, and each test goes on from a
 * full first page.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { answer, buttons, first, press, textOf, type } from '../../../screen.fixture';
import { open } from '../administration.fixture';
import { PageAuditLog } from './page-audit-log';

const SEARCH = '/api-x/audit-events/search';
const FIRST_SEARCH = {
  from: '2026-01-14T10:07:00.000Z',
  to: '2026-01-15T10:07:00.000Z',
  subjectId: '',
  page: 0,
  size: 50,
};
const event = {
  createdAt: '2026-01-15T09:00:00Z',
  eventType: 'USER_LOGIN',
  action: { result: 'SUCCESS', operation: 'User login' },
  actor: { id: 0, type: 'ANONYMOUS', roles: [] },
  metadata: { roles: ['A'], login: 'anna' },
};
/**
 * Answers the search and returns its body for checking. 50 events fill a page and leave NEXT
 * usable, while fewer mark the last page.
 */
const searched = (length = 50) =>
  answer('POST', SEARCH, { events: Array.from({ length }, (_, id) => ({ ...event, id })) });

beforeEach(async () => {
  // Only Date is faked, so timers run as usual. The 42 seconds are dropped, as the fields hold
  // whole minutes.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-01-15T10:07:42Z') });
  open(PageAuditLog);
  expect(await searched()).toEqual(FIRST_SEARCH);
});
afterEach(() => vi.useRealTimers());

it('starts every new filter at the first page, also one that was only typed', async () => {
  press('NEXT');
  expect(await searched()).toMatchObject({ page: 1 });
  press('FAILURE');
  expect(await searched()).toMatchObject({ result: 'FAILURE', page: 0 });
  type('Subject ID', 's1');
  press('NEXT');
  // NEXT alone would ask for page 1, but the typed subject makes this another search.
  expect(await searched(49)).toMatchObject({ subjectId: 's1', page: 0 });
  expect(buttons('NEXT')[0]?.disabled).toBe(true);
});

it('sends an emptied actor as null, and nothing but the last day after a reset', async () => {
  type('Actor ID', '7');
  type('From', '');
  press('APPLY FILTERS');
  expect(await searched()).toEqual({ ...FIRST_SEARCH, from: undefined, actorId: 7 });
  type('Actor ID', '');
  press('7d');
  // Seven days before the 15th is the 8th. The preset renews only the times, so the emptied actor
  // still counts as typed.
  expect(await searched()).toEqual({ ...FIRST_SEARCH, from: '2026-01-08T10:07:00.000Z', actorId: null });
  press('RESET');
  expect(await searched()).toEqual(FIRST_SEARCH);
});

it('closes the details at the next search, whose failure leaves neither rows nor a count', async () => {
  first('tbody tr').click();
  // The keys come sorted, and the list of roles as JSON.
  expect(textOf('app-audit-event-details li')).toEqual(['login: anna', 'roles: ["A"]']);
  press('SUCCESS');
  expect(textOf('app-audit-event-details')).toEqual([]);
  await answer('POST', SEARCH, {}, 500);
  expect(textOf('tbody tr')).toEqual([]);
  expect(document.body.textContent).not.toContain('FOUND');
  expect(buttons('Try again')).toHaveLength(1);
});
