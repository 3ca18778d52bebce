/*
 * Turns a variant record's effects into flat display rows and splits them by accession prefix into
 * Ensembl and RefSeq lists. Every effect is mapped first and filtered afterwards, so both lists
 * keep the order of the record. Missing texts become empty strings, so the rows need no further
 * null checks apart from `mane`.
 */
import type { TranscriptEffect } from '#shared/variant-record';

export interface VariantTranscriptRow {
  id: string;
  gene: string;
  transcript: string;
  hgvsc: string;
  hgvsp: string;
  effect: readonly string[];
  /** "Exon 26 of 39", or "N/A". */
  exonRank: string;
  mane: string | null;
  protein: string;
  uniprot: string;
  tags: readonly string[];
}

/** Predicted transcripts (XM_, XR_) and other features get no row. The mitochondrion's are known by their proteins (YP_). */
export function transformEffectsToTranscripts(effects: readonly TranscriptEffect[] = []) {
  const rows = effects.map(rowOf);
  return {
    ensembl: rows.filter(({ id }) => id.startsWith('ENST')),
    refseq: rows.filter(({ id }) => /^(N[MR]|YP)_/.test(id)),
  };
}

function rowOf(effect: TranscriptEffect): VariantTranscriptRow {
  // A missing accession becomes an empty id, which matches neither prefix filter, so such an
  // effect ends up in no list.
  const { transcript = '', exonRank, exonsInTranscript } = effect;
  return {
    id: transcript,
    gene: effect.geneSymbol ?? '',
    transcript,
    hgvsc: effect.hgvsCoding ?? '',
    hgvsp: effect.hgvsProtein ?? '',
    effect: effect.effectTypes ?? [],
    exonRank: exonRank && exonsInTranscript ? `Exon ${exonRank} of ${exonsInTranscript}` : 'N/A',
    mane: effect.maneSelect || effect.manePlusClinical || null,
    protein: effect.proteinId ?? '',
    uniprot: effect.uniprot?.[0] ?? '',
    tags: buildTranscriptTags(effect),
  };
}

function buildTranscriptTags({ tsl, appris, maneSelect, manePlusClinical }: TranscriptEffect): string[] {
  // MANE Select wins where both are set. With `tsl` 1, `appris` "P1" and `maneSelect` set, the
  // tags are "TSL:1", "Appris:P1" and "MANE Select"; absent ones are dropped below.
  const mane = maneSelect ? 'MANE Select' : manePlusClinical && 'MANE Plus Clinical';
  return [tsl && `TSL:${tsl}`, appris && `Appris:${appris}`, mane].flatMap((tag) => tag || []);
}
