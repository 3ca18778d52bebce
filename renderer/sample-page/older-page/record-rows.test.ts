/*
 * Checks identityRows through single rows: relatives depend on the experiment type, statistics are
 * sorted by key, and an empty set of them still has a row while a missing one has none.
 */
import { expect, it } from 'vitest';
import type { SampleDetails } from '#shared/sample';
import { identityRows } from './record-rows';

const summary = { publicId: 'p', name: 'S1' };
const mother = { id: 2, publicId: 'm', name: 'Mother of S1' };
const readSet = { sequencingId: 'run', projectName: 'p', name: 'S1', target: 'exome' };

it.each<[Partial<SampleDetails>, string, object | undefined]>([
  [{ mother, summary: { ...summary, experimentType: 'TRIO' } }, 'Mother', { text: 'Mother of S1', sampleId: 2 }],
  [{ mother, summary: { ...summary, experimentType: 'PAIR' } }, 'Mother', undefined],
  [{ statistics: { snvs: 0, indels: 3 } }, 'Statistics', { text: 'indels: 3 ; snvs: 0 ;' }],
  [{ statistics: {} }, 'Statistics', { text: '' }],
  [{}, 'Statistics', undefined],
  [
    { reads: [true, false].map((deduplicate) => ({ ...readSet, deduplicate })) },
    'Reads',
    { text: 'run :: p :: S1 :: exome\nrun :: p :: S1 :: exome :: NO_DEDUPLICATION' },
  ],
])('%j has as "%s" %j', (facts, term, expected) => {
  const row = identityRows({ summary, ...facts }).find((one) => one.term === term);
  // An undefined expectation demands that no such row exists. toEqual ignores undefined
  // properties, so a relative's row matches although it also carries an undefined lack.
  expect(row).toEqual(expected && { term, ...expected });
});
