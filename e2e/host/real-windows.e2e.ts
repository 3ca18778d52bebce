// On a screen with a window manager: what a browser without visible windows cannot show.
import { expect } from '@playwright/test';
import { test as base } from '../application.fixture.ts';
import { chooseMenu } from '../menu-bar.fixture.ts';
import { Display } from './display.fixture.ts';
import { SILENT_PAGE, withUpdate } from './variations.fixture.ts';

const SPLASH = '720x760';
const MAIN = '1440x960';
const TOAST = '360x176';

const test = base.extend<{ display: Display }>({
  // Automatic, so that it is set up before the application and outlives it.
  display: [
    async ({ playwright: _playwright }, use) => {
      await using display = new Display();
      await display.start();
      await use(display);
    },
    { auto: true },
  ],
});

const sizes = (display: Display) => async () => (await display.windows()).map(({ size }) => size);

test('the splash gives way to the main window only after the ready message, and returns on a failure', async ({
  mirevo,
  display,
}) => {
  mirevo.launch({ env: { ...display.env, ...SILENT_PAGE.env } });
  const page = await mirevo.window(/silent$/);
  await expect((await mirevo.splash()).locator('#status')).toHaveText('Loading workspace...');
  await expect.poll(sizes(display)).toEqual([SPLASH]);

  await page.evaluate(() => window.mirevoDesktop?.notifyRendererReady());
  await expect.poll(sizes(display)).toEqual([MAIN]);
  expect((await display.windows())[0]?.properties).toContain('minimum size: 1100 by 720');

  process.kill(mirevo.pid('backend'), 'SIGKILL');
  await expect.poll(sizes(display)).toEqual([SPLASH]);
  await display.run('xdotool', 'key', 'alt+F4');
  expect(await mirevo.exited).toBe(0);
});

test('the hidden page paints and reports ready by itself; the update toast leaves it the focus', async ({
  mirevo,
  display,
}) => {
  mirevo.launch({ ...withUpdate(mirevo), env: display.env });
  // Playwright must not come in yet: it would keep the page painting.
  await mirevo.waitForOutput(/update available: 2\.0\.0/);
  await expect.poll(sizes(display)).toEqual([MAIN, TOAST]);
  const [main, toast] = await display.windows();
  expect(toast?.place).toBe(`${1600 - 360 - 16},${1100 - 176 - 16}`);
  expect(toast?.properties).toMatch(/_NET_WM_STATE_SKIP_TASKBAR.*_NET_WM_STATE_ABOVE/);
  await expect.poll(() => display.run('xdotool', 'getactivewindow')).toBe(main?.id);

  const offer = await mirevo.window(/mirevoUpdateToast/);
  await expect(offer.getByRole('heading')).toHaveText('Mirevo Desktop 2.0.0 is available');
  await offer
    .getByRole('button', { name: 'Update after quit' })
    .evaluate((button: HTMLElement) => void setTimeout(() => button.click()));
  await expect.poll(() => mirevo.desktop.calls('notify-send').flat()).toContain('Update ready');
  await expect.poll(sizes(display)).toEqual([MAIN]);

  const page = await mirevo.window(/^http/);
  await chooseMenu(page, 'Help', 'Check for Updates...');
  await expect.poll(sizes(display)).toEqual([MAIN, TOAST]);
  await page.close();
  expect(await mirevo.exited).toBe(0);
});

test('a download asks where to go, and the browser’s own shortcuts open nothing', async ({ mirevo, display }) => {
  const script = `onkeydown = ({ key }) => { if (key === 'd') document.links[0].click() }; mirevoDesktop.notifyRendererReady()`;
  const page = `data:text/html,<a download="report.docx" href="data:,text"></a><script>${script}</script>`;
  // Playwright stays out: it would take the download over.
  mirevo.launch({ env: { ...display.env, MIREVO_RENDERER_URL: page } });
  await expect.poll(sizes(display), { timeout: 60_000 }).toEqual([MAIN]);
  const [main] = await display.windows();
  await expect.poll(() => display.run('xdotool', 'getactivewindow')).toBe(main?.id);

  await display.run('xdotool', 'key', 'shift+Escape', 'F7', 'd');
  const titles = async () => (await display.windows()).slice(1).map(({ properties }) => properties.split('"')[1]);
  await expect.poll(titles).toEqual([expect.stringContaining('Save')]);
});
