import { found } from '../http/http-error.ts';
import { transcriptNamed, type FoundTranscript, type Transcript } from '../genes/transcripts.ts';

export interface AskedTranscript {
  transcript: Transcript;
  /** What the reader must know: that it is another than the named one, or does not fit the genome. */
  note?: string;
}

/** A bookmark or a file may name a transcript in another version, or as it was called here before. */
export async function askedTranscript(name: string): Promise<AskedTranscript> {
  const answer = found(await transcriptNamed(name), `The transcript ${name}`);
  const notes = [standInNote(name, answer), misfitNote(answer.transcript)].filter(Boolean);
  return { transcript: answer.transcript, note: notes.join(' ') || undefined };
}

function standInNote(asked: string, { match, transcript: { name, gene } }: FoundTranscript): string | undefined {
  if (match === 'stand-in')
    return `${asked} is a former name. Shown is ${name}, the first transcript of ${gene.symbol}.`;
  if (match === 'other-version') return `${asked} is not installed. Shown is ${name}, whose numbering may differ.`;
  return undefined;
}

function misfitNote({ name, coding, uncountedFrom }: Transcript): string | undefined {
  if (!coding || uncountedFrom === undefined) return undefined;
  return `From position ${uncountedFrom.toLocaleString('en')} on, the genome's codons are not those of ${name}.`;
}
