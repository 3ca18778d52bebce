// Small readings of a variant's record that more than one block needs.
import type { StandardAnnotationField } from '#shared/standard-annotation-field';
import type { TranscriptEffect, VariantSearchResult } from '#shared/variant-record';

/** Undefined when the record lacks the key, and null when it has the key without a number. */
export function annotatedNumber(record: VariantSearchResult, key: StandardAnnotationField): number | null | undefined {
  const value = record.details?.standardAnnotations?.[key];
  if (value === undefined) return undefined;
  const number = typeof value === 'string' ? parseFloat(value) : value;
  return typeof number === 'number' && !Number.isNaN(number) ? number : null;
}

/** Empty when the record has none. */
export function annotatedText(record: VariantSearchResult, key: StandardAnnotationField): string {
  return String(record.details?.standardAnnotations?.[key] ?? '');
}

/** The first effect on each gene. Where a gene has no HGNC number, its symbol tells it apart. */
export function distinctGenes(effects: readonly TranscriptEffect[]): TranscriptEffect[] {
  const isSameGene = (a: TranscriptEffect, b: TranscriptEffect) =>
    a.hgncId && b.hgncId ? a.hgncId === b.hgncId : a.geneSymbol === b.geneSymbol;
  return effects
    .filter(({ geneSymbol, hgncId }) => geneSymbol || hgncId)
    .filter((effect, index, named) => named.findIndex((other) => isSameGene(effect, other)) === index);
}

function substringBeforeDot(accession: string | undefined): string | undefined {
  return accession?.split('.')[0];
}

/** The name among `transcripts` that is meant: the very same, or else the same in another version. */
export function matchingTranscript(transcripts: readonly string[], wanted: string | undefined): string | undefined {
  if (!wanted) return undefined;
  if (transcripts.includes(wanted)) return wanted;
  return transcripts.find((one) => substringBeforeDot(one) === substringBeforeDot(wanted));
}

/** Nothing is judged on the transcript of a file's row while the gene's first one is to be had. */
export function judgedTranscript({ details }: VariantSearchResult): string | undefined {
  return details?.judgedTranscript ?? details?.classification?.transcriptDetails?.transcript;
}

/** Also of an hg19 variant on the older "chrM", which cannot be lifted over. */
export function isMitochondrial({ position, positionHg19 }: VariantSearchResult): boolean {
  return (position ?? positionHg19)?.chr === 'M';
}
