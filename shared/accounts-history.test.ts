/*
 * Checks how lists of visits are searched and grouped by age, how counts become calendar cells,
 * and how a time is told. Each test passes its own fixed `now`, so the real clock has no say. The
 * zone is set once for the whole process, and the dates without a `Z` are read in it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { calendarMonths, filterVisits, getRelativeTime, groupVisits, levelForCount } from './accounts.ts';

// West of UTC, with clocks that change on 8 March 2026.
process.env['TZ'] = 'America/New_York';

test('a visit is found by gene, variant or HGVS in any letter case', () => {
  const visits = [
    { gene: 'tp53' },
    { variant: { chr: '1', pos: 123, ref: 'A', alt: 'T' } },
    { hgvs: 'NM_1:c.5del' },
    {},
  ];
  // Visits are traced back to their index by identity, so the expected lists also prove that the
  // order is kept. A blank term finds all four, even the empty visit.
  const found = (term: string) => filterVisits(visits, term).map((visit) => visits.findIndex((one) => one === visit));
  assert.deepEqual([' TP5 ', '1-123-a', 'C.5', 'chr1', '  '].map(found), [[0], [1], [2], [], [0, 1, 2, 3]]);
});

test('visits are grouped by calendar days, also across a change of the clocks', () => {
  // On 31 March, one month back is "31 February", which rolls over to 3 March; so 2 March is
  // already older. A date in the future falls under the last 7 days, and a missing one parses to
  // NaN, which passes no comparison.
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
    assert.deepEqual(groupVisits([{ date }], Date.parse(now)), [{ label, visits: [{ date }] }], `${date} at ${now}`);
  }
});

test('a level is the number of digits', () => {
  assert.deepEqual([0, 9, 10, 999, 1000, 1e6, 1e9].map(levelForCount), [0, 1, 2, 3, 4, 7, 7]);
});

test('the calendar holds three months of whole weeks from Monday, with each day summed', () => {
  // 03:00 UTC on 2 January is still 22:00 on 1 January in New York, so both points add up to 10 on
  // one day.
  const data = [
    { date: '2027-01-01T00:00:00', count: 4 },
    { date: '2027-01-02T03:00:00Z', count: 6 },
  ];
  const [december, january, february] = calendarMonths(data, Date.parse('2027-02-28T12:00'));
  assert.deepEqual([december?.year, december?.month], [2026, 12]);
  // The same day counts 10 in January's own grid but stays an empty filler in December's.
  assert.deepEqual(december?.weeks.at(-1)?.[4], { date: '2027-01-01', count: 0, level: -1 });
  assert.deepEqual(january?.weeks[0]?.slice(3, 5), [
    { date: '2026-12-31', count: 0, level: -1 },
    { date: '2027-01-01', count: 10, level: 2 },
  ]);
  assert.deepEqual(
    february?.weeks.map((week) => week.map(({ level }) => level).join('')),
    Array(4).fill('0000000'),
  );
});

test('a time is told relative to now for one day', () => {
  const timestamp = '2026-03-05T12:00:00.000Z';
  const after = (seconds: number) => getRelativeTime(timestamp, Date.parse(timestamp) + seconds * 1000);
  assert.deepEqual([-5, 59, 60, 3599, 3600, 86_399].map(after), [
    'just now',
    'just now',
    '1m ago',
    '59m ago',
    '1h ago',
    '23h ago',
  ]);
  // A full 24 hours switches to date and time; 12:00 UTC is 07:00 here, before the clocks change.
  assert.match(after(86_400), /2026.* 07.00/);
});
