// What the opened row of an overlapped region says.
import type { ClingenRecurrentCuration, ClingenRegionCuration, CnvOverlapRegion } from '#shared/cnv-record';
import { outside } from '../links/outside-address';
import { getClingenEvidenceClass, getClinicalSignificanceClass } from './overlap-colors';
import { numberText, percentText, positionText } from './overlap-texts';
import { isClinvarSv, isGnomadSv } from './region-filters';

interface Fact {
  label: string;
  text: string | number | null | undefined;
  badge?: string;
  href?: string;
}

/**
 * A name alone does not settle the kind, so a record that also has the dosage score is ruled out
 * here. `in` asks for the key and not its value: a score of null still counts as present.
 */
export const isClingenRecurrent = (region: CnvOverlapRegion): region is ClingenRecurrentCuration =>
  'name' in region && !('haploinsufficiencyScore' in region);

/**
 * Both score keys must exist, though either may hold null.
 */
export const isClingenRegion = (region: CnvOverlapRegion): region is ClingenRegionCuration =>
  'haploinsufficiencyScore' in region && 'triplosensitivityScore' in region;

const getClinVarLink = (id: string | number) => outside('ncbi')`/clinvar/variation/${id}/`;

/**
 * Gives a list of one fact or none, to be spread into the arguments of `add`. An absent text thus
 * leaves no row behind, where a plain fact would stay with nothing to show.
 */
const ifPresent = (label: string, text: string | undefined, badge?: string): Fact[] =>
  text ? [{ label, text, badge }] : [];

/** A section for each kind that the record is of. */
export function regionDetails(region: CnvOverlapRegion): { heading: string; facts: Fact[] }[] {
  const sections: { heading: string; facts: Fact[] }[] = [];
  // Sections appear in the order of the calls to `add`, and facts in the order of its arguments.
  const add = (heading: string, ...facts: Fact[]) => sections.push({ heading, facts });
  // Shared by the two ClinGen sections; the others don't show it.
  const position = { label: 'Position', text: positionText(region) };

  // The four checks are separate and not a chain of `else`, so a record that passes two of them
  // gets two sections, and one that passes none gets an empty list.
  if (isGnomadSv(region)) {
    add(
      'gnomAD SV Details',
      { label: 'ID', text: region.id },
      { label: 'Allele Frequency', text: percentText(region.af, '4-4') },
      { label: 'Allele Count', text: numberText(region.ac) },
      { label: 'Allele Number', text: numberText(region.an) },
      { label: 'Heterozygous Frequency', text: percentText(region.freqHet, '4-4') },
      { label: 'Homozygous Alt Frequency', text: percentText(region.freqHomalt, '4-4') },
      { label: 'Homozygous Alt Count', text: numberText(region.nhomalt) },
    );
  }
  if (isClingenRecurrent(region)) add('ClinGen Recurrent CNV Details', { label: 'Name', text: region.name }, position);
  if (isClingenRegion(region)) {
    // Unlike the disease rows, a score keeps its row when it is null, and the badge is then chosen
    // for null as well.
    const score = (label: string, text: string | null) => ({ label, text, badge: getClingenEvidenceClass(text) });
    add(
      'ClinGen Dosage Sensitivity Details',
      position,
      score('Haploinsufficiency Score', region.haploinsufficiencyScore),
      ...ifPresent('HI Disease', region.haploinsufficiencyDiseaseId),
      score('Triplosensitivity Score', region.triplosensitivityScore),
      ...ifPresent('TS Disease', region.triplosensitivityDiseaseId),
    );
  }
  if (isClinvarSv(region)) {
    // Taken out of the record because each is used twice: the id as text and in the link, the
    // significance as text and for its badge.
    const { variationId, clinicalSignificance } = region;
    add(
      'ClinVar SV Details',
      { label: 'Variation ID', text: variationId, href: getClinVarLink(variationId) },
      { label: 'Allele ID', text: region.alleleId },
      ...ifPresent('Clinical Significance', clinicalSignificance, getClinicalSignificanceClass(clinicalSignificance)),
      ...ifPresent('Review Status', region.clinicalReviewStatus),
      ...ifPresent('Disease', region.clinicalDiseaseName),
    );
  }
  return sections;
}
