/*
 * Checks the sample generator with fixed draws, then the rules for clicks, drawing order and
 * means. A constant in place of the random source makes each metric predictable.
 */
import { expect, it } from 'vitest';
import { generateSamples, inDrawingOrder, meanOf, afterClick } from './sex-graph-samples';

it.each([
  [0, 'Sample_R_2024_M_007', 'Project_Alpha', 3_500_000],
  [0.5, 'Sample_R_2024_F_007', 'Project_Alpha', 10_800_000],
  [0.92, 'Sample_R_2024_O_007', 'Project_Alpha', 13_461_120],
])('every draw of %d makes the seventh sample %s', (draw, name, project, xmap) => {
  // A draw of 0 gives the lower end of each range: 100,000,000 reads times 0.035 is 3,500,000. The
  // tolerance of one below allows for rounding down a product that falls just short.
  const samples = generateSamples(() => draw);
  expect(samples).toHaveLength(60);
  expect(samples[6]).toMatchObject({ name, project });
  expect(Math.abs((samples[6]?.xmap ?? 0) - xmap)).toBeLessThanOrEqual(1);
});

it.each([
  ['', 'a', false, 'a'],
  ['a', 'a', false, ''],
  ['a b', 'a', false, 'a'],
  ['a b', 'c', false, 'c'],
  ['a b', 'a', true, 'b'],
  ['b', 'a', true, 'b a'],
])('with "%s" selected, a click on %s (adding: %s) leaves "%s"', (before, name, isAdding, after) => {
  // Splitting an empty text gives one empty name, which the filter drops.
  expect([...afterClick(new Set(before.split(' ').filter(Boolean)), name, isAdding)].join(' ')).toBe(after);
});

it('draws the selection over the rest, and in each the hovered one last', () => {
  const samples = generateSamples().slice(0, 4);
  const [a = '', b, c = '', d] = samples.map(({ name }) => name);
  const order = (hovered: string) => inDrawingOrder(samples, new Set([a, c]), hovered).map(({ name }) => name);
  expect([order(a), order(b ?? '')]).toEqual([
    [b, d, c, a],
    [d, b, a, c],
  ]);
  expect(meanOf(samples.slice(1, 2), 'xratio')).toBe(samples[1]?.xratio);
});
