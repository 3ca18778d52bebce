/*
 * Drives the batch page from pasted text to its table, with the requests answered by hand, and
 * checks the row building on its own. The cases guard above all that lines, converted variants and
 * annotated records stay matched when some lines fail.
 */
import { provideRouter } from '@angular/router';
import { expect, it } from 'vitest';
import { mount } from '../../query/query.fixture';
import { all, answer, buttons, first, press, rendered, textOf } from '../../screen.fixture';
import { rowsOf } from './batch-rows';
import { PageVariantMultipleComponent } from './page-variant-multiple';

const variant = (pos: number) => ({ chr: '7', pos, ref: 'A', alt: 'G' });

/**
 * Leaves the page at its confirm step. The input event is needed for the page to take over the
 * text.
 */
async function extract(text: string): Promise<void> {
  mount(PageVariantMultipleComponent, {}, [provideRouter([])]);
  const area = first('textarea');
  Object.assign(area, { value: text }).dispatchEvent(new Event('input'));
  await rendered();
  press('Extract Data');
  await rendered();
}

it('keeps each record on its own line when a line before it fails', async () => {
  await extract('junk\n \n rs1 \n7-2-A-G');
  press('Submit Extracted Data');
  await rendered();
  // The first line has no position and becomes a remark. The second has two readings: position 1
  // is placed, and 9 appears only in the note.
  const converted = [{ variants: [{}] }, { variants: [variant(1), variant(9)] }, { variants: [variant(2)] }];
  expect(await answer('POST', '/api-public/v1/convert', converted)).toEqual(['junk', ' rs1 ', '7-2-A-G']);
  // Only placed lines are annotated, so the first record belongs to "rs1", not to "junk".
  const variants = [{ ...variant(1), gene: 'ONE' }, variant(2)];
  expect(await answer('POST', '/api-public/v1/variants', { variants })).toEqual([variant(1), variant(2)]);

  expect(textOf('app-notice li')).toEqual([
    'junk: Could not parse variant',
    expect.stringMatching(/^rs1 ?: It can also mean 7-9-A-G/),
  ]);
  expect(textOf('tbody td:is(:nth-child(1), :nth-child(6))')).toEqual(['rs1', 'ONE', '7-2-A-G', '']);
  all('tbody tr')[1]?.click();
  await rendered();
  expect(first('app-minimal-row-details a').getAttribute('href')).toBe('/variant/hg38/7-2-A-G');
});

// Only the conversion is answered, because its failure ends the run before any annotation is
// requested.
it('says that a request failed, in place of a table', async () => {
  await extract('7-2-A-G');
  press('Submit Extracted Data');
  await rendered();
  await answer('POST', '/api-public/v1/convert', { message: 'Too busy.' }, 503);
  expect(textOf('[role=alert]').join()).toMatch(/could not be annotated.*Too busy/);
  expect(all('table')).toEqual([]);
});

// Blank lines extract to an empty list, and going back clears the text, which disables the button.
it('leads back from a text of blank lines', async () => {
  await extract(' \n');
  press('Back');
  await rendered();
  expect(buttons('Extract Data')[0]?.disabled).toBe(true);
});

// A gene's fields override the record's: the entry without a gene keeps "A", and `consequences` is
// dropped. An empty gene list leaves the single row unchanged.
it('gives each classified gene a row', () => {
  const record = { gene: 'A', pos: 1, consequences: [{}], acmg_by_gene: [{ gene: 'B' }, { points: 3 }] };
  expect(rowsOf('line', record)).toEqual([
    { variant: 'line', gene: 'B', pos: 1 },
    { variant: 'line', gene: 'A', pos: 1, points: 3 },
  ]);
  expect(rowsOf('line', { acmg_by_gene: [] })).toEqual([{ variant: 'line', acmg_by_gene: [] }]);
});
