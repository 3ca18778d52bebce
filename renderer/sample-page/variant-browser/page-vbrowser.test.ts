/*
 * Exercises the variant browser page from outside, by pressing its buttons and checking both the
 * requests sent and the text shown. Each test begins with open, which answers the page's three
 * first requests, and then plays the server for whatever follows. Unanswered requests are used on
 * purpose to see what is cancelled or sent twice.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideToastr } from 'ngx-toastr';
import { describe, expect, it, vi } from 'vitest';
import { allOf } from '#shared/query-model';
import { expectRequest, provideTestApi, takeRequests } from '../../frame/api/api.fixture';
import { provideTooltips } from '../../frame/boot/tooltips';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { answer, buttons, first, press, rendered, textOf } from '../../screen.fixture';
import { startQuery } from './browser-queries';
import { PageVbrowserComponent } from './page-vbrowser';

/**
 * The space and the # of the file name have to arrive encoded, or the # would cut off the rest of
 * the path.
 */
const A = '/api-x/vbrowser/A/a%20%231.vcf';
const NAMES = ['chr', 'pos', 'ref', 'alt', 'qual', 'gene'];
const saveBlob = vi.fn();

/**
 * One record under a total of 500, with the gene as the mark by which a test tells the answers
 * apart.
 */
function pageOf(gene: string, names = NAMES) {
  const records = [{ _row_number: 1, chr: '17', pos: 5, ref: 'C', alt: 'T', qual: 0, gene }];
  return { fields: names.map((name) => ({ name, type: 'String' })), records, totalSize: 500, offset: 0 };
}

/**
 * Answers the saved filters, the sample and the first page of rows. The body of that last request
 * must be the start query, which each test can therefore rely on.
 */
async function open(filters: object[] = []) {
  const exporter = { provide: FileExporter, useValue: { saveBlob } };
  TestBed.configureTestingModule({
    providers: [provideTestApi(), provideToastr(), provideRouter([]), provideTooltips(), exporter],
  });
  const page = TestBed.createComponent(PageVbrowserComponent).componentRef;
  page.setInput('sampleId', 'A');
  page.setInput('filename', 'a #1.vcf');
  await answer('GET', '/api-x/sql-queries', filters);
  await answer('GET', '/api2/sample/details', { summary: { name: 'Anna' } });
  expect(await answer('POST', A, pageOf('TP53'))).toEqual(startQuery);
  return page;
}

const headings = () => textOf('app-dataframe-table th[scope]');

describe('PageVbrowserComponent', () => {
  it("never shows one sample's rows, name or filter under another's", async () => {
    const page = await open();
    press('gene', 1);
    await rendered();
    // Sorting has sent this request, and it is left open while the sample changes. It must be
    // cancelled, or a late answer could put the rows of A under the name of B.
    const late = expectRequest('POST', A);
    page.setInput('sampleId', 'B');
    await rendered();

    expect(late.cancelled).toBe(true);
    expect(textOf('h1')).toEqual(['B']);
    expect(document.body.textContent).not.toContain('TP53');
    // The sorting chosen for A must not carry over: B is asked with the start query again.
    expect(await answer('POST', '/api-x/vbrowser/B/a%20%231.vcf', pageOf('BRCA2'))).toEqual(startQuery);
    expect(textOf('td')).toContain('BRCA2');
  });

  it('keeps the chosen columns while the answers name the same ones', async () => {
    await open();
    expect(headings()).toEqual(['localization', 'gene', 'qual']);
    press('Show column');
    press('chr', 1);
    // The same names in reverse order count as the same columns, so chr stays where it was put,
    // before gene.
    await answer('POST', A, pageOf('TP53', NAMES.toReversed()));
    expect(headings()).toEqual(['localization', 'chr ▲', 'gene', 'qual']);

    press('chr ▲');
    // A second press on the sorted column turns the direction, which here affects pos while chr
    // stays ascending. The answer also brings a new column, gt, so the default columns return and
    // chr is hidden again.
    expect(await answer('POST', A, pageOf('TP53', [...NAMES, 'gt']))).toMatchObject({
      orderByColumns: [
        { name: 'chr', ascending: true },
        { name: 'pos', ascending: false },
      ],
    });
    expect(headings()).toEqual(['localization', 'gene', 'gt', 'qual']);
  });

  it("shows a family's other genotypes beside gt, and warns when that is merely the first sample's", async () => {
    (await open()).setInput('sampleId', 'B');
    const calls = { sample: 'Aunt', isPedigreeChild: false, otherGenotypes: ['fmt_GT_kid'] };
    // The fields name fmt_GT_kid before gt, yet it must appear after gt, as its place follows from
    // the defaults. The calls belong to a sample that is not known to be the child, hence the
    // warning.
    await answer('POST', '/api-x/vbrowser/B/a%20%231.vcf', { ...pageOf('', [...NAMES, 'fmt_GT_kid', 'gt']), calls });
    expect(headings()).toEqual(['localization', 'gene', 'gt', 'fmt_GT_kid', 'qual']);
    expect(textOf('header p').join()).toMatch(/Aunt, .*may not be the patient/);
  });

  it("offers the saved filters that fit, and keeps the table's order under them", async () => {
    // GENE fits the column gene despite its case, while the file has no vaf, so the second filter
    // is not offered. The first one brings a sort of its own, which must not reach the request.
    const on = (column: string) => allOf([{ column, operator: 'NOT_EMPTY' }]);
    await open([
      { name: 'fits', fullName: 'me/fits', conditions: { ...on('GENE'), sort: [{ name: 'qual' }] } },
      { name: 'foreign', fullName: 'me/foreign', conditions: on('vaf') },
    ]);
    expect(buttons('foreign')).toEqual([]);
    press('fits');
    expect(await answer('POST', A, { detail: 'Out of memory.' }, 500)).toEqual({
      ...startQuery,
      conditions: on('GENE'),
      offset: 0,
    });
    expect(textOf('header [role=status]')).toEqual(['Subscription error']);
    expect(textOf('[role=alert]').join()).toContain('Out of memory.');
  });

  // Changing the size writes two signals, the page size and the query's offset, and the request
  // depends on both. They have to end up in one request, not two.
  it('asks once for a new page size', async () => {
    await open();
    Object.assign(first('app-dataframe-pagination select'), { value: '50' }).dispatchEvent(new Event('change'));
    await rendered();
    expect(takeRequests(A).map(({ request }) => request.params.get('pageSize'))).toEqual(['50']);
  });

  it("says in the server's words why an export failed, and saves nothing", async () => {
    await open();
    press('Export');
    press('Save all pages as .xlsx');
    // The export asks for a file, so a failure also arrives as a Blob, with the JSON of the error
    // inside.
    TestBed.inject(HttpTestingController)
      .expectOne(`${A}/export-xlsx`)
      .flush(new Blob(['{"detail":"Too many rows."}']), { status: 400, statusText: '400' });
    // The contents of a Blob can be read only asynchronously, so the message takes a moment to
    // appear.
    await vi.waitFor(() => expect(textOf('header [role=status]')).toEqual(['Too many rows.']));
    expect(saveBlob).not.toHaveBeenCalled();
  });

  // After the failed viewer is hidden, the details must be back, with their link built from the
  // record's chr, pos, ref and alt.
  it('leads back from a read file that the genome browser cannot show', async () => {
    (await open()).setInput('bam', 'reads.sam');
    press('Details');
    press('Embedded IGV Viewer');
    expect(textOf('app-inline-error')).toContain('Unsupported format');
    press('Hide IGV Viewer');
    expect(first('app-vbrowser-variant-details a').getAttribute('href')).toBe('/variant/hg38/17-5-C-T');
  });
});
