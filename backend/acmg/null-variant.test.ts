/*
 * Tests PVS1 from end to end, through `classifyVariant` and on transcripts of the built-in data. A
 * case is written in coding positions with alleles read along the transcript; `pvs1` turns it into
 * a genomic variant and picks the PVS1 code out of the answer, or undefined if there is none. One
 * table runs without a reference sequence, the other with a tiny made-up one, so the answers that
 * need hg38.fa are told from those that do not. Most cases come in pairs, one gene on each strand,
 * because mistakes in direction show on the minus strand alone.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import { findGene } from '../genes/gene-lookup.ts';
import { onStrand } from '../genes/notations/coding-name.ts';
import { genomicPosition } from '../genes/transcript-model.ts';
import { firstTranscriptOf, type Transcript } from '../genes/transcripts.ts';
import { classifyVariant } from './classify-variant.ts';

/** As in "c.5074+1G>A". The alleles read along the transcript; an "N" may be any base. */
type Change = [gene: string, codingPosition: number, offset: number, ref: string, alt: string];

async function transcriptOf(gene: string): Promise<Transcript> {
  const transcript = await firstTranscriptOf(await findGene(gene));
  assert.ok(transcript, gene);
  return transcript;
}

/**
 * Counts the offset along the transcript. On the minus strand that runs towards lower genomic
 * positions, so the base at +1 lies one below the coding base it is counted from.
 */
function placeOf(transcript: Transcript, codingPosition: number, offset: number): number {
  // The copy without `uncountedFrom` lets a case name its place by plain counting. A place that
  // cannot be found becomes NaN and not a wrong number.
  const first = genomicPosition({ ...transcript, uncountedFrom: undefined }, codingPosition) ?? NaN;
  return first + (transcript.strand === '+' ? offset : -offset);
}

async function pvs1([gene, codingPosition, offset, ref, alt]: Change, sequence?: ReferenceSequence) {
  const transcript = await transcriptOf(gene);
  // The first and last base of `ref` along the transcript. With the offset -9 and 120 bases these
  // are the offsets -9 and 110. On the minus strand the last one has the lower position, which is
  // why the variant takes the smaller of the two.
  const [first, last] = [offset, offset + ref.length - 1].map((at) => placeOf(transcript, codingPosition, at));
  // A genomic variant is written on the plus strand, so both alleles are turned if the transcript
  // lies on the other one.
  const variant = {
    chr: transcript.chr,
    pos: Math.min(first ?? NaN, last ?? NaN),
    ref: onStrand(transcript, ref),
    alt: onStrand(transcript, alt),
  };
  const { classification } = await classifyVariant(variant, sequence);
  // Compares the beginning, as the code carries its strength if that is not the usual one:
  // "PVS1_STRONG" must be found, too.
  return classification.find((code) => code.startsWith('PVS1'));
}

/**
 * For deletions where the length matters and the letters do not. An "N" contradicts no base of the
 * reference.
 */
const exon = (length: number) => 'N'.repeat(length);

// The first of each pair lies on the plus strand, the second on the minus strand.
for (const [why, code, ...changes] of [
  ['a frameshift 51 bases before the last junction', 'PVS1', ['BRCA2', 9598, 0, 'N', ''], ['BRCA1', 5417, 0, 'N', '']],
  ['one 50 bases before it', 'PVS1_STRONG', ['BRCA2', 9599, 0, 'N', ''], ['BRCA1', 5418, 0, 'N', '']],
  ['one behind all known variants', 'PVS1_MODERATE', ['BRCA2', 9950, 0, 'N', ''], ['BRCA1', 5580, 0, 'N', '']],
  [
    'one before known variants that only cost the same exon',
    'PVS1_MODERATE',
    ['LDLR', 2546, 0, 'C', 'A'],
    ['ADA', 1073, 0, 'N', ''],
  ],
  ['one in the stop codon', undefined, ['BRCA2', 10255, 0, 'N', ''], ['BRCA1', 5590, 0, 'N', '']],
  ['one where the reference lacks bases', 'PVS1', ['SHANK3', 3679, 0, 'N', ''], ['SLC37A4', 100, 0, 'N', '']],
  ['one where only the loss of both copies harms', 'PVS1', ['SNAP29', 90, 0, 'N', ''], ['CDAN1', 90, 0, 'N', '']],
  ['the third base beside an exon', undefined, ['BRCA2', 425, 3, 'N', 'A'], ['BRCA1', 4185, 3, 'N', 'A']],
  ['an indel that may leave the start codon whole', undefined, ['BRCA2', 3, 0, 'G', ''], ['BRCA1', 3, 0, 'G', '']],
  ['a deletion of the start codon', 'PVS1_SUPPORTING', ['BRCA2', 1, 0, 'NNN', ''], ['BRCA1', 1, 0, 'NNN', '']],
  [
    'the loss of a whole gene with one exon',
    'PVS1',
    ['SOX2', 1, -500, exon(3500), ''],
    ['FOXL2', 1, -500, exon(3500), ''],
  ],
  ['the loss of its codons alone', 'PVS1', ['SOX2', 1, -9, exon(975), ''], ['FOXL2', 1, -9, exon(1200), '']],
  ['one in a gene whose protein has one exon', 'PVS1_STRONG', ['FOXC1', 30, 0, 'N', ''], ['GJB2', 35, 0, 'G', '']],
  ['a stop codon that ClinVar knows', 'PVS1', ['CFTR', 1624, 0, 'G', 'T'], ['TP53', 586, 0, 'C', 'T']],
  ['a skipped exon that shifts the frame', 'PVS1', ['BRCA2', 425, 1, 'G', 'A'], ['BRCA1', 4185, 2, 'T', 'C']],
  ['one with the start codon', 'PVS1', ['BRCA2', 67, 1, 'G', 'A'], ['BRCA1', 80, 1, 'G', 'A']],
  ['one in frame with much of the protein', 'PVS1_STRONG', ['BRCA2', 6841, 1, 'G', 'A'], ['BRCA1', 671, -1, 'G', 'A']],
  ['one in frame with little of it', 'PVS1_MODERATE', ['BRCA2', 6842, -2, 'A', 'G'], ['BRCA1', 5277, 2, 'T', 'G']],
  ['a lost last exon', 'PVS1_STRONG', ['BRCA2', 9649, -1, 'G', 'A'], ['PMS2', 2446, -1, 'G', 'A']],
  ['a deleted exon', 'PVS1_MODERATE', ['BRCA2', 6842, -9, exon(120), ''], ['BRCA1', 5194, -9, exon(120), '']],
  ['a lost start codon', 'PVS1_SUPPORTING', ['BRCA2', 2, 0, 'T', 'C'], ['BRCA1', 1, 0, 'A', 'G']],
  [
    'a frameshift where the loss of the gene is harmless',
    undefined,
    ['PCSK9', 90, 0, 'N', ''],
    ['MYH7', 90, 0, 'N', ''],
  ],
  ['one where only a lost end is harmful', undefined, ['FUS', 90, 0, 'N', ''], ['CXCR4', 90, 0, 'N', '']],
  ['one where three null variants outweigh no judgement', 'PVS1', ['NFKB1', 90, 0, 'N', ''], ['PALB2', 90, 0, 'N', '']],
  ['one where they do not outweigh ClinGen', undefined, ['GATA1', 90, 0, 'N', ''], ['MYH11', 90, 0, 'N', '']],
  ['a codon less', undefined, ['CFTR', 1521, 0, 'CTT', ''], ['BRCA1', 100, 0, 'NNN', '']],
  [
    'a splice site of an exon that codes for nothing',
    undefined,
    ['BRCA2', 1, -793, 'G', 'A'],
    ['BRCA1', 1, -1174, 'G', 'A'],
  ],
  ['a substitution of which nothing is known', undefined, ['BRCA2', 325, 0, 'N', 'T'], ['BRCA1', 325, 0, 'N', 'T']],
  ["one in a codon that ClinVar's alleles tell", 'PVS1', ['BRCA2', 100, 0, 'G', 'T'], ['BRCA1', 34, 0, 'C', 'T']],
  ['one of another genome', undefined, ['BRCA2', 100, 0, 'C', 'T'], ['BRCA1', 68, 0, 'C', '']],
  [
    'an indel that may leave its splice site whole',
    undefined,
    ['BRCA2', 317, -3, 'CAG', ''],
    ['BRCA1', 213, -3, 'CAG', ''],
  ],
] satisfies [string, string | undefined, Change, Change][]) {
  // Both strands must give the same code. An expected undefined means that PVS1 is absent from the
  // classification, not that the classification failed.
  test(`${why} is ${code ?? 'no PVS1'}, on either strand`, async () => {
    assert.deepEqual(await Promise.all(changes.map((change) => pvs1(change))), [code, code]);
  });
}

test('the summary says what may be missing, unless the gene can be spared or the file knows better', async () => {
  // The last value says whether the summary has to mention the missing hg38.fa. BRCA2 needs it
  // unless the shown effect, here a missense variant, already settles the matter. For MYH7 it
  // would not help, since the loss of that gene is not known to harm.
  for (const [gene, effectTypes, isSaid] of [
    ['BRCA2', undefined, true],
    ['BRCA2', ['stop_gained'], true],
    ['BRCA2', ['missense_variant'], false],
    ['MYH7', undefined, false],
  ] satisfies [string, string[] | undefined, boolean][]) {
    const transcript = await transcriptOf(gene);
    // A single base has the same position from either side, so no smaller end has to be picked as
    // in `pvs1`. With the reference written as "N", nobody can tell whether the new codon is a
    // stop.
    const variant = { chr: transcript.chr, pos: placeOf(transcript, 325, 0), ref: 'N', alt: 'T' };
    const { summary, classification } = await classifyVariant(variant, undefined, {}, { effectTypes });
    // The classification is empty in each row, so the summary alone tells the rows apart.
    assert.deepEqual(
      [classification, summary.includes('PVS1 needs hg38.fa')],
      [[], isSaid],
      `${gene} ${effectTypes?.join()}`,
    );
  }
});

/** Nothing is known but these bases, from a place of the transcript on. */
function sequenceWith(
  transcript: Transcript,
  codingPosition: number,
  offset: number,
  bases: string,
): ReferenceSequence {
  // Keyed by genomic position, with the bases as the plus strand has them. For "CAA" on the minus
  // strand that is G at the first place, T one below it and T two below it.
  const known = new Map(
    bases
      .split('')
      .map((base, index) => [placeOf(transcript, codingPosition, offset + index), onStrand(transcript, base)]),
  );
  return {
    path: '',
    indexPath: '',
    // The checks take a defined length to mean that the chromosome is known, and an infinite one
    // leaves no position beyond its end.
    lengthOf: () => Infinity,
    // Both ends belong to the range, hence the + 1: from 5 to 7 there are three bases. A place
    // outside the map reads as "N".
    bases: async ({ start, end }) =>
      Array.from({ length: end - start + 1 }, (_, index) => known.get(start + index) ?? 'N').join(''),
  };
}

// Exons begin at these places of BRCA2 and of BRCA1.
for (const [why, code, places, offset, bases, ...change] of [
  ['a new stop codon', 'PVS1', [100, 100], 0, 'CAA', 0, 'C', 'T'],
  ['one that begins 51 bases before the last junction', 'PVS1', [9598, 5416], 0, 'TAC', 2, 'C', 'A'],
  ['one between two codons', 'PVS1', [100, 100], 0, 'CAACAA', 2, 'A', 'ATAG'],
  ['a codon more', undefined, [100, 100], 0, 'CAACAA', 2, 'A', 'ACAG'],
  ['a new amino acid', undefined, [100, 100], 0, 'CAA', 0, 'C', 'G'],
  ['a lost start codon before another', 'PVS1_SUPPORTING', [1, 1], 0, 'ATGATG', 1, 'T', 'C'],
  ['one with known variants before the next', 'PVS1_MODERATE', [1, 1], 0, 'ATGAAA', 1, 'T', 'C'],
  ['a lost splice site', 'PVS1', [317, 4097], -6, 'TTTCAGGT', -3, 'CAG', ''],
  ['one of two splice sites', undefined, [317, 4097], -6, 'CAGCAGGT', -3, 'CAG', ''],
  ['a repeated splice site that an exon is read behind', 'PVS1', [317, 4097], -4, 'TCAGAGGT', -1, 'G', 'GAG'],
  ['a frameshift on another genome', undefined, [100, 100], 0, 'CAA', 0, 'GA', 'G'],
] satisfies [string, string | undefined, number[], number, string, number, string, string][]) {
  // The known bases and the change have offsets of their own, both counted from the same place.
  // For the lost splice site, "TTTCAGGT" starts at -6, so its "CAG" fills -3 to -1 and the exon
  // begins with "GT". For the new stop codon, "CAA" becomes "TAA" by its first base.
  test(`with the sequence, ${why} is ${code ?? 'no PVS1'}, on either strand`, async () => {
    // The order of the genes must match that of `places`: BRCA2 on the plus strand first, then
    // BRCA1 on the minus strand.
    for (const [index, gene] of ['BRCA2', 'BRCA1'].entries()) {
      const place = places[index] ?? NaN;
      const sequence = sequenceWith(await transcriptOf(gene), place, offset, bases);
      assert.equal(await pvs1([gene, place, ...change], sequence), code, gene);
    }
  });
}

// The variant is in the list of common-variants.ts, and no sequence is needed to recognise it. It
// gives no code at all, yet the reason has to reach the summary, or a reader would miss the points
// without a word.
test('what more than 5% of a population have is no null variant, and the summary says so', async () => {
  const { summary, classification } = await classifyVariant(
    { chr: '7', pos: 152_247_986, ref: 'G', alt: 'GT' },
    undefined,
  );
  // The gene comes before the reason because `lossBy` puts the name of the transcript and the gene
  // in front of it.
  assert.deepEqual([classification, /KMT2C.*more than 5% of a population/.test(summary)], [[], true]);
});
