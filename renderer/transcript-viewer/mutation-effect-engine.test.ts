/*
 * Checks the engine without any page: each test builds it from a small gene, edits it by column,
 * region or genomic variant, and compares the protein, the regions or the view model. Three ways
 * of counting meet here. Genomic positions refer to the reference, columns also count inserted
 * bases and keep deleted ones as gaps, and region bounds count only the bases left after editing.
 * Because edits change an engine in place, a test that needs an untouched one builds another.
 */
import { describe, expect, it } from 'vitest';
import { reverseComplement } from '#shared/genetic-code';
import { gene, type Piece, SMALL_GENE } from './gene.fixture.ts';
import { type EditResult, MutationEffectEngine, type SequenceMutation } from './mutation-effect-engine.ts';

/**
 * With the small gene and no insertions before it, a column is the genomic position less 1000.
 */
const engine = (pieces: readonly Piece[] = SMALL_GENE, forward = true) =>
  new MutationEffectEngine(gene(pieces, forward));
/**
 * `true` asks for the view from left to right; the tests of the other strand's display pass
 * `false`.
 */
const protein = (of: MutationEffectEngine) => of.buildViewModel(true).stats.sequences.var.aa;
const labels = ({ mutStructure }: MutationEffectEngine) => mutStructure.map(({ label }) => label);
const sentence = (of: MutationEffectEngine) => of.buildViewModel(true).stats.aaChangeDescription;

/** The edited regions as "Exon 1: ATG ...". */
function pieces({ mutSeq, mutStructure, offset }: MutationEffectEngine): string[] {
  // Region bounds skip deleted bases, so the gaps must go before slicing, or each region behind a
  // deletion would be cut too early.
  const bases = mutSeq.filter((base) => base !== '-').join('');
  return mutStructure.map(({ label, start, end }) => `${label}: ${bases.slice(start - offset, end - offset)}`);
}

// The gene reads ATG AAA CCC GGG TTC TAA. Changing the stop to GAA reads on through GCA to the TGA
// in the 3' UTR, which adds E and A: two residues. Changing that TGA to CGA as well leaves no stop
// to meet.
describe('what a change does to the protein', () => {
  // The coding bases stand at 1004 to 1011 and 1018 to 1027.
  it.each([
    ['a silent change', ['1009-A-G'], 'No change in protein sequence.'],
    ['a new stop', ['1007-A-T'], 'Premature Stop Codon at AA 2.'],
    ['a lost stop without another', ['1025-T-G', '1031-T-C'], "Stop loss. Translation extends into 3' UTR."],
    ['a lost stop', ['1025-T-G'], 'Stop codon shift (Extension by 2 aa).'],
    ['an added residue', ['1007--AAA'], 'Stop codon shift (Extension by 1 aa).'],
    ['a lost residue, which is no new stop', ['1007-AAA-'], 'Protein length changed by -1 aa.'],
    ['another residue', ['1007-A-C'], 'Missense variant(s). Length unchanged.'],
  ])('%s', (_, variants, expected) => {
    const edited = engine();
    // Each variant must be accepted, or the sentence would describe a gene with fewer changes than
    // the row lists.
    for (const variant of variants) expect(edited.applyGenomicVariant(`chr7-${variant}`)).toEqual({ success: true });
    expect(sentence(edited)).toBe(expected);
  });

  it('calls a skipped exon in frame a shorter protein', () => {
    const edited = engine([
      ['exon', 'ATGAAA'],
      ['intron', 'GTAG'],
      ['exon', 'CCCGGG'],
      ['intron', 'GTAG'],
      ['exon', 'TTCTAA'],
    ]);
    // The middle exon has six bases, two whole codons, so P and G drop out while TTC and the stop
    // stay in frame.
    edited.setStructureTypeByIndex(2, 'intron');
    expect([protein(edited), sentence(edited)]).toEqual(['MKF*', 'Protein length changed by -2 aa.']);
  });

  // Eleven bases make three codons and leave two over. The coding length is 9, not 11, for it
  // counts whole codons only. Without AAA, two codons remain.
  it('compares proteins that both run out of the transcript', () => {
    const edited = engine([['exon', 'ATGAAACCCGG']]);
    edited.deleteRange(3, 3);
    expect(edited.buildViewModel(true).stats).toMatchObject({
      refAA: 3,
      refCDS: 9,
      varAA: 2,
      aaChangeDescription: 'Protein length changed by -1 aa.',
    });
  });

  it('reads the mitochondrion by its own code', () => {
    // By this code TGA reads W, ATA reads M and AGA is a stop; the standard code would end the
    // protein at TGA. The C at 1009 starts the codon CCC, and TCC reads S. The variant may say
    // chrM where the input says MT.
    const input = { ...gene([['exon', 'ATGTGAATACCCAGA']]), chr: 'MT' };
    const edited = new MutationEffectEngine(input);
    expect(edited.applyGenomicVariant('chrM-1009-C-T')).toEqual({ success: true });
    expect(edited.buildViewModel(true).stats.sequences).toMatchObject({ ref: { aa: 'MWMP*' }, var: { aa: 'MWMS*' } });
  });
});

// The numbers sit right at the limits. Seven regions make 7 the first invalid index, and 999 lies
// one before the gene. Ends are exclusive: exon 1 runs from 1004 to 1012, so an end at 1018 would
// leave nothing of the intron. In the reference case, cga is compared with the CGG at 1001 to
// 1003; the message gives the start of the variant and the base that was asked for.
it.each<[string, (of: MutationEffectEngine) => EditResult, string]>([
  ['too few fields', (of) => of.applyGenomicVariant('chr7-1000-A'), 'Invalid format. Use chr-pos-ref-alt'],
  ['another chromosome', (of) => of.applyGenomicVariant('chr8-1000-C-G'), 'Incorrect chromosome. Expected chr7'],
  ['no position', (of) => of.applyGenomicVariant('7-x-C-G'), 'Invalid position'],
  ['a place outside', (of) => of.applyGenomicVariant('7-999-C-G'), 'Position out of range'],
  ['another reference', (of) => of.applyGenomicVariant('7-1001-cga-c'), 'Reference mismatch at 1001. Expected A'],
  ['a type without a region', (of) => of.setStructureTypeByIndex(7, 'exon'), 'Invalid region index'],
  ['a split without a region', (of) => of.splitRegionAtIndex(-1), 'Invalid region index'],
  ['a merger without a region', (of) => of.removeSplitRegion(7), 'Invalid region index'],
  ['a merger of a loaded region', (of) => of.removeSplitRegion(2), 'Only a region created by a split can be removed'],
  ['half a base', (of) => of.moveRegionBoundary(2, 'end', 1012.5), 'Position must be an integer'],
  ['half a place', (of) => of.moveRegionBoundaryByTranscriptPos(2, 'relEnd', NaN), 'Position must be an integer'],
  ['a move without a region', (of) => of.moveRegionBoundary(7, 'end', 1012), 'Invalid region index'],
  ['a place without a region', (of) => of.moveRegionBoundaryByTranscriptPos(7, 'relEnd', 3), 'Invalid region index'],
  ['the first start', (of) => of.moveRegionBoundary(0, 'start', 1001), 'Cannot move the start of the first region'],
  ['the last end', (of) => of.moveRegionBoundary(6, 'end', 1037), 'Cannot move the end of the last region'],
  ['a start over it all', (of) => of.moveRegionBoundary(2, 'start', 1002), 'Would shrink "5\' UTR" to 0bp or less'],
  ['a start past its end', (of) => of.moveRegionBoundary(2, 'start', 1012), 'Would shrink this region to 0bp or less'],
  ['an end before its start', (of) => of.moveRegionBoundary(2, 'end', 1004), 'Would shrink this region to 0bp or less'],
  ['an end over it all', (of) => of.moveRegionBoundary(2, 'end', 1018), 'Would shrink "Intron 1" to 0bp or less'],
])('refuses %s', (_, edit, message) => {
  const edited = engine();
  expect(edit(edited)).toEqual({ success: false, message });
  // A refusal must leave the regions and their bases as they were, not half changed.
  expect(pieces(edited)).toEqual(pieces(engine()));
});

describe('regions hold their own bases', () => {
  it('whose last ones go together with the splice site', () => {
    const edited = engine();
    // The deletion covers 1010 to 1013 and so crosses the exon's end at 1012: two bases go from
    // each side, and the boundary stays between what is left.
    edited.applyGenomicVariant('7-1010-CCGT-');
    expect(pieces(edited).slice(2, 5)).toEqual(['Exon 1: ATGAAA', 'Intron 1: TTAG', 'Exon 2: CGGGTTCTAA']);
  });

  it('whose deleted bases are put back', () => {
    const edited = engine();
    edited.deleteRange(10, 4);
    // The deleted columns stay as gaps, so writing into columns 10 to 13 restores the bases, two
    // to the exon and two to the intron.
    for (const [index, base] of ['C', 'C', 'G', 'T'].entries()) edited.mutate(10 + index, base);
    expect(edited.mutStructure).toEqual(edited.wildStructure);
    expect(edited.countModifiedStructureSegments()).toBe(0);
  });

  it('and those inserted at their first base', () => {
    const edited = engine();
    // Column 12 holds the intron's first base, so the insertion belongs to the intron and not to
    // the end of the exon. The next variant still says 1017, because genomic positions don't shift
    // with inserted bases.
    edited.insert(12, 'AA');
    edited.applyGenomicVariant('7-1017-G-GTT');
    expect(pieces(edited).slice(2, 5)).toEqual(['Exon 1: ATGAAACC', 'Intron 1: AAGTTTAG', 'Exon 2: TTCGGGTTCTAA']);
  });

  it('after any edits, also behind the last base and where bases are gone', () => {
    const random = randomNumbers();
    const bases = () => Array.from({ length: random(4) }, () => 'ACGT'[random(4)]).join('');
    for (let round = 0; round < 200; round++) {
      const edited = engine(SMALL_GENE, random(2) === 0);
      for (let edit = 0; edit < 12; edit++) {
        // One more than the last column, so that edits behind the end are tried too.
        const column = random(edited.mutSeq.length + 1);
        // One of eight edits is picked, and its arguments are drawn only then. Many of them are
        // refused or empty: index 7 doesn't exist, and a string of bases may have no length. The
        // results are ignored, because the rules below must hold after a refusal as well. The 8 at
        // the end has to match the number of entries.
        [
          () => edited.insert(column, bases()),
          () => edited.deleteRange(column, random(6)),
          () => edited.mutate(column, 'ACGT-'[random(5)] ?? ''),
          () => edited.applyGenomicVariant(`7-${1000 + random(38)}--${bases()}`),
          () => edited.splitRegion(column),
          () => edited.splitRegionAtIndex(random(8)),
          () => edited.removeSplitRegion(random(8)),
          () => edited.moveRegionBoundary(random(8), 'start', 1000 + random(38)),
        ][random(8)]?.();
        const length = edited.mutSeq.filter((base) => base !== '-').length;
        const ends = edited.mutStructure.map(({ end }) => end);
        // Each region starts where the one before ends, so no base is left out or held twice.
        expect(edited.mutStructure.map(({ start }) => start)).toEqual([1000, ...ends.slice(0, -1)]);
        expect(ends.at(-1)).toBe(1000 + length);
        // Equal neighbours pass, since a region may lose all its bases.
        expect(ends).toEqual(ends.toSorted((one, other) => one - other));
      }
    }
  });
});

describe('edits that come with the input', () => {
  const edited = (...mutations: SequenceMutation[]) =>
    new MutationEffectEngine({
      ...gene([
        ['exon', 'ACGTACGT'],
        ['intron', 'GGGG'],
      ]),
      mutations,
    });

  it('are applied from left to right, up to the first that is not met', () => {
    const { wildSeq, mutSeq } = edited(
      { pos: 1007, type: 'sub', ref: 'T', alt: 'A' },
      { pos: 1006, type: 'sub', ref: 'GTG', alt: 'C' },
      { pos: 1000, type: 'ins', ref: '', alt: 'TT' },
      { pos: 1002, type: 'del', ref: 'GT', alt: '' },
      { pos: 1010, type: 'sub', ref: 'G', alt: 'A' },
    );
    // Sorted, TT goes in at 1000, GT goes at 1002, and GTG at 1006 becomes C with two gaps. That
    // has removed the T at 1007, so the next edit isn't met and the one at 1010 is not tried: the
    // last three bases stay GGG.
    expect([wildSeq.join(''), mutSeq.join('')]).toEqual(['--ACGTACGTGGGG', 'TTAC--ACC--GGG']);
  });

  it('stay in their regions', () => {
    const shrunk = edited(
      { pos: 1005, type: 'sub', ref: 'CGT', alt: 'T' },
      { pos: 1008, type: 'ins', ref: '', alt: 'AA' },
    );
    // The exon's CGT shrinks to T first. The insertion at 1008, the intron's first base, must
    // still land in the intron although the boundary has moved to 1006.
    expect(pieces(shrunk)).toEqual(['Exon 1: ACGTAT', 'Intron 1: AAGGGG']);
  });

  it('make the demonstration one residue longer', () => {
    const { stats } = new MutationEffectEngine().buildViewModel(true);
    expect([stats.refAA, stats.varAA]).toEqual([150, 151]);
  });
});

it('shows the other strand from right to left', () => {
  const edited = engine([
    ['upstream', 'CCC'],
    ['exon', 'ATGTTT'],
    ['downstream', 'G'],
  ]);
  edited.delete(9);
  const { columns, tracks, regionsMut } = edited.buildViewModel(false);
  // The last base comes first and shows its complement, C for G. It was deleted, so it keeps its
  // genomic position but has none in the edited sequence.
  expect(columns[0]).toEqual({
    colIndex: 0,
    alignedIndex: 9,
    genomicPos: 1009,
    variantPos: undefined,
    isInsertion: false,
    wild: { nt: 'C', isGap: false },
    mutated: { isGap: true },
  });
  expect(columns.map(({ wild }) => wild.nt).join('')).toBe('CAAACATGGG');
  // Codon columns follow the reading order, so they fall here: ATG in aligned columns 3, 4, 5 of
  // ten is displayed at 6, 5, 4.
  expect(tracks[2]).toMatchObject({ segments: [{ aa: 'M', codonColumns: [6, 5, 4] }, { codonColumns: [3, 2, 1] }] });
  // Column ranges include both ends, and they are turned round so that start stays the smaller.
  // The downstream region lost its only base and has no entry.
  expect(regionsMut.map(({ id, columns: { start, end } }) => [id, start, end])).toEqual([
    ['mutated-reg-0', 7, 9],
    ['mutated-reg-1', 1, 6],
  ]);
});

describe('a split', () => {
  it('numbers exons and introns anew, and marks the parts of other regions', () => {
    const edited = engine();
    // The later region is split first, so index 1 still means the 5' UTR in the next step.
    edited.splitRegionAtIndex(2);
    edited.splitRegionAtIndex(1);
    expect(labels(edited)).toEqual([
      'Upstream',
      "5' UTRa",
      "5' UTRb",
      'Exon 1',
      'Exon 2',
      'Intron 1',
      'Exon 3',
      "3' UTR",
      'Downstream',
    ]);
    // Index 4 is the second half of the split exon. It merges into the part before it, which gets
    // back its full range and the exons their old numbers.
    edited.removeSplitRegion(4);
    expect(edited.mutStructure[3]).toMatchObject({ label: 'Exon 1', start: 1004, end: 1012 });
  });

  it("counts from the 5' end, and on from the first coding exon", () => {
    const input = gene(SMALL_GENE, false);
    // Makes the coding exons 2 and 3. The replacement for Exon 2 must run first, or Exon 1 would
    // become 2 and then 3.
    const structureDef = input.structureDef.map((region) => ({
      ...region,
      label: region.label.replace('Exon 2', 'Exon 3').replace('Exon 1', 'Exon 2'),
    }));
    const edited = new MutationEffectEngine({ ...input, structureDef });
    // The region is an intron already, so this edit can change nothing but the numbering.
    edited.setStructureTypeByIndex(3, 'intron');
    expect(labels(edited).slice(2, 5)).toEqual(['Exon 3', 'Intron 1', 'Exon 2']);
    // Column 10 is the leftmost base of the last coding exon, hence the final base of the coding
    // sequence in reading order: 8 bases from one exon and 10 from the other make 18.
    expect(edited.getRegionDetails(10, 'mutated')).toMatchObject({
      label: 'Exon 3',
      rank: 3,
      distLeft: 0,
      cdsIndex: 18,
    });
  });

  it('after a base keeps that base in the first part', () => {
    const edited = engine();
    // Column 6 is the G of ATG.
    edited.splitRegion(6);
    expect(pieces(edited).slice(2, 4)).toEqual(['Exon 1: ATG', 'Exon 2: AAACC']);
  });
});

it('reads a gene alike on both strands', () => {
  const [plus, minus] = [engine(), engine(SMALL_GENE, false)];
  // Seven regions, so the first one lies at index 6 on the other strand.
  const mirrored = (index: number) => 6 - index;
  const both = [
    { of: plus, column: (column: number, _width = 1) => column, index: (index: number) => index, text: String },
    {
      of: minus,
      // Gives the left edge of the mirrored stretch, with the length read at each call because the
      // insertion adds three columns. Deleting columns 24 and 25 of then 41 starts at 41 - 24 - 2
      // = 15. An insertion has width 0, for it lies between two columns.
      column: (column: number, width = 1) => minus.mutSeq.length - column - width,
      index: mirrored,
      text: reverseComplement,
    },
  ];
  for (const { of, column, index, text } of both) {
    of.mutate(column(7), text('G'));
    of.insert(column(9, 0), text('ACT'));
    of.deleteRange(column(24, 2), 2);
    // Positions along the transcript count from the 5' end on either strand, so 20 and 30 need no
    // mirroring; only the region's index does.
    of.moveRegionBoundaryByTranscriptPos(index(3), 'relEnd', 20);
    of.moveRegionBoundaryByTranscriptPos(index(5), 'relStart', 30);
    of.setStructureTypeByIndex(index(1), 'exon');
  }
  expect(protein(minus)).toBe(protein(plus));
  const rows = (of: MutationEffectEngine) =>
    of.getStructureSegments('mutated').map(({ label, relStart, relEnd }) => `${label} ${relStart}-${relEnd}`);
  expect(rows(minus)).toEqual(rows(plus));
  const places = (of: MutationEffectEngine) =>
    Array.from(of.mutSeq, (_, column) => of.getTranscriptInfo(column, 'mutated'));
  // Both lists follow the columns, which run against each other, so one has to be reversed.
  expect(places(minus)).toEqual(places(plus).reverse());
});

/** The same ones in each run. */
function randomNumbers(): (below: number) => number {
  // The fixed seed makes a failing round come back in the next run. It must not be 0, from which
  // each further number would be 0 too.
  let seed = 7;
  return (below) => {
    // The product stays far below 2^53, so no digits are lost. The first step gives 7 * 48271 =
    // 337897, which is odd, so the first round above takes the reverse strand.
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
}
