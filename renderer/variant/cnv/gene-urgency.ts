/*
 * Judges the genes and regions under a CNV by their dosage evidence, in two ways: a graded urgency
 * for one gene, and a strict list of names with sufficient evidence. Both choose between loss and
 * gain by the CNV's type. The symbol helpers give genes their name and their order.
 */
import type { CnvOverlapData, GeneSummary, OverlappedGene } from '#shared/cnv-record';
import type { DosageSensitivityEvidence } from '#shared/enumerations';

export type Urgency = -1 | 0 | 1 | 2;

const URGENCIES: Record<DosageSensitivityEvidence, Urgency> = {
  SUFFICIENT_EVIDENCE: 2,
  SOME_EVIDENCE: 2,
  LITTLE_EVIDENCE: 1,
  AUTOSOMAL_RECESSIVE_PHENOTYPE: 1,
  NO_EVIDENCE_AVAILABLE: -1,
  DOSAGE_SENSITIVITY_UNLIKELY: -1,
};

/** How much a changed number of the gene's copies should worry. */
export function geneSummaryCarrierToUrgency(gene: GeneSummary | undefined, svType: string | undefined): Urgency {
  // Anything but 'DUP' is read as a loss, also a CNV without a type.
  const evidence = svType === 'DUP' ? gene?.clingenTs : gene?.clingenHi;
  // Rated evidence wins, even a -1 over a long list of diseases. Without it two or more diseases
  // give 1, and fewer give 0.
  return (evidence && URGENCIES[evidence]) ?? ((gene?.diseaseAssociations?.length ?? 0) > 1 ? 1 : 0);
}

/** The regions and genes of which ClinGen says for certain that this type of CNV causes disease. Without a type, either. */
export function establishedNames(overlap: Partial<CnvOverlapData>): string[] {
  const { svType, clingenRegionCurations = [], overlappedGenes = [] } = overlap;
  // For a 'DUP' sufficient loss evidence does not count, and for a 'DEL' sufficient gain evidence
  // does not.
  const isEstablished = (loss: string | null | undefined, gain: string | null | undefined) =>
    (svType !== 'DUP' && loss === 'SUFFICIENT_EVIDENCE') || (svType !== 'DEL' && gain === 'SUFFICIENT_EVIDENCE');
  const regions = clingenRegionCurations.filter((region) =>
    isEstablished(region.haploinsufficiencyScore, region.triplosensitivityScore),
  );
  const genes = overlappedGenes.filter(
    ({ overlapType, geneSummaryLongCarrier: gene }) =>
      overlapType !== 'NONE' && isEstablished(gene?.clingenHi, gene?.clingenTs),
  );
  // A region without a name drops out here, while a gene without a symbol stays as an empty
  // string.
  return [...regions.flatMap(({ name }) => name ?? []), ...genes.map(symbolOf)];
}

export const symbolOf = (gene: OverlappedGene) => gene.geneSummaryLongCarrier?.symbol ?? '';

export function withGenesBySymbol(overlap: CnvOverlapData): CnvOverlapData {
  // Compares by character code and not by language rules, so capitals come first: A, C, b. Equal
  // symbols give 0 and keep their order.
  const bySymbol = (a: OverlappedGene, b: OverlappedGene) =>
    Number(symbolOf(a) > symbolOf(b)) - Number(symbolOf(a) < symbolOf(b));
  // `toSorted` copies, so the list that was passed in keeps its order.
  return { ...overlap, overlappedGenes: overlap.overlappedGenes?.toSorted(bySymbol) };
}
