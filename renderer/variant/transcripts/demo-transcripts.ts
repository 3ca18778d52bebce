// Invented, for the test bench.
import type { VariantTranscriptRow } from './transcript-rows';

const MISSENSE = {
  hgvsc: 'c.4195A>G',
  hgvsp: 'p.Thr1399Pro',
  effect: ['missense_variant'],
  exonRank: 'Exon 26 of 39',
  protein: 'NP_005568.2',
};
const SYNONYMOUS = {
  hgvsc: 'c.123T>C',
  hgvsp: 'p.Ser41=',
  effect: ['synonymous_variant'],
  exonRank: 'Exon 2 of 39',
  protein: 'NP_005570.3',
};

/**
 * Builds one complete row from the facts that differ, so each entry below lists only what sets it
 * apart from the missense default.
 */
function row(id: string, facts: Partial<VariantTranscriptRow>): VariantTranscriptRow {
  // Has to be worked out from `facts`, as the tags are not merged yet; without the tag, or without
  // tags at all, it is null.
  const mane = facts.tags?.includes('MANE Select') ? id : null;
  // Later spreads win: `facts` overrides MISSENSE, and both override the literals before them. A
  // key that is given as undefined would still overwrite its default.
  return { id, transcript: id, gene: 'GENE1', uniprot: 'P12345', mane, tags: [], ...MISSENSE, ...facts };
}

/**
 * Four rows, one more than the table's default `initialShowCount` of 3, so the last stays hidden
 * until all are shown or it is selected.
 */
export const DEMO_ENSEMBL_ROWS: readonly VariantTranscriptRow[] = [
  row('ENST00000316300.10', {
    effect: ['missense_variant', 'splice_region_variant'],
    tags: ['TSL:1', 'Appris:P1', 'MANE Select'],
  }),
  row('ENST00000456789.7', { exonRank: 'Exon 25 of 38', protein: 'NP_005569.1', tags: ['TSL:2'] }),
  row('ENST00000123456.5', SYNONYMOUS),
  row('ENST00000987654.2', {
    hgvsc: 'c.500_502del',
    hgvsp: 'p.Ala167del',
    effect: ['frameshift_variant'],
    exonRank: 'Exon 5 of 20',
    protein: 'NP_005571.1',
    tags: ['TSL:5'],
  }),
];

/**
 * The MANE Select row here is not preselected while the Ensembl rows are bound too, because the
 * list searches those first.
 */
export const DEMO_REFSEQ_ROWS: readonly VariantTranscriptRow[] = [
  row('NM_0012345.6', { tags: ['MANE Select'] }),
  row('NM_0056789.1', SYNONYMOUS),
  row('NM_0098765.2', { hgvsc: 'c.800G>A', hgvsp: 'p.Arg267His', exonRank: 'Exon 9 of 39', protein: 'NP_005573.1' }),
  row('NM_0045678.3', { effect: ['intron_variant'], exonRank: 'N/A', protein: 'N/A' }),
];
