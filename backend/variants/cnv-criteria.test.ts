/*
 * Runs made-up deletions and duplications through sectionTwo and compares the code, points and
 * names that come back. The genes and regions share one invented line of coordinates, and many
 * cases end just on one side of a limit. Each case is judged twice, as written and with the CNV,
 * genes, regions and known variants all mirrored, and both runs must give the same text. Moving a
 * gene or region can therefore change what several rows prove.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Dosage } from '../genes/dosage.ts';
import { FORWARD, mirroredBase, mirroredModel, mirroredSpan } from '../genes/mirrored.fixture.ts';
import type { Span } from '../genes/span-index.ts';
import type { TranscriptModel } from '../genes/transcript-model.ts';
import { sectionTwo, type CnvType, type JudgedGene, type JudgedRegion } from './cnv-criteria.ts';

const scored = (evidence: 'SUFFICIENT_EVIDENCE' | 'DOSAGE_SENSITIVITY_UNLIKELY'): Dosage => ({
  haploinsufficiency: { evidence },
  triplosensitivity: { evidence },
});
/**
 * The span runs from the first exon's start to the last one's end, so exons must come in ascending
 * order. Without a dosage, codeOfGene passes over the gene, and it counts just through the
 * regions.
 */
const gene = (symbol: string, model: TranscriptModel, dosage: Dosage = {}): JudgedGene => {
  const [first, last] = [model.exons[0], model.exons.at(-1)];
  return { symbol, start: first?.start ?? 0, end: last?.end ?? 0, model, dosage, pathogenic: [] };
};
/**
 * Every base is coding, so a CNV that misses a single one no longer takes the gene whole.
 */
const oneExon = (start: number, end: number): TranscriptModel => ({
  strand: '+',
  exons: [{ start, end }],
  coding: { start, end },
});

const SENSITIVE = gene('SENSITIVE', FORWARD, scored('SUFFICIENT_EVIDENCE'));
/**
 * BESIDE_BENIGN starts at 40501, so a loss from 31001 to 40500 is LOSS_2F, and one base more makes
 * it LOSS_2G.
 */
const GENES = [
  SENSITIVE,
  gene('NONCODING', { strand: '+', exons: [{ start: 6001, end: 6500 }] }, scored('SUFFICIENT_EVIDENCE')),
  gene('IN_SYNDROME', oneExon(12_001, 12_300)),
  gene('BESIDE_IT', oneExon(18_001, 18_300)),
  gene('IN_BENIGN', oneExon(31_001, 31_300)),
  gene('BESIDE_BENIGN', oneExon(40_501, 40_800)),
];
/**
 * The syndrome has 10,000 bases: 12401-19950 takes 0.755 of it and passes MOST without the named
 * gene, 12001-17100 takes 0.51 and needs that gene, and 12001-16900 takes 0.49 and fails HALF. A
 * loss of just the benign part within it meets LOSS_2B at 0 and LOSS_2F at -1, and the lower one
 * wins as nothing is above 0.
 */
const REGIONS: JudgedRegion[] = [
  { name: 'syndrome (includes IN_SYNDROME)', start: 10_001, end: 20_000, ...scored('SUFFICIENT_EVIDENCE') },
  { name: 'benign part of it', start: 19_001, end: 19_900, ...scored('DOSAGE_SENSITIVITY_UNLIKELY') },
  { name: 'benign', start: 30_001, end: 40_000, ...scored('DOSAGE_SENSITIVITY_UNLIKELY') },
];
const aVariant = (pos: number) => ({ chr: '1', pos, ref: 'A', alt: 'C' });

test('each rule of section 2 is met on either strand', () => {
  const cases: [why: string, type: CnvType, start: number, end: number, met: string | undefined, known?: number][] = [
    ['a whole gene', 'DEL', 900, 4300, 'LOSS_2A 1 SENSITIVE'],
    ['its start codon', 'DEL', 900, 2050, 'LOSS_2C_1 0.9 SENSITIVE'],
    ['its stop codon and more than the last exon', 'DEL', 3050, 5000, 'LOSS_2D_4 0.9 SENSITIVE'],
    ['its last exon, with a known variant', 'DEL', 3500, 5000, 'LOSS_2D_2 0.9 SENSITIVE', 4100],
    ['the same with one before it', 'DEL', 3500, 5000, 'LOSS_2D_3 0.3 SENSITIVE', 3050],
    ['its last exon, without one', 'DEL', 3500, 5000, 'LOSS_2D_3 0.3 SENSITIVE'],
    ["its 5' UTR", 'DEL', 900, 1010, 'LOSS_2C_2 0 SENSITIVE'],
    ["its 3' UTR", 'DEL', 4300, 5000, 'LOSS_2D_1 0 SENSITIVE'],
    ['a part of an exon, out of frame', 'DEL', 2001, 2010, 'LOSS_2E_1 0.9 SENSITIVE'],
    ['its last exon but one', 'DEL', 2900, 3200, 'LOSS_2E_2 0.45 SENSITIVE'],
    ['ten codons', 'DEL', 2001, 2030, 'LOSS_2E_3 0.3 SENSITIVE'],
    ['a part of an exon and its splice site, which costs the exon', 'DEL', 2011, 2150, 'LOSS_2E_2 0.45 SENSITIVE'],
    ['two exons, as far as a probe in the last one', 'DEL', 2900, 4100, 'LOSS_2D_4 0.9 SENSITIVE'],
    ['a part of an intron', 'DEL', 2200, 2300, undefined],
    ['a whole intron, written three bases before it', 'DEL', 2097, 2997, undefined],
    ['an exon with both introns beside it', 'DEL', 1201, 3000, 'LOSS_2E_2 0.45 SENSITIVE'],
    ['a whole gene without a protein', 'DEL', 6000, 6500, 'LOSS_2A 1 NONCODING'],
    ['a part of it', 'DEL', 6000, 6400, undefined],
    ['three quarters of a syndrome', 'DEL', 12_401, 19_950, 'LOSS_2A 1 syndrome (includes IN_SYNDROME)'],
    [
      'half of it with the gene that its name includes',
      'DEL',
      12_001,
      17_100,
      'LOSS_2A 1 syndrome (includes IN_SYNDROME)',
    ],
    ['half of it without a base of that gene', 'DEL', 12_002, 17_100, 'LOSS_2B 0 syndrome (includes IN_SYNDROME)'],
    ['less than half of it with the gene', 'DEL', 12_001, 16_900, 'LOSS_2B 0 syndrome (includes IN_SYNDROME)'],
    ['a benign part of it', 'DEL', 19_001, 19_900, 'LOSS_2F -1 benign part of it'],
    ['nine tenths in a benign region', 'DEL', 31_001, 40_500, 'LOSS_2F -1 benign'],
    ['the same with a coding base outside', 'DEL', 31_001, 40_501, 'LOSS_2G 0 benign'],
    ['more outside than inside', 'DEL', 39_001, 40_500, 'LOSS_2G 0 benign'],

    ['a whole gene', 'DUP', 900, 4300, 'GAIN_2A 1 SENSITIVE'],
    ['a part of it', 'DUP', 900, 4000, undefined],
    ['three quarters of a syndrome', 'DUP', 12_401, 19_950, 'GAIN_2A 1 syndrome (includes IN_SYNDROME)'],
    ['less of it', 'DUP', 13_001, 18_000, 'GAIN_2B 0 syndrome (includes IN_SYNDROME)'],
    ['as good as a benign gain', 'DUP', 30_501, 40_400, 'GAIN_2C -1 benign'],
    ['the same with a further gene', 'DUP', 30_501, 40_501, 'GAIN_2G 0 benign'],
    ['a part of it that breaks no gene', 'DUP', 32_001, 34_000, 'GAIN_2D -1 benign'],
    ['a part of it that ends in a gene', 'DUP', 31_100, 34_000, 'GAIN_2E 0 benign'],
    ['more than it, without further genes', 'DUP', 25_001, 40_100, 'GAIN_2F 0 benign'],
    ['neither', 'DUP', 50_001, 60_000, undefined],
  ];
  const place = (span: Span) => mirroredSpan(span);
  for (const [why, type, start, end, expected, known] of cases) {
    // All genes get the variant, but codeOfGene reads it for SENSITIVE alone, the one coding gene
    // with sufficient evidence. At 4100 it lies in the last coding exon and gives LOSS_2D_2; at
    // 3050 it lies before that and leaves LOSS_2D_3.
    const genes = GENES.map((one) => (known ? { ...one, pathogenic: [aVariant(known)] } : one));
    const forward = sectionTwo(type, { start, end }, genes, REGIONS);
    // Everything with a position has to be mirrored together. The 5' end then lies at the higher
    // coordinates, so a mix-up of strands would swap LOSS_2C and LOSS_2D codes.
    const reverse = sectionTwo(
      type,
      place({ start, end }),
      genes.map((one) => ({
        ...one,
        ...place(one),
        model: mirroredModel(one.model),
        pathogenic: one.pathogenic.map((variant) => ({ ...variant, pos: mirroredBase(variant.pos) })),
      })),
      REGIONS.map((region) => ({ ...region, ...place(region) })),
    );
    for (const met of [forward, reverse]) {
      // Stays undefined where nothing is met, to equal the expected undefined. All regions and
      // genes that share the winning code are listed, so an unexpected second one fails the case.
      const names = met && [...met.regions.map(({ name }) => name), ...met.genes.map(({ symbol }) => symbol)];
      assert.equal(met && `${met.code} ${met.points} ${names?.join()}`, expected, `${type} of ${why}`);
    }
  }
});
