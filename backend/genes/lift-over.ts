// Blocks within which every position moves by the same number of bases. Outside them there is no answer.
import { chromosomeKey } from '#shared/chromosome-key';
import { chromosomeIn } from '#shared/genome-build';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { lazily } from '#shared/lazily';
import { contradicts, type ReferenceSequence } from './browser-data/reference-sequence.ts';
import { readTable } from './reference-data.ts';
import { contains, indexByPlace, lengthOf, touch } from './span-index.ts';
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

/**
 * Two stretches of hg19 lie the other way round in hg38. There recurrent deletions end, so that ranges need them. The sums
 * of both positions are right to some 50 bases, which is too little for a variant.
 */
const TURNED: readonly (GenomicRange & { sum: number })[] = [
  { chr: '15', start: 22_832_519, end: 23_090_897, sum: 45_873_068 },
  { chr: '1', start: 145_386_507, end: 145_748_064, sum: 291_435_050 },
];
const SHORTEST_TURNED = 1000;

const turned = ({ chr, start, end }: GenomicRange, sum: number) => ({ chr, start: sum - end, end: sum - start });

/** The stretch in the build that a range comes from. */
function turnedStretchAt(range: GenomicRange, into: GenomeBuild) {
  return TURNED.map((one) => (into === 'hg38' ? one : { ...turned(one, one.sum), sum: one.sum })).find(
    (one) => one.chr === chromosomeKey(range.chr) && touch(one, range),
  );
}

/** From the other build. Both ends need a place, in their order; what lies between them may have changed. */
export async function liftRange(range: GenomicRange, into: GenomeBuild): Promise<GenomicRange | undefined> {
  const { chr, start, end } = range;
  const [first, last] = [await blockAt(chr, start, into), await blockAt(chr, end, into)];
  if (first && last && start + first.shift <= end + last.shift) {
    return { chr: chromosomeIn(into, first.chr), start: start + first.shift, end: end + last.shift };
  }
  const stretch = turnedStretchAt(range, into);
  const isInside = stretch && contains(stretch, range) && lengthOf(range) >= SHORTEST_TURNED;
  return isInside ? turned({ chr: stretch.chr, start, end }, stretch.sum) : undefined;
}

/** Of a range that `liftRange` refuses, from the first to the last base that has a place. Still in its own build. */
export async function placedPart(range: GenomicRange, into: GenomeBuild): Promise<GenomicRange | undefined> {
  const blocks = await blocksIn(range, into);
  const stretches = blocks.length > 0 ? blocks : [turnedStretchAt(range, into)].filter((one) => one !== undefined);
  if (stretches.length === 0) return undefined;
  const start = Math.max(range.start, Math.min(...stretches.map((stretch) => stretch.start)));
  const end = Math.min(range.end, Math.max(...stretches.map((stretch) => stretch.end)));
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
