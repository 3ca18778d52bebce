/*
 * Drives the rendered submission form against a test API, from the entry of data through the
 * summary to the upload. Each test opens the component with address values, acts on it by label or
 * button text, and waits for rendering where the next step needs it. One follows a failed upload
 * into a successful retry; the other checks the stop field across a change of mode.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { provideTestApi } from '../../frame/api/api.fixture';
import { answer, buttons, first, press, rendered, textOf, type } from '../../screen.fixture';
import { ClinvarSubmissionComponent } from './clinvar-submission';

const RESOURCE = '/api-x/v1/clinvar-submission/germline';

async function open(given: Record<string, string>): Promise<void> {
  TestBed.configureTestingModule({ providers: [provideTestApi()] });
  const { componentRef } = TestBed.createComponent(ClinvarSubmissionComponent);
  // The inputs are set before the first rendering, because the component reads them once in
  // ngOnInit.
  for (const [name, value] of Object.entries(given)) componentRef.setInput(name, value);
  await rendered();
}

it('sends what was entered, and says what became of it', async () => {
  await open({ chr: '7', pos: '117559590', ref: 'ATCT', alt: 'A', gene: 'CFTR' });
  // The variant is complete from the address, but condition and significance are still empty.
  expect(buttons('Review & Submit')[0]?.disabled).toBe(true);
  type('Condition Name', 'Cystic fibrosis');
  type('Significance', 'Pathogenic');
  press('Review & Submit');
  await rendered();
  expect(textOf('.facts dd').slice(0, 4)).toEqual([
    'chr7:117559590 ATCT>A (GRCh38)',
    'CFTR',
    'Cystic fibrosis',
    'Pathogenic',
  ]);

  expect(buttons('Upload to ClinVar')[0]?.disabled).toBe(true);
  // A field of the kind "password" would be offered for saving.
  expect(first('#clinvar-key').getAttribute('type')).toBe('text');
  type('SP-API-KEY', 'key');
  press('Upload to ClinVar');
  await rendered();
  expect(buttons('Submitting...')[0]?.disabled).toBe(true);
  // A refusal arrives here as an ordinary answer with success false, not as an HTTP failure. The
  // stop was never typed: it is the last base of ATCT, 117559590 + 3.
  expect(await answer('POST', RESOURCE, { success: false, statusCode: 401, message: 'No key.' })).toMatchObject({
    start: 117559590,
    stop: 117559593,
    referenceAllele: 'ATCT',
    significance: 'Pathogenic',
    apiKey: 'key',
    dryRun: false,
  });
  expect(textOf('app-notice')).toEqual(['Status 401 No key.']);

  // The button that reports the failure also sends again. The second answer has no success field
  // and still counts as a success, since only an explicit false is an error.
  press('⚠ Submission Failed');
  await answer('POST', RESOURCE, { id: 'SUB1', statusCode: 201 });
  expect([textOf('app-notice'), buttons('✓ Submission Successful')]).toEqual([
    ['Status 201 Submission ID: SUB1'],
    [expect.anything()],
  ]);
  press('Back to Edit');
  expect(first('[placeholder="e.g., Lynch Syndrome"]')).toHaveProperty('value', 'Cystic fibrosis');
});

it('leaves the stop to the user unless both alleles are given, and comes back from HGVS with all values', async () => {
  // Without ref and alt the stop field stays enabled.
  await open({ pos: '120' });
  type('Stop', '125');
  press('HGVS Expression');
  await rendered();
  press('Coordinates');
  await rendered();
  const numbers = ['Start', 'Stop'].map((label) => {
    // Finds the field through the for attribute of its label, so the test does not depend on how
    // ids are made.
    const id = [...document.querySelectorAll('label')].find((one) => one.textContent === label)?.getAttribute('for');
    return first(`[id="${id}"]`);
  });
  expect(numbers.map((field) => [Reflect.get(field, 'value'), Reflect.get(field, 'disabled')])).toEqual([
    ['120', false],
    ['125', false],
  ]);
});
