// ClinVar's variants as a track and its cards show them.
import { IMPACTS } from '#shared/consequence-terms';
import type { VariantImpact } from '#shared/enumerations';
import type { ClinvarVcvEntry, PathogenicRegion } from '#shared/region-data';
import { classOfFive, type PathogenicVariant } from '../genes/clinvar.ts';

/** ClinVar has words of its own, and calls a lost start "initiator_codon_variant". */
const IMPACT_OF_TERM: Record<string, VariantImpact> = {
  nonsense: 'HIGH',
  frameshift_variant: 'HIGH',
  splice_acceptor_variant: 'HIGH',
  splice_donor_variant: 'HIGH',
  initiator_codon_variant: 'HIGH',
  stop_lost: 'HIGH',
  missense_variant: 'MODERATE',
  inframe_deletion: 'MODERATE',
  inframe_insertion: 'MODERATE',
  inframe_indel: 'MODERATE',
  synonymous_variant: 'LOW',
};

/**
 * A term that the table lacks, or none at all, counts as MODIFIER, so a variant without
 * consequences still gets an impact.
 */
const impactOf = (term = '') => IMPACT_OF_TERM[term] ?? 'MODIFIER';

/** ClinVar lists a term for every transcript, in no useful order. */
function gravestFirst({ consequences }: PathogenicVariant): string[] {
  // Relies on `IMPACTS` running from the gravest down. The sort is stable and works on a copy: of
  // synonymous_variant, nonsense, stop_lost it makes nonsense, stop_lost, synonymous_variant.
  return consequences.toSorted((a, b) => IMPACTS.indexOf(impactOf(a)) - IMPACTS.indexOf(impactOf(b)));
}

export function pathogenicRegion(variant: PathogenicVariant): PathogenicRegion {
  // Whatever class is not exactly "Pathogenic" becomes the likely one here, so milder variants
  // must be kept out before this call.
  return {
    start: variant.pos,
    significanceLevel: classOfFive(variant) === 'Pathogenic' ? 'Pathogenic' : 'Likely_pathogenic',
    impact: impactOf(gravestFirst(variant)[0]),
  };
}

export function vcvEntry(variant: PathogenicVariant): ClinvarVcvEntry {
  const { clinvarId, chr, pos, ref, alt, classification, reviewStatus, diseases } = variant;
  // Keeps ClinVar's own classification beside the reduced P or LP. A disease named twice appears
  // once, and an empty list gives undefined rather than an empty string.
  return {
    variationId: clinvarId,
    chr,
    pos,
    ref,
    alt,
    effects: gravestFirst(variant).map((annotation) => ({ annotation })),
    clinicalSignificance: classification,
    clinicalSignificanceGuessed: classOfFive(variant) === 'Pathogenic' ? 'P' : 'LP',
    clinicalReviewStatus: reviewStatus,
    clinicalDiseaseName: [...new Set(diseases.map(({ name }) => name))].join('; ') || undefined,
  };
}
