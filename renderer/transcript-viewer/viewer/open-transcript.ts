import { MutationEffectEngine, type TranscriptMutationInput } from '../mutation-effect-engine';

/** A variant in the viewer's list. */
export interface AppliedMutation {
  /** As the user wrote it. */
  original: string;
  /** As it was given to the engine: "chr-pos-ref-alt". */
  normalized: string;
  /** What reading it took for granted. */
  note?: string;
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
    const { success, message } = opened.engine.applyGenomicVariant(variant.normalized);
    if (success) opened.applied.push(variant);
    else opened.refusals.push(`${variant.original}: ${message}.`);
  }
  return opened;
}

export function variantsOf({ chr, mutations }: TranscriptMutationInput): AppliedMutation[] {
  return mutations.map(({ pos, ref, alt }) => {
    const text = [chr, pos, ref, alt].join('-');
    return { original: text, normalized: text };
  });
}

export function positionOf(variant?: AppliedMutation): number | undefined {
  const position = Number.parseInt(variant?.normalized.split('-')[1] ?? '', 10);
  return Number.isNaN(position) ? undefined : position;
}
