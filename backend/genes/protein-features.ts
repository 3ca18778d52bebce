/*
 * Finds the annotated stretches of a protein by its transcript's name. The table is opened at the
 * first request, and a line becomes an object only when its transcript is asked for.
 */
import { lazily } from '#shared/lazily';
import { readTable } from './reference-data.ts';
import type { Span } from './span-index.ts';

/**
 * A row of any other kind counts as a domain.
 */
const KINDS = ['domain', 'signal-peptide', 'in-membrane', 'beside-membrane'] as const;

/** Counted in residues. */
export interface ProteinFeature extends Span {
  transcript: string;
  kind: (typeof KINDS)[number];
  name: string;
  /** Of a domain, at InterPro or Pfam. */
  accession?: string;
}

const table = lazily(() =>
  readTable(
    'ideogram/protein-features',
    ([transcript = '', kind, start, end, name = '', accession]): ProteinFeature => ({
      transcript,
      kind: KINDS.find((known) => known === kind) ?? 'domain',
      start: Number(start),
      end: Number(end),
      name,
      accession: accession || undefined,
    }),
  ),
);

/** Only a gene's first transcript has any. */
export async function proteinFeaturesOf(transcriptName: string): Promise<readonly ProteinFeature[]> {
  // Column 0 holds the transcript.
  return (await table()).where(0, transcriptName);
}
