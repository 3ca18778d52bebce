import { chromosomeKey, REFSEQ_MITOCHONDRION } from '#shared/chromosome-key';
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

/** Without "chr", in the order of `CHROMOSOME_LENGTHS` and of NCBI's numbers. */
export const NUCLEAR_CHROMOSOMES = [...Array.from({ length: 22 }, (_, index) => String(index + 1)), 'X', 'Y'];

/** Of NCBI's names in hg38. In hg19 each is one lower. */
const HG38_VERSIONS = [11, 12, 12, 12, 10, 12, 14, 11, 12, 11, 10, 12, 11, 9, 10, 10, 11, 10, 10, 11, 9, 11, 11, 10];

/** "NC_000017.11" for 17 on hg38. */
export function refSeqName(chromosome: string, build: GenomeBuild): string {
  if (chromosome === 'M') return REFSEQ_MITOCHONDRION;
  const index = NUCLEAR_CHROMOSOMES.indexOf(chromosome);
  return `NC_${String(index + 1).padStart(6, '0')}.${(HG38_VERSIONS[index] ?? NaN) - Number(build === 'hg19')}`;
}

const OF_NCBI = /^(chr)?NC_/i;

/** The build that a name of NCBI belongs to. Undefined for one that belongs to both or says nothing, such as "chr17". */
export function buildOfName(name: string): GenomeBuild | 'other' | undefined {
  const key = chromosomeKey(name);
  if (!OF_NCBI.test(name) || !NUCLEAR_CHROMOSOMES.includes(key)) return undefined;
  return GENOME_BUILDS.find((build) => name.toUpperCase().endsWith(refSeqName(key, build))) ?? 'other';
}

export function mayBeOn(build: GenomeBuild, name: string): boolean {
  return (buildOfName(name) ?? build) === build;
}

/**
 * The key of the chromosome, if it is one of 1 to 22, X, Y and M. Not by a name of NCBI: that tells a build, and the
 * positions of "NC_000017.11:7675087:C:T" count from 0.
 */
export function mainChromosome(name: string): string | undefined {
  const key = chromosomeKey(name);
  const isMain = key === 'M' || NUCLEAR_CHROMOSOMES.includes(key);
  return isMain && !OF_NCBI.test(name) ? key : undefined;
}

/**
 * As the places of a build name their chromosome here: by its key, but for hg19's "MT". That is the mitochondrion of hg38,
 * while "M" is an older one, or may be: the "chrM" of UCSC.
 */
export function chromosomeIn(build: GenomeBuild, name: string): string {
  const key = chromosomeKey(name);
  return key === 'M' && build === 'hg19' && !/^(chr)?M$/i.test(name) ? 'MT' : key;
}

export function chromosomeLength(build: GenomeBuild, chromosome: string): number | undefined {
  return CHROMOSOME_LENGTHS[build][NUCLEAR_CHROMOSOMES.indexOf(chromosome)];
}

/** A file without a word about its build still gives it away by the lengths of its chromosomes. */
export function buildByLengths(contigs: readonly Contig[]): GenomeBuild | undefined {
  return GENOME_BUILDS.find((build) => contigs.some(({ length }) => CHROMOSOME_LENGTHS[build].includes(length)));
}

export function buildByChromosomeOne(contigs: readonly Contig[]): GenomeBuild | undefined {
  return buildByLengths(contigs.filter(({ name }) => chromosomeKey(name) === '1'));
}
