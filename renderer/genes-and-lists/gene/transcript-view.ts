import { computed, linkedSignal, type Signal } from '@angular/core';
import type { GeneTranscript } from '#shared/gene-page';
import { transcriptsFrom, type TranscriptSource } from './transcript-source';

const transcriptsInitialLimit = 4;

/** Which of a gene's transcripts a table shows. It starts afresh with each gene. */
export function transcriptView(transcripts: Signal<readonly GeneTranscript[]>) {
  const source = linkedSignal({ source: transcripts, computation: (): TranscriptSource => 'both' });
  const showAll = linkedSignal({ source: transcripts, computation: () => false });
  const filtered = computed(() => transcriptsFrom(source(), transcripts()));
  return {
    source,
    showAll,
    filtered,
    visible: computed(() => filtered().slice(0, showAll() ? undefined : transcriptsInitialLimit)),
    /** Of the button that folds and unfolds the table. None where all transcripts fit. */
    toggleText: computed(() => {
      if (filtered().length <= transcriptsInitialLimit) return undefined;
      return showAll() ? `Show first ${transcriptsInitialLimit}` : `Show all (${filtered().length})`;
    }),
  };
}
