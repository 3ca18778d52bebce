/*
 * Drives the region page through its form, faked HTTP answers and its table, and checks what the
 * user then sees. Every test starts with submit, which mounts the page and sends the form. The
 * requests are then answered in the order in which the page makes them: the gene if one was typed,
 * the variants, then their annotations. An answer given out of turn would find no request waiting.
 */
import { provideRouter } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { type ExportRow, toSheet } from '../../query/export/sheet';
import { mount } from '../../query/query.fixture';
import { all, answer, answeredRequest, first, press, rendered, textOf, type } from '../../screen.fixture';
import { PageVariantsByRegionComponent } from './page-variants-by-region';

/**
 * Stands in for the real export, so that a test can read the rows handed over instead of opening a
 * file.
 */
const saveVisibleAsXlsx = vi.fn<(rows: ExportRow[]) => void>();

async function submit(fields: Record<string, string>): Promise<void> {
  const exporter = { provide: SaveAsXlsxService, useValue: { saveVisibleAsXlsx } };
  mount(PageVariantsByRegionComponent, {}, [provideRouter([]), exporter]);
  await rendered();
  for (const [label, text] of Object.entries(fields)) type(label, text);
  press('Submit');
  await rendered();
}

it("loads a gene's variants, and saves all pages with the samples' names", async () => {
  // Both fields are filled to show that the symbol wins: the range 1:1-2 must not reach the
  // request below.
  await submit({ 'Gene symbol': 'GJB2', 'or Range': '1:1-2' });
  await answer('GET', '/api-x/v1/genes/GJB2', { gene: { chr: '13', start: 1, end: 500 } });
  const carriers = { myHomSamples: [{ id: 3, name: 'Anna' }], myHetSamples: [] };
  // Positions 0 to 100 make 101 variants, one more than a page holds and one more than the first
  // annotation request takes.
  const variants = Array.from({ length: 101 }, (_, pos) => ({ chr: '13', pos, ref: 'A', alt: 'C', ...carriers }));
  const found = await answeredRequest('GET', '/api-x/variants-in-samples', variants);
  expect(found.params.toString()).toBe('chr=13&start=1&end=500');
  // The answered pos of -1 must lose against the variant's own position.
  await answer('POST', '/api-public/v1/variants', { variants: variants.slice(1).map(() => ({ pos: -1 })) });
  // Two genes turn the variant at position 100 into two rows, so the table has 102.
  await answer('POST', '/api-public/v1/variants', { variants: [{ acmg_by_gene: [{ gene: 'A' }, { gene: 'B' }] }] });

  // No header counts as sorted at first, so one click sorts upwards and the second downwards. Page
  // one then holds 100, 100, 99 and so on to 2, which leaves 1 and 0 for page two.
  first('th button').click();
  first('th button').click();
  expect(textOf('th > div > button')).toEqual(['pos ▼', 'chr', 'ref', 'alt', 'gene']);
  press('»');
  expect(textOf('tbody td:first-child')).toEqual(['1', '0']);
  all('tbody tr')[0]?.click();
  expect(first('a[href="/sample/3/details"]').textContent).toBe('Anna');

  type('Filter', 'acmg_verdict = Pathogenic');
  press('Apply');
  expect(textOf('[role=alert]').join('')).toBe('This table has no column "acmg_verdict".');
  expect(all('app-dataframe-table')).toEqual([]);
  press('clear filters');

  press('Export');
  press('Save all pages as .xlsx');
  await vi.waitFor(() => expect(saveVisibleAsXlsx).toHaveBeenCalled());
  const sheet = toSheet(saveVisibleAsXlsx.mock.lastCall?.[0] ?? []);
  // 102 rows and the header above them.
  expect(sheet).toHaveLength(103);
  expect(sheet[1]).toEqual(expect.arrayContaining([100, 'Anna', 'A']));
});

it('leads from a deletion without bases to the page of a CNV', async () => {
  await submit({ 'or Range': '7:1-900' });
  // The link starts at 101, one past the position, which names the base before the deletion.
  await answer('GET', '/api-x/variants-in-samples', [{ chr: '7', pos: 100, ref: 'N', alt: '<DEL>', end: 500 }]);
  await answer('POST', '/api-public/v1/variants', { variants: [{}] });
  first('tbody tr').click();
  expect(first('app-minimal-row-details a').getAttribute('href')).toBe('/cnv/hg38/DEL%207-101-500');
});

// A 404 gets the page's own text although the answer has a message; for other failures that
// message is shown.
it.each([
  [404, "Gene NOPE couldn't be translated to a genomic region. Type by hand."],
  [503, 'Too busy.'],
])('ends a load that fails with %i, and says why', async (status, text) => {
  await submit({ 'Gene symbol': 'NOPE' });
  await answer('GET', '/api-x/v1/genes/NOPE', { message: 'Too busy.' }, status);
  expect(textOf('app-inline-error')).toContain(text);
  expect(all('app-dataframe-table, .loading')).toEqual([]);
});

it('leaves no rows of the last region under a text that is none', async () => {
  await submit({ 'or Range': '7:1-900' });
  await answer('GET', '/api-x/variants-in-samples', [{ chr: '7', pos: 100, ref: 'A', alt: 'C' }]);
  await answer('POST', '/api-public/v1/variants', { variants: [{}] });
  expect(all('app-dataframe-table')).toHaveLength(1);
  // This text fails before any request is made, so there is nothing to answer.
  type('or Range', 'chr7');
  press('Submit');
  await rendered();
  expect(textOf('app-inline-error').join('')).toContain('"chr7" is no range.');
  expect(all('app-dataframe-table')).toEqual([]);
});
