// Where the sentence on the protein could be taken for more than was read.
import type { MutationEffectEngine, StructureRegion, TranscriptViewModel } from '../mutation-effect-engine.ts';

const SPLICE_SITE_BASES = 2;

export function readingCautions(engine: MutationEffectEngine, { stats }: TranscriptViewModel): string[] {
  const { wildStructure } = engine;
  const codingBases = wildStructure.reduce((sum, { type, start, end }) => sum + (type === 'exon' ? end - start : 0), 0);
  const cautions: string[] = [];
  // So it is with a selenoprotein, and with the sequence of another genome.
  if (codingBases - stats.refCDS >= 3) {
    cautions.push(`The reference has a stop codon at AA ${stats.refAA}. The coding bases behind it are not read.`);
  }
  const introns = wildStructure.filter((region, index) => {
    const [before, after] = [wildStructure[index - 1], wildStructure[index + 1]];
    const { type, start, end } = region;
    if (type !== 'intron' || !before || !after) return false;
    return (
      (hasBases(engine, before) && isChanged(engine, start - 1, start + SPLICE_SITE_BASES - 1)) ||
      (hasBases(engine, after) && isChanged(engine, end - SPLICE_SITE_BASES - 1, end - 1))
    );
  });
  if (introns.length > 0) {
    const names = introns.map(({ label }) => label).join(', ');
    cautions.push(
      `Splice site changed: ${names}. Its effect is not predicted: set the exons under Variants / Splicing.`,
    );
  }
  return cautions;
}

/** An exon that is gone as a whole leaves one intron with two sound ends. */
function hasBases(engine: MutationEffectEngine, { start, end }: StructureRegion): boolean {
  return columnsOf(engine, start - 1, end - 1).some((column) => engine.mutSeq[column] !== '-');
}

function isChanged(engine: MutationEffectEngine, after: number, last: number): boolean {
  return columnsOf(engine, after, last).some((column) => engine.mutSeq[column] !== engine.wildSeq[column]);
}

/** Behind one position up to another, with what was inserted between them. */
function columnsOf(engine: MutationEffectEngine, after: number, last: number): number[] {
  const [from, to] = [after, last].map((position) => engine.columnOfGenomicPos(position) ?? -1) as [number, number];
  return Array.from({ length: Math.max(0, to - from) }, (_, index) => from + 1 + index);
}
