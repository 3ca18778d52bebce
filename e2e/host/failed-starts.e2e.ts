/*
 * Starts the application in ways that must fail, and checks that a single failure screen gives the
 * reason and that closing it ends every process. The table holds the cases, and the loop below
 * turns each into a test: launch, then provoke if the case needs it, then wait for the failure in
 * the output before looking at the screen. The last test starts normally and kills the backend
 * afterwards, to try the buttons of that screen.
 */
import { expect } from '@playwright/test';
import { test } from '../application.fixture.ts';
import type { Application, LaunchOptions } from '../launcher.fixture.ts';
import { assembled, SILENT_PAGE, withBackendScript } from './variations.fixture.ts';

interface FailedStart {
  name: string;
  /**
   * Called just before the start, so it can also write settings that the application will read.
   */
  launch: (mirevo: Application) => LaunchOptions;
  /**
   * Runs once the application has been launched, for failures that need a running process or page.
   */
  provoke?: (mirevo: Application) => Promise<void>;
  status?: string;
  detail: RegExp;
}

const silentPage = (mirevo: Application) => mirevo.window(/silent$/);

const failedStarts: FailedStart[] = [
  {
    name: 'the backend never becomes healthy',
    // `exec` replaces the shell, so there is no extra child process. The process lives but never
    // listens, hence the refused connection when the limit of one second is over.
    launch: (mirevo) => ({ ...withBackendScript(mirevo, 'exec sleep 600'), limits: { healthMs: 1000 } }),
    detail: /^Backend health check failed at http:\S+\/cloud\/actuator\/health: connect ECONNREFUSED/,
  },
  {
    name: 'the page never reports ready',
    launch: () => ({ ...SILENT_PAGE, limits: { readyMs: 2000 } }),
    detail: /^Renderer did not report ready within 15 seconds\./,
  },
  {
    name: 'there is no jar',
    launch: (mirevo) => assembled(mirevo, ['bridge', 'renderer']),
    detail: /^Backend jar not found: \S+mirevo-local-backend\.jar\. /,
  },
  {
    name: 'the backend exits at once',
    launch: (mirevo) => withBackendScript(mirevo, 'exit 3'),
    detail: /^Backend exited before becoming healthy with code 3 and signal n\/a\./,
  },
  {
    name: 'the backend dies while the page loads',
    launch: () => SILENT_PAGE,
    provoke: async (mirevo) => {
      // The page must be there before the backend is killed, or the failure would not fall into
      // the loading of the page.
      const page = await silentPage(mirevo);
      process.kill(mirevo.pid('backend'), 'SIGKILL');
      await mirevo.waitForOutput(/signal SIGKILL/);
      // The page reports ready after the failure is known, and this must not replace the screen.
      // The timer lets the call return before the report is sent.
      await page.evaluate(() => void setTimeout(() => window.mirevoDesktop?.notifyRendererReady(), 100));
    },
    detail: /^Backend exited with code n\/a and signal SIGKILL\./,
  },
  {
    name: 'there is no page',
    launch: (mirevo) => assembled(mirevo, ['bridge', 'resources']),
    detail: /^Mirevo renderer was not found\./,
  },
  {
    name: 'the page cannot be loaded',
    launch: () => ({ env: { MIREVO_RENDERER_URL: 'http://127.0.0.1:2/' } }),
    detail: /^Renderer failed to load http:\/\/127\.0\.0\.1:2\/: ERR_CONNECTION_REFUSED \(-102\)\./,
  },
  {
    name: 'the page crashes',
    launch: () => SILENT_PAGE,
    provoke: async (mirevo) => {
      const page = await silentPage(mirevo);
      const devTools = await page.context().newCDPSession(page);
      // A crashed page cannot answer.
      devTools.send('Page.crash').catch(() => undefined);
    },
    status: 'Application window failed',
    detail: /^Renderer process ended \(crashed, exit code \d+\)\./,
  },
  {
    name: 'the data directory cannot be made',
    launch: (mirevo) => {
      // `/dev/null` is not a directory, so nothing can be created below it, whatever rights the
      // user has.
      mirevo.writeFile('.config/mirevo/settings.json', JSON.stringify({ overrides: { dataDir: '/dev/null/data' } }));
      return {};
    },
    detail: /^The directory \/dev\/null\/data cannot be used: ENOTDIR.*settings\.json/s,
  },
  {
    name: 'the settings have a comma too many',
    launch: (mirevo) => {
      mirevo.writeFile('.config/mirevo/settings.json', '{"overrides": {"dataDir": "/genomes",}}');
      return {};
    },
    detail: /^The settings in \S+settings\.json cannot be read/,
  },
];

for (const { name, launch, provoke, status = 'Startup failed', detail } of failedStarts) {
  test(`one screen says why when ${name}, and closing it leaves nothing behind`, async ({ mirevo }) => {
    mirevo.launch(launch(mirevo));
    await provoke?.(mirevo);
    await mirevo.waitForOutput(/failure: showing/);

    const screen = await mirevo.splash();
    await expect(screen.locator('#status')).toHaveText(status);
    await expect(screen.locator('#detail')).toHaveText(detail);
    await expect(screen.locator('#detail')).toContainText(`Logs: ${mirevo.folder}`);
    // Polled, because other windows may take a moment to close.
    await expect.poll(async () => (await mirevo.windows()).length).toBe(1);

    await screen.close();
    // Closing the screen is a normal end, so the exit code is 0 even though the start failed.
    expect(await mirevo.exited).toBe(0);
    // One cause can show itself in several ways, such as a dead backend and a page that cannot
    // load, but only one failure may be shown.
    expect(mirevo.output.match(/failure: showing/g)).toHaveLength(1);
    await expect.poll(() => mirevo.processes()).toEqual([]);
  });
}

test('a backend that stops later brings the failure screen, whose buttons say what they did', async ({
  mirevo,
  page,
}) => {
  await page.waitForLoadState();
  process.kill(mirevo.pid('backend'), 'SIGKILL');
  await mirevo.waitForOutput(/failure: showing/);
  const screen = await mirevo.splash();
  await expect(screen.locator('#status')).toHaveText('Mirevo backend stopped');
  await expect(screen.getByRole('region', { name: 'Recent backend log' })).toContainText(
    'stdout: Mirevo backend listening',
  );

  await screen.getByRole('button', { name: 'Open logs' }).click();
  await expect(screen.locator('#feedback')).toHaveText('Logs folder opened.');
  // Exactly one call with one argument, the logs folder, is expected.
  expect(mirevo.desktop.calls('xdg-open')).toEqual([[`${mirevo.folder}/.local/state/mirevo/logs`]]);

  // From here on the opener fails, so the same button must replace its earlier message of success.
  mirevo.desktop.fail('xdg-open', 4);
  await screen.getByRole('button', { name: 'Open logs' }).click();
  await expect(screen.locator('#feedback')).toContainText('The system could not open');

  // The browser may be gone before it can confirm the click. The exit tells whether it arrived.
  await screen
    .getByRole('button', { name: 'Quit' })
    .click({ noWaitAfter: true })
    .catch(() => undefined);
  expect(await mirevo.exited).toBe(0);
});
