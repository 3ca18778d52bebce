// From the launch to the painted start page, and the script and style that the page loads for it.
import { statSync } from 'node:fs';
import { join } from 'node:path';
import { Application, PROJECT } from '../e2e/launcher.fixture.ts';
import { holdBounds } from './bounds.ts';

await using mirevo = new Application();
// The first launch makes the browser's profile, which a user waits for only once.
await mirevo.start();
await mirevo.quit();

const launched = performance.now();
mirevo.launch();
// The window is shown after the page's first painted frame.
await mirevo.waitForOutput(/showing main window/);
const launchMs = performance.now() - launched;

const page = await mirevo.mainWindow();
await page.getByRole('button', { name: 'Open VCF or BED File...' }).waitFor();
const loaded = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
const kilobytesOf = (ending: string) =>
  [...new Set(loaded)]
    .filter((address) => address.endsWith(ending))
    .reduce((sum, address) => sum + statSync(join(PROJECT, 'dist/renderer', new URL(address).pathname)).size / 1000, 0);

holdBounds([
  ['ms from the launch to the painted start page', launchMs, 1800],
  ['kB of script for the start page', kilobytesOf('.js'), 900],
  ['kB of style for the start page', kilobytesOf('.css'), 240],
]);
