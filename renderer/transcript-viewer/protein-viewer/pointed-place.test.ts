/*
 * Checks pointedPlace against a real ProteinLayout of the fixture protein. The first test walks
 * through the coding bases in each view and compares the names with the block drawn at the same
 * pixel; the second pins single places outside the ordinary coding bases, such as flanks, gaps and
 * ends.
 */
import { describe, expect, it } from 'vitest';
import { ProteinLayout, type ProteinView } from '../protein-layout';
import { pointedPlace } from './pointed-place';
import { PROTEIN } from './protein.fixture';

const VIEWS = ['cds', 'exons', 'transcript'] as const;
/**
 * At two pixels per base, offset * 2 + 1 is the middle of a base, away from the edges that
 * neighbours share.
 */
const layoutOf = (view: ProteinView) => new ProteinLayout(PROTEIN, view, 2);

describe('the place under the pointer', () => {
  it.each(VIEWS)('has its own residue, base and exon in the %s view, and that residue is drawn there', (view) => {
    const layout = layoutOf(view);
    for (let coding = 1; coding <= 21; coding++) {
      const position = layout.cdsToTranscriptMap[coding] ?? 0;
      const x = layout.getVisualOffset(position) * 2 + 1;
      const residue = Math.ceil(coding / 3);
      const { label, subLabel } = pointedPlace(layout, x);
      const exon = PROTEIN.exons.find(({ ntEnd }) => position <= ntEnd)?.id;
      const names = [`AA: ${'MACDEFG'[residue - 1]} ${residue}`, `BP: ${position}`, `Exon ${exon}`];
      // The views divide these names differently between label and subLabel. Sorting the parts
      // makes that irrelevant, and the expected list is already in alphabetical order.
      expect([label, ...subLabel.split(' | ')].sort()).toEqual(names);

      const blocks = layout.getVisualSegmentsAA(residue, residue);
      expect(blocks.filter((block) => block.x < x && x < block.x + block.width)).toHaveLength(1);
    }
  });

  it.each<[ProteinView, offset: number, label: string, subLabel: string]>([
    ['transcript', 7, 'BP: 7', "Exon 1 | 5' UTR"],
    ['transcript', 40, 'BP: 40', 'Non-coding / Intron'],
    ['transcript', 79, 'BP: 79', 'Exon 3 | Stop codon'],
    ['transcript', 80, 'BP: 80', "Exon 3 | 3' UTR"],
    ['transcript', 101, '', ''],
    ['exons', 13, 'BP: 14', 'Right flank | Exon 1'],
    ['exons', 14, '', ''],
    ['exons', 24, 'BP: 13', 'Left flank | Exon 2'],
    ['cds', 21, '', ''],
  ])('in the %s view at %i is "%s" and "%s"', (view, offset, label, subLabel) => {
    expect(pointedPlace(layoutOf(view), offset * 2 + 1)).toEqual({ label, subLabel });
  });
});
