import { createHash } from 'node:crypto';
import { readFileSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import type { LocalFileOpenResult, RecentFileEntry } from '#shared/desktop-api';
import { test, testOfOneLaunch } from '../application.fixture.ts';
import type { Application } from '../launcher.fixture.ts';
import { chooseMenu, readMenu } from '../menu-bar.fixture.ts';
import { SILENT_PAGE, VCF } from './variations.fixture.ts';

/** Listens as the page does. The list grows with what the host sends. */
async function openResults(page: Page): Promise<() => Promise<LocalFileOpenResult[]>> {
  const results = await page.evaluateHandle(() => {
    const received: LocalFileOpenResult[] = [];
    window.mirevoDesktop?.onLocalGenomicFileOpened((result) => received.push(result));
    return received;
  });
  return () => results.jsonValue();
}

async function recentPaths(mirevo: Application): Promise<string[]> {
  const entries: RecentFileEntry[] = await (await mirevo.request('GET', '/api/desktop/recent-files')).json();
  return entries.map(({ path }) => path);
}

test('a second launch opens the file of its own folder, also while the first is still starting', async ({ mirevo }) => {
  const [, early, late] = ['a.vcf', 'early/a.vcf', 'late/a.vcf'].map((name) => mirevo.writeFile(name, VCF));
  const launchIn = (folder: string) =>
    mirevo.launchAgain({ files: ['a.vcf', './a.vcf'], cwd: join(mirevo.folder, folder) });
  mirevo.launch(SILENT_PAGE);
  const page = await mirevo.window(/silent$/);

  expect(await Promise.all([launchIn('early'), launchIn('early')])).toEqual([0, 0]);
  expect(await recentPaths(mirevo)).toEqual([]);
  await page.evaluate(() => window.mirevoDesktop?.notifyRendererReady());
  await expect.poll(() => recentPaths(mirevo)).toEqual([early]);
  const results = await openResults(page);

  expect(await launchIn('late')).toBe(0);
  await expect.poll(() => recentPaths(mirevo)).toEqual([late, early]);
  const imported = { canceled: false, importId: expect.any(String) };
  await expect.poll(results).toMatchObject([imported, imported]);
});

test('the File menu opens files and folders, and keeps its list of recent ones', async ({ mirevo, page }) => {
  const results = await openResults(page);
  const file = mirevo.writeFile('family/R&D.vcf', VCF);
  expect(await readMenu(page, 'File', 'Open Recent')).toEqual(['(No Recent Files)']);

  await chooseMenu(page, 'File', 'Open Genomic File...');
  await expect.poll(() => mirevo.desktop.calls('zenity')).toHaveLength(1);
  mirevo.desktop.answerDialogs(file);
  await expect(async () => {
    // The window takes no input until the cancelled dialog has gone.
    if (mirevo.desktop.calls('zenity').length === 1) await page.keyboard.press('Control+o');
    await expect.poll(results, { timeout: 3000 }).toMatchObject([{ canceled: false, importId: expect.any(String) }]);
  }).toPass();
  await expect.poll(() => readMenu(page, 'File', 'Open Recent')).toEqual(['R&D.vcf', 'Clear Recent Files']);

  mirevo.desktop.answerDialogs(dirname(file));
  await page.keyboard.press('Control+Shift+O');
  await expect.poll(results).toHaveLength(2);
  expect((await results())[1]).toEqual({
    canceled: false,
    samplePublicId: expect.any(String),
    workspaceId: expect.any(String),
    sampleName: 'family',
    fileCount: 1,
  });

  rmSync(file);
  await chooseMenu(page, 'File', 'Open Recent', 'R&D.vcf');
  const failed = {
    canceled: false,
    fileLocation: file,
    error: expect.stringMatching(/^Local file import failed \(4\d\d\): ./),
  };
  await expect.poll(async () => (await results())[2]).toEqual(failed);
  await expect(page.evaluate(() => window.mirevoDesktop?.openLocalGenomicFile())).rejects.toThrow(
    'Local file import failed',
  );

  await chooseMenu(page, 'File', 'Open Recent', 'Clear Recent Files');
  await expect.poll(() => recentPaths(mirevo)).toEqual([]);
  await expect.poll(() => readMenu(page, 'File', 'Open Recent')).toEqual(['(No Recent Files)']);
});

test.describe('in one launch', () => {
  const test = testOfOneLaunch();

  test('the cache is cleared only when the user confirms', async ({ mirevo, page }) => {
    const titles = () => mirevo.desktop.calls('zenity').map((args) => args.find((text) => text.startsWith('--title=')));
    await chooseMenu(page, 'File', 'Clear Cache...');
    await expect.poll(titles).toEqual(['--title=Clear cache']);
    expect(mirevo.desktop.calls('zenity')[0]).toEqual(
      expect.arrayContaining(['--ok-label=Clear Cache', '--default-cancel']),
    );

    mirevo.desktop.answerDialogs();
    await expect(() => chooseMenu(page, 'File', 'Clear Cache...')).toPass();
    await expect.poll(titles).toEqual(['--title=Clear cache', '--title=Clear cache', '--title=Cache cleared']);
    expect(mirevo.desktop.calls('zenity')[2]).toContain('--text=Removed 0 file(s), 0 B.');
  });

  test('a saved file holds every byte, and a save that is cancelled or fails says so', async ({ mirevo, page }) => {
    const SIZE = 3_000_001;
    const save = (size: number) =>
      page.evaluate((length) => {
        const data = new Blob([new Uint8Array(length).map((_, index) => index % 251)]);
        return window.mirevoDesktop?.saveFileToDisk({ suggestedName: 'variants.xlsx', data, filters: [] });
      }, size);
    const digest = (bytes: Uint8Array) => createHash('sha256').update(bytes).digest('hex');

    expect(await save(1)).toEqual({ canceled: true });

    const filePath = mirevo.writeFile('variants.xlsx', 'old');
    mirevo.desktop.answerDialogs(filePath);
    expect(await save(SIZE)).toEqual({ canceled: false, filePath });
    expect(digest(readFileSync(filePath))).toBe(digest(new Uint8Array(SIZE).map((_, index) => index % 251)));

    mirevo.desktop.answerDialogs('/dev/null/variants.xlsx');
    expect(await save(1)).toEqual({ canceled: false, error: expect.stringContaining('ENOTDIR') });
    mirevo.desktop.fail('zenity', 255);
    expect(await save(1)).toEqual({ canceled: false, error: expect.stringContaining('The dialog could not be shown') });
  });

  test('the Edit menu acts on the focused field, and a reload from the View menu keeps the bridge', async ({
    mirevo,
    page,
  }) => {
    await page.evaluate(() =>
      document.body.appendChild(Object.assign(document.createElement('input'), { id: 'gene' })).focus(),
    );
    await page.keyboard.type('BRCA1');
    const field = page.locator('#gene');
    const selected = () => field.evaluate((input: HTMLInputElement) => input.selectionStart);

    await chooseMenu(page, 'Edit', 'Select All');
    await expect.poll(selected).toBe(0);
    for (const [item, value] of [
      ['Cut', ''],
      ['Paste', 'BRCA1'],
      ['Undo', ''],
    ] as const) {
      await chooseMenu(page, 'Edit', item);
      await expect(field).toHaveValue(value);
    }

    const readyReports = () => mirevo.output.match(/renderer: ready ignored/g)?.length ?? 0;
    const reports = readyReports();
    await chooseMenu(page, 'View', 'Reload');
    await expect.poll(readyReports).toBe(reports + 1);
    expect(await readMenu(page, 'Help')).toEqual(['(Check for Updates...)', 'Mirevo Website', 'About Mirevo']);
  });
});
