import { chromosomeKey } from '#shared/chromosome-key';
import { buildByLengths, chromosomeLength, mainChromosome } from '#shared/genome-build';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import { rangeOf } from '../variant-alleles.ts';
import { fitsIndex, readFastaIndex } from './fasta-index.ts';
import { asUnusable, UnusableFile } from './user-file.ts';

/** Those of hg38, with an N for each that is not known. */
export interface KnownBases {
  /** Undefined for a chromosome of which nothing is known. */
  lengthOf(chr: string): number | undefined;
  /** In capitals, cut at the ends of the chromosome. Refuses a chromosome without a length. */
  bases(range: GenomicRange): Promise<string>;
}

/** The user's hg38.fa. */
export interface ReferenceSequence extends KnownBases {
  path: string;
  indexPath: string;
}

/** The shortest chromosome has 46.7 million bases. A file with none near that holds only their beginnings. */
const LONGEST_EXCERPT = 40_000_000;

export async function openReferenceSequence(path: string, indexPath: string): Promise<ReferenceSequence> {
  const entries = await readFastaIndex(indexPath);
  const chromosomes = entries.filter(({ name }) => mainChromosome(name));
  if (buildByLengths(entries) === 'hg19')
    throw new UnusableFile(path, 'its chromosomes have the lengths of hg19, not of hg38.');
  const odd = chromosomes.find(
    ({ name, length }) => length !== (chromosomeLength('hg38', chromosomeKey(name)) ?? length),
  );
  if (odd && chromosomes.some(({ length }) => length > LONGEST_EXCERPT)) {
    throw new UnusableFile(
      path,
      `${odd.name} does not have its length in hg38. The file is incomplete, or of another genome.`,
    );
  }
  if (chromosomes.length === 0) throw new UnusableFile(path, 'none of its sequences is named like "chr1" or "1".');
  if (!(await fitsIndex(path, chromosomes))) {
    throw new UnusableFile(path, 'it does not fit its index. Check that it is complete, and remove hg38.fa.fai.');
  }

  // Only who has a sequence waits for it, and not at the start.
  const { IndexedFasta } = await import('@gmod/indexedfasta');
  const fasta = new IndexedFasta({ path, faiPath: indexPath });
  const byKey = new Map(entries.map((entry) => [chromosomeKey(entry.name), entry]));
  return {
    path,
    indexPath,
    lengthOf: (chr) => byKey.get(chromosomeKey(chr))?.length,
    async bases({ chr, start, end }) {
      const name = byKey.get(chromosomeKey(chr))?.name ?? chr;
      const bases = await fasta.getSequence(name, Math.max(start - 1, 0), end).catch((error: unknown) => {
        throw asUnusable(path, error);
      });
      if (bases === undefined) throw new UnusableFile(path, `it has no chromosome ${chr}.`);
      return bases.toUpperCase();
    },
  };
}

/**
 * The first base of the reference allele in whose place the file has another one. An N, or a chromosome that it lacks, says
 * nothing.
 */
export async function otherBase(
  sequence: KnownBases,
  { chr, pos, ref }: GenomicVariant,
): Promise<{ pos: number; base: string; stated: string } | undefined> {
  if (sequence.lengthOf(chr) === undefined) return undefined;
  const bases = await sequence.bases(rangeOf({ chr, pos, ref, alt: '' }));
  for (const [index, stated] of ref.split('').entries()) {
    const base = bases[index] ?? '';
    if (stated !== base && stated !== 'N' && base !== 'N') return { pos: pos + index, base, stated };
  }
  return undefined;
}

export async function contradicts(sequence: KnownBases, variant: GenomicVariant): Promise<boolean> {
  return (await otherBase(sequence, variant)) !== undefined;
}
