// The region browser over all of chromosome 1: how soon it is drawn, and its frames during a drag beside an empty one's.
import { chromium, expect } from '@playwright/test';
import { startScreens } from '../e2e/screens.fixture.ts';
import { findChromium } from '../shell/find-chromium.ts';
import { holdBounds, percentile } from './bounds.ts';

const FRAMES = 150;

await using browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({ viewport: { width: 1440, height: 960 } });
await using screens = await startScreens(page);
const drawing = page.locator('[data-drawing]');
const viewer = page.locator('app-genomic-viewer');
const loaded = () => expect(viewer).toHaveAttribute('aria-busy', 'false');

/** Drags to and fro, one step in each frame. */
function frameTimes(): Promise<number[]> {
  return drawing.evaluate(async (svg, frames) => {
    const send = (type: string, clientX: number) => svg.dispatchEvent(new PointerEvent(type, { clientX, buttons: 1 }));
    const times: number[] = [];
    send('pointerdown', 700);
    for (let last = await new Promise(requestAnimationFrame); times.length < frames;) {
      send('pointermove', 700 + 300 * Math.sin(times.length / 10));
      const now = await new Promise(requestAnimationFrame);
      times.push(now - last);
      last = now;
    }
    send('pointerup', 700);
    return times;
  }, FRAMES);
}

/** Flips the MANE switch, and gives the time from the request to the end of the frame that shows the answer. */
function msToRedraw(): Promise<number> {
  return viewer.evaluate(async (element) => {
    const started = performance.now();
    element.querySelector<HTMLElement>('[role=switch]')?.click();
    for (const state of ['true', 'false']) {
      while (element.ariaBusy !== state) await new Promise((resolve) => setTimeout(resolve));
    }
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    return performance.now() - started;
  });
}

await screens.goto('/position/hg38/1:130000000-131000000');
await loaded();
const empty = await frameTimes();

await screens.goto('/position/hg38/1:1-248956422');
await loaded();
const drawnAll = await msToRedraw();
const full = await frameTimes();
await loaded();
const drawn = await msToRedraw();

// Frame times come in whole frames: a ratio of 2 is one missed frame.
const slowdown = (share: number) => percentile(full, share) / percentile(empty, share);
holdBounds([
  ['ms to load and draw the genes of chromosome 1', drawn, 1000, `all transcripts: ${Math.round(drawnAll)}`],
  ['median frame time of a drag over all transcripts, against an empty window', slowdown(0.5), 1.1],
  [
    'p95 frame time of that drag, against an empty window',
    slowdown(0.95),
    2.1,
    `${percentile(full, 0.95).toFixed(1)} ms`,
  ],
]);
