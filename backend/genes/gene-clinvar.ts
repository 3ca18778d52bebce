// A gene's ClinVar variants as its page lists and counts them. Both come from `typeOf`, so that they agree.
import { type ClinvarGeneSummary, type ClinvarGeneVariant, EFFECT_KEYS, type VariantType } from '#shared/gene-page';
import { classOfFive, clinvarOfGene, type PathogenicVariant } from './clinvar.ts';
import { BUILT_IN } from './data-sets.ts';
import { mainGene, type Gene } from './genes.ts';
import { lostFrom } from './lost-protein.ts';
import { PROMOTER_BASES } from './naming-order.ts';
import { holds } from './span-index.ts';
import { codingParts, type TranscriptModel } from './transcript-model.ts';
import { findTranscript, firstTranscriptOf } from './transcripts.ts';
import { rangeOf, trimmed } from './variant-alleles.ts';

/** ClinVar names a variant's consequences in all transcripts. It counts once, as the first of these that it has. */
const TYPES: [VariantType, ...terms: string[]][] = [
  ['frameshift', 'frameshift_variant'],
  ['nonsense', 'nonsense'],
  ['splice', 'splice_acceptor_variant', 'splice_donor_variant'],
  ['startLoss', 'initiator_codon_variant'],
  ['missense', 'missense_variant'],
  ['synonymous', 'synonymous_variant'],
];

function typeOf({ consequences }: PathogenicVariant): VariantType | undefined {
  return TYPES.find(([, ...terms]) => terms.some((term) => consequences.includes(term)))?.[0];
}

/** Only a change inside one coding exon counts: at its edge it may spoil the splice site instead. */
function shiftsFrame(model: TranscriptModel, variant: PathogenicVariant): boolean {
  const { pos, ref, alt } = trimmed(variant);
  if ((alt.length - ref.length) % 3 === 0) return false;
  return codingParts(model).some(
    (part) => holds(part, ref ? pos : pos - 1) && holds(part, pos + Math.max(0, ref.length - 1)),
  );
}

/**
 * The source gives no type even for some of the best known variants, such as c.35delG of GJB2. A frameshift is the one
 * type that the gene's first transcript tells without the sequence.
 */
async function variantsOf(gene: Gene): Promise<PathogenicVariant[]> {
  const [variants, model] = await Promise.all([clinvarOfGene(gene.symbol), firstTranscriptOf(gene)]);
  return variants.map((variant) =>
    variant.consequences.length === 0 && model && shiftsFrame(model, variant)
      ? { ...variant, consequences: ['frameshift_variant'] }
      : variant,
  );
}

const isPathogenic = (variant: PathogenicVariant) => classOfFive(variant) === 'Pathogenic';
const diseaseNames = ({ diseases }: PathogenicVariant) => [...new Set(diseases.map(({ name }) => name))];

export async function clinvarByTranscript(nameOrSymbol: string): Promise<ClinvarGeneVariant[]> {
  const gene = (await mainGene(nameOrSymbol)) ?? (await findTranscript(nameOrSymbol)).gene;
  return (await variantsOf(gene)).map((variant) => {
    const { chr, pos, ref, alt, clinvarId, classification, consequences } = variant;
    const type = typeOf(variant);
    return {
      chr,
      pos,
      ref,
      alt,
      variationId: clinvarId,
      clinicalSignificance: classification,
      clinicalSignificanceGuessed: isPathogenic(variant) ? 'P' : 'LP',
      clinicalDiseaseName: diseaseNames(variant).join('; ') || undefined,
      annotation: type ? EFFECT_KEYS[type] : consequences.join('&') || undefined,
    };
  });
}

const NULL_TYPES: (VariantType | undefined)[] = ['frameshift', 'nonsense', 'splice'];

/**
 * Those that destroy the gene, of all. What lacks only its end can harm where no protein at all would not, as in CXCR4 and
 * FUS. So one that spares nine tenths of it counts only beside two others.
 */
export async function countNullVariants(gene: Gene): Promise<{ nulls: number; all: number }> {
  const [variants, model] = await Promise.all([variantsOf(gene), firstTranscriptOf(gene)]);
  const nulls = variants.filter((variant) => NULL_TYPES.includes(typeOf(variant)));
  const early = nulls.filter(
    (variant) => typeOf(variant) === 'splice' || !model?.coding || lostShare(model, variant) > 0.1,
  );
  return { nulls: (early.length < 2 ? early : nulls).length, all: variants.length };
}

function lostShare(model: TranscriptModel, variant: PathogenicVariant): number {
  const { start, end } = rangeOf(trimmed(variant));
  return lostFrom(model, model.strand === '+' ? start : end).share;
}

const NEAR_GENE = `Variants more than ${PROMOTER_BASES} bases outside the gene's region are not listed.`;

/** Uncertain and benign variants are not in the list, so they are not counted as 0. */
export async function clinvarSummary(gene: Gene): Promise<ClinvarGeneSummary> {
  const variants = await variantsOf(gene);
  const phenotypes = [...Map.groupBy(variants.flatMap(diseaseNames), (name) => name)]
    .map(([phenotype, { length }]) => ({ phenotype, count: length }))
    .sort((a, b) => b.count - a.count || a.phenotype.localeCompare(b.phenotype, 'en'));

  const byType = Map.groupBy(variants, typeOf);
  const uncounted = byType.get(undefined)?.length;
  const rest = uncounted
    ? ` Listed, but in no count because the source gives another type or none: ${uncounted} of ${variants.length}.`
    : '';
  const summary: ClinvarGeneSummary = { scope: `${BUILT_IN.clinvar.note} ${NEAR_GENE}${rest}`, phenotypes };
  for (const [type] of TYPES) {
    const ofType = byType.get(type) ?? [];
    const p = ofType.filter(isPathogenic).length;
    summary[type] = { p, lp: ofType.length - p };
  }
  return summary;
}
