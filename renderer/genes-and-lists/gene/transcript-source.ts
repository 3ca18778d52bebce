/*
 * Tells Ensembl transcripts from RefSeq ones by the prefix of their id, and words the note on what
 * is absent.
 */
import type { GeneTranscript } from '#shared/gene-page';

export type TranscriptSource = 'both' | 'ensembl' | 'refseq';

export const isEnsemblTranscriptId = (id: string) => id.startsWith('ENST');

export function transcriptsFrom(source: TranscriptSource, transcripts: readonly GeneTranscript[]): GeneTranscript[] {
  // For 'refseq', an ENST id gives true === false and is dropped, while an NM_ id gives false ===
  // false and stays.
  return transcripts.filter(({ id }) => source === 'both' || isEnsemblTranscriptId(id) === (source === 'ensembl'));
}

/** Else a missing id or mark would read as "has none". */
export function reservations(transcripts: readonly GeneTranscript[]): string {
  const ids = "Ensembl's transcripts and protein IDs are here only where MANE names them.";
  return transcripts.some(({ maneSelect }) => maneSelect)
    ? ids
    : `${ids} This gene's MANE transcript is not installed, or MANE has none.`;
}
