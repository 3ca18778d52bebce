import { chromosomeKey } from '#shared/chromosome-key';
import bands from './data/hg38-cytobands.json';

/** A row of UCSC's cytoBand table: it starts from 0, and its end is the next band's start. */
export interface Cytoband {
  chrom: string;
  chromStart: number;
  chromEnd: number;
  name: string;
  gieStain: string;
}

export const HG38_CYTOBANDS: readonly Cytoband[] = bands;

/** "chr1" to "chr22", "chrX", "chrY" and "chrM", in this order, with their lengths. */
export const HG38_CHROMOSOME_LENGTHS: ReadonlyMap<string, number> = new Map(
  HG38_CYTOBANDS.toSorted((a, b) => rank(a.chrom) - rank(b.chrom)).map((band) => [band.chrom, band.chromEnd]),
);

function rank(chrom: string): number {
  const key = chromosomeKey(chrom);
  return Number(key) || 23 + 'XYM'.indexOf(key);
}

/** From the p arm's end on; none for a name that is no chromosome. */
export function bandsOf(chromosome: string): Cytoband[] {
  const chrom = `chr${chromosomeKey(chromosome)}`;
  return HG38_CYTOBANDS.filter((band) => band.chrom === chrom);
}
