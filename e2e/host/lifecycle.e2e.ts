import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { expect } from '@playwright/test';
import { test } from '../application.fixture.ts';
import { PROJECT, type Application } from '../launcher.fixture.ts';
import { WINDOWLESS_BROWSER } from '../windowless-browser.fixture.ts';
import { RUN_BACKEND, startWithEmptyPage, VCF, withBackendScript } from './variations.fixture.ts';

async function expectCleanEnd(mirevo: Application): Promise<void> {
  expect(await mirevo.exited).toBe(0);
  expect(mirevo.output).not.toContain('failure: showing');
  await expect.poll(() => mirevo.processes()).toEqual([]);
}

test('the backend gets its arguments in order, listens on loopback alone and wants the token', async ({ mirevo }) => {
  const script = `printf '%s\\n' "$@" > "$HOME/arguments"\n${RUN_BACKEND}`;
  await startWithEmptyPage(mirevo, withBackendScript(mirevo, script));
  const { port } = new URL(mirevo.apiBaseUrl);
  const home = mirevo.folder;

  expect(readFileSync(join(home, 'arguments'), 'utf8').trim().split('\n')).toEqual([
    '-Dspring.aot.enabled=true',
    '-jar',
    join(PROJECT, 'dist/resources/backend/mirevo-local-backend.jar'),
    '--debug=false',
    '--server.address=127.0.0.1',
    `--server.port=${port}`,
    '--mirevo.desktop=true',
    `--mirevo.paths.data-dir=${home}/.local/share/mirevo`,
    `--mirevo.paths.cache-dir=${home}/.cache/mirevo`,
    `--mirevo.paths.temp-dir=${home}/mirevo-${process.getuid?.()}`,
    `--mirevo.paths.logs-dir=${home}/.local/state/mirevo/logs`,
    '--mirevo.desktop.security.require-token=true',
  ]);
  expect((await mirevo.request('GET', '/actuator/health')).status).toBe(200);
  expect((await fetch(`${mirevo.apiBaseUrl}/actuator/health`)).status).toBe(401);
  // A socket bound to every interface would answer at this address too.
  await expect(fetch(`http://127.0.0.2:${port}/cloud/actuator/health`)).rejects.toThrow();
});

test('closing the main window quits', async ({ mirevo, page }) => {
  await page.close();
  await expectCleanEnd(mirevo);
});

test('a second quit waits for a backend that ignores the signal to be killed', async ({ mirevo, page }) => {
  process.kill(mirevo.pid('backend'), 'SIGSTOP');
  await page.keyboard.press('Control+q');
  await mirevo.waitForOutput(/state: 'stopped'/);
  await mirevo.quit();
  await expectCleanEnd(mirevo);
});

test('a launch while the application is quitting waits, then starts with its files', async ({ mirevo, page }) => {
  const backend = mirevo.pid('backend');
  process.kill(backend, 'SIGSTOP');
  await page.keyboard.press('Control+q');
  await mirevo.waitForOutput(/state: 'stopped'/);

  const next = await mirevo.start({ files: [mirevo.writeFile('next.vcf', VCF), 'mistyped.vcf'] });
  await expect(next.getByRole('tab', { name: 'next.vcf' })).toBeVisible();
  await expect(next.locator('.toast-error')).toContainText(/mistyped\.vcf" was not found/);
});

test('a browser that starts more slowly than the backend takes nothing from the page’s time', async ({ mirevo }) => {
  const slowBrowser = mirevo.desktop.writeScript('slow-browser', `sleep 6\nexec '${WINDOWLESS_BROWSER.program}' "$@"`);
  await startWithEmptyPage(mirevo, { env: { MIREVO_CHROMIUM: slowBrowser }, limits: { readyMs: 4000 } });
});

test('a quit during start-up ends it silently', async ({ mirevo }) => {
  mirevo.launch(withBackendScript(mirevo, 'echo started; exec sleep 600'));
  await mirevo.waitForOutput(/state: 'starting'/);
  await mirevo.quit();
  await expectCleanEnd(mirevo);
});

test('a host that is killed takes browser and backend with it', async ({ mirevo }) => {
  await startWithEmptyPage(mirevo);
  process.kill(mirevo.pid('host'), 'SIGKILL');
  await expect.poll(() => mirevo.processes()).toEqual([]);
});

test('a restart stops the backend first, and brings the saved directories and the page’s storage', async ({
  mirevo,
  page,
}) => {
  const firstBackend = mirevo.pid('backend');
  const dataDir = join(mirevo.folder, 'genomes');
  const save = (path: string) => page.evaluate((dataDir) => window.mirevoDesktop?.saveUserSettings({ dataDir }), path);

  await save(dataDir);
  await expect(save('/dev/null/data')).rejects.toThrow('The directory /dev/null/data cannot be used');
  await expect(save('genomes')).rejects.toThrow('not an absolute path');
  mirevo.output = '';
  await page.evaluate(() => {
    localStorage.setItem('kept', 'yes');
    window.mirevoDesktop?.restartApp();
  });
  expect(await mirevo.exited).toBe(0);
  expect(mirevo.processes().map(({ pid }) => pid)).not.toContain(firstBackend);

  const restarted = await mirevo.mainWindow();
  expect(mirevo.processes().flatMap(({ args }) => args)).toContain(`--mirevo.paths.data-dir=${dataDir}`);
  expect(await restarted.evaluate(() => localStorage.getItem('kept'))).toBe('yes');
  expect(await restarted.evaluate(() => window.mirevoDesktop?.getUserSettings())).toMatchObject({
    overrides: { dataDir },
    defaults: { dataDir: `${mirevo.folder}/.local/share/mirevo` },
  });
});

test('without native dialogs the page asks before a quit, and a further signal asks nobody', async ({
  mirevo,
  page,
}) => {
  mirevo.desktop.fail('zenity', 127);
  await page.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));
  const questions: string[] = [];
  page.on('dialog', (dialog) => {
    questions.push(dialog.message());
    // The second is left unanswered.
    if (questions.length === 1) void dialog.dismiss();
  });
  await page.keyboard.press('Control+q');
  await expect.poll(() => questions).toEqual([expect.stringContaining('Leave without saving?')]);

  const signal = () => process.kill(mirevo.pid('host'), 'SIGINT');
  signal();
  await expect.poll(() => questions).toHaveLength(2);
  signal();
  await pause(1000);
  expect(mirevo.processes()).not.toEqual([]);
  signal();
  await expectCleanEnd(mirevo);
});
