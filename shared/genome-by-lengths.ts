import { chromosomeKey } from '#shared/chromosome-key';
import { buildByLengths, type Contig } from '#shared/genome-build';
import type { LocalImportStatus } from '#shared/local-import';

/** What the lengths tell of a file's genome. Undefined where they tell nothing. */
export function genomeByLengths(
  contigs: readonly Contig[],
): Pick<LocalImportStatus, 'genomeBuild' | 'otherGenome'> | undefined {
  // The human mitochondrion is the same in both builds, give or take two bases.
  const telling = contigs.filter(({ length }) => length > 0 && length !== 16_569 && length !== 16_571);
  const genomeBuild = buildByLengths(telling);
  const misfit = genomeBuild
    ? telling.find((one) => /^(\d+|X|Y)$/.test(chromosomeKey(one.name)) && buildByLengths([one]) !== genomeBuild)
    : telling[0];
  if (misfit) return { otherGenome: `"${misfit.name}" is ${misfit.length.toLocaleString('en')} bases long` };
  return genomeBuild && { genomeBuild };
}
