/*
 * Runs the store of a table tab through its real requests, with the server's answers given one by
 * one by the fixtures. Opening a tab already leaves a first page request waiting, which each test
 * answers, replaces or cancels. Calls that fetch are started without being awaited, because they
 * settle only after the test has answered them. The tests cover which columns are asked for, how a
 * newer query ends an older one, when a failure is shown, and what is asked before an export.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { allOf } from '#shared/query-model';
import { settle } from '../../frame/api/api.fixture';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { answer, answeredRequest } from '../../screen.fixture';
import { answerColumns, answerPage, DESCRIPTOR, nextRequest, openTableTab, row, TABLE } from './table-tab.fixture';

const SEARCH = `${TABLE}/records/search`;

describe('DataStore', () => {
  it('shows the first page although presets and settings failed', async () => {
    const { data, toastr } = await openTableTab();
    expect(data.isLoading()).toBe(true);
    // Compared as JSON text, which leaves out undefined keys. The body therefore shows that a
    // fresh tab sends no conditions and no list of columns.
    expect(JSON.stringify((await answerPage(row(1))).body)).toBe('{"skipCount":true}');
    expect([data.rowData(), data.isLoading()]).toEqual([[row(1)], false]);
    expect(toastr.error).not.toHaveBeenCalled();
  });

  it('opens in the default view, and asks for hidden identifier columns too', async () => {
    const columns = [
      { name: 'gene', visible: true },
      { name: 'pos', visible: false },
    ];
    const { data } = await openTableTab({
      views: [{ name: 'Mine', fullName: 'me/Mine', columns }],
      settings: { defaultViewPresets: [{ semanticDescriptor: DESCRIPTOR, selectedColumnsFullName: 'me/Mine' }] },
    });
    // The view hides pos, yet it is in the request, after the shown ones: the store reads the
    // identifiers of each row from the page. The view doesn't name chrom at all, and it is asked
    // for too.
    expect((await answerPage()).body.columns).toEqual(['gene', 'chrom', 'pos']);
    expect(data.appliedDefaultViewPresetName()).toBe('Mine');
  });

  it("keeps hidden columns hidden until the columns are loaded anew, and asks for what the row's bar reads", async () => {
    const { data } = await openTableTab();
    await answerPage();
    // Not awaited, since the promise settles only after the page below has been answered.
    void data.onColumnsChanged(
      data.columnsAvailable().map((column) => ({ ...column, visible: column.key !== 'gene' })),
    );
    // The hidden gene is still asked for, while the list below keeps it marked as hidden.
    expect((await answerPage()).body.columns).toEqual(['chrom', 'pos', 'gene']);
    expect(data.columnsAvailable().map((column) => column.visible)).toEqual([true, true, false]);

    // Moves away from the first page so that the switch has an offset to reset. The switch
    // supersedes this request.
    void data.updateStructuredQuery({ ...data.structuredQuery(), offset: 200 });
    void data.switchDatabase('layer', true);
    await answerColumns();
    const request = await answerPage();
    // After the reload no column is hidden any more, so the request names none, and the offset of
    // 200 is back to 0.
    expect([request.params.get('databaseId'), request.body.columns, request.body.offset]).toEqual([
      'layer',
      undefined,
      0,
    ]);
  });

  it('offers the filter presets whose columns the table has, in any case', async () => {
    // GENE fits the column gene in spite of its case. The table has no column depth, and the
    // preset without conditions isn't offered either.
    const on = (column: string) => ({ name: column, conditions: allOf([{ column, operator: 'NOT_EMPTY' }]) });
    const { data } = await openTableTab({ filters: [on('GENE'), on('depth'), { name: 'no list' }] });
    expect(data.filterPresets().map(({ name }) => name)).toEqual(['GENE']);
  });

  it('takes back the page and the count of an older query', async () => {
    const { data, toastr } = await openTableTab();
    const oldPage = await nextRequest('POST', SEARCH);
    // The count hangs on the abort signal of the current page request, so it has to be started
    // while that page is still open.
    void data.fetchExactCount();
    const oldCount = await nextRequest('POST', SEARCH);

    void data.updatePageSize(50);
    await settle();
    expect([oldPage.cancelled, oldCount.cancelled]).toEqual([true, true]);
    // The new page is loading, and the flag of the count is cleared by the new fetch, not by the
    // count that was cut off.
    expect([data.isLoading(), data.isLoadingExactCount()]).toEqual([true, false]);
    await answerPage(row(2));
    expect([data.rowData(), data.exactTotalCount(), data.isLoading()]).toEqual([[row(2)], null, false]);
    expect(toastr.error).not.toHaveBeenCalled();
  });

  it('shows a failed query as a failure, without the rows before it', async () => {
    const { data, toastr } = await openTableTab();
    await answerPage(row(1));
    void data.fetchRecords();
    await answer('POST', SEARCH, { detail: 'No such column.' }, 500);
    // The row of the first page is gone too: rows of an earlier query under a failed one would
    // pass for its result.
    expect([data.fetchError(), data.rowData(), data.isLoading()]).toEqual(['No such column.', [], false]);
    expect(toastr.error).toHaveBeenCalledWith('No such column.', 'Error');
    expect(toastr.remove).not.toHaveBeenCalled();

    void data.fetchRecords();
    // Checked before the new answer, as the old notice goes when the next query starts and not
    // when it succeeds.
    expect(toastr.remove).toHaveBeenCalledExactlyOnceWith(2);
    await answerPage(row(1));
  });

  it('keeps a failure to itself while another table is on screen', async () => {
    const { data, toastr } = await openTableTab();
    // Leaving doesn't cancel the request. Its failure is still stored for the return to this
    // table, but no notice appears.
    data.leave();
    await answer('POST', SEARCH, { detail: 'No such column.' }, 500);
    expect([data.fetchError(), toastr.error.mock.calls]).toEqual(['No such column.', []]);
  });

  it('is silent once its tab has closed', async () => {
    const { data, toastr } = await openTableTab();
    const page = await nextRequest('POST', SEARCH);
    data.dispose();
    // Disposing has emptied the active database, so this returns without a request, which `verify`
    // confirms.
    await data.fetchRecords();
    expect(page.cancelled).toBe(true);
    TestBed.inject(HttpTestingController).verify();
    expect(toastr.error).not.toHaveBeenCalled();
  });

  it('asks before it exports the first rows of a file, and exports the shown columns in their order', async () => {
    const { data, saveBlob } = await openTableTab();
    // A page with `firstRows` marks the file as partly loaded, which is what makes the export
    // count and ask first.
    await answer('POST', `${TABLE}/records/search`, { records: [], firstRows: 1000 });
    // Closes the first dialog without a choice and agrees to the second.
    const ask = vi.fn().mockResolvedValueOnce(undefined).mockResolvedValue(true);
    TestBed.inject(DialogService).open = ask;
    // Reversed, so that the order in the export can come only from the kept layout.
    const columns = data.columnsAvailable().toReversed();
    data.keepLayout({ columns, viewName: null });
    const count = () => answer('POST', `${TABLE}/records/search`, { records: [], totalSize: 7, firstRows: 1000 });

    // Both at once, because the export waits for the count that is answered here. It ends after
    // the refusal, and `verify` shows that no file was requested.
    await Promise.all([data.exportAllPages('csv'), count()]);
    expect(ask.mock.lastCall).toContainEqual({ rowCount: 7, firstRows: 1000 });
    TestBed.inject(HttpTestingController).verify();

    void data.exportAllPages('csv');
    await count();
    // The dialog opens only after the answered count has passed through several promises, so the
    // test waits for the call.
    await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(2));
    const query = await answer('POST', `${TABLE}/records/export-csv`, new Blob());
    expect(query).toMatchObject({ columns: columns.map(({ key }) => key) });
    expect(saveBlob).toHaveBeenCalledOnce();
  });

  it('asks once before a large export', async () => {
    const { data, toastr, saveBlob } = await openTableTab();
    await answer('POST', `${TABLE}/records/search`, { records: [] });
    const ask = vi.fn().mockResolvedValue(true);
    TestBed.inject(DialogService).open = ask;
    // The refusal comes as a Blob, the response type of the export request. The same one answers
    // both tries: 9 rows with 5 allowed.
    const tooLarge = new Blob([JSON.stringify({ rowCount: 9, maxRows: 5, message: 'Too many rows.' })]);

    const refused = data.exportAllPages('csv');
    await answer('POST', `${TABLE}/records/export-csv`, tooLarge, 500);
    await vi.waitFor(() => expect(ask).toHaveBeenCalled());
    // The second try carries force. Its refusal is shown as an error and opens no second dialog,
    // hence the single call below.
    const forced = await answeredRequest('POST', `${TABLE}/records/export-csv`, tooLarge, 500);
    await refused;
    expect([forced.params.get('force'), ask.mock.calls.length]).toEqual(['true', 1]);
    expect(toastr.error).toHaveBeenCalledWith('Too many rows.', 'Error');
    expect(toastr.success).not.toHaveBeenCalled();

    void data.exportAllPages('xlsx');
    await answer('POST', `${TABLE}/records/export-xlsx`, new Blob());
    expect(saveBlob).toHaveBeenCalledWith(expect.any(Blob), 'mrv-variants-all.xlsx', [
      { name: 'Excel', extensions: ['xlsx'] },
    ]);
    expect(toastr.success).toHaveBeenCalledWith('Export saved');
  });
});
