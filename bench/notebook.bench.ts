// A page of rows goes into the notebook of the real application, as one bulk command.
import { join } from 'node:path';
import { writeRandomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from '../e2e/data-table.fixture.ts';
import { Application } from '../e2e/launcher.fixture.ts';
import { addAllRows } from '../e2e/notebook.fixture.ts';
import { holdBound, milliseconds } from './bounds.ts';

const ROWS = 500;

await using mirevo = new Application();
const trio = { records: ROWS, samples: ['CHILD', 'MOTHER', 'FATHER'], vepEntryCount: 8, multiAllelic: 0 };
const page = await mirevo.start({ files: [writeRandomVcf(join(mirevo.folder, 'trio.vcf'), trio)] });
const table = new DataTable(page);
await table.waitForWholeFile();
await table.choosePageSize(ROWS);
const taken = await milliseconds(async () => {
  await addAllRows(page);
  await page.getByText(`Workspace VOIs: ${ROWS}`).waitFor();
  await page.getByText(`Adding ${ROWS} variants to the notebook…`).waitFor({ state: 'hidden' });
});
holdBound(`${ROWS} variants into the notebook (ms)`, taken, 3000);
