/*
 * Drives the page through its rendered controls and answers its HTTP requests by hand. `open`
 * builds the page, a press changes it, and `answerOneRow` then takes the request that followed,
 * answers it and hands it back for its body and parameters to be checked. A request has to be
 * answered before the grid can be read.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideToastr } from 'ngx-toastr';
import { describe, expect, it } from 'vitest';
import { expectRequest, provideTestApi, settle } from '../../frame/api/api.fixture';
import { provideTooltips } from '../../frame/boot/tooltips';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { first, press, textOf } from '../../screen.fixture';
import { PageVbrowser2 } from './page-vbrowser2';

function open() {
  TestBed.configureTestingModule({
    providers: [
      provideTestApi(),
      { provide: SaveAsXlsxService, useValue: {} },
      provideToastr(),
      provideRouter([]),
      provideTooltips(),
    ],
  });
  const page = TestBed.createComponent(PageVbrowser2).componentRef;
  // The slash here and the space in the file name are there to be escaped: `request` expects
  // `S%2F1` and `a%20b.vcf` in the URL.
  page.setInput('sampleId', 'S/1');
  page.setInput('filename', 'a b.vcf');
}

function request() {
  // Runs the pending effects first, as the page's resource sends its request from one.
  TestBed.tick();
  return expectRequest('POST', '/api-x/vbrowser/S%2F1/a%20b.vcf');
}

async function answerOneRow() {
  // Every answer brings a new `fields` array with the same content, which the page must treat as
  // unchanged for a hidden column to stay hidden.
  const open = request();
  const fields = [
    { name: 'gene', type: 'Boolean' },
    { name: 'pos', type: 'Integer' },
  ];
  const calls = { sample: 'Mum', isPedigreeChild: false, otherGenotypes: [] };
  open.flush({ fields, records: [{ _row_number: 1, gene: 'TP53', pos: 1234 }], calls });
  await settle();
  return open.request;
}

describe('PageVbrowser2', () => {
  it("builds each query on the one before, and keeps the user's layout from answer to answer", async () => {
    open();
    const { body, params } = await answerOneRow();
    expect([body, params.get('pageSize')]).toEqual([{}, '100']);
    press('Column menu');
    press('Hide');
    // With `gene` hidden, the first header left is `pos`, so the sort expected below names that
    // column.
    first('[role=columnheader] .truncate').click();
    await answerOneRow();
    press('Next page');
    // The sort is still there after the page change, and the second page of 100 rows starts at
    // offset 100.
    expect((await answerOneRow()).body).toEqual({
      orderByColumns: [{ name: 'pos', ascending: true, nullsLast: true }],
      offset: 100,
    });
    expect(textOf('.grid-cell')).toEqual(['1,234']);
  });

  it('says whose genotypes it shows, and keeps what was typed for a notebook that it lacks', async () => {
    open();
    await answerOneRow();
    expect(textOf('app-whose-calls b')).toEqual(['Mum']);
    first('.grid-cell').click();
    await settle();
    press('Add to Workspace');
    await settle();
    Object.assign(first('textarea'), { value: 'segregates' });
    press('Tier 1');
    press('Add');
    await settle();
    // The refusal leaves the dialog open, so the text and the chosen tier can still be read from
    // it below.
    expect(textOf('[role=dialog] [role=alert]')).toEqual(['This page has no notebook.']);
    expect(Reflect.get(first('textarea'), 'value')).toBe('segregates');
    expect(textOf('[role=dialog] [aria-pressed=true]')).toEqual(['Tier 1']);
  });

  it('shows a failure as one, until a request works again', async () => {
    open();
    request().flush({ detail: 'No such file.' }, { status: 404, statusText: 'Not Found' });
    await settle();
    expect(textOf('app-data-grid [role=alert] p')).toEqual(['Query failed', 'No such file.']);
    // The columns outlive the failure, and paging sends a new request whose good answer replaces
    // the error with rows.
    press('Next page');
    await answerOneRow();
    expect(textOf('.grid-cell')).toEqual(['TP53', '1,234']);
  });
});
