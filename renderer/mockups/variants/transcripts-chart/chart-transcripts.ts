/**
 * Supplies made-up transcripts of one gene for the chart, in genomic coordinates. A local builder
 * takes bare pairs of positions and fills in what is common to them, the chromosome and the
 * strand, and numbers the exons. The chart takes its scale from the outermost starts and ends, and
 * its tests use exact positions from this list, so moving a transcript can shift every drawn box.
 */
export interface ChartExon {
  id: string;
  number: number;
  start: number;
  end: number;
}

export interface ChartTranscript {
  id: string;
  name: string;
  source: 'RefSeq' | 'Ensembl';
  chrom: string;
  strand: '+' | '-';
  maneType?: 'Select' | 'Clinical';
  start: number;
  end: number;
  /**
   * One stretch from the first to the last coding position, introns included. The coding part of
   * an exon is worked out later, by clipping the exon to it.
   */
  cds: { start: number; end: number };
  exons: readonly ChartExon[];
}

type Span = readonly [start: number, end: number];

/**
 * Exons are numbered from 1 in the order given, so the order of the list matters. The ids carry
 * the transcript's id, as in tx1.1 and enst1.1, which keeps them distinct where two transcripts
 * share SIX_EXONS.
 */
function transcript(
  id: string,
  name: string,
  source: ChartTranscript['source'],
  [start, end]: Span,
  [codingStart, codingEnd]: Span,
  exons: readonly Span[],
  maneType?: ChartTranscript['maneType'],
): ChartTranscript {
  return {
    id,
    name,
    source,
    chrom: 'chr17',
    strand: '-',
    maneType,
    start,
    end,
    cds: { start: codingStart, end: codingEnd },
    exons: exons.map(([from, to], index) => ({ id: `${id}.${index + 1}`, number: index + 1, start: from, end: to })),
  };
}

const SIX_EXONS: readonly Span[] = [
  [43_000_000, 43_000_200],
  [43_001_000, 43_001_200],
  [43_003_000, 43_003_150],
  [43_005_000, 43_005_500],
  [43_008_000, 43_008_200],
  [43_013_800, 43_015_000],
];
const WHOLE: Span = [43_000_000, 43_015_000];
/**
 * Starts together with the second exon and ends inside the last: exon 1 is wholly noncoding, and
 * 200 of the 1,200 positions of exon 6 are coding.
 */
const CODING: Span = [43_001_000, 43_014_000];

export const CHART_TRANSCRIPTS: readonly ChartTranscript[] = [
  transcript('tx1', 'NM_007294.4', 'RefSeq', WHOLE, CODING, SIX_EXONS, 'Select'),
  transcript(
    'tx2',
    'NM_007298.3',
    'RefSeq',
    WHOLE,
    CODING,
    [
      [43_000_000, 43_000_200],
      [43_001_000, 43_001_200],
      [43_008_000, 43_008_200],
      [43_013_800, 43_015_000],
    ],
    'Clinical',
  ),
  transcript('tx3', 'XM_00234.1', 'RefSeq', [43_000_500, 43_015_000], CODING, [
    [43_000_500, 43_000_700],
    [43_001_000, 43_001_200],
    [43_003_000, 43_003_150],
    [43_005_000, 43_005_500],
    [43_013_800, 43_015_000],
  ]),
  transcript(
    'tx4',
    'XM_00987.2',
    'RefSeq',
    [43_002_000, 43_014_000],
    [43_002_500, 43_013_500],
    [
      [43_002_000, 43_002_200],
      [43_005_000, 43_005_500],
      [43_008_000, 43_008_200],
      [43_013_800, 43_014_000],
    ],
  ),
  transcript('enst1', 'ENST00000357654.9', 'Ensembl', WHOLE, CODING, SIX_EXONS, 'Select'),
  transcript(
    'enst2',
    'ENST00000468300.1',
    'Ensembl',
    [43_001_000, 43_013_000],
    [43_001_000, 43_013_000],
    [
      [43_001_000, 43_001_500],
      [43_004_000, 43_004_200],
      [43_008_000, 43_009_000],
      [43_012_000, 43_013_000],
    ],
  ),
  transcript(
    'enst3',
    'ENST00000352993.7',
    'Ensembl',
    [43_000_500, 43_014_500],
    [43_001_500, 43_014_000],
    [
      [43_000_500, 43_000_800],
      [43_002_000, 43_002_200],
      [43_005_000, 43_005_500],
      [43_014_000, 43_014_500],
    ],
  ),
];
