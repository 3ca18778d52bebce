import type { GenomeBuild } from '#shared/local-import';

const BUILD_BY_CHR1_LENGTH = new Map<number | undefined, GenomeBuild>([
  [248_956_422, 'hg38'],
  [249_250_621, 'hg19'],
]);

/** A file without a word about its build still gives it away by the length of chromosome 1. */
export function buildByChromosomeOne(chromosomes: { name: string; length: number }[]): GenomeBuild | undefined {
  return BUILD_BY_CHR1_LENGTH.get(chromosomes.find(({ name }) => name === 'chr1' || name === '1')?.length);
}
