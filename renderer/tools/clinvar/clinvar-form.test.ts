/*
 * Checks the pure functions behind the ClinVar form without rendering anything. Forms are built by
 * formFor from address values, altered by copying, and passed to the functions that validate,
 * summarise and send them. The expected values pin down how the stop is derived, which fields are
 * left out of a request, and how an answer is worded.
 */
import { expect, it } from 'vitest';
import {
  type ClinvarForm,
  formFor,
  isFormValid,
  outcomeText,
  quickSubmission,
  submissionSummary,
} from './clinvar-form';

const SENDING = { apiKey: 'key', dryRun: false, testEndpoint: true };
const GIVEN = { chr: 'chr7', pos: '117559590', ref: 'ATCT', alt: 'A', gene: 'CFTR' };

/**
 * Copies the form with some coordinates replaced. The form passed in stays as it was, so one base
 * form can serve several cases.
 */
const changed = (form: ClinvarForm, change: Partial<ClinvarForm['chromosomeCoordinates']>): ClinvarForm => ({
  ...form,
  chromosomeCoordinates: { ...form.chromosomeCoordinates, ...change },
});

// The third case has no chr and falls back to chromosome 1, whereas the unknown chr99 gives an
// empty choice. A position that is not a whole number becomes null.
it.each([
  [
    { chr: 'MT', pos: '3243' },
    { chromosome: 'M', start: 3243 },
  ],
  [
    { chr: 'X', pos: 'somewhere' },
    { chromosome: 'X', start: null },
  ],
  [{ pos: '12.5' }, { chromosome: '1', start: null }],
  [
    { chr: 'chr99', pos: '5' },
    { chromosome: '', start: 5 },
  ],
])('reads %j from an address', (given, coordinates) => {
  expect(formFor(given).chromosomeCoordinates).toMatchObject(coordinates);
});

it('begins with the day in UTC', () => {
  // Half past one at +02:00 is 23:30 of the day before in UTC, hence 28 February.
  expect(formFor({}, Date.parse('2026-03-01T01:30+02:00')).classification.dateLastEvaluated).toBe('2026-02-28');
});

// Four bases from 117559590 end at 117559593. A disabled stop is ignored even if it holds 7, an
// enabled one wins over the derived value, and an empty allele ends at the start.
it.each([
  ['ATCT', null, true, 117559593],
  ['ATCT', 7, true, 117559593],
  ['G', null, true, 117559590],
  ['', null, false, 117559590],
  ['ATCT', null, false, 117559593],
  ['ATCT', 117559600, false, 117559600],
])(
  'of the allele %j with the stop %j, disabled: %j, the last base is %i',
  (referenceAllele, stop, disabled, expected) => {
    const form = changed(formFor(GIVEN), { referenceAllele, stop });
    expect(quickSubmission(form, 'coords', disabled, SENDING).stop).toBe(expected);
  },
);

it('sends an HGVS expression without the coordinates that were entered before', () => {
  const form = { ...formFor(GIVEN), hgvs: 'NM_000492.4:c.1521_1523del' };
  // Going through JSON drops the keys that hold undefined, which leaves what a serialised body
  // would contain.
  const request = JSON.parse(JSON.stringify(quickSubmission(form, 'hgvs', true, SENDING)));
  expect(request).toEqual({
    hgvs: 'NM_000492.4:c.1521_1523del',
    geneSymbol: 'CFTR',
    significance: '',
    dateLastEvaluated: form.classification.dateLastEvaluated,
    alleleOrigin: 'germline',
    affectedStatus: 'yes',
    collectionMethod: 'clinical testing',
    ...SENDING,
  });
  expect(submissionSummary(form, 'hgvs').variant).toBe(form.hgvs);
});

it('sums up what will be sent', () => {
  const form = formFor(GIVEN);
  expect(submissionSummary(form, 'coords').variant).toBe('chr7:117559590 ATCT>A (GRCh38)');
  expect(submissionSummary(changed(form, { alternateAllele: '' }), 'coords').variant).toBe('chr7:117559590 (GRCh38)');
  const conditionOf = (id: string) =>
    submissionSummary({ ...form, condition: { name: 'Lynch Syndrome', db: 'OMIM', id } }, 'coords').condition;
  expect([conditionOf('613347'), conditionOf('')]).toEqual(['OMIM:613347', 'Lynch Syndrome']);
});

it('asks for a variant, a condition and a significance', () => {
  // The condition and classification taken out here are still unfilled, so they serve below to
  // make the complete form incomplete again.
  const { condition, classification, ...rest } = formFor(GIVEN);
  const complete = {
    ...rest,
    condition: { ...condition, name: 'CF' },
    classification: { ...classification, description: 'Benign' },
  };
  expect(isFormValid(complete, 'coords')).toBe(true);
  for (const incomplete of [
    { ...complete, condition },
    { ...complete, classification },
    changed(complete, { start: 0 }),
    changed(complete, { start: null }),
    changed(complete, { chromosome: '' }),
    { ...complete, observation: { ...complete.observation, affectedStatus: '' } },
  ]) {
    expect(isFormValid(incomplete, 'coords')).toBe(false);
  }
  // The same form fails in HGVS mode because its expression is empty; coordinates do not count
  // there.
  expect(isFormValid(complete, 'hgvs')).toBe(false);
});

// The space after Status survives in the third case because a line follows it; in the last it is
// trimmed off.
it.each([
  [{ statusCode: 200, message: 'Fine.' }, 'Status 200\nFine.'],
  [{ statusCode: 201, id: 'SUB1' }, 'Status 201\nSubmission ID: SUB1'],
  [{ details: 'Why' }, 'Status \nWhy'],
  [{}, 'Status'],
])('words the answer %j', (answer, text) => expect(outcomeText(answer)).toBe(text));
