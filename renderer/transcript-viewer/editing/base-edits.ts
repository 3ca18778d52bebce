// Edits that are picked on a drawn base. Each returns the variant that gives it again. An inserted base has no position
// in the reference, so its edits have none.
import { reverseComplement } from '#shared/genetic-code';
import { variantText } from '#shared/variant-text';
import { complementBase, type MutationEffectEngine } from '../mutation-effect-engine.ts';
import type { AppliedMutation } from '../viewer/open-transcript.ts';

type Edited = AppliedMutation | undefined;

/** `forward` says which strand is shown: what is picked or typed there is written as shown. */
export function changeBase(engine: MutationEffectEngine, column: number, shown: string, forward: boolean): Edited {
  const base = forward ? shown : complementBase(shown);
  engine.mutate(column, base);
  const position = engine.getGenomicPosAtCol(column);
  return position === undefined ? undefined : listed(engine, position, engine.wildSeq[column] ?? '', base);
}

/**
 * Deletes so many bases of the reference from the column on, to the right as shown, and what was inserted between them.
 * From an inserted base on, each base counts.
 */
export function deleteBases(engine: MutationEffectEngine, column: number, count: number, forward: boolean): Edited {
  if (!(count >= 1)) return undefined;
  const { wildSeq } = engine;
  const step = forward ? 1 : -1;
  const startsInserted = wildSeq[column] === '-';
  let [last, left] = [column, count - 1];
  while (left > 0 && wildSeq[last + step] !== undefined) {
    last += step;
    if (startsInserted || wildSeq[last] !== '-') left--;
  }
  const [from, to] = [Math.min(column, last), Math.max(column, last)];
  engine.deleteRange(from, to - from + 1);

  const deleted = wildSeq.slice(from, to + 1);
  const first = deleted.findIndex((base) => base !== '-');
  const position = engine.getGenomicPosAtCol(from + first);
  if (first === -1 || position === undefined) return undefined;
  return listed(engine, position, deleted.filter((base) => base !== '-').join(''), '');
}

/** Puts the bases before the column in genomic order: to its right where the minus strand is shown. */
export function insertBases(engine: MutationEffectEngine, column: number, shown: string, forward: boolean): Edited {
  const bases = forward ? shown : reverseComplement(shown);
  const position = engine.getGenomicPosAtCol(column);
  const next = engine.wildSeq[column] ?? '';
  engine.insert(column, bases);
  if (position === undefined) return undefined;
  // Given with its neighbour, the insertion would undo a change of that base, or leave the exon that begins with it.
  return {
    ...listed(engine, position, next, bases + next),
    normalized: listed(engine, position, '', bases).normalized,
  };
}

function listed({ chr }: MutationEffectEngine, position: number, ref: string, alt: string): AppliedMutation {
  const text = variantText({ chr, pos: position, ref, alt });
  return { original: text, normalized: text };
}
