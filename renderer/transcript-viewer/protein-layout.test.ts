import { expect, it } from 'vitest';
import { ProteinLayout, type ProteinView } from './protein-layout';
import { PROTEIN } from './protein-viewer/protein.fixture';

const layoutOf = (view: ProteinView) => new ProteinLayout(PROTEIN, view, 2, 4);

it.each<[ProteinView, length: number, offsets: Record<number, number>]>([
  ['transcript', 100, { 1: 1, 50: 50 }],
  ['cds', 21, { 7: -1, 8: 0, 12: 4, 13: -1, 15: 5, 70: 14, 79: 23, 80: -1 }],
  // Bases 13 and 14 lie in the flanks of both exons. A gap of 10 follows each exon but the last.
  ['exons', 78, { 1: 0, 13: 12, 14: 13, 15: 26, 27: 38, 28: -1, 65: -1, 66: 49, 94: 77, 95: -1 }],
])('places the bases of the %s view', (view, length, offsets) => {
  const layout = layoutOf(view);
  expect(layout.totalVisualLength).toBe(length);
  for (const [position, offset] of Object.entries(offsets)) {
    expect([position, layout.getVisualOffset(Number(position))]).toEqual([position, offset]);
  }
});
