/*
 * Runs the demo filter and the query builder on the same filters, so a change to one without the
 * other shows up.
 */
import { expect, it } from 'vitest';
import { apiQuery, DEMO_SAMPLES, filterSamples } from './demo-samples';

it.each([
  [{}, 'ABCDEFGHIJ', ''],
  [{ searchTerm: 'xyz' }, 'ABEI', '?search=xyz'],
  [{ searchTerm: 'pub-01' }, 'J', '?search=pub-01'],
  [{ searchTerm: 'SMPL-00' }, 'ABCDEFGHI', '?search=SMPL-00'],
  [{ searchTerm: ' ' }, '', '?search=+'],
  [{ status: 'Completed', project: 'Alpha Genome' }, 'ABI', '?project=Alpha+Genome&status=Completed'],
])('the filters %o keep the samples "%s" and ask for "%s"', (given, letters, query) => {
  // A case names just the filters it sets; the blank rest lets every sample through.
  const filters = { searchTerm: '', status: '', project: '', ...given };
  expect(
    filterSamples(DEMO_SAMPLES, filters)
      .map(({ name }) => name.at(-1))
      .join(''),
  ).toBe(letters);
  expect(apiQuery(filters)).toBe(query);
});
