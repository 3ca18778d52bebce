/*
 * Applies a saved view of Anna's and Mum's calls to tables with other samples. Order, pins and
 * visibility are compared as a sketch, in which a star marks a pinned column and parentheses a
 * hidden one.
 */
import { expect, it } from 'vitest';
import { buildTableColumn } from '../../query/columns/table-column';
import { sketchOf } from './columns.fixture';
import { applyViewPreset } from './column-layout';

const ofSamples = (...samples: string[]) => [
  ...['pos', 'gene', 'DP'].map((name) => buildTableColumn({ name })),
  ...samples.flatMap((sample) =>
    ['GT', 'DP'].map((id) => buildTableColumn({ name: `${id}_${sample}`, label: `${id} ${sample}`, call: { sample } })),
  ),
];

it.each([
  ["another family's calls stand where the first one's did", ['T', 'Eva'], 'pos* GT_T* GT_Eva gene DP (DP_T) (DP_Eva)'],
  [
    'a further relative stands beside those that are known',
    ['Anna', 'Ida'],
    'pos* GT_Anna* GT_Ida gene DP (DP_Anna) (DP_Ida)',
  ],
  ['the same family looks as it was saved', ['Anna', 'Mum'], 'pos* GT_Anna* (GT_Mum) gene DP (DP_Anna) (DP_Mum)'],
])('%s', (_, samples, shown) => {
  // GT was shown for Anna and hidden for Mum, which makes it visible for both newcomers, but with
  // one pin saved only the first of them is pinned. DP was hidden for both and stays so.
  const columns = ['pos*', 'GT Anna*', '(GT Mum)', 'gene', 'DP', '(DP Anna)', '(DP Mum)'].map((sketch) => ({
    name: sketch.replace(/[()*]/g, ''),
    visible: !sketch.startsWith('('),
    sticky: sketch.endsWith('*'),
  }));
  const view = { namespace: 'ada', name: 'calls', fullName: 'ada/calls', columns };
  expect(sketchOf(applyViewPreset(ofSamples(...samples), view))).toBe(shown);
});

// The view knows the sample Anna from "GT Anna", and "gnomAD AF" is no heading of hers. Eva's AF
// therefore finds no counterpart to inherit from and stays visible at the end.
it("hides no sample's allele fraction where the view hides a population's frequency", () => {
  const own = ['GT', 'AF'].map((id) => buildTableColumn({ name: id, label: `${id} Eva`, call: { sample: 'Eva' } }));
  const columns = ['GT Anna', 'gnomAD AF'].map((name) => ({ name, visible: name === 'GT Anna' }));
  const view = { namespace: 'ada', name: 'calls', fullName: 'ada/calls', columns };
  expect(sketchOf(applyViewPreset([...own, buildTableColumn({ name: 'gnomAD AF' })], view))).toBe('GT (gnomAD AF) AF');
});
