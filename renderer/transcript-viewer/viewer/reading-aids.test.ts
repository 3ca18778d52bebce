/*
 * Tests what helps to read the tracks: the axis without introns, the labels and the text of a
 * selection. Each test runs on both strands with the same expected values, since the view is built
 * from the 5' end either way. The gene has 18 coding bases, six codons with the stop, and the
 * expected numbers follow from that.
 */
import { expect, test } from 'vitest';
import { gene, SMALL_GENE } from '../gene.fixture';
import { MutationEffectEngine, type TranscriptViewModel } from '../mutation-effect-engine';
import { codingLabels, genomicLabels, residueLabels } from './axis-labels';
import { codonMiddles } from './codon-middles';
import { selectedSequence } from './selected-sequence';
import { ShownColumns } from './shown-columns';

/**
 * A missing track gives an empty list, as does one of another type.
 */
function residuesOf({ tracks }: TranscriptViewModel, id: string) {
  const track = tracks.find((one) => one.id === id);
  return track?.type === 'aminoacid' ? track.segments : [];
}

/** The gene on either strand, read from its 5' end. */
function shownGene(forward: boolean) {
  const engine = new MutationEffectEngine(gene(SMALL_GENE, forward));
  const model = engine.buildViewModel(forward);
  const { columns, regionsWild } = model;
  const shown = ShownColumns.coding(columns.length, regionsWild, residuesOf(model, 'wt-aa'));
  return { engine, model, columns, shown };
}

test('only coding columns take room, and each place on the axis leads back to its column', () => {
  for (const forward of [true, false]) {
    const { columns, shown } = shownGene(forward);
    // The letters joined below prove that the right columns are left, not merely the right number
    // of them.
    const visible = columns.filter(({ colIndex }) => !shown.isHidden(colIndex));
    expect(visible.map(({ wild }) => wild.nt).join('')).toBe('ATGAAACCCGGGTTCTAA');
    expect(shown.total).toBe(18);
    visible.forEach(({ colIndex }, index) => {
      // The two calls are each other's inverse on shown columns: the count before a column is its
      // place, and that place gives the column back.
      expect([shown.countBefore(colIndex), shown.at(index)]).toEqual([index, colIndex]);
    });
    // One place past the last shown base leads to the end of all columns, not to the last coding
    // one.
    expect(shown.at(18)).toBe(columns.length);
    for (const { colIndex } of columns) {
      // Found by plain search, so that nextFrom is held against a result that does not come from
      // ShownColumns itself.
      const next = visible.find((column) => column.colIndex >= colIndex)?.colIndex ?? columns.length;
      expect(shown.nextFrom(colIndex)).toBe(next);
    }
  }
});

test('the axis counts coding bases and residues from the 5-prime end, and genomic positions as they lie', () => {
  for (const forward of [true, false]) {
    const { engine, columns, shown } = shownGene(forward);
    const range = { start: 0, end: columns.length };
    const detailsOf = (column: number) => engine.getRegionDetails(columns[column]?.alignedIndex ?? -1, 'wild');
    const columnOf = (position: number) => columns.find(({ genomicPos }) => genomicPos === position)?.colIndex;
    const texts = (labels: { text: string }[]) => labels.map(({ text }) => text);
    expect(texts(codingLabels(shown, range, 20, detailsOf))).toEqual(['c.5', 'c.10', 'c.15']);
    // The sixth codon is the stop, and it is counted like a residue.
    expect(texts(residueLabels(codonMiddles(engine, columnOf), range, 20, detailsOf))).toEqual(['p.2', 'p.4', 'p.6']);
    const first = genomicLabels(columns, { start: 3, end: 8 }, 20);
    // The number is formatted here as well, so the test does not hang on how the locale groups
    // digits.
    expect(first).toEqual([{ column: 5, text: (columns[5]?.genomicPos ?? NaN).toLocaleString() }]);
  }
});

test('a selection reads as shown, with the residues that it touches', () => {
  for (const forward of [true, false]) {
    const { engine } = shownGene(forward);
    // Before the second codon, AAA.
    const column = forward ? 7 : engine.wildSeq.length - 7;
    // The engine takes plus strand bases and columns. On the minus strand the same insertion is
    // CCC, at a place counted from the other end.
    engine.insert(column, forward ? 'GGG' : 'CCC');
    const model = engine.buildViewModel(forward);
    const [reference, edited] = [residuesOf(model, 'wt-aa'), residuesOf(model, 'mut-aa')];
    // From the 5' end, column 6 is the G of ATG, 7 to 9 are the inserted GGG and 10 to 12 are AAA.
    // Both ends are inclusive, and M is listed though one of its bases is touched.
    const selected = selectedSequence(model.columns, { start: 6, end: 12 }, reference, edited);
    expect(selected).toMatchObject({
      refSeq: 'GAAA',
      altSeq: 'GGGGAAA',
      refAA: 'MK',
      altAA: 'MGK',
      aaStart: 1,
      aaEnd: 2,
    });
    const inserted = selectedSequence(model.columns, { start: 7, end: 9 }, reference, edited);
    // Columns 7 to 9 are inserted bases alone, which have no place in the genome.
    expect(inserted.genomicStart).toBeUndefined();
  }
});
