/*
 * Builds the input for a made-up transcript of 1,650 bases from one table of regions. The table
 * gives both the borders and the random sequence, region by region in the same order, so that the
 * two agree in length.
 */
import type { RegionDefinition, RegionType } from './transcript-regions.ts';
import type { TranscriptMutationInput } from './transcript-mutations.ts';

const OFFSET = 100_000;

/**
 * The length of an exon has to be a multiple of 3, since it is filled with whole codons: 150 bases
 * are 50 codons. Any rest would be dropped, and the sequence would be shorter than its region.
 */
const REGIONS: [RegionType, number, string][] = [
  ['upstream', 50, 'Upstream'],
  ['utr5', 100, "5' UTR"],
  ['exon', 150, 'Exon 1'],
  ['intron', 500, 'Intron 1'],
  ['exon', 120, 'Exon 2'],
  ['intron', 400, 'Intron 2'],
  ['exon', 180, 'Exon 3'],
  ['utr3', 100, "3' UTR"],
  ['downstream', 50, 'Downstream'],
];

/** A small gene of random bases with a substitution, a deletion and an insertion, another one at each call. */
export function demonstrationTranscript(): TranscriptMutationInput {
  let start = OFFSET;
  const structureDef = REGIONS.map(([type, length, label]): RegionDefinition => {
    start += length;
    // The end is left out: the first region runs from 100,000 to 100,050, and the second starts at
    // 100,050.
    return { type, start: start - length, end: start, label };
  });
  const sequences = REGIONS.map(([type, length]) => (type === 'exon' ? senseCodons(length / 3) : randomBases(length)));
  const lastExon = REGIONS.findLastIndex(([type]) => type === 'exon');
  // Replaces the last codon, so the exon keeps its 180 bases and the coding sequence ends with a
  // stop.
  sequences[lastExon] = sequences[lastExon]?.slice(0, -3) + 'TAA';
  return {
    chr: 'chr1',
    offset: OFFSET,
    geneStrand: true,
    featureName: 'Demonstration',
    featureSubname: '',
    rawWildSeq: sequences.join(''),
    structureDef,
    mutations: [
      { pos: OFFSET + 1100, type: 'sub', ref: 'N', alt: 'T' },
      { pos: OFFSET + 1250, type: 'del', ref: 'NNNNN', alt: '' },
      { pos: OFFSET + 1350, type: 'ins', ref: '', alt: 'TTT' },
    ],
  };
}

const randomBases = (length: number) => Array.from({ length }, () => 'ACGT'[Math.floor(4 * Math.random())]).join('');

/**
 * Draws again until the codon is none of the three stops.
 */
function randomSenseCodon(): string {
  const codon = randomBases(3);
  return /TAA|TAG|TGA/.test(codon) ? randomSenseCodon() : codon;
}

const senseCodons = (count: number) => Array.from({ length: count }, randomSenseCodon).join('');
