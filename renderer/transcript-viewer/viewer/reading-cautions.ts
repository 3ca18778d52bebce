// Where the sentence on the protein could be taken for more than was read.
import { complementBase } from '#shared/genetic-code';
import type {
  MutationEffectEngine,
  SequenceVersion,
  StructureRegion,
  TranscriptViewModel,
} from '../mutation-effect-engine.ts';

const SPLICE_SITE_BASES = 2;
/** Where the reference begins with another codon, as often in the mitochondrion, nothing is said of it. */
const START_CODON = 'ATG';

export function readingCautions(engine: MutationEffectEngine, { stats }: TranscriptViewModel): string[] {
  const { wildStructure } = engine;
  const codingBases = wildStructure.reduce((sum, { type, start, end }) => sum + (type === 'exon' ? end - start : 0), 0);
  const cautions: string[] = [];
  // So it is with a selenoprotein, and with the sequence of another genome.
  if (codingBases - stats.refCDS >= 3) {
    cautions.push(`The reference has a stop codon at AA ${stats.refAA}. The coding bases behind it are not read.`);
  }
  if (losesStart(engine)) {
    cautions.push('Start codon lost. Where translation begins instead is not predicted.');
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

function losesStart(engine: MutationEffectEngine): boolean {
  const step = engine.geneStrand ? 1 : -1;
  const exons = engine.wildStructure.filter(({ type }) => type === 'exon');
  const positions = (engine.geneStrand ? exons : exons.toReversed()).flatMap(({ start, end }) =>
    Array.from({ length: Math.min(end - start, 4) }, (_, index) => (step > 0 ? start + index : end - 1 - index)),
  );
  const [first, , , fourth] = positions.map((position) => engine.columnOfGenomicPos(position));
  if (first === undefined || fourth === undefined) return false;
  if (readBases(engine, 'wild', first, step) !== START_CODON) return false;

  // An insertion behind the codon, or a deletion that the base before it makes good, leaves a start in its place.
  const upToThird = readBases(engine, 'mutated', fourth - step, -step)
    .split('')
    .reverse()
    .join('');
  return readBases(engine, 'mutated', first, step) !== START_CODON && upToThird !== START_CODON;
}

/** Three transcribed bases of the gene's strand, from a column on. */
function readBases(engine: MutationEffectEngine, version: SequenceVersion, from: number, step: number): string {
  const sequence = version === 'wild' ? engine.wildSeq : engine.mutSeq;
  let bases = '';
  for (let column = from; bases.length < START_CODON.length && column in sequence; column += step) {
    const base = sequence[column] ?? '-';
    if (base !== '-' && engine.getTranscriptInfo(column, version))
      bases += engine.geneStrand ? base : complementBase(base);
  }
  return bases;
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
