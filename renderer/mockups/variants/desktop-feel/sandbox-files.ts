// What the built-in files hold, and the rules by which their views show it.

export type FileType = 'vcf' | 'bam' | 'bed' | 'md';

/**
 * The type is stated for each file and not derived from the ending of its name.
 */
export interface MockWorkspaceFile {
  name: string;
  type: FileType;
}

export const WORKSPACE_FILES: readonly MockWorkspaceFile[] = [
  { name: 'README.md', type: 'md' },
  { name: 'germline_variants.vcf', type: 'vcf' },
  { name: 'somatic_calls.vcf', type: 'vcf' },
  { name: 'brca_region.bam', type: 'bam' },
  { name: 'target_regions.bed', type: 'bed' },
];

/**
 * Position and read depth are plain numbers, formatted only where they are shown; the search
 * relies on this, as it compares the bare digits of the position.
 */
export interface MockVcfRecord {
  chrom: string;
  pos: number;
  id: string;
  ref: string;
  alt: string;
  qual: number;
  filter: string;
  info: {
    gene: string;
    consequence: string;
    impact: 'HIGH' | 'MODERATE' | 'LOW' | 'MODIFIER';
    /** A fraction from 0 to 1. */
    af: number;
    dp: number;
    clinVar: string;
  };
}

/**
 * Shared by the variant records and the regions, so both sit on one chromosome.
 */
const CHROM = 'chr17';

/**
 * Filtering keeps this order. The values are picked so that each impact occurs, and one record has
 * a filter other than PASS.
 */
export const VCF_RECORDS: readonly MockVcfRecord[] = [
  {
    chrom: CHROM,
    pos: 43044295,
    id: 'rs80357711',
    ref: 'G',
    alt: 'A',
    qual: 999,
    filter: 'PASS',
    info: {
      gene: 'BRCA1',
      consequence: 'Missense Variant',
      impact: 'MODERATE',
      af: 0.024,
      dp: 148,
      clinVar: 'Pathogenic',
    },
  },
  {
    chrom: CHROM,
    pos: 43045712,
    id: 'rs1799971',
    ref: 'T',
    alt: 'C',
    qual: 852,
    filter: 'PASS',
    info: { gene: 'BRCA1', consequence: 'Synonymous Variant', impact: 'LOW', af: 0.321, dp: 151, clinVar: 'Benign' },
  },
  {
    chrom: CHROM,
    pos: 43051001,
    id: 'rs80358112',
    ref: 'CCCCT',
    alt: 'C',
    qual: 924,
    filter: 'PASS',
    info: {
      gene: 'BRCA1',
      consequence: 'Frameshift Variant',
      impact: 'HIGH',
      af: 0.002,
      dp: 92,
      clinVar: 'Likely Pathogenic',
    },
  },
  {
    chrom: CHROM,
    pos: 43070922,
    id: 'rs169400',
    ref: 'A',
    alt: 'G',
    qual: 341,
    filter: 'PASS',
    info: { gene: 'BRCA1', consequence: 'Intronic Variant', impact: 'MODIFIER', af: 0.448, dp: 204, clinVar: 'Benign' },
  },
  {
    chrom: CHROM,
    pos: 43082570,
    id: 'rs80357872',
    ref: 'C',
    alt: 'G',
    qual: 45,
    filter: 'LowQual',
    info: {
      gene: 'BRCA1',
      consequence: 'Missense Variant',
      impact: 'MODERATE',
      af: 0.005,
      dp: 12,
      clinVar: 'Uncertain Significance',
    },
  },
  {
    chrom: CHROM,
    pos: 43125400,
    id: 'rs80357901',
    ref: 'G',
    alt: 'T',
    qual: 981,
    filter: 'PASS',
    info: { gene: 'BRCA2', consequence: 'Stop Gained', impact: 'HIGH', af: 0.001, dp: 185, clinVar: 'Pathogenic' },
  },
];

/**
 * All three must hold for a record to be kept. An empty search and "all" switch their part off.
 */
export interface VcfFilter {
  search: string;
  /** "all", or an impact. */
  impact: string;
  /** "all", or a part of the clinical significance. */
  significance: string;
}

/**
 * The search ignores case and looks for a part of the gene, the id or the position, so 4304 finds
 * 43044295 and 43045712. It is not trimmed, and 43,044 finds nothing because positions have no
 * commas here. Impact must match in full, whereas "Pathogenic" also finds "Likely Pathogenic". The
 * records passed in are left as they are.
 */
export function filterVcfRecords(records: readonly MockVcfRecord[], filter: VcfFilter): MockVcfRecord[] {
  const search = filter.search.toLowerCase();
  return records.filter(
    ({ id, pos, info }) =>
      [info.gene.toLowerCase(), id.toLowerCase(), `${pos}`].some((text) => text.includes(search)) &&
      (filter.impact === 'all' || filter.impact === info.impact) &&
      (filter.significance === 'all' || info.clinVar.includes(filter.significance)),
  );
}

/**
 * 72 bases. The four letters of the unit all differ, which lets bamRead find a place in the repeat
 * by letter alone.
 */
export const REFERENCE_SEQUENCE = 'ATCG'.repeat(18);

/**
 * The sequence already contains the changed bases; the mismatches say where they are, so the two
 * must agree. bamRead builds both from one list.
 */
export interface MockBamRead {
  name: string;
  start: number;
  length: number;
  strand: '+' | '-';
  sequence: string;
  /** `pos` counts from the read's own beginning. */
  mismatches: readonly { pos: number; ref: string; alt: string }[];
}

/** A read begins with any base of the repeat, whatever its `start`. */
function bamRead(
  name: string,
  start: number,
  strand: '+' | '-',
  firstBase: string,
  mismatches: MockBamRead['mismatches'] = [],
): MockBamRead {
  const { length } = REFERENCE_SEQUENCE;
  // One of 0 to 3, as each letter occurs in the first four bases.
  const offset = REFERENCE_SEQUENCE.indexOf(firstBase);
  // Doubled because a slice that begins at offset 3 must reach 75, past the 72 bases of one copy.
  // Without it, reads that do not begin with A would come out short.
  const bases = Array.from(REFERENCE_SEQUENCE.repeat(2).slice(offset, offset + length));
  // For SRR001.3 the read begins TCGATCGA, and T at position 6 makes it TCGATCTA. The ref of a
  // mismatch is not compared with the base it replaces.
  for (const { pos, alt } of mismatches) bases[pos] = alt;
  return { name, start, length, strand, sequence: bases.join(''), mismatches };
}

export const BAM_READS: readonly MockBamRead[] = [
  bamRead('SRR001.1', 0, '+', 'A'),
  bamRead('SRR001.2', 2, '+', 'C'),
  bamRead('SRR001.3', 5, '-', 'T', [{ pos: 6, ref: 'G', alt: 'T' }]),
  bamRead('SRR001.4', 8, '+', 'G'),
  bamRead('SRR001.5', 12, '-', 'A', [{ pos: 15, ref: 'G', alt: 'C' }]),
  bamRead('SRR001.6', 15, '+', 'G'),
  bamRead('SRR001.7', 19, '-', 'C'),
];

/**
 * Goes by the listed positions, with no look at the bases. Index and pos both count from 0.
 */
export function isMismatch(index: number, { mismatches }: MockBamRead): boolean {
  return mismatches.some(({ pos }) => pos === index);
}

/**
 * Start and end are positions on the chromosome, not on the drawn track; the two percentage
 * functions below convert them.
 */
export interface MockBedFeature {
  chrom: string;
  start: number;
  end: number;
  name: string;
  score: number;
  strand: '+' | '-';
  color: string;
  type: string;
}

/**
 * The regions lie in order within the track's bounds and do not overlap: 0 to 25, 30 to 55, 60 to
 * 85 and 90 to 100 percent.
 */
export const BED_FEATURES: readonly MockBedFeature[] = [
  {
    chrom: CHROM,
    start: 43000000,
    end: 43025000,
    name: 'BRCA1 Promoter Peak',
    score: 950,
    strand: '+',
    color: '#ecfdf5',
    type: 'promoter',
  },
  {
    chrom: CHROM,
    start: 43030000,
    end: 43055000,
    name: 'Exonic Coding Loci Alpha',
    score: 810,
    strand: '+',
    color: '#fef2f2',
    type: 'exon',
  },
  {
    chrom: CHROM,
    start: 43060000,
    end: 43085000,
    name: 'Regulatory Enhancer Unit',
    score: 700,
    strand: '-',
    color: '#fffbeb',
    type: 'enhancer',
  },
  {
    chrom: CHROM,
    start: 43090000,
    end: 43100000,
    name: 'Transcription Binding Zone',
    score: 620,
    strand: '+',
    color: '#eff6ff',
    type: 'regulatory',
  },
];

/**
 * The track runs from 43,000,000 to 43,100,000, so 1,000 bases take up one percent.
 */
const [TRACK_START, TRACK_BASES] = [43_000_000, 100_000];

/**
 * Raises the share to the least value first, then caps it at 100.
 */
const percentOfTrack = (bases: number, least: number) => Math.min(100, Math.max(least, (bases / TRACK_BASES) * 100));

/**
 * A start before the track gives 0: for 42,990,000 the share is −10, which is raised.
 */
export function getBedPercentLeft(start: number): number {
  return percentOfTrack(start - TRACK_START, 0);
}

/** Wide enough to be hit, however short the feature. */
export function getBedPercentWidth(start: number, end: number): number {
  // A region of 1,000 bases would be 1% wide and gets 8. Left and width are limited separately, so
  // their sum may pass 100; the track in the region view cuts off what runs over.
  return percentOfTrack(end - start, 8);
}
