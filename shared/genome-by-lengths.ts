import { chromosomeKey } from '#shared/chromosome-key';
import { buildByLengths, type Contig } from '#shared/genome-build';
import type { LocalImportStatus } from '#shared/local-import';

/** What tools write for a length that they don't know, and that of the human mitochondrion: it is the same in both builds. */
const TELL_NOTHING = [1, 2 ** 31 - 1, 16_569, 16_571];

/** What the lengths tell of a file's genome. Undefined where they tell nothing. */
export function genomeByLengths(
  contigs: readonly Contig[],
): Pick<LocalImportStatus, 'genomeBuild' | 'otherGenome'> | undefined {
  const telling = contigs.filter(({ length }) => length > 0 && !TELL_NOTHING.includes(length));
  const genomeBuild = buildByLengths(telling);
  const misfit = genomeBuild
    ? telling.find((one) => /^(\d+|X|Y)$/.test(chromosomeKey(one.name)) && buildByLengths([one]) !== genomeBuild)
    : telling[0];
  if (misfit) return { otherGenome: `"${misfit.name}" is ${misfit.length.toLocaleString('en')} bases long` };
  return genomeBuild && { genomeBuild };
}
