// The table over a large trio file. The tests share one page and leave its table as they found it.
import { DuckDBInstance } from '@duckdb/node-api';
import { expect, type Locator, type Page, type Response, type Route, test } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import type { RecordsPage } from '#shared/table-database';
import type { Workspace } from '#shared/workspace';
import { randomVariants, randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { type Screens, startScreens } from './screens.fixture.ts';

/** More rows than the engine keeps in one group, and than it sorts anew for each page. */
const FILE = { records: 40_000, infoColumns: 80, samples: ['PROBAND', 'MOTHER', 'FATHER'] };
const SEARCH = '**/records/search?*';

/**
 * Set once in `beforeAll` and shared by the helpers and tests below, which therefore cannot run
 * side by side.
 */
let screens: Screens;
let page: Page;
let table: DataTable;
let variants: ReturnType<typeof randomVariants>;

const button = (name: string) => page.getByRole('button', { name, exact: true });
const filterField = () => page.locator('app-variants-table-filter-bar').getByRole('combobox');
const clearFilter = () => page.locator('app-variants-table-filter-bar').getByRole('button', { name: 'Clear' }).click();
/**
 * Names a record by its four fields. Joining them as text makes generated records, answers of the
 * backend and cells read from the screen comparable, as 100 and "100" come out alike.
 */
const siteOf = ({ chrom, pos, ref, alt }: Record<string, unknown>) => [chrom, pos, ref, alt].join(' ');

/**
 * Waits until the grid is gone before returning, so that the row awaited at the end belongs to the
 * table drawn anew.
 */
async function leaveTabAndReturn(): Promise<void> {
  await button('QC').click();
  await expect(table.grid).toBeHidden();
  await page.getByRole('tab', { name: 'trio.vcf' }).click();
  await expect(table.rows.first()).toBeVisible();
}

/**
 * Does not wait for the rows. Callers wrap it in `reloadedBy`, except where the answer is meant to
 * fail.
 */
async function filterBy(text: string): Promise<void> {
  await filterField().fill(text);
  await filterField().press('Enter');
}

async function applyView(name: string): Promise<void> {
  await button('Show filters').click();
  // Opens the section of presets only if the button is not visible yet.
  if (!(await button(name).isVisible())) await page.getByRole('button', { name: 'View Presets' }).click();
  await table.reloadedBy(() => button(name).click());
  await button('Hide filters').click();
}

test.describe.configure({ mode: 'serial' });

test.beforeAll(async ({ browser }) => {
  test.setTimeout(180_000);
  page = await browser.newPage({ viewport: { width: 1440, height: 960 } });
  screens = await startScreens(page, { MIREVO_MEDIUM_FILE_BYTES: '1000000000' });
  // An INFO key that shares its heading with a fixed column.
  await screens.open(screens.writeFile('trio.vcf', randomVcf(FILE).replaceAll('NOTE', 'Position')));
  // Made from the same options as the file, so `variants[i]` is the file's record i and serves as
  // the expected result throughout.
  variants = randomVariants(FILE);
  table = new DataTable(page);
  await table.waitForWholeFile();
});

test.afterAll(() => Promise.all([page.close(), screens[Symbol.asyncDispose]()]));

/** Pages from start to end by a column of three values, with a change of tab in the middle. */
async function expectEveryRowOnce(
  pageSize: number,
  read: (answer: Response) => Promise<Record<string, unknown>[]>,
  qualityBelow?: number,
): Promise<void> {
  // A quality that is missing or 0 drops out here, just as `qual > 0` drops it in the filter typed
  // below.
  const expected = variants.filter(({ qual }) => !qualityBelow || (qual && qual < qualityBelow));
  const pages = Math.ceil(expected.length / pageSize);
  // The whole file at 1000 rows a page makes 40 pages, which allows 90 + 40 * 3 = 210 seconds.
  test.setTimeout(90_000 + pages * 3000);
  await table.choosePageSize(pageSize);
  if (qualityBelow) await table.reloadedBy(() => filterBy(`qual > 0 AND qual < ${qualityBelow}`));

  const seen: string[] = [];
  for (let index = 0; index < pages; index++) {
    // The click on the header sorts and brings the first page, so only the later ones come from
    // the Next button. With so many equal values, an order that does not settle ties could repeat
    // some rows on another page and skip others.
    const answer = await (index === 0 ? table.reloadedBy(() => table.header('filter').click()) : table.nextPage());
    // Comes between loading the page and reading it, so `read` sees the table as it was restored.
    if (index === Math.floor(pages / 2)) await leaveTabAndReturn();
    seen.push(...(await read(answer)).map(siteOf));
  }
  // A whole diff of so many rows would take minutes.
  const wanted = expected.map(siteOf).toSorted();
  // Has to be checked first: if only the last rows in order were lost, the search below would find
  // no difference.
  expect(seen.length).toBe(wanted.length);
  expect(seen.toSorted().find((site, index) => site !== wanted[index])).toBeUndefined();
  await expect(table.range).toContainText(`of ${expected.length}`);

  // The tests that follow expect the file's own order and 100 rows a page, so the sorting has to
  // go together with the filter.
  await table.reloadedBy(clearFilter);
  await table.choosePageSize(100);
}

// Scrolling past every row of the file takes many minutes, so it is done only with MIREVO_SCROLL_EVERY_ROW=1.
for (const pageSize of [50, 500]) {
  test(`paging by ${pageSize} through many equal values shows every row once`, () =>
    expectEveryRowOnce(
      pageSize,
      () => table.readPage(),
      process.env['MIREVO_SCROLL_EVERY_ROW'] ? undefined : pageSize / 8,
    ));
}

test('paging through the whole file brings every row once, and each page is the one on screen', async () => {
  await applyView('Basic');
  await expectEveryRowOnce(1000, async (answer) => {
    const { records }: RecordsPage = await answer.json();
    const drawn = await table.rows.evaluateAll((rows) => rows.map((row) => Number(row.dataset['row'])));
    // Only part of a page is drawn, so the answer is cut to that length. If nothing is drawn, one
    // record is still compared, because two empty lists would pass.
    expect(records.slice(0, drawn.length || 1).map((record) => record._row_number)).toEqual(drawn);
    return records;
  });
  // Later tests need columns such as X41 and X80 on the table.
  await applyView('Show All Columns');
});

test('rows ticked on different pages are added, exactly those and once', async () => {
  const tick = (index: number) => table.rows.nth(index).getByRole('checkbox').click();
  const addTicked = async () => {
    await button('Actions').click();
    await page.getByRole('menuitem', { name: 'Add to Workspace' }).click();
  };
  const held = async () => {
    const workspace = await screens.backend.get<Workspace>(`/api-x/v1/workspace/${page.url().split('/')[4]}`);
    return workspace.variants?.map(({ variantRef }) => siteOf(JSON.parse(variantRef.variantId)));
  };

  await tick(3);
  await addTicked();
  await expect(page.getByRole('img', { name: 'In workspace', exact: true })).toHaveCount(1);
  await tick(0);
  // Row 3 is in the workspace by now; clicking it again must not add it twice.
  await tick(3);
  await table.nextPage();
  await tick(5);
  await addTicked();
  // The workspace keeps the order of adding: row 3 first, then row 0 and row 5 of the second page,
  // which is 100 + 5 in the file.
  await expect.poll(held).toEqual([3, 0, 105].map((index) => siteOf({ ...variants[index] })));
  await table.reloadedBy(() => button('Previous page').click());
  // Rows 0 and 3 are on this page; the third one is on the next.
  await expect(page.getByRole('img', { name: 'In workspace', exact: true })).toHaveCount(2);
});

test('a failed query looks like one, and a slow old answer never replaces a newer one', async () => {
  await page.route(SEARCH, (route) => route.fulfill({ status: 500, json: { detail: 'The disk is full.' } }), {
    times: 1,
  });
  await filterBy("chrom = 'chr2'");
  await expect(page.locator('app-data-grid').getByRole('alert')).toHaveText('Query failedThe disk is full.Try again');
  await expect(table.rows).toHaveCount(0);
  // A failure must not pass for a search without results.
  await expect(table.range).not.toContainText('of 0');

  const slow = Promise.withResolvers<Route>();
  // Holds the next query back: the test receives its route and answers it when it chooses.
  await page.route(SEARCH, slow.resolve, { times: 1 });
  await clearFilter();
  const unfiltered = await slow.promise;
  await table.reloadedBy(() => filterBy("chrom = 'chrX'"));
  // The older query is answered only after the newer one is on screen. Were its answer accepted,
  // unfiltered rows would replace those of chrX.
  await unfiltered.fulfill({ response: await unfiltered.fetch() });
  // Also waits two frames, in which a wrong redraw would show.
  await table.scrollTo({ top: 0 });
  await expect(table.cell(0, 'chrom')).toHaveText('chrX');
  await table.reloadedBy(clearFilter);
});

test('the keyboard reaches any cell, its menu and its row', async () => {
  await table.cell(0, 'chrom').click();
  // End goes to the last column, so the menu that Shift+F10 opens has to be that of X80.
  for (const key of ['Escape', 'End', 'ArrowDown', 'Shift+F10']) await page.keyboard.press(key);
  await expect(page.getByRole('menu')).toHaveAccessibleName('X80');
  // End and ArrowUp lead to the last entry but one.
  for (const key of ['ArrowDown', 'End', 'ArrowUp']) await page.keyboard.press(key);
  await expect(page.getByRole('menuitem', { name: 'Sort ASC' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(table.grid).toBeFocused();
  // Control+End reaches the last row of the page, `variants[99]`, Home its first cell, and Enter
  // opens the row's actions.
  for (const key of ['Control+End', 'Home', 'Enter']) await page.keyboard.press(key);
  await expect(page.getByRole('toolbar', { name: 'Row actions' })).toContainText(`:${variants[99]?.pos}-`);
  await expect(page.getByRole('toolbar', { name: 'Row actions' })).toBeInViewport({ ratio: 0.9 });
  await page.keyboard.press('Escape');
  await table.scrollTo({ top: 0, left: 0 });
});

test('a menu takes the keyboard wherever it moves, and leaves it to the field that closes it', async () => {
  await table.cell(1, 'alt').click({ button: 'right' });
  // A second right click while the menu is open moves it to another cell, and the focus has to be
  // inside it there too.
  await table.cell(0, 'chrom').click({ button: 'right' });
  await expect(page.getByRole('menu', { name: 'Chromosome' }).and(page.locator(':focus-within'))).toBeVisible();
  await filterField().click();
  await expect(page.getByRole('menu')).toBeHidden();
  // Escape gives the focus back to the grid, as the test above shows. Closing by a click must not,
  // or typing would miss the field.
  await expect(filterField()).toBeFocused();
});

test('the sidebar finds a column that is not drawn and scrolls to it', async () => {
  await button('Show filters').click();
  await page.getByRole('button', { name: 'Column Filters' }).click();
  // Written in another case than the key `info_X41`, so the search has to ignore case.
  await page.getByPlaceholder('Search columns...').fill('INFO_x41');
  await page.locator('app-variants-table-filter [aria-haspopup=menu]').click();
  await page.getByRole('menuitem', { name: 'Scroll into view' }).click();
  await expect(table.header('info_X41')).toBeInViewport({ ratio: 1 });
  await button('Hide filters').click();
  await expect(page.locator('app-variants-table-sidebar')).not.toBeInViewport();
  await table.scrollTo({ left: 0 });
});

test('headers, cells and pinned columns stay aligned, also after a column was dragged', async () => {
  // Gives the key and both edges of each drawn cell in a line, so comparing two lines also
  // compares which columns they draw.
  const edges = (line: Locator) =>
    line.locator('[data-column]').evaluateAll((cells) =>
      cells.map((cell) => {
        const { left, right } = cell.getBoundingClientRect();
        return [cell.getAttribute('data-column'), left, right];
      }),
    );
  async function expectAligned(): Promise<void> {
    const header = table.grid.getByRole('row').first();
    await table.scrollTo({ left: 0 });
    const pinned = (await edges(header)).slice(0, 2);
    // `clientWidth` leaves out a vertical scrollbar, so `right` is where the visible cells end.
    const { scrollWidth, right } = await table.grid.evaluate((grid) => ({
      scrollWidth: grid.scrollWidth,
      right: grid.getBoundingClientRect().left + grid.clientWidth,
    }));
    // Runs from right to left, so columns have to be drawn again on the side that was scrolled
    // away. The browser limits the first position to the furthest possible one.
    for (const share of [1, 0.75, 0.5, 0.25, 0]) {
      await table.scrollTo({ left: scrollWidth * share });
      const headings = await edges(header);
      expect(await edges(table.rows.nth(7))).toEqual(headings);
      expect(headings.slice(0, 2)).toEqual(pinned);
      // Nothing is left undrawn on either side.
      expect(Number(headings[2]?.[1])).toBeLessThanOrEqual(Number(pinned[1]?.[2]));
      // Allows one pixel for fractions in the widths.
      expect(Number(headings.at(-1)?.[2])).toBeGreaterThanOrEqual(right - 1);
    }
    // The rows below the screen follow once the scrolling rests.
    await table.scrollTo({ left: scrollWidth });
    await expect.poll(() => edges(table.rows.last())).toEqual(await edges(header));
    await table.scrollTo({ left: 0 });
  }
  // Returns by how much the column grew. A header or handle that is not found gives NaN, which
  // fails the comparison instead of passing as no change.
  async function drag(key: string, travel: number): Promise<number> {
    const width = async () => (await table.header(key).boundingBox())?.width ?? NaN;
    const before = await width();
    await table.header(key).hover();
    const handle = await table.header(key).locator('[data-resize-handle]').boundingBox();
    const { x = NaN, y = NaN } = handle ?? {};
    await page.mouse.move(x + 4, y + 10);
    await page.mouse.down();
    await page.mouse.move(x + 4 + travel, y + 10, { steps: 3 });
    await page.mouse.up();
    // Scrolls nowhere, but waits until the new width is drawn.
    await table.scrollTo({});
    return (await width()) - before;
  }

  // Chromosome and position are pinned from the start.
  await expectAligned();
  expect(await drag('chrom', 70)).toBe(70);
  // Asks for far less than the column may shrink to; it has to stop at 40 pixels.
  await drag('filter', -300);
  expect((await table.header('filter').boundingBox())?.width).toBe(40);
  // That drag ended over another header's name.
  await expect(table.grid.locator('[aria-sort]')).toHaveCount(0);
  await expectAligned();
});

test('the layout outlives a change of tab, and no visible column is blank', async () => {
  const before = await table.readPage();
  const hidden = ['id', 'qual', 'filter'];
  // Each hidden column makes the table ask for its rows again, so the next one waits for that
  // answer.
  for (const key of hidden) await table.reloadedBy(() => table.chooseFromHeader(key, 'Hide'));
  await table.chooseFromHeader('ref', 'Pin column');
  const layout = () => table.grid.getByRole('row').first().locator('.grid-fixed').boundingBox();
  const pinnedBefore = await layout();

  await leaveTabAndReturn();
  // Going forth and back fetches the first page again under the restored layout.
  await table.nextPage();
  await table.reloadedBy(() => button('Previous page').click());
  expect(await layout()).toEqual(pinnedBefore);
  const after = await table.readPage();
  const withoutHidden = (row: object) =>
    Object.fromEntries(Object.entries(row).filter(([key]) => !hidden.includes(key)));
  // These two checks complete each other: the first finds each remaining column with its old
  // value, the second finds none of the hidden ones.
  expect(after).toMatchObject(before.map(withoutHidden));
  expect(after).toEqual(after.map(withoutHidden));
  await expect(page.getByRole('button', { name: 'View: User custom' })).toBeVisible();
});

test('both exports of a page hold every visible column, lists included', async () => {
  async function exportAs(format: string): Promise<string> {
    await button('Export').click();
    await page.getByRole('menuitem', { name: 'Export current page' }).click();
    const path = await screens.savedBy(() => button(format).click());
    // Dismisses the message, so that the second export cannot be confirmed by that of the first.
    await page.getByRole('alert', { name: 'Export saved' }).click();
    await expect(page.getByRole('alert', { name: 'Export saved' })).toBeHidden();
    return path;
  }
  const sheet = await readSheet(await exportAs('Excel (.xlsx)'));
  const database = await (await DuckDBInstance.create()).connect();
  // Reads the headings as an ordinary row and leaves values as text, which matches the shape of
  // the sheet.
  const csv = await database.runAndReadAll('FROM read_csv(?, header = false, all_varchar = true)', [
    await exportAs('CSV (.csv)'),
  ]);
  // `join` turns a missing value into an empty text and 5 into "5", so an empty cell is the same
  // in both formats.
  const asText = (rows: unknown[][]) => rows.map((row) => row.map((value) => [value].join()));
  expect(asText(csv.getRows())).toEqual(asText(sheet));

  const [headings = [], ...rows] = asText(sheet);
  // An unknown heading has index -1 and gives undefined for each row, which the checks below
  // reject.
  const column = (heading: string) => rows.map((row) => row[headings.indexOf(heading)]);
  const controls = await table.grid.locator('[role=columnheader]:not([data-column])').count();
  // Headings used twice would count once in the set and make it too small. The grid's count
  // includes headers without a column key, which are not exported and so are subtracted.
  expect(new Set(headings).size).toBe(Number(await table.grid.getAttribute('aria-colcount')) - controls);
  expect(column('Position')).toEqual(variants.slice(0, 100).map(({ pos }) => String(pos)));
  expect(column('Position (VCF INFO)')).toContain('HLA-A');
  // Collects the cells that do not begin with two numbers, such as "12,30", so a list cut to its
  // first value shows up.
  expect(column('AD MOTHER').filter((depths) => !/^\d+, ?\d+/.test(depths ?? ''))).toEqual([]);
});
