/*
 * Measures the contrast of the theme's colours as a browser paints them, in the light and the dark
 * scheme. Colour names are read from the theme's source and turned into samples of text on a
 * surface; `contrasts` then runs in the page, under the built stylesheet, and gives a ratio for
 * each sample. Samples must reach 4.5, except that `faint` needs only 3 on surfaces other than
 * `base-100`.
 */
import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from '@playwright/test';

const PAGE = join(import.meta.dirname, '../dist/web');
const SURFACES = ['canvas', 'base-100', 'floating', 'base-200', 'base-300', 'selected'];
const theme = readFileSync(join(import.meta.dirname, '../renderer/styles/theme.css'), 'utf8');
/**
 * The colon limits this to declarations: a use such as `var(--color-x)` has none after the name.
 */
const colors = [...theme.matchAll(/--color-([\w-]+):/g)].map(([, name = '']) => name);
const named = (pattern: RegExp) => colors.filter((name) => pattern.test(name));
const FRAME = /^(base-\d|canvas|floating|selected|faint|amber|bar|line|white|black|neutral)|(?<!base)-content/;
const FILLS = /^(tier|met|points|exome|genome|zone|scale|series|nucleotide|residue|track|band|region|sample|splice)\b/;
/**
 * Whatever neither pattern names counts as a text colour, so a colour added to the theme is tested
 * without being listed here.
 */
const textColors = colors.filter((name) => !FRAME.test(name) && !FILLS.test(name));

const sample = (surface: string, look: string, color?: string) =>
  `<p style="background: var(--color-${surface})">` +
  `<span class="${look}" style="color: ${color ? `var(--color-${color})` : ''}">${look} ${color} on ${surface}</span></p>`;

/**
 * Each sample holds exactly one span, which the comparison of lengths in the test relies on.
 */
const SAMPLES = [
  ...SURFACES.flatMap((surface) => [
    ...textColors.flatMap((color) => [sample(surface, '', color), sample(surface, 'tag', color)]),
    ...['label', 'tab'].map((look) => sample(surface, look)),
  ]),
  sample('base-100', '', 'faint'),
  ...named(/^(tier|points-cell|splice-(strong|strongest|weakest)$)/).map((name) => sample(name, '', 'white')),
  ...named(/^(residue|sample|splice-(middling|weak)$)/).map((name) => sample(name, '', 'black')),
  ...named(/^(met-|points-(?!cell))/).map((name) => sample(name, '', 'base-content')),
  ...['info', 'success', 'warning', 'error'].map((state) => sample('base-100', `alert alert-soft alert-${state}`)),
  ...colors.filter((name) => colors.includes(`${name}-content`)).map((name) => sample(name, '', `${name}-content`)),
];

/** Runs in the page. A canvas resolves every notation of a colour, and blends a tint with what lies beneath. */
function contrasts(markup: string): [sample: string, ratio: number][] {
  const canvas = new OffscreenCanvas(1, 1).getContext('2d');
  if (!canvas) throw new Error('No canvas.');
  // Paints the layers over each other on one pixel and reads the result. The pixel is not cleared
  // between calls, so the first layer has to be opaque. The 0.05 of the WCAG formula is included:
  // black gives 0.05 and white 1.05, a ratio of 21.
  const luminanceOf = (...layers: string[]) => {
    for (const layer of layers) Object.assign(canvas, { fillStyle: layer }).fillRect(0, 0, 1, 1);
    const [red = 0, green = 0, blue = 0] = Array.from(canvas.getImageData(0, 0, 1, 1).data, (byte) =>
      byte <= 10 ? byte / 255 / 12.92 : ((byte / 255 + 0.055) / 1.055) ** 2.4,
    );
    return 0.2126 * red + 0.7152 * green + 0.0722 * blue + 0.05;
  };
  document.body.innerHTML = markup;
  return [...document.querySelectorAll('span')].map((text) => {
    const ground = [text.parentElement ?? text, text].map((element) => getComputedStyle(element).backgroundColor);
    const ratio = luminanceOf(...ground) / luminanceOf(...ground, getComputedStyle(text).color);
    // Either side may be the lighter one, so the ratio is turned to be at least 1.
    return [text.textContent, Math.max(ratio, 1 / ratio)];
  });
}

for (const colorScheme of ['light', 'dark'] as const) {
  test(`every text colour passes WCAG AA in the ${colorScheme} scheme`, async ({ page }) => {
    await page.emulateMedia({ colorScheme });
    await page.setContent('<!doctype html><meta name="color-scheme" content="light dark">');
    for (const path of globSync(`${PAGE}/styles-*.css`)) await page.addStyleTag({ path });
    const ratios = await page.evaluate(contrasts, SAMPLES.join(''));
    // Without this, an empty result would pass the next check.
    expect(ratios).toHaveLength(SAMPLES.length);
    expect(ratios.filter(([, ratio]) => ratio < 4.5)).toEqual([]);

    const faint = await page.evaluate(contrasts, SURFACES.map((surface) => sample(surface, '', 'faint')).join(''));
    expect(faint.filter(([, ratio]) => ratio < 3)).toEqual([]);
  });
}
