// What is left of a protein when a part of its coding bases is lost, or is misread from somewhere on.
import type { GenomicVariant } from '#shared/genome-records';
import { brokenPart } from './broken-part.ts';
import { holds, lengthOf, type Span } from './span-index.ts';
import {
  basesFrom,
  codingBasesBefore,
  codingLength,
  codingParts,
  codingPartsIn,
  exonsInOrder,
  type TranscriptModel,
} from './transcript-model.ts';
import { rangeOf, trimmed } from './variant-alleles.ts';

export interface LostProtein {
  /** The first coding base that is lost or misread. */
  from: number;
  /** Behind what is lost the protein goes on as before. */
  keepsFrame: boolean;
  /** How many bases are misread before the last junction of two exons. None behind it, without one, and in frame. */
  basesBeforeLastJunction: number;
  /** Of the protein, from 0 to 1. */
  share: number;
}

export interface DeletedProtein extends LostProtein {
  /** Of its start codon and of its stop codon, a single base is enough. */
  takesStart: boolean;
  takesStop: boolean;
}

/** In the words of the guidelines on variants that destroy a protein. */
export type LossStrength = 'VERY_STRONG' | 'STRONG' | 'MODERATE';

/** The cell destroys a transcript that ends earlier than this before its last junction. */
const DECAY_BASES = 50;
const LARGE_SHARE = 0.1;
const CODON_BASES = 3;

/** By a stop codon or a shifted frame that begins at this base. */
export function lostFrom(model: TranscriptModel, from: number): LostProtein {
  const residues = stopCodon(model);
  return {
    from,
    keepsFrame: false,
    basesBeforeLastJunction: basesFrom(model, from, exonsInOrder(model).slice(0, -1)),
    // A codon is lost with any of its bases.
    share: Math.max(residues - codonAt(model, from), 0) / residues,
  };
}

/** By a deletion, in the genome or by a skipped exon. Undefined when it takes no coding base. */
export function lostWith(model: TranscriptModel, deleted: Span): DeletedProtein | undefined {
  const parts = codingPartsIn(model, deleted);
  const [first, last] = [parts[0], parts.at(-1)];
  if (!first || !last) return undefined;

  const isForward = model.strand === '+';
  const [from, to] = isForward ? [first.start, last.end] : [first.end, last.start];
  const takesStart = codonAt(model, from) === 0;
  const takesStop = basesFrom(model, to, codingParts(model)) <= CODON_BASES;
  const truncated = { ...lostFrom(model, from), takesStart, takesStop };
  if (takesStart) return truncated;

  const bases = parts.reduce((sum, part) => sum + lengthOf(part), 0);
  // Where the reference has another number of bases than the transcript, the frame is taken as kept: that claims less.
  const keepsFrame = bases % CODON_BASES === 0 || holds(deleted, model.uncountedFrom ?? NaN);
  if (keepsFrame && !takesStop) {
    return {
      ...truncated,
      keepsFrame: true,
      basesBeforeLastJunction: 0,
      share: bases / CODON_BASES / stopCodon(model),
    };
  }
  // What is deleted is not read at all: the shifted frame begins behind it.
  const next = isForward ? deleted.end + 1 : deleted.start - 1;
  return { ...truncated, basesBeforeLastJunction: lostFrom(model, next).basesBeforeLastJunction };
}

/** `pathogenic` are known variants of the gene: one further on shows that the protein's end matters. */
export function strengthOfLoss(
  model: TranscriptModel,
  { from, keepsFrame, basesBeforeLastJunction, share }: LostProtein,
  pathogenic: readonly GenomicVariant[],
): LossStrength {
  if (basesBeforeLastJunction > DECAY_BASES) return 'VERY_STRONG';
  const isFurtherOn = (variant: GenomicVariant) => {
    const broken = brokenPart(model, variant);
    // A changed splice site costs the exon beside it, and tells of nothing behind that.
    const { start, end } = broken?.part === 'exons' ? broken.lost : rangeOf(trimmed(variant));
    const codon = codonAt(model, model.strand === '+' ? start : end);
    // A lost stop codon says nothing of what comes before it.
    return codon > codonAt(model, from) && codon < stopCodon(model);
  };
  return share > LARGE_SHARE || (!keepsFrame && pathogenic.some(isFurtherOn)) ? 'STRONG' : 'MODERATE';
}

/** How many codons come before it, which is the protein's length. */
const stopCodon = (model: TranscriptModel) => codingLength(model) / CODON_BASES - 1;

/** How many codons come before that of this position. */
function codonAt(model: TranscriptModel, position: number): number {
  return Math.floor(codingBasesBefore(model, position) / CODON_BASES);
}
