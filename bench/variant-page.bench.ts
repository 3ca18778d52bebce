// From a click on a row of a whole genome to its page in the right panel. `MIREVO_BENCH_RECORDS` makes the file smaller.
import { join } from 'node:path';
import { writeRandomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from '../e2e/data-table.fixture.ts';
import { Application } from '../e2e/launcher.fixture.ts';
import { holdBound } from './bounds.ts';

/**
 * Times how long the panel takes to show another variant after a click on its row. The details are
 * opened once with row 0, so the timed clicks on rows 1 to 11 change a panel that is already
 * there.
 */
const RECORDS = Number(process.env['MIREVO_BENCH_RECORDS'] ?? 5_000_000);
const CLICKS = 11;

await using mirevo = new Application();
const file = writeRandomVcf(join(mirevo.folder, 'genome.vcf.gz'), { records: RECORDS, csq: true });
const page = await mirevo.start({ files: [file] });
const table = new DataTable(page);
await table.waitForWholeFile();
const firstCell = (row: number) => table.rows.nth(row).locator('[data-column]').first();
await firstCell(0).click();
await page.getByRole('button', { name: 'Show Details' }).click();
await page.locator('app-variant-header').waitFor();

const times: number[] = [];
for (let row = 1; row <= CLICKS; row++) {
  // Gives work left over from the previous click time to finish before the next one is timed.
  await page.waitForTimeout(500);
  // Clicks and measures inside the page, which keeps the test driver's own round trips out of the
  // time.
  times.push(
    await firstCell(row).evaluate(async (cell) => {
      const heading = () => document.querySelector('app-variant-header h1')?.textContent;
      const [before, started] = [heading(), performance.now()];
      cell.dispatchEvent(new MouseEvent('click', { bubbles: true }));
      // Waits for a heading that is neither empty nor the old one, so consecutive rows need
      // different headings.
      while (!heading() || heading() === before) await new Promise(requestAnimationFrame);
      await new Promise((resolve) => setTimeout(resolve));
      return performance.now() - started;
    }),
  );
}
times.sort((a, b) => a - b);
// Eleven shifted right by one is 5, the middle of the sorted times.
holdBound(
  'from a click on a row to its painted page, median ms',
  times[CLICKS >> 1] ?? NaN,
  150,
  `slowest ${times.at(-1)?.toFixed()}`,
);
