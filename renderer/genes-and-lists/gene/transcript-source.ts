import type { GeneTranscript } from '#shared/gene-page';

export type TranscriptSource = 'both' | 'ensembl' | 'refseq';

export const isEnsemblTranscriptId = (id: string) => id.startsWith('ENST');

export function transcriptsFrom(source: TranscriptSource, transcripts: readonly GeneTranscript[]): GeneTranscript[] {
  return transcripts.filter(({ id }) => source === 'both' || isEnsemblTranscriptId(id) === (source === 'ensembl'));
}

/** Else a missing id would read as "has none". */
export const KNOWN_IDS = "Ensembl's transcripts and protein IDs are here only where MANE names them.";
