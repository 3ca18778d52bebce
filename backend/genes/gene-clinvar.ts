// A gene's ClinVar variants as its page lists and counts them. Both come from `typeOf`, so that they agree.
import { type ClinvarGeneSummary, type ClinvarGeneVariant, EFFECT_KEYS, type VariantType } from '#shared/gene-page';
import { classOfFive, clinvarOfGene, type PathogenicVariant } from './clinvar.ts';
import { BUILT_IN } from './data-sets.ts';
import { mainGene } from './genes.ts';
import { findTranscript } from './transcripts.ts';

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

const isPathogenic = (variant: PathogenicVariant) => classOfFive(variant) === 'Pathogenic';
const diseaseNames = ({ diseases }: PathogenicVariant) => [...new Set(diseases.map(({ name }) => name))];

export async function clinvarByTranscript(nameOrSymbol: string): Promise<ClinvarGeneVariant[]> {
  const gene = (await mainGene(nameOrSymbol)) ?? (await findTranscript(nameOrSymbol)).gene;
  return (await clinvarOfGene(gene.symbol)).map((variant) => {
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

/** Uncertain and benign variants are not in the list, so they are not counted as 0. */
export async function clinvarSummary(symbol: string): Promise<ClinvarGeneSummary> {
  const variants = await clinvarOfGene(symbol);
  const phenotypes = [...Map.groupBy(variants.flatMap(diseaseNames), (name) => name)]
    .map(([phenotype, { length }]) => ({ phenotype, count: length }))
    .sort((a, b) => b.count - a.count || a.phenotype.localeCompare(b.phenotype, 'en'));

  const byType = Map.groupBy(variants, typeOf);
  // The source gives no type even for some of the best known, such as c.35delG of GJB2.
  const uncounted = byType.get(undefined)?.length;
  const rest = uncounted
    ? ` Listed, but in no count because the source gives another type or none: ${uncounted} of ${variants.length}.`
    : '';
  const summary: ClinvarGeneSummary = { scope: BUILT_IN.clinvar.note + rest, phenotypes };
  for (const [type] of TYPES) {
    const ofType = byType.get(type) ?? [];
    const p = ofType.filter(isPathogenic).length;
    summary[type] = { p, lp: ofType.length - p };
  }
  return summary;
}
