// How a sample's call is written. Where it has a name, no part of it is ever shown without that name.
import { isTumour } from '#shared/tumour-name';
import type { VariantObservation } from '#shared/workspace';
import { formatCompactDecimal } from '../../frame/format/compact-number';
import { carriesAllele } from '../../table/rows/zygosity';
import { toFixedAboveZero } from '../report/fraction-percent';
import { getZygosityAbbrev, getZygosityLabel } from './variant-facts';

export function withSampleName(text: string, sampleName: string | undefined): string {
  return sampleName ? `${text} (${sampleName})` : text;
}

/** "Het (Patient)". A named call without a zygosity, such as a haploid one, is given as it is written. */
function callText(call: VariantObservation): string {
  const { zygosity, genotype, writtenGenotype = genotype, sampleName, hasOtherAllele } = call;
  const isUnread = (sampleName || hasOtherAllele) && genotype && !zygosity;
  const text = isUnread ? `GT ${writtenGenotype}` : zygosityText(call, getZygosityAbbrev);
  return withSampleName(text, holderOf(call));
}

/** Without a genotype nobody is known to have the variant, but a tumour's file lists what the tumour has. */
export function holderOf({ sampleName, genotype, zygosity }: VariantObservation): string | undefined {
  return genotype || zygosity || isTumour(sampleName) ? sampleName : undefined;
}

/** "1/2" is heterozygous, but leaves no reference allele. */
export function zygosityText({ zygosity, hasOtherAllele }: VariantObservation, nameOf = getZygosityLabel): string {
  if (!hasOtherAllele || !zygosity) return nameOf(zygosity);
  return zygosity === 'OTHER' ? 'Other allele' : `${nameOf(zygosity)} + other allele`;
}

/** The first call and every other carrier's; nothing where the only call is the patient's, and has no other allele. */
export function carriersText(observations: readonly VariantObservation[] = []): string {
  return observations
    .filter(
      ({ sampleName, genotype, hasOtherAllele }, index) =>
        (sampleName || hasOtherAllele) && (index === 0 || carriesAllele(genotype)),
    )
    .map(callText)
    .join(', ');
}

/** "Hom (Unrelated) +2": without a pedigree, the first carrier need not be the patient. */
export function leadingCallText([first = {}, ...others]: readonly VariantObservation[] = []): string {
  const isKnownPatient = !first.sampleName || first.sampleRole === 'PROBAND';
  const more = isKnownPatient ? 0 : others.filter(({ genotype }) => carriesAllele(genotype)).length;
  return more > 0 ? `${callText(first)} +${more}` : callText(first);
}

const QUALITY_LABELS = { GENOTYPE_QUALITY: 'GQ', QUALITY: 'QUAL', CNV_CONFIDENCE: 'CNV confidence' };

/** Older notebooks did not keep which of the two their quality is. */
export function qualityLabel({ qualityKind, qualityScore }: VariantObservation): string {
  if (qualityKind) return QUALITY_LABELS[qualityKind];
  return qualityScore == null ? 'GQ' : 'GQ/QUAL';
}

/** "GQ: 99 | DP: 145x". */
export function qualityScores(call: VariantObservation): string {
  const score = Number.parseFloat(`${call.qualityScore}`);
  const scoreText = Number.isNaN(score) ? '-' : formatCompactDecimal(score);
  return `${qualityLabel(call)}: ${scoreText} | DP: ${call.readDepth ?? '-'}x`;
}

export function vafPercent(vaf: number | undefined): string {
  return vaf == null ? '-' : `${Number(toFixedAboveZero(vaf * 100, 1))}%`;
}
