/*
 * Drives `DataTableView` mostly through its rendered DOM, with a test API in place of a server and
 * spies on the outputs. `show()` binds a table of three rows and returns the view, the spies and
 * `bind`, which changes inputs later on. The view emits queries without storing them, so a test
 * that needs the next state has to bind it itself. Outputs of the filter bar are emitted directly
 * where typing into it is not the subject.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideToastr, ToastrService } from 'ngx-toastr';
import { describe, expect, it, vi } from 'vitest';
import { errorMessage } from '#shared/error-message';
import { allOf, type Condition } from '#shared/query-model';
import { provideTestApi, settle } from '../../frame/api/api.fixture';
import { CopyService } from '../../frame/browser/copy-service';
import { VariantsTableFilterBar } from '../../query/bar/variants-table-filter-bar';
import { buildTableColumns } from '../../query/columns/table-column';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { all, answer, first, hitKey, press, rightClick, textOf } from '../../screen.fixture';
import { DataTableView } from './data-table-view';

/**
 * Two columns share the heading "DP" and one is headed "1001". An object keyed by heading would
 * merge the first two and list the numeric one first, so these names show whether code goes by key
 * and keeps the order.
 */
const columns = buildTableColumns(
  [
    { name: 'chrom', role: 'CHROMOSOME', sortable: false },
    { name: 'pos', label: 'DP', role: 'START', type: 'INTEGER' },
    { name: 'end', label: 'DP', role: 'END', type: 'INTEGER' },
    { name: 'note', label: '1001' },
  ],
  [],
);
/**
 * Row 1 has `pos` 1001, the number found in the expected queries, keys and copied text. Numbering
 * from 0 also covers a row number that is falsy, and `note` is an empty cell in each row.
 */
const rows = (...ids: number[]) =>
  ids.map((id) => ({ _row_number: id, chrom: 'chr1', pos: id + 1000, end: 2000, note: null }));
const equals = (column: string, value: number): Condition => ({ column, operator: 'EQUAL', value });
/**
 * The row number needs its quotes: an unquoted attribute value may not begin with a digit in CSS.
 */
const cell = (id: number, key: string) => `[data-row="${id}"] [data-column=${key}]`;
/**
 * A click toggles the box, so a second call for the same row unticks it.
 */
const tick = (id: number) => first(`[data-row="${id}"] input`).click();
const marker = (id: number) => first(`[data-row="${id}"] [title="Include in the workspace"]`);
const range = () => textOf('[aria-label="Rows shown"]')[0];

function show(inputs: Record<string, unknown> = {}) {
  const exporter = { saveVisibleAsCsv: vi.fn() };
  TestBed.configureTestingModule({
    providers: [provideTestApi(), provideToastr(), { provide: SaveAsXlsxService, useValue: exporter }],
  });
  const fixture = TestBed.createComponent(DataTableView);
  // The tick runs change detection and effects, so the DOM can be read right after a call.
  const bind = (values: Record<string, unknown>) => {
    for (const [name, value] of Object.entries(values)) fixture.componentRef.setInput(name, value);
    TestBed.tick();
  };
  // The empty query replaces the view's default, which sorts by `pos`. Emitted queries therefore
  // contain just what the test's own inputs and actions put there. `inputs` is spread last so that
  // it wins over these values.
  bind({
    columnsAvailableInput: columns,
    rowData: rows(0, 1, 2),
    structuredQuery: {},
    variantActionsEnabled: true,
    ...inputs,
  });

  const view = fixture.componentInstance;
  const [query, added, removed] = [vi.fn(), vi.fn(), vi.fn()];
  view.structuredQueryChanged.subscribe(query);
  view.addToWorkspace.subscribe(added);
  view.removeFromWorkspace.subscribe(removed);
  const bar = fixture.debugElement.query(By.directive(VariantsTableFilterBar)).injector.get(VariantsTableFilterBar);
  return { view, bind, query, added, removed, bar, exporter };
}

it('keeps a comment that a stray click beside its form would lose, and takes none for a closed notebook', () => {
  const { added, removed, bind } = show({ sampleId: 's', databaseId: 'd', identifierColumnIds: ['pos'] });
  const box = () => {
    // The check narrows the type, so that `value` can be read without a cast.
    const element = first('app-add-variant-popup textarea');
    return element instanceof HTMLTextAreaElement ? element : expect.fail('No text area');
  };
  const open = (id: number) => marker(id).click();
  // Setting `value` by script fires no event, so the view hears of the text only through this
  // dispatched one.
  const write = (text: string) => Object.assign(box(), { value: text }).dispatchEvent(new Event('input'));
  open(1);
  write('De novo');
  first('.cdk-overlay-backdrop').click();
  // Row 1 now counts as held, and a click on its marker would normally remove it. The unsent
  // comment makes the click open the form again instead, hence the empty list of removals.
  bind({ workspaceVariantKeys: ['{"pos":"1001"}'] });
  open(1);
  expect([box().value, removed.mock.calls]).toEqual(['De novo', []]);
  // Unlike the click on the backdrop, "Cancel" throws the text away, so the next form starts
  // empty.
  press('Cancel');
  bind({ workspaceVariantKeys: [] });
  open(1);
  expect(box().value).toBe('');

  write('Ask the lab');
  // The notebook closes while the form is open. "Add" then leaves the text in place and gives the
  // reason as an alert.
  bind({ notebookClosed: 'This notebook is final.' });
  press('Add');
  expect([box().value, textOf('app-add-variant-popup [role=alert]')]).toEqual([
    'Ask the lab',
    ['This notebook is final.'],
  ]);
  press('Cancel');
  // Opened anew, the closed notebook shows its notice and no form at all.
  open(1);
  expect([textOf('[aria-label="Notebook closed"] p'), all('app-add-variant-popup')]).toEqual([
    ['This notebook is final.'],
    [],
  ]);
  expect(added).not.toHaveBeenCalled();
});

describe('DataTableView queries', () => {
  it('narrows an OR filter from a cell, from the first page on, and passes the rest of the query through', () => {
    const either = { op: 'OR', en: [equals('pos', 1), equals('pos', 2)] };
    const { query } = show({ structuredQuery: { conditions: either, offset: 200, columns: ['pos'] } });
    rightClick(cell(1, 'pos'));
    press('=Equals "1001"');
    // The cell's condition goes beside the old OR, under a new AND; as a third member of the OR it
    // would widen the result. The offset falls from 200 to 0, because the narrower result may have
    // no such page.
    expect(query.mock.calls).toEqual([
      [{ conditions: { op: 'AND', en: [either, equals('pos', 1001)] }, offset: 0, columns: ['pos'] }],
    ]);
    expect(all('app-cell-context-menu')).toEqual([]);
  });

  it('asks for empty cells where "Equals" is chosen on one', () => {
    const { query } = show();
    rightClick(cell(1, 'note'));
    press('=Equals ""');
    // `note` is null in row 1. The menu shows that as "", but the condition must be `EMPTY` and
    // not a comparison with an empty text.
    expect(query.mock.lastCall?.[0].conditions.en).toMatchObject([{ column: 'note', operator: 'EMPTY' }]);
  });

  it('sorts an unsortable column from its menu only', () => {
    const { query } = show();
    // A click on the heading is the usual way to sort, and `sortable: false` turns off that way
    // alone.
    first('[role=columnheader][data-column=chrom] span').click();
    expect(query).not.toHaveBeenCalled();
    press('Column menu');
    press('Add to sort');
    expect(query.mock.calls).toEqual([[{ orderByColumns: [{ name: 'chrom', ascending: true, nullsLast: true }] }]]);
  });

  it('keeps the sort for a preset from a menu, and drops its badge on the next edit by hand', () => {
    const { view, query, bar } = show({ structuredQuery: { orderByColumns: [{ name: 'pos' }] } });
    const loaded = vi.fn();
    view.loadFilterPreset.subscribe(loaded);
    const preset = { namespace: 'me', name: 'rare', fullName: 'me/rare', conditions: allOf([equals('pos', 1)]) };
    // The tick comes first, so that the name is read after the latest state has reached the bar.
    const badge = () => (TestBed.tick(), bar.activePresetName());

    // A preset chosen here goes out through `loadFilterPreset`. Paging does not touch the
    // conditions, so the badge stays.
    bar.filterSelected.emit(preset);
    press('Next page');
    expect([loaded.mock.calls, badge()]).toEqual([[[preset]], 'rare']);
    query.mockClear();
    // The unfinished text gives no query, yet it already counts as an edit and takes the badge
    // away.
    bar.rawInputSubmitted.emit('pos =');
    expect([query.mock.calls, badge()]).toEqual([[], null]);
    // By this way the view itself emits the query: the preset's conditions from offset 0, without
    // the bound sort by `pos`.
    bar.presetLoaded.emit(preset);
    expect([query.mock.calls, badge()]).toEqual([[[{ conditions: preset.conditions, offset: 0 }]], 'rare']);
  });

  it("says of a saved filter in a family that it asks for another person's calls", () => {
    // Both columns hold the same kind of call for different people. The preset was saved for the
    // child, while its `fmt_GT` is the father's column here.
    const call = (name: string, sample: string) => ({ name, call: { sample } });
    const family = [call('fmt_GT', 'Father'), call('fmt_GT_Child', 'Child')];
    const conditions = allOf([equals('fmt_GT', 1)]);
    const table = { columnsAvailableInput: buildTableColumns(family, []), structuredQuery: { conditions } };
    const { bar, bind } = show(table);
    bar.filterSelected.emit({ namespace: 'me', name: 'rare', fullName: 'me/rare', conditions, person: 'Child' });
    TestBed.tick();
    expect(textOf('[role=status]')).toContain("fmt_GT was Child's. Here it is Father's.");
    // With one sample left there is no other person to confuse, so the notice goes although the
    // same filter is still applied.
    bind({ columnsAvailableInput: buildTableColumns(family.slice(0, 1), []) });
    expect(textOf('[role=status]').join()).not.toContain('fmt_GT');
  });

  it('takes back the notice of a mistake in a filter with the next one', () => {
    const { bar } = show();
    const toastr = TestBed.inject(ToastrService);
    const report = (error: unknown) => void toastr.error(`Error: ${errorMessage(error)}`, 'Error');
    // Only the first reported error raises a toast; later calls do nothing. An empty list at the
    // end therefore means that the toast was withdrawn.
    vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue().mockImplementationOnce(report);
    bar.rawInputSubmitted.emit('pos == 1');
    expect(toastr.toasts).toHaveLength(1);
    bar.rawInputSubmitted.emit('pos = 1');
    expect(toastr.toasts).toEqual([]);
  });

  it("pages by the query's own page size", () => {
    const { query } = show({ structuredQuery: { pageSize: 50, offset: 30 } });
    press('Next page');
    press('Previous page');
    // Both steps start from the bound offset 30, as nothing binds the first query back: 30 + 50 =
    // 80, and 30 - 50 is held at 0.
    expect(query.mock.calls.map(([{ offset }]) => offset)).toEqual([80, 0]);
  });

  // A page that is not full gives the total away: offset 200 and 3 rows make 203. A full one
  // proves only a minimum, so 3 rows of size 3 at offset 3 read "6+". An empty page behind the
  // first proves nothing and reads "?", as do loading and failure. With `firstRows` the text names
  // the part that was searched, even when a count is bound.
  it.each([
    [{ structuredQuery: { offset: 200 } }, '201 - 203 of 203'],
    [{ structuredQuery: { offset: 200 }, exactTotalCount: 500 }, '201 - 203 of 500'],
    [{ structuredQuery: { offset: 3, pageSize: 3 } }, '4 - 6 of 6+'],
    [{ exactTotalCount: 1000, firstRows: 1000 }, '1 - 3 of the first 1000 rows'],
    [{ firstRows: 1000 }, '1 - 3 of 3 in the first 1000 rows'],
    [{ rowData: [] }, '0 of 0'],
    [{ rowData: [], isLoading: true }, '0 of ?'],
    [{ rowData: [], structuredQuery: { offset: 300 } }, '0 of ?'],
    [{ fetchError: 'Broken.' }, '0 of ?'],
  ])('with %j the footer reads "%s"', (inputs, text) => {
    show(inputs);
    expect(range()).toBe(text);
  });
});

describe('DataTableView sidebar', () => {
  it.each([
    ['an empty file', {}, 'This file has no variants.'],
    ['a filter without a match', { conditions: allOf([equals('pos', 1)]) }, 'Try adjusting your filters.'],
    ['a page behind the last', { offset: 100 }, 'The last page was the one before.'],
    ['a later one', { offset: 400 }, 'The last page lies further back.'],
  ])('says of %s why there are no rows', (_, structuredQuery, reason) => {
    // The total is 90. One page before offset 100 there are still rows, one page before offset 400
    // there are none. Without an offset it is the conditions that decide between the first two
    // texts.
    show({ rowData: [], structuredQuery, noRowsText: 'This file has no variants.', exactTotalCount: 90 });
    expect(textOf('app-data-grid app-screen-state p').filter(Boolean)).toEqual(['No results found', reason]);
  });

  it('says under which name the file has a gene that the filter does not find', async () => {
    const geneColumns = buildTableColumns([{ name: 'gene', role: 'GENE_SYMBOL' }], []);
    const conditions = allOf([{ column: 'gene', operator: 'EQUAL', value: 'AFG2B' }]);
    const table = { columnsAvailableInput: geneColumns, sampleId: 'S', databaseId: 'D' };
    show({ ...table, rowData: [], structuredQuery: { conditions } });
    // Both names stand for the same symbol, but only the first occurs in the records answered
    // below, so only that one may be named.
    const names = ['SPATA5L1', 'FLJ12286'].map((name) => ({ name, symbol: 'AFG2B' }));
    // The requests follow each other: first the other names of the symbol in the filter, then a
    // search of the file for those names.
    expect(await answer('POST', '/api-x/gene-panel-builder/other-names', names)).toEqual([{ symbol: 'AFG2B' }]);
    await answer('POST', '/api-x/v1/sample/S/table/databases/records/search', { records: [{ gene: 'SPATA5L1' }] });
    expect(textOf('app-data-grid app-screen-state p').at(-1)).toBe('This file calls AFG2B by another name: SPATA5L1.');
  });

  it('says how a typed variant was read, until one of its conditions is removed', () => {
    const variant = [equals('pos', 1), equals('end', 2)];
    const { bar, bind } = show({ rowData: [] });
    // The second reading has equal conditions and must replace the first. The clone makes them
    // different objects, so this works only if they are compared by content.
    bar.variantRead.emit({ readNote: 'Of another name.', conditions: structuredClone(variant) });
    bar.variantRead.emit({ readNote: 'Counted along NM_1.1.', conditions: variant });
    const reason = (...conditions: Condition[]) => {
      bind({ structuredQuery: { conditions: allOf(conditions) } });
      return textOf('app-data-grid app-screen-state p').at(-1);
    };
    // A further condition does not matter as long as both conditions of the variant are there. In
    // the next line `end` is missing, and the note goes.
    expect(reason(equals('pos', 3), ...structuredClone(variant))).toBe('Counted along NM_1.1.');
    expect(reason(equals('pos', 1))).toBe('Try adjusting your filters.');
  });

  it('asks for a variant again that was typed before the whole file could tell how it writes it', () => {
    const { bar, bind } = show({ rowData: [], firstRows: 100 });
    const conditions = [equals('pos', 1)];
    // Read while just the first 100 rows are searched, so the view stores its warning along with
    // the empty note.
    bar.variantRead.emit({ readNote: '', conditions });
    const reasonOfWholeFile = () => {
      bind({ firstRows: undefined, structuredQuery: { conditions: allOf(conditions) } });
      return textOf('app-data-grid app-screen-state p').at(-1);
    };
    expect(reasonOfWholeFile()).toMatch(/^The variant was typed while the file was loading\. Type it again/);
    // Now `firstRows` is unset. The new reading of the same conditions replaces the old one and
    // brings no warning.
    bar.variantRead.emit({ readNote: '', conditions });
    expect(reasonOfWholeFile()).toBe('Try adjusting your filters.');
  });

  it('says also of an unknown number of rows when their last page lies further back', () => {
    const { bind } = show({ rowData: [], structuredQuery: { offset: 100 } });
    const reason = () => textOf('app-data-grid app-screen-state p').at(-1);
    expect(reason()).toBe('The last page was the one before.');
    // The first empty offset, 100, has to outlast the loading state. At 200 the smallest empty
    // offset is still 100, so the last page is not the one just before.
    bind({ isLoading: true, structuredQuery: { offset: 200 } });
    bind({ isLoading: false });
    expect(reason()).toBe('The last page lies further back.');
  });

  it('asks a failed query again', () => {
    const structuredQuery = { offset: 100 };
    const { query } = show({ fetchError: 'No connection.', structuredQuery });
    press('Try again');
    // The query goes out unchanged, offset included: a retry asks for the same page.
    expect(query.mock.calls).toEqual([[structuredQuery]]);
  });

  it('opens the asked section again after the user went to another', () => {
    const { bar } = show();
    const openSection = () => all('app-accordion [role=region]').map((region) => region.getAttribute('aria-label'));
    bar.viewManagerClicked.emit();
    first('app-accordion > button').click();
    expect(openSection()).toEqual(['Filter Presets']);
    // The second request names the same section as the first. An input bound to an equal value
    // would notify nobody, so this has to be a call.
    bar.viewManagerClicked.emit();
    expect(openSection()).toEqual(['View Presets']);
  });

  it('moves a dragged column behind the one it is dropped on, and ignores a drop from elsewhere', () => {
    show();
    first('app-accordion > button:last-of-type').click();
    const send = (position: number, type: string) =>
      first(`app-column-list li:nth-child(${position})`).dispatchEvent(new Event(type));
    // Item 1, `chrom`, is dropped on item 3, `end`, and lands behind it. The drop on item 4 has no
    // `dragstart` of its own and changes nothing. The order is read from the grid's header, which
    // shows that the move reached the grid.
    send(1, 'dragstart');
    send(3, 'drop');
    send(4, 'drop');
    expect(all('app-grid-header-cell').map(({ dataset }) => dataset['column'])).toEqual([
      'pos',
      'end',
      'chrom',
      'note',
    ]);
  });
});

describe('DataTableView rows', () => {
  it('adds the rows ticked on several pages in the order ticked, and then forgets them', () => {
    const { bind, added } = show();
    tick(2);
    tick(0);
    bind({ rowData: rows(3, 4) });
    // Adds 3 and 4 to the ticks for 2 and 0, whose rows are no longer on the page. Unticking 3
    // then leaves 2, 0, 4, which is the order of ticking and not of the numbers.
    first('[aria-label="Select all rows of the page"]').click();
    tick(3);
    press('Actions');
    press('Add to Workspace');
    expect(added.mock.calls.flat()).toEqual([{ rowNumber: 2 }, { rowNumber: 0 }, { rowNumber: 4 }]);
    expect(all('input:checked')).toEqual([]);
  });

  it('goes on by keyboard from the row that the pointer ticked', () => {
    show();
    // A scripted click sends no `pointerdown`, which is the event that moves the grid's cursor to
    // row 1. From there the arrow goes to row 2, and the space bar ticks it.
    first('[data-row="1"] input').dispatchEvent(new Event('pointerdown', { bubbles: true }));
    tick(1);
    for (const key of ['ArrowDown', ' ']) hitKey('[role=grid]', key);
    expect(all('[data-row][aria-selected=true]').map(({ dataset }) => dataset['row'])).toEqual(['1', '2']);
  });

  it('tells a screen reader where the cursor is, and what the marks beside the row say', () => {
    const inputs = { sampleId: 's', databaseId: 'd', identifierColumnIds: ['pos'] };
    show({ ...inputs, structuredQuery: { offset: 100 }, workspaceVariantKeys: ['{"pos":"1001"}'] });
    tick(1);
    const said = (selector: string, ...names: string[]) => names.map((name) => first(selector).getAttribute(name));
    // The row count is offset 100 + 3 rows + 1 header row = 104. Two columns stand before the four
    // of the data, which makes 6.
    expect(said('[role=grid]', 'aria-rowcount', 'aria-colcount')).toEqual(['104', '6']);
    // Row 1 is the second of the page: 100 + 2 + 1 header row = 103. `end` is the third data
    // column behind the two leading ones, so its index is 5.
    expect(said('[data-row="1"]', 'aria-rowindex', 'aria-selected')).toEqual(['103', 'true']);
    expect(said(cell(1, 'end'), 'aria-colindex')).toEqual(['5']);
    first(cell(1, 'end')).dispatchEvent(new Event('pointerdown', { bubbles: true }));
    TestBed.tick();
    expect(said(cell(1, 'end'), 'aria-selected', 'aria-description')).toEqual(['true', 'In workspace']);
  });

  it('lets pinned columns scroll where they would cover all the others', () => {
    // All four are pinned at a width of 500, which makes 2000 together. Only the first two stay in
    // the fixed part of the header.
    show({ columnsAvailableInput: columns.map((column) => ({ ...column, width: 500, sticky: true })) });
    expect(all('.grid-header .grid-fixed [data-column]').map(({ dataset }) => dataset['column'])).toEqual([
      'chrom',
      'pos',
    ]);
  });

  it('drops ticks, highlight, actions bar and waiting popup when the same numbers come to mean other rows', () => {
    const { bind } = show({ databaseId: 'file' });
    tick(0);
    first(cell(0, 'pos')).click();
    press('Add to Workspace');
    const marks = () => all('input:checked, .is-highlighted, [role=toolbar], app-add-variant-popup');
    // One of each: a ticked box, a highlighted row, the actions bar and the popup.
    expect(marks()).toHaveLength(4);
    // The rows and their numbers stay the same and only the database changes, so the marks must
    // depend on more than the row numbers.
    bind({ databaseId: 'region' });
    expect(marks()).toEqual([]);
  });

  it('adds row 0 with its note, and removes a held row without asking', () => {
    const { added, removed } = show({
      identifierColumnIds: ['pos', 'note'],
      workspaceVariantKeys: ['{"note":"","pos":"1001"}'],
    });
    marker(1).click();
    expect([removed.mock.calls, all('app-add-variant-popup')]).toEqual([[[1]], []]);

    marker(0).click();
    press('Tier 2');
    press('Tier 4');
    // No input event follows, so the comment has to be read from the text area on sending. It
    // arrives trimmed, and the later of the two tiers wins.
    Object.assign(first('app-add-variant-popup textarea'), { value: ' keep me ' });
    hitKey('app-add-variant-popup textarea', 'Enter', { ctrlKey: true });
    marker(2).click();
    press('Tier 2');
    TestBed.tick();
    // A second press on the chosen tier takes it back. The strict comparison below then demands an
    // event without `tier` or `comment`, not one where they are undefined.
    press('Tier 2');
    press('Add');
    expect(added.mock.calls.flat()).toStrictEqual([
      { rowNumber: 0, tier: 'TIER_4', comment: 'keep me' },
      { rowNumber: 2 },
    ]);
  });

  it('closes the actions bar when its row leaves the page, and on Escape only when nothing lies above it', () => {
    const { bind } = show();
    first(cell(1, 'pos')).click();
    // Row 1 goes and comes back. The bar must stay closed, so it has to be forgotten when the row
    // leaves and not merely hidden.
    bind({ rowData: rows(3) });
    bind({ rowData: rows(1) });
    expect(all('[role=toolbar]')).toEqual([]);

    first(cell(1, 'pos')).click();
    rightClick(cell(1, 'pos'));
    // The first Escape belongs to the menu, which lies on top. Only the next one reaches the bar.
    hitKey('app-cell-context-menu', 'Escape');
    expect(all('[role=toolbar], app-cell-context-menu').map(({ role }) => role)).toEqual(['toolbar']);
    hitKey('body', 'Escape');
    expect(all('[role=toolbar]')).toEqual([]);
  });

  it.each([true, false])('says "Copied!" only for a copy that worked (%s)', async (worked) => {
    show();
    const copy = vi.spyOn(TestBed.inject(CopyService), 'copyToClipboard').mockResolvedValue(worked);
    first(cell(1, 'pos')).click();
    press('Copy variant identifier');
    await settle();
    // Built from row 1: `chrom`, then `pos` 1001 and `end` 2000.
    expect(copy).toHaveBeenCalledWith('chr1:1001-2000');
    expect(all('[title="Copied!"]')).toHaveLength(Number(worked));
  });

  it('exports raw values of the visible columns, also under equal and numeric headings', async () => {
    const { exporter } = show({ rowData: rows(1) });
    // Hides `chrom`, which is then absent from the export.
    press('Column menu');
    press('Hide');
    press('Export');
    press('Export current page');
    press('CSV (.csv)');
    await settle();
    const [[row], fileName] = exporter.saveVisibleAsCsv.mock.lastCall ?? [];
    // Equal headings get their key added, and a row is a list of pairs, so "1001" keeps its place
    // at the end. The values are raw: 1001 stays a number and null stays null.
    expect([...row, fileName]).toEqual([['DP (pos)', 1001], ['DP (end)', 2000], ['1001', null], 'mrv-variants.csv']);
  });
});
