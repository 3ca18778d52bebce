import type { GeneTranscript } from '#shared/gene-page';
import { transcriptOrigin } from '../../frame/genetics/transcript-origin';

export type TranscriptSource = 'both' | 'ensembl' | 'refseq';

export function isEnsemblTranscriptId(id: string | undefined): boolean {
  return transcriptOrigin(id ?? '').source === 'Ensembl';
}

export function transcriptsFrom(source: TranscriptSource, transcripts: readonly GeneTranscript[]): GeneTranscript[] {
  return transcripts.filter(({ id }) => source === 'both' || isEnsemblTranscriptId(id) === (source === 'ensembl'));
}

/** No transcript says whether it is MANE's, so one without the mark may well be. */
export function lacksMane(transcripts: readonly GeneTranscript[]): boolean {
  return transcripts.every(({ maneSelect }) => maneSelect === undefined);
}
