/*
 * Checks the alignment on short pairs, then the comparison built on it. The scores there equal the
 * start of their window, so a score in a column tells which window it came from.
 */
import { expect, it } from 'vitest';
import { alignSequences, compareSpliceSites } from './splice-comparison';

// Ties go to a pair. AC against CA comes to -2 both as two mismatches and as a match with two
// gaps. Read from the end, the same rule leaves the gap of G-AAC left of the A's.
it.each([
  ['GATTACA', 'GATGACA', 'GATTACA', 'GATGACA'],
  ['GAAAC', 'GAAC', 'GAAAC', 'G-AAC'],
  ['GAAC', 'GAAAC', 'G-AAC', 'GAAAC'],
  ['AC', 'CA', 'AC', 'CA'],
  ['ACGT', '', 'ACGT', '----'],
  ['', 'AC', '--', 'AC'],
])('aligns %s with %s', (wt, mut, wtLine, mutLine) => {
  expect(alignSequences(wt, mut)).toEqual({ wt: wtLine, mut: mutLine });
});

/** Each window's score is the number of the base that it starts at. */
const scoresOf = (sequence: string) => ({
  scores5: Array.from({ length: sequence.length - 8 }, (_, start) => start),
  scores3: Array.from({ length: sequence.length - 22 }, (_, start) => start),
});

it('puts the scores on the fourth and the twenty-first base of their windows', () => {
  const wt = 'ACGTTGCAACGGTTAACCGATCA';
  const columns = compareSpliceSites(wt, wt, scoresOf(wt), scoresOf(wt));
  const positions = (score: 'wtDonor' | 'wtAcceptor') =>
    columns.filter((column) => Number.isFinite(column[score])).map(({ position }) => position);
  // In 23 bases there are 15 windows of nine, and the one that starts at index n stands at
  // position n + 4.
  expect(positions('wtDonor')).toEqual(Array.from({ length: 15 }, (_, index) => index + 4));
  expect(positions('wtAcceptor')).toEqual([21]);
  // NaN minus NaN at first; past position 18 both scores are absent, which makes 0.
  expect(columns.map(({ donorDiff }) => donorDiff)).toEqual([NaN, NaN, NaN, ...Array(20).fill(0)]);
  expect(columns.some(({ isMutation }) => isMutation)).toBe(false);
  expect(columns.at(-1)).toMatchObject({ position: 23, wtDonor: undefined, wtAcceptor: undefined, acceptorDiff: 0 });
});

it('repeats the last score in a gap, and has none in a gap at the start', () => {
  const mut = 'ACGTTGCACGGTTAACCGATCAG';
  // Gaps the mutant at positions 1 and 10. At 10, `wt` is on base index 9 (9 - 3 = 6) and `mut`
  // still on 7 (7 - 3 = 4).
  const wt = `T${mut.slice(0, 8)}T${mut.slice(8)}`;
  const columns = compareSpliceSites(wt, mut, scoresOf(wt), scoresOf(mut));
  expect(columns.flatMap((column) => (column.mutNucleotide === '-' ? [column] : []))).toEqual([
    expect.objectContaining({ position: 1, mutDonor: undefined, donorDiff: 0, isMutation: true }),
    expect.objectContaining({ position: 10, wtDonor: 6, mutDonor: 4, donorDiff: -2 }),
  ]);
});
