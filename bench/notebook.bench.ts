// Pages of rows go into the notebook of the real application, as bulk commands, and its overview then shows them all.
import { join } from 'node:path';
import { writeRandomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from '../e2e/data-table.fixture.ts';
import { Application } from '../e2e/launcher.fixture.ts';
import { addAllRows, triageRows } from '../e2e/notebook.fixture.ts';
import { holdBound, milliseconds } from './bounds.ts';

/**
 * Times adding pages of 500 variants to the notebook until it holds 3,000, then opening its
 * overview. The file has exactly as many records as the full notebook needs, and the table's page
 * size equals the step. The overview is timed last because it has to show the full notebook.
 */
const ROWS = 500;
const FULL_NOTEBOOK = 3000;

await using mirevo = new Application();
const trio = { records: FULL_NOTEBOOK, samples: ['CHILD', 'MOTHER', 'FATHER'], vepEntryCount: 8, multiAllelic: 0 };
const page = await mirevo.start({ files: [writeRandomVcf(join(mirevo.folder, 'trio.vcf'), trio)] });
const table = new DataTable(page);
await table.waitForWholeFile();
await table.choosePageSize(ROWS);

/**
 * Takes the total expected after this page. The count is awaited first, because waiting for a
 * hidden message succeeds at once if the message has not appeared yet.
 */
async function addPage(held: number): Promise<void> {
  await addAllRows(page);
  await page.getByText(`Workspace VOIs: ${held}`).waitFor();
  await page.getByText(`Adding ${ROWS} variants to the notebook…`).waitFor({ state: 'hidden' });
}

const taken: number[] = [];
for (let held = ROWS; held <= FULL_NOTEBOOK; held += ROWS) {
  // Turning the page stays outside the timed part.
  if (held > ROWS) await table.nextPage();
  taken.push(await milliseconds(() => addPage(held)));
}
// The slowest page decides, so adding may not become slow as the notebook fills.
holdBound(
  `${ROWS} variants into the notebook, however full (ms)`,
  Math.max(...taken),
  1500,
  `the first ${taken[0]?.toFixed()}, the last ${taken.at(-1)?.toFixed()}`,
);

/**
 * The timeout set inside the animation frame runs after that frame, so painting the rows is
 * included.
 */
const shown = await milliseconds(async () => {
  await page.getByRole('link', { name: 'Overview', exact: true }).click();
  await triageRows(page).first().waitFor();
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))));
});
holdBound(`overview of ${FULL_NOTEBOOK} variants (ms)`, shown, 1500);
