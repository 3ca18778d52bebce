/*
 * Checks the search and the grouping of visits without any component. The time zone is fixed
 * because the groups follow local midnights, and the cases around 9 March would prove nothing in a
 * zone without that change of clocks.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { filterVisits, groupVisits } from './visit-groups';

// West of UTC, with clocks that change on 8 March 2026.
beforeAll(() => void vi.stubEnv('TZ', 'America/New_York'));
afterAll(() => void vi.unstubAllEnvs());

it('a visit is found by gene, variant or HGVS in any letter case', () => {
  const visits = [
    { gene: 'tp53' },
    { variant: { chr: '1', pos: 123, ref: 'A', alt: 'T' } },
    { hgvs: 'NM_1:c.5del' },
    {},
  ];
  const found = (term: string) => filterVisits(visits, term).map((visit) => visits.findIndex((one) => one === visit));
  // "chr1" finds nothing because this function compares text as it stands; VisitList deals with
  // the prefix. A blank term keeps every visit.
  expect([' TP5 ', '1-123-a', 'C.5', 'chr1', '  '].map(found)).toEqual([[0], [1], [2], [], [0, 1, 2, 3]]);
});

it('visits are grouped by calendar days, also across a change of the clocks', () => {
  // Each row holds the present, the visit's date and the expected label. 8 March has only 23
  // hours, so going back 24 hours from midnight on 9 March would reach 23:00 on 7 March and
  // wrongly take 23:30 for yesterday.
  const cases = [
    ['2026-03-09T12:00', '2026-03-09T00:00', 'Today'],
    ['2026-03-09T12:00', '2026-03-08T23:59', 'Yesterday'],
    ['2026-03-09T12:00', '2026-03-07T23:30', 'Last 7 days'],
    ['2026-03-09T12:00', '2026-03-02T00:00', 'Last 7 days'],
    ['2026-03-09T12:00', '2026-03-01T23:59', 'Last month'],
    ['2026-03-09T12:00', '2026-03-10T00:00', 'Last 7 days'],
    ['2026-03-31T12:00', '2026-03-03T00:00', 'Last month'],
    ['2026-03-31T12:00', '2026-03-02T23:59', 'Older'],
    ['2026-03-31T12:00', undefined, 'Older'],
  ] as const;
  for (const [now, date, label] of cases) {
    expect(groupVisits([{ date }], Date.parse(now)), `${date} at ${now}`).toEqual([{ label, visits: [{ date }] }]);
  }
});
