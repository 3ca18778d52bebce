import { expect, it } from 'vitest';
import type { AminoAcidSegment } from '../mutation-effect-engine';
import { placeFeatures } from './feature-placement';

/** Twenty residues, read from the right. */
const RESIDUES = Array.from({ length: 20 }, (_, index): AminoAcidSegment => {
  const first = 59 - 3 * index;
  return { id: `${index}`, aa: 'A', frame: 0, codonColumns: [first, first - 1, first - 2] };
});

it('packs features into rows, cuts one at the end of the protein and leaves out one behind it', () => {
  const placed = placeFeatures(
    [
      { type: 'one', beginPosition: 1, endPosition: 5 },
      // Its last column is 2 columns before the first of the feature above: too near for one row.
      { type: 'near', beginPosition: 6, endPosition: 8 },
      { type: 'far', beginPosition: 7, endPosition: 8 },
      { type: 'cut', beginPosition: 19, endPosition: 40 },
      { type: 'site', position: 12 },
      { type: 'behind', beginPosition: 21, endPosition: 40 },
      { type: 'nowhere' },
    ],
    RESIDUES,
  );
  expect(placed.map(({ feature, start, end, row }) => `${feature.type} ${start}-${end} in ${row}`)).toEqual([
    'cut 0-5 in 0',
    'site 24-26 in 0',
    'near 36-44 in 0',
    'far 36-41 in 1',
    'one 45-59 in 1',
  ]);
});
