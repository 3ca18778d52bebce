/*
 * Checks that files sharing a name are labelled with their owner as well, while a name that occurs
 * once, like signal.bw, stays plain.
 */
import { expect, it } from 'vitest';
import { IgvStore } from './igv-store';

it("tells two people's tracks of one name apart, also the one that was there first", () => {
  const store = new IgvStore();
  for (const path of ['/Anna/reads.bam', '/Boris/reads.bam', '/Boris/signal.bw'])
    store.addTrack({ samplePublicId: path, fileLocation: path, fileType: 'BAM', path });
  expect(store.tracks().map(({ displayName }) => displayName)).toEqual([
    'reads.bam (Anna)',
    'reads.bam (Boris)',
    'signal.bw',
  ]);
});
