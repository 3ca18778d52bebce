/*
 * Opens reports and images from the sidebar and checks how they are shown and what they can reach.
 * The desktop tests start the application itself and give it HTML written here: one report tries
 * to get at the application, others try to call out through WebRTC to a listener of the test. What
 * got through is read from the report's own text, the output of the host and the listener. The
 * image test needs only the page and measures its box.
 */
import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { expect, type Page } from '@playwright/test';
import { test as desktopTest } from './application.fixture.ts';
import { listeningPost } from './listening-post.fixture.ts';
import { test } from './screens.fixture.ts';

/**
 * A report that tests its own confinement. The chart is drawn through eval, so it appears only if
 * scripts run. Each attempt is called inside an async function, which turns an exception thrown at
 * once into a rejection like any other; the names of those that succeeded end up between the
 * brackets. The address and the referrer are printed too, so that a token in either would show.
 */
const prying = (apiBaseUrl: string) => `<!doctype html><h1>Depth ≥ 20</h1><svg></svg><pre></pre>
<a href="https://example.org">Manual</a> <a href="#end">Contents</a><p id="end" style="margin-top: 200vh">End</p><script>
addEventListener('DOMContentLoaded', () => {
  document.querySelector('svg').innerHTML = eval('\`<rect width="90" height="30"/>\`');
  const attempts = {
    cookie: () => document.cookie,
    storage: () => localStorage.length,
    parent: () => parent.document.title,
    bridge: () => (window.mirevoDesktop ?? top.mirevoDesktop).getBackendHeaders(),
    backend: () => fetch('${apiBaseUrl}/api-x/me', { mode: 'no-cors' }),
    navigation: () => (top.location = '/settings'),
  };
  Promise.allSettled(Object.values(attempts).map(async (attempt) => attempt())).then((outcomes) => {
    const reached = Object.keys(attempts).filter((_, at) => outcomes[at].status === 'fulfilled');
    document.querySelector('pre').textContent = 'reached [' + reached + '] at ' + location.href + document.referrer;
  });
});
</script>`;

async function openFromSidebar(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Analysis', exact: true }).click();
  await page.getByText(name).click();
}

desktopTest('a foreign report draws its chart, but reaches nothing of the application', async ({ mirevo }) => {
  const page = await mirevo.start();
  const report = mirevo.writeFile('case/qc.html', prying(mirevo.apiBaseUrl));
  // The folder is passed to a second launch, yet the file is looked for in the page of the first.
  await mirevo.launchAgain({ files: [dirname(report)] });
  await openFromSidebar(page, 'qc.html');

  const frame = page.getByTitle('HTML Report').contentFrame();
  await expect(frame.getByRole('heading')).toHaveText('Depth ≥ 20');
  await expect(frame.locator('rect')).toBeVisible();
  // Empty brackets mean that all the attempts failed; a reachable cookie would give 'reached
  // [cookie]'.
  await expect(frame.locator('pre')).toContainText('reached [] at ');
  await expect(frame.locator('pre')).not.toContainText(mirevo.token);

  // The link to another site must not replace the report: the next click finds 'Contents' only if
  // the report is still in the frame.
  await frame.getByText('Manual').click();
  await frame.getByText('Contents').click();
  // The margin of two window heights keeps this paragraph out of view until the anchor is
  // followed.
  await expect(frame.getByText('End', { exact: true })).toBeInViewport();

  const saved = join(mirevo.folder, 'saved.html');
  mirevo.desktop.answerDialogs(saved);
  await page.getByTitle('Download report').click();
  // The file is written some time after the click. Reading it throws until it exists, and toPass
  // repeats the attempt.
  await expect(() => expect(readFileSync(saved)).toEqual(readFileSync(report))).toPass();
  expect(mirevo.output).not.toContain(mirevo.token);
});

desktopTest(
  'a foreign report gets nothing out through WebRTC, not from a frame of its own either',
  async ({ mirevo }) => {
    using outside = await listeningPost();
    const server = `{ urls: ['stun:${outside.address}', 'turn:${outside.address}?transport=tcp'], username: 'secret', credential: 'x' }`;
    // Without the data channel the offer would have nothing to connect, and the browser would not
    // contact the servers. The text has no double quotes, so it also fits into the srcdoc
    // attribute below.
    const call = `<script>peer = new RTCPeerConnection({ iceServers: [${server}] }); peer.createDataChannel(''); peer.setLocalDescription()</script>`;
    mirevo.writeFile('case/plain.html', `${call}<h1>Still here</h1>`);
    const nested = mirevo.writeFile('case/nested.html', `<iframe srcdoc="${call}"></iframe>`);
    const page = await mirevo.start({ files: [dirname(nested)] });

    await openFromSidebar(page, 'plain.html');
    await expect(page.getByTitle('HTML Report').contentFrame().getByRole('heading')).toHaveText('Still here');

    // The browser ends this frame, which Playwright may take for a crash of the page: from here on the host is asked.
    await page.getByRole('button', { name: 'Analysis', exact: true }).click();
    await page.getByText('nested.html').dispatchEvent('click');
    // That nothing arrives cannot be awaited, so a call gets three seconds to reach the listener
    // before the host quits.
    await pause(3000);
    expect(await mirevo.quit()).toBe(0);
    expect(mirevo.output).not.toContain('failure: showing');
    expect(outside.heard).toEqual([]);
  },
);

test('an image opens at the width of its tab and follows the pointer', async ({ page, screens }) => {
  const plot = screens.writeFile(
    'case/plot.svg',
    '<svg xmlns="http://www.w3.org/2000/svg" width="4000" height="500"/>',
  );
  await screens.open(dirname(plot));
  await openFromSidebar(page, 'plot.svg');
  const image = page.getByRole('img', { name: 'plot.svg' });
  const box = () => image.evaluate((element) => element.getBoundingClientRect().toJSON());
  const tabWidth = await page.getByRole('tabpanel').evaluate((element) => element.clientWidth);
  await expect.poll(async () => (await box()).width).toBeCloseTo(tabWidth, 0);

  const { x, y } = await box();
  await page.mouse.move(x + 100, y + 50);
  await page.mouse.down();
  await page.mouse.move(x + 130, y + 90);
  await page.mouse.up();
  await page.mouse.wheel(0, -100);
  await expect.poll(async () => (await box()).width).toBeCloseTo(tabWidth * 1.15, 0);
  // The drag moved the left edge to x + 30, which leaves the pointer 100 pixels inside the image.
  // Zooming by 1.15 makes that 115, so the edge must lie at x + 15 for the same spot to stay under
  // the pointer.
  expect((await box()).x).toBeCloseTo(x + 130 - 100 * 1.15, 0);
});
