/*
 * Turns a record into a draft, lays edits over it and compares the resulting update with the
 * expected body. The untouched case guards the round trip: opening and saving a sample must not
 * change its facts.
 */
import { expect, it } from 'vitest';
import type { SampleDetails } from '#shared/sample';
import { CUSTOM_BED_FILE } from '../../samples/pickers/bed-file-picker';
import { draftOf, updateOf } from './sample-draft';

/**
 * The date of birth is already 1 January 2000 in UTC. The draft must keep the day as written,
 * 1999-12-31.
 */
const FULL: SampleDetails = {
  summary: { publicId: 'a', name: 'Ada', sequencingId: 'run-7', labels: ['CITO'] },
  sex: 'intersex',
  affected: false,
  dateOfBirth: '1999-12-31T23:30:00-11:00',
  dateOfCollection: '2026-01-01',
  diagnosis: 'Lynch syndrome',
  phenotype: 'Tall',
  phenotypeHO: [
    { id: 'MONDO:0005835', name: 'Lynch syndrome' },
    { id: 'HP:0001250', name: 'Seizure' },
  ],
  reportedGeographicOrigin: { geonameId: 756135 },
  targetManagedFileId: 'bed-1',
  useInReferenceSet: true,
};
const SENT = {
  sequencingId: 'run-7',
  sex: 'intersex',
  affected: false,
  dateOfBirth: '1999-12-31',
  dateOfBirthNotApplicable: false,
  dateOfCollection: '2026-01-01',
  reportedGeographicOrigin: { geonameId: 756135 },
  targetManagedFileId: 'bed-1',
  useInReferenceSet: true,
  phenotype: 'Tall',
  diagnosis: 'Lynch syndrome',
  phenotypeHO: ['MONDO:0005835', 'HP:0001250'],
  labels: ['CITO'],
};
/**
 * False and empty lists are values and are still sent; only empty texts and nulls drop out.
 */
const EMPTY = { dateOfBirthNotApplicable: false, useInReferenceSet: false, phenotypeHO: [], labels: [] };

it.each([
  ['an untouched sample as it was', FULL, {}, SENT],
  [
    'a sample without facts as one without facts',
    { summary: FULL.summary, labels: [] },
    { sequencingId: '', labels: [] },
    EMPTY,
  ],
  [
    'no date of birth that does not apply',
    FULL,
    { dateOfBirthNotApplicable: true },
    { ...SENT, dateOfBirth: undefined, dateOfBirthNotApplicable: true },
  ],
  [
    'no target that was never uploaded',
    FULL,
    { targetManagedFileId: CUSTOM_BED_FILE },
    { ...SENT, targetManagedFileId: undefined },
  ],
])('saves %s', (_, details, edits, sent) => {
  // Passing through JSON removes undefined keys, as sending does, so an undefined in the table
  // means absent from the body.
  expect(JSON.parse(JSON.stringify(updateOf({ ...draftOf(details), ...edits })))).toEqual(
    JSON.parse(JSON.stringify(sent)),
  );
});
