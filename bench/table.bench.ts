// The data table in the real application: scrolling, painting a page, the size of the page, and the heap while paging.
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { writeRandomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from '../e2e/data-table.fixture.ts';
import { Application } from '../e2e/launcher.fixture.ts';
import { holdBounds, percentile } from './bounds.ts';

/** The columns of a generated file without extra INFO keys. */
const BASE_COLUMNS = 18;
const FRAMES = 150;

/** Scrolls to and fro at the pace of a brisk wheel. */
function frameTimes({ grid }: DataTable, axis: 'scrollTop' | 'scrollLeft'): Promise<number[]> {
  // This function runs inside the page and cannot see the constants of this module, so the axis
  // and the number of frames are handed over as an argument.
  return grid.evaluate(
    async (viewport, { axis, frames }) => {
      const times: number[] = [];
      let step = 60;
      for (let last = await new Promise(requestAnimationFrame); times.length < frames;) {
        // In a task of its own: Chromium can wait for ever when a frame's own callback scrolls.
        await new Promise((resolve) => setTimeout(resolve));
        const before = viewport[axis];
        viewport[axis] += step;
        // The browser stops the position at either end, and an unchanged position turns the
        // direction. With a maximum of 1000, a step from 960 lands on 1000, the next one does not
        // move, and the one after goes to 940.
        if (viewport[axis] === before) step = -step;
        const now = await new Promise(requestAnimationFrame);
        times.push(now - last);
        last = now;
      }
      return times;
    },
    { axis, frames: FRAMES },
  );
}

/** Turns the page, and gives the time from the last byte of the answer to the end of the frame that shows it. */
function answerToPaint({ grid }: DataTable): Promise<number> {
  return grid.evaluate(async (viewport) => {
    const firstRow = () => viewport.querySelector('app-grid-row')?.getAttribute('data-row');
    const before = firstRow();
    // Removes the entries of earlier turns, so that the search found below belongs to this one.
    performance.clearResourceTimings();
    document.querySelector<HTMLElement>('[aria-label="Next page"]')?.click();
    // Goes on until the first row is another one, so there has to be a next page, or this never
    // ends.
    while (firstRow() === before) await new Promise(requestAnimationFrame);
    // Continues in a new task, after the frame in which the new row was noticed.
    await new Promise((resolve) => setTimeout(resolve));
    const answer = performance.getEntriesByType('resource').findLast(({ name }) => name.includes('/records/search'));
    // Without an entry for the search the result is NaN, which misses its limit instead of
    // passing.
    return performance.now() - (answer ? answer.startTime + answer.duration : NaN);
  });
}

async function heapBytes(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  // Collects garbage first, so the figure is what is still held and not what happens to await
  // collection.
  await session.send('HeapProfiler.collectGarbage');
  return (await session.send('Runtime.getHeapUsage')).usedSize;
}

async function withTable<Result>(rows: number, columns: number, use: (table: DataTable) => Promise<Result>) {
  await using mirevo = new Application();
  // The base columns count towards the total: 20 columns need 2 extra INFO keys, 300 need 282. The
  // 7,000 records give at least 7 pages of 1,000 or 70 of 100, enough for the 5 turns in measure
  // and the 50 in heapGrowth.
  const file = writeRandomVcf(join(mirevo.folder, 'bench.vcf'), { records: 7000, infoColumns: columns - BASE_COLUMNS });
  const table = new DataTable(await mirevo.start({ files: [file] }));
  await table.waitForWholeFile();
  if (rows !== 100) await table.choosePageSize(rows);
  // The await is needed: without it the application would be closed as soon as the promise was
  // returned, while the table was still in use.
  return await use(table);
}

async function measure(table: DataTable) {
  const paints: number[] = [];
  while (paints.length < 5) paints.push(await answerToPaint(table));
  const [down, sideways] = [await frameTimes(table, 'scrollTop'), await frameTimes(table, 'scrollLeft')];
  // Cells and elements are counted from a fixed place, not from wherever the scrolling ended.
  await table.scrollTo({ top: 1000, left: 600 });
  return {
    'down median': percentile(down, 0.5),
    'down p95': percentile(down, 0.95),
    'sideways median': percentile(sideways, 0.5),
    'sideways p95': percentile(sideways, 0.95),
    'answer to paint': percentile(paints, 0.5),
    cells: await table.page.getByRole('gridcell').count(),
    elements: await table.page.evaluate(() => document.querySelectorAll('*').length),
  };
}

async function heapGrowth(table: DataTable): Promise<number> {
  // The first five turns let the heap settle. The ratio then shows what 45 more turns leave
  // behind, and 1.1 allows a tenth more.
  for (let turn = 0; turn < 5; turn++) await answerToPaint(table);
  const early = await heapBytes(table.page);
  for (let turn = 5; turn < 50; turn++) await answerToPaint(table);
  return (await heapBytes(table.page)) / early;
}

const figures = {
  '1000 x 20': await withTable(1000, 20, measure),
  '100 x 40': await withTable(100, 40, measure),
  '1000 x 60': await withTable(1000, 60, measure),
  '1000 x 300': await withTable(1000, 300, measure),
};
console.log('Rows x columns; times in ms');
// The trip through JSON rounds the printed numbers to one decimal at any depth. The figures
// themselves stay exact for the ratios below.
console.table(
  JSON.parse(JSON.stringify(figures, (_, value) => (typeof value === 'number' ? Number(value.toFixed(1)) : value))),
);

const slowdown = (figure: 'down p95' | 'sideways p95') => figures['1000 x 300'][figure] / figures['1000 x 20'][figure];
holdBounds([
  ['p95 frame time down, 300 columns against 20', slowdown('down p95'), 1.5],
  ['p95 frame time sideways, 300 columns against 20', slowdown('sideways p95'), 1.5],
  ['cells on the page', Math.max(...Object.values(figures).map(({ cells }) => cells)), 2999],
  ['heap after 50 page changes against 5', await withTable(100, 300, heapGrowth), 1.1],
]);
