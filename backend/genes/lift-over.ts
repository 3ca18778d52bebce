// Blocks within which every position moves by the same number of bases. Outside them there is no answer.
import { chromosomeKey } from '#shared/chromosome-key';
import { chromosomeIn } from '#shared/genome-build';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { lazily } from '#shared/lazily';
import { contradicts, type ReferenceSequence } from './browser-data/reference-sequence.ts';
import { readTable } from './reference-data.ts';
import { indexByPlace } from './span-index.ts';
import { rangeOf } from './variant-alleles.ts';

interface Block extends GenomicRange {
  shift: number;
}

/** Both builds have the same one, which `chromosomeIn` calls "MT" on hg19. */
const MITOCHONDRION: Block = { chr: 'MT', start: 1, end: 16_569, shift: 0 };

const blocksInto = lazily(async () => {
  const table = await readTable('lift-over/blocks', ([chr = '', start, end, shift]): Block => ({
    chr,
    start: Number(start),
    end: Number(end),
    shift: Number(shift),
  }));
  const upward = [...table.all(), MITOCHONDRION];
  const downward = upward.map(({ chr, start, end, shift }) => ({
    chr,
    start: start + shift,
    end: end + shift,
    shift: -shift,
  }));
  const placeOf = (block: Block) => ({ ...block, chr: chromosomeKey(block.chr) });
  return { hg38: indexByPlace(upward, placeOf), hg19: indexByPlace(downward, placeOf) };
});

async function blocksIn(range: GenomicRange, into: GenomeBuild): Promise<Block[]> {
  const isOlderMitochondrion = into === 'hg38' && chromosomeIn('hg19', range.chr) === 'M';
  return isOlderMitochondrion ? [] : (await blocksInto())[into](range);
}

async function blockAt(chr: string, position: number, into: GenomeBuild): Promise<Block | undefined> {
  return (await blocksIn({ chr, start: position, end: position }, into))[0];
}

/** From the other build. Both ends need a place, in their order; what lies between them may have changed. */
export async function liftRange(
  { chr, start, end }: GenomicRange,
  into: GenomeBuild,
): Promise<GenomicRange | undefined> {
  const [first, last] = [await blockAt(chr, start, into), await blockAt(chr, end, into)];
  if (!first || !last || start + first.shift > end + last.shift) return undefined;
  return { chr: chromosomeIn(into, first.chr), start: start + first.shift, end: end + last.shift };
}

/** Of a range that `liftRange` refuses, from the first to the last base that has a place. Still in its own build. */
export async function placedPart(range: GenomicRange, into: GenomeBuild): Promise<GenomicRange | undefined> {
  const blocks = await blocksIn(range, into);
  if (blocks.length === 0) return undefined;
  const start = Math.max(range.start, Math.min(...blocks.map((block) => block.start)));
  const end = Math.min(range.end, Math.max(...blocks.map((block) => block.end)));
  const part = { chr: range.chr, start, end };
  return (await liftRange(part, into)) && part;
}

/** As `liftRange`, for bases that must stay as they are: they lie in one block. */
export async function liftBases(
  { chr, start, end }: GenomicRange,
  into: GenomeBuild,
): Promise<GenomicRange | undefined> {
  const block = await blockAt(chr, start, into);
  if (!block || block !== (await blockAt(chr, end, into))) return undefined;
  return { chr: chromosomeIn(into, block.chr), start: start + block.shift, end: end + block.shift };
}

/** The alleles are never changed, so a variant whose reference allele is not that of hg38 has no place there. */
export async function liftVariant(
  variant: GenomicVariant,
  into: GenomeBuild,
  hg38: ReferenceSequence | undefined,
): Promise<GenomicVariant | undefined> {
  const range = await liftBases(rangeOf(variant), into);
  if (!range) return undefined;
  const lifted = { chr: range.chr, pos: range.start, ref: variant.ref, alt: variant.alt };
  return into === 'hg38' && hg38 && (await contradicts(hg38, lifted)) ? undefined : lifted;
}
