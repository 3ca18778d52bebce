import { variantParts, variantText } from '#shared/variant-text';
import { MutationEffectEngine, type TranscriptMutationInput } from '../mutation-effect-engine';
import { placedInExon } from './placed-in-exon';

/** A variant in the viewer's list. */
export interface AppliedMutation {
  /** As the user wrote it. */
  original: string;
  /** "chr-pos-ref-alt". */
  normalized: string;
  /** As the engine gets it, where that is another place of its repeat. */
  placed?: string;
  /** What reading it took for granted. */
  note?: string;
  /** As in `SequenceMutation`. */
  writtenAs?: string;
}

export interface OpenedTranscript {
  engine: MutationEffectEngine;
  applied: AppliedMutation[];
  /** Why the others could not be applied. */
  refusals: string[];
}

/**
 * The variants are applied one by one, so that one which does not fit keeps none of the others away, and is never listed
 * as applied.
 */
export function openTranscript(
  reference: TranscriptMutationInput,
  variants: readonly AppliedMutation[],
): OpenedTranscript {
  const opened: OpenedTranscript = { engine: new MutationEffectEngine(reference), applied: [], refusals: [] };
  for (const variant of variants) {
    const strange = strangeAllele(variant.writtenAs ?? variant.normalized);
    const fault =
      strange ??
      misfit(reference, variant) ??
      opened.engine.applyGenomicVariant(variant.placed ?? variant.normalized).message;
    if (fault === undefined) opened.applied.push(variant);
    else opened.refusals.push(`${variant.writtenAs ?? variant.original}: ${fault}.`);
  }
  return opened;
}

/** What is wrong with an allele that the engine would take for bases: the full stop of a sentence, "*" or "<DEL>". */
export function strangeAllele(text: string): string | undefined {
  const { ref = '', alt = '' } = variantParts(text) ?? {};
  // As the engine does, without further parts.
  const strange = [ref, alt.replace(/-.*/, '')].find((allele) => /[^ACGTN]/i.test(allele));
  return strange && `"${strange}" is no allele. Write it with A, C, G, T and N alone`;
}

/** An insertion has no reference bases of its own, and one of another genome build would go anywhere. */
function misfit({ offset, rawWildSeq }: TranscriptMutationInput, { writtenAs = '' }: AppliedMutation) {
  const { pos = '', ref = '' } = variantParts(writtenAs.toUpperCase()) ?? {};
  const start = Number.parseInt(pos, 10) - offset;
  const isInside = start >= 0 && start + ref.length <= rawWildSeq.length;
  if (!isInside || rawWildSeq.startsWith(ref, start)) return undefined;
  return `Reference mismatch at ${pos}. Expected ${ref}`;
}

export function variantsOf(reference: TranscriptMutationInput): AppliedMutation[] {
  return reference.mutations.map(({ pos, ref, alt, writtenAs }) => {
    const text = variantText({ chr: reference.chr, pos, ref, alt });
    return { original: text, normalized: text, placed: placedInExon(reference, text), writtenAs };
  });
}

export function positionOf(variant?: AppliedMutation): number | undefined {
  const position = Number.parseInt(variantParts(variant?.normalized ?? '')?.pos ?? '', 10);
  return Number.isNaN(position) ? undefined : position;
}
