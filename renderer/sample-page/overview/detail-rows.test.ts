/*
 * Checks which rows a sample's facts add to the constant ones, and how a day is written. Each case
 * spreads its facts over a bare summary, so whatever the filter leaves comes from those facts
 * alone.
 */
import { expect, it } from 'vitest';
import type { SampleDetails } from '#shared/sample';
import { detailRows, formatCalendarDate } from './detail-rows';

const ALWAYS = ['Sequencing ID', 'Experiment', 'Target', 'Project', 'Public id'];

it.each<[Partial<SampleDetails>, string[]]>([
  [{}, []],
  [{ sex: 'female', affected: false }, ['Sex: Female', 'Affected: No']],
  [{ dateOfBirth: '2010-03-05', dateOfBirthNotApplicable: true }, ['Date of Birth: Not applicable']],
  [{ reportedGeographicOrigin: { geonameId: 1, countryName: 'Poland' } }, ['Reported Origin: —, Poland']],
  [
    { reportedGeographicOrigin: { geonameId: 1, canonicalName: 'Poland', countryName: 'Poland' } },
    ['Reported Origin: Poland'],
  ],
  [{ targetManagedFileId: 'f1' }, ['Target file: f1']],
  [{ targetManagedFileId: '' }, []],
])('%o adds the rows %o', (facts, added) => {
  const rows = detailRows({ summary: { publicId: 'S1', name: 'Cleo' }, ...facts });
  expect(rows.filter(({ label }) => !ALWAYS.includes(label)).map(({ label, text }) => `${label}: ${text}`)).toEqual(
    added,
  );
  // The filter above hides the constant rows, so a missing one would show only in this total: with
  // sex and affected given, 5 + 2 = 7 rows.
  expect(rows).toHaveLength(ALWAYS.length + added.length);
});

it('a day is the first ten characters, whatever time and zone follow', () => {
  for (const text of ['2010-03-05', '2010-03-05T00:00:00Z', '2010-03-05T23:30:00-05:00']) {
    expect(formatCalendarDate(text)).toBe('05 Mar 2010');
  }
});
