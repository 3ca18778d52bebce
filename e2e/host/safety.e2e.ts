import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect } from '@playwright/test';
import { test, testOfOneLaunch } from '../application.fixture.ts';
import { PAGE_ORIGIN } from '../launcher.fixture.ts';
import { listeningPost } from '../listening-post.fixture.ts';
import { RUN_BACKEND, VCF, withBackendScript } from './variations.fixture.ts';

const REDACTED = '[desktop-token-redacted]';

test('the token stands in no log, output, screen or report', async ({ mirevo }) => {
  const [head, tail] = [mirevo.token.slice(0, 20), mirevo.token.slice(20)];
  const script = `printf '<b>cut</b> ${head}'; sleep 0.2; echo ${tail}; echo "$MIREVO_DESKTOP_TOKEN" >&2\n${RUN_BACKEND}`;
  const page = await mirevo.start({ ...withBackendScript(mirevo, script), files: [mirevo.writeFile('a.vcf', VCF)] });

  await page.evaluate(
    (address) => void Object.assign(new Image(), { crossOrigin: 'anonymous', src: address }),
    `${mirevo.apiBaseUrl}/none.png?token=${mirevo.token}`,
  );
  await mirevo.waitForOutput(/\[renderer:error\].*none\.png/);
  await page.getByRole('button', { name: 'Panel', exact: true }).click();
  await page.getByRole('tab', { name: 'Console', exact: true }).click();
  await expect(page.getByRole('log', { name: 'Console' })).toContainText(`<b>cut</b> ${REDACTED}`);
  const consoleTab = await page.content();

  process.kill(mirevo.pid('backend'), 'SIGKILL');
  await mirevo.waitForOutput(/failure: showing/);
  const screen = await mirevo.splash();
  await expect(screen.locator('#log')).toContainText(`<b>cut</b> ${REDACTED}`);
  await screen.getByRole('button', { name: 'Copy diagnostics' }).click();
  await expect(screen.locator('#feedback')).toHaveText('Diagnostic report copied to clipboard.');
  const report = await page.evaluate(() => navigator.clipboard.readText());
  expect(report).toMatch(/^Mirevo Desktop diagnostics\n.*Chromium: \d+.*State: error\n/s);

  const logsDir = join(mirevo.folder, '.local/state/mirevo/logs');
  const logFiles = readdirSync(logsDir).map((name) => readFileSync(join(logsDir, name), 'utf8'));
  expect(logFiles).toHaveLength(2);
  for (const text of [mirevo.output, consoleTab, await screen.content(), report, ...logFiles]) {
    expect(text).toContain(REDACTED);
    expect(text).not.toContain(head);
    expect(text).not.toContain(tail);
  }
});

test.describe('in one launch', () => {
  const test = testOfOneLaunch();

  test('no link replaces the page, and only web and mail addresses are handed to the system', async ({
    mirevo,
    page,
  }) => {
    const opened = () => mirevo.desktop.calls('xdg-open').flat();
    const follow = (href: string, target = '') =>
      page.evaluate((link) => document.body.appendChild(Object.assign(document.createElement('a'), link)).click(), {
        href,
        target,
      });

    const ways: [string, (address: string) => Promise<unknown>][] = [
      ['https://example.org/link#part', follow],
      ['https://example.org/target', (address) => follow(address, '_blank')],
      ['http://example.org/script', (address) => page.evaluate((url) => location.assign(url), address)],
      ['https://example.org/popup', (address) => page.evaluate((url) => void open(url), address)],
      ['mailto:lab@example.org', follow],
    ];
    for (const [address, leave] of ways) {
      await leave(address);
      await expect.poll(opened).toContain(address);
    }
    for (const [address, target] of [
      ['smb://server/share', ''],
      ['about:blank', ''],
      ['file:///etc/passwd', '_blank'],
    ] as const) {
      await follow(address, target);
      await expect.poll(() => mirevo.output).toContain(`link: refused { url: '${address}' }`);
    }

    expect(opened()).toEqual(ways.map(([address]) => address));
    await expect.poll(async () => (await mirevo.windows()).map((window) => window.url())).toEqual([`${PAGE_ORIGIN}/`]);
    await expect(page.locator('a[href^="smb:"]')).toBeAttached();
  });

  test('a window that the page is refused sends no request', async ({ mirevo, page }) => {
    using outside = await listeningPost();
    for (const features of ['', 'noopener']) {
      const address = `http://${outside.address}/?secret&${features}`;
      await page.evaluate(([url, features]) => void open(url, '_blank', features), [address, features]);
      await expect.poll(() => mirevo.desktop.calls('xdg-open').flat()).toContain(address);
    }
    await expect.poll(() => mirevo.windows()).toHaveLength(1);
    expect(outside.heard).toEqual([]);
  });

  test('only the application’s own page is answered, and a frame has no bridge', async ({ mirevo, page }) => {
    const frameHasBridge = await page.evaluate(async () => {
      const frame = document.body.appendChild(Object.assign(document.createElement('iframe'), { srcdoc: 'report' }));
      await new Promise((resolve) => frame.addEventListener('load', resolve));
      return frame.contentWindow?.mirevoDesktop !== undefined;
    });
    expect(frameHasBridge).toBe(false);

    // No page can do this to itself; the test's own line to the browser can.
    await page.goto('data:text/html,foreign');
    await expect(page.evaluate(() => window.mirevoDesktop?.getBackendHeaders())).rejects.toThrow(
      'This page may not ask',
    );
    expect(mirevo.output).toContain("channel: refused { channel: 'backend:get-headers' }");
  });

  test('a script in the page cannot get into the world of the bridge', async ({ page }) => {
    const outcomes = await page.evaluate(async () => {
      const dispatch = window.dispatchEvent.bind(window);
      let line = '';
      window.dispatchEvent = (event) => {
        line = event.type;
        return dispatch(event);
      };
      await window.mirevoDesktop?.getBackendStatus();
      const replies: unknown[] = [];
      addEventListener(line.replace('isolated', 'main'), (event) => replies.push(Reflect.get(event, 'detail').value));

      for (const detail of [
        { kind: 'call', id: '__lookupSetter__', args: [{ kind: 'data', value: '__proto__' }] },
        { kind: 'expose', name: 'JSON', members: [] },
      ]) {
        dispatch(new CustomEvent(line, { detail }));
      }
      return [replies[0], (await window.mirevoDesktop?.getBackendStatus())?.state];
    });
    expect(outcomes).toEqual([{ kind: 'data' }, 'ready']);
  });
});
