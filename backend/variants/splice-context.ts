import type { GenomicVariant } from '#shared/genome-records';
import type { VariantModel } from '#shared/variant-record';
import type { ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import { onStrand } from '../genes/notations/coding-name.ts';
import { transcriptsIn } from '../genes/transcripts.ts';
import { rangeOf } from '../genes/variant-alleles.ts';

/** Enough for every window of an acceptor site, 23 bases, that the variant touches. */
const FLANK = 30;
/** The texts become part of an address. */
const LONGEST_ALLELE = 500;

/** The bases around the variant without and with it, as its gene reads them. Only splicing that makes a protein counts. */
export async function spliceContext(
  variant: GenomicVariant,
  sequence: ReferenceSequence,
  geneSymbol: string | undefined,
): Promise<VariantModel['maxEntScanVariantData']> {
  const { chr, pos, ref, alt } = variant;
  if (Math.max(ref.length, alt.length) > LONGEST_ALLELE || sequence.lengthOf(chr) === undefined) return undefined;
  const transcripts = (await transcriptsIn(rangeOf(variant))).filter(({ coding }) => coding);
  const transcript = transcripts.find(({ gene }) => gene.symbol === geneSymbol) ?? transcripts[0];
  if (!transcript) return undefined;
  const end = pos + ref.length;
  const [before, after] = await Promise.all([
    sequence.bases({ chr, start: Math.max(pos - FLANK, 1), end: pos - 1 }),
    sequence.bases({ chr, start: end, end: end + FLANK - 1 }),
  ]);
  const [contextRef, contextAlt] = [ref, alt].map((allele) => before + allele + after);
  if (!contextRef || !contextAlt || /[^ACGT]/.test(contextRef + contextAlt)) return undefined;
  return { contextRef: onStrand(transcript, contextRef), contextAlt: onStrand(transcript, contextAlt) };
}
