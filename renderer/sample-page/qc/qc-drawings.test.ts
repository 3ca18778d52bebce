/*
 * Checks the numbers behind the gauge and the chart at their edges: values off the scale, a scale
 * without length, and series with one point or none.
 */
import { expect, it } from 'vitest';
import { chartDrawing, gaugeDrawing } from './qc-drawings';

const gauge = { value: 0, min: 0, max: 100, unit: '%', segments: [] };

// 30 on a scale from 20 to 60 is 10 of 40, so 25%. Equal ends give 0 instead of a division by
// zero.
it.each([
  [{ value: 1200.26 }, 100, '1,200.3%'],
  [{ value: -5 }, 0, '-5%'],
  [{ value: 30, min: 20, max: 60 }, 25, '30%'],
  [{ value: 7, min: 7, max: 7 }, 0, '7%'],
])('holds the pointer on the scale and writes the true value: %j', (config, pointer, text) => {
  expect(gaugeDrawing({ ...gauge, ...config })).toMatchObject({ pointer, text });
});

it('draws no backward segment, and ticks at the ends where there is no marker', () => {
  const { segments, ticks } = gaugeDrawing({
    ...gauge,
    segments: [{ start: 9, end: 3, color: 'danger' }],
    markers: [],
  });
  expect([segments, ticks.map(({ label }) => label)]).toEqual([[], ['0', '100']]);
});

it.each([
  [1000, 1100],
  [3200, 3521],
  [0, 10],
])('scales a chart whose largest number is %d to %d', (largest, top) => {
  const datasets = [
    { label: 'empty', data: [] },
    { label: 'one', data: [largest] },
  ];
  const { axis, series } = chartDrawing({ type: 'line', labels: ['only'], datasets });
  expect(axis).toEqual([top, top / 2, 0]);
  // A lone point stands in the middle, at 50. Heights count from the top, so a largest number of 0
  // lies at 100.
  expect(series.map(({ line }) => line)).toEqual(['', `50,${100 - (largest / top) * 100}`]);
});
