/*
 * Tests the start page of the desktop application: its printed shortcuts are pressed as they are
 * read from the page, and its backend is killed to see what it then says and offers.
 */
import { dirname } from 'node:path';
import { expect } from '@playwright/test';
import { test } from './application.fixture.ts';

test('the keys that the start page prints open a file and a folder', async ({ mirevo, page }) => {
  const file = mirevo.writeFile('targets.bed', 'chr1\t1\t2\n');
  const folder = dirname(mirevo.writeFile('trio/notes.txt', 'To be read.'));
  for (const [name, path, title] of [
    ['Open VCF or BED File...', file, 'targets'],
    ['Open Workspace Folder...', folder, 'trio'],
  ] as const) {
    const printed = await page.getByRole('button', { name }).locator('kbd').innerText();
    // The answer must be laid ready before the key opens the dialog.
    mirevo.desktop.answerDialogs(path);
    // "Ctrl+O" becomes "Control+KeyO", which names the key itself and not the letter it types.
    await page.keyboard.press(printed.replace('Ctrl', 'Control').replace(/O$/, 'KeyO'));
    await expect(page.getByRole('banner')).toContainText(title);
    await page.getByRole('link', { name: 'Mirevo' }).click();
  }
});

test('the start page says that the backend has died, and offers no file to it', async ({ mirevo, page }) => {
  const openFile = page.getByRole('button', { name: 'Open VCF or BED File...' });
  // Enabled first, so that the disabled button below is an effect of the kill.
  await expect(openFile).toBeEnabled();
  process.kill(mirevo.pid('backend'), 'SIGKILL');
  await expect(page.getByRole('heading', { name: 'Local backend failed' })).toBeVisible();
  await expect(openFile).toBeDisabled();
  await page.getByRole('button', { name: 'Copy diagnostics' }).click();
  await expect(page.getByText('Diagnostic report copied to clipboard.')).toBeInViewport();
});
