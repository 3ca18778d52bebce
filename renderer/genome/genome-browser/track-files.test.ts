/*
 * Checks when the name of a file's sample is added to its display name.
 */
import { expect, it } from 'vitest';
import { toldApart, type TrackFileEntry } from './track-files';

const file = (sampleName: string, displayName: string): TrackFileEntry => ({
  samplePublicId: sampleName,
  sampleName,
  fileLocation: displayName,
  fileType: 'BAM',
  displayName,
});

it('names the sample of a file only where another sample has one of that name', () => {
  // Only Child, in the second list, shares 'reads.bam' with Mother, and that is enough to mark
  // hers. Only the picked files come back, in their order.
  const picked = [file('Mother', 'reads.bam'), file('Mother', 'a.bam'), file('Father', 'a.bam'), file('Aunt', 'b.bam')];
  expect(toldApart(picked, [file('Child', 'reads.bam')]).map(({ displayName }) => displayName)).toEqual([
    'reads.bam (Mother)',
    'a.bam (Mother)',
    'a.bam (Father)',
    'b.bam',
  ]);
});
