/*
 * Chooses the query type from the kind of notation that was read, and looks at the typed text only
 * to tell two ways of writing a genomic variant apart.
 */
import type { ParsedQueryType } from '#shared/enumerations';
import type { Notation } from '../genes/notations/read-notation.ts';
import { isOutsideId, isTranscriptName } from '../genes/transcripts.ts';

/** What screens call the notation that a text was read in. */
export function queryTypeOf(text: string, notation: Notation): ParsedQueryType {
  if (notation.kind === 'rs') return 'RS';
  if (notation.kind === 'named') {
    const { sequence } = notation;
    return isOutsideId(sequence) || isTranscriptName(sequence) ? 'TRANSCRIPT_VARIANT' : 'GENE_VARIANT';
  }
  if (notation.isSpdi) return 'GENOME_SPDI';
  // "chr1:g.100A>G" gives HGVS, "1-100-A-G" does not.
  return /\b[gm]\.\d/i.test(text) ? 'HGVS' : 'GENOME_VARIANT';
}
