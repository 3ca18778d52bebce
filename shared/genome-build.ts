import { chromosomeKey } from '#shared/chromosome-key';
import type { GenomeBuild } from '#shared/local-import';

export interface Contig {
  name: string;
  length: number;
}

/** Of chromosomes 1 to 22, X and Y. No length occurs twice. */
const CHROMOSOME_LENGTHS: Record<GenomeBuild, number[]> = {
  hg38: [
    248956422, 242193529, 198295559, 190214555, 181538259, 170805979, 159345973, 145138636, 138394717, 133797422,
    135086622, 133275309, 114364328, 107043718, 101991189, 90338345, 83257441, 80373285, 58617616, 64444167, 46709983,
    50818468, 156040895, 57227415,
  ],
  hg19: [
    249250621, 243199373, 198022430, 191154276, 180915260, 171115067, 159138663, 146364022, 141213431, 135534747,
    135006516, 133851895, 115169878, 107349540, 102531392, 90354753, 81195210, 78077248, 59128983, 63025520, 48129895,
    51304566, 155270560, 59373566,
  ],
};

export const GENOME_BUILDS = ['hg38', 'hg19'] as const;

/** Without "chr", in the order of `CHROMOSOME_LENGTHS` and of their RefSeq accessions. */
export const NUCLEAR_CHROMOSOMES = [...Array.from({ length: 22 }, (_, index) => String(index + 1)), 'X', 'Y'];

/** The key of the chromosome, if it is one of 1 to 22, X, Y and M. */
export function mainChromosome(name: string): string | undefined {
  const key = chromosomeKey(name);
  return key === 'M' || NUCLEAR_CHROMOSOMES.includes(key) ? key : undefined;
}

export function chromosomeLength(build: GenomeBuild, chromosome: string): number | undefined {
  return CHROMOSOME_LENGTHS[build][NUCLEAR_CHROMOSOMES.indexOf(chromosome)];
}

/** A file without a word about its build still gives it away by the lengths of its chromosomes. */
export function buildByLengths(contigs: readonly Contig[]): GenomeBuild | undefined {
  return GENOME_BUILDS.find((build) => contigs.some(({ length }) => CHROMOSOME_LENGTHS[build].includes(length)));
}

export function buildByChromosomeOne(contigs: readonly Contig[]): GenomeBuild | undefined {
  return buildByLengths(contigs.filter(({ name }) => name === 'chr1' || name === '1'));
}
