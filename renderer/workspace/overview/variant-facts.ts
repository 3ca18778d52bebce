// What the triage screens say of a variant. Any field of a snapshot may be missing, and so may the snapshot.
import type { VariantTier, Zygosity } from '#shared/enumerations';
import type { PopulationFrequency, WorkspaceVariant } from '#shared/workspace';
import { gravestFirst } from '../../table/grid/gravest-first';
import { hasStretch, isRangeBasedVariantType, rangeId } from '../../table/rows/variant-type';

/**
 * Listed from gravest to mildest, and `as const` makes TierNumber exactly these four values. vTier
 * searches this list, so a tier that is not in it reads as undefined.
 */
export const TIER_NUMBERS = [1, 2, 3, 4] as const;
export type TierNumber = (typeof TIER_NUMBERS)[number];

/**
 * The listed gene wins over the first of `genes`. The "?" stands only where both symbols are
 * missing.
 */
export function vGene({ variantSnapshot }: WorkspaceVariant): string {
  return variantSnapshot?.gene?.symbol ?? variantSnapshot?.genes?.[0]?.symbol ?? '?';
}

/** Every gene of the variant, the one that it is listed under first. */
export function vGenes({ variantSnapshot }: WorkspaceVariant): string[] {
  // The defaults turn a missing snapshot or a missing gene list into an empty result instead of an
  // error.
  const { gene, genes = [] } = variantSnapshot ?? {};
  // flatMap drops genes without a symbol, and the Set keeps the first place of a repeated one:
  // gene TP53 with genes TP53 and WRAP53 gives TP53, WRAP53.
  return [...new Set([gene, ...genes].flatMap((one) => one?.symbol ?? []))];
}

/** To stand after the first: "+12 genes", or the other gene of a fusion by its name. Empty where that is the only one. */
export function vMoreGenes(variant: WorkspaceVariant): string {
  // The first gene is skipped, as vGene already shows it. Genes A, B and C give "+2 genes", A and
  // B give "+B", and A alone joins an empty list to an empty string.
  const [, ...more] = vGenes(variant);
  return more.length > 1 ? `+${more.length} genes` : more.map((gene) => `+${gene}`).join();
}

export function vType({ variantSnapshot }: WorkspaceVariant): string {
  const type = variantSnapshot?.variantType ?? '';
  // A longer type is cut down to the class it contains, upper case only. One that contains none of
  // them is shown as it is, and only an empty or missing type becomes "UNK".
  return ['SNV', 'CNV', 'SV'].find((variantClass) => type.includes(variantClass)) ?? (type || 'UNK');
}

export function vTier({ currentTier }: WorkspaceVariant): TierNumber | undefined {
  // Goes through fromTierNumber, so the spelling of a tier is kept in one place. "TIER_2" gives 2,
  // while "TIER_NA" matches no number and gives undefined.
  return TIER_NUMBERS.find((tier) => fromTierNumber(tier) === currentTier);
}

export function fromTierNumber(tier: TierNumber | undefined): VariantTier {
  return `TIER_${tier ?? 'NA'}`;
}

/** Older notebooks have a row's ClinVar significance where the phenotype would be. */
const SIGNIFICANCE = /^(likely[_ ])?(pathogenic|benign)(?![a-z ])|^(uncertain[_ ]significance|conflicting[_ ])/i;

/**
 * Underscores go last, after the terms have been put in order.
 */
const significanceText = (words: string) => gravestFirst(words, ', ').replaceAll('_', ' ');

/**
 * Exactly one source fills each field: a given significance leaves the phenotype text alone, and
 * without it the text is read as one or the other, never as both.
 */
function clinvarText({ variantSnapshot }: WorkspaceVariant): { significance?: string; phenotype?: string } {
  const { significance, clinvarPhenotype: text } = variantSnapshot?.clinvarData ?? {};
  if (significance) return { significance: significanceText(significance), phenotype: text };
  if (!text) return {};
  // One matching term makes the whole text a significance. "Benign" matches, but "Benign familial
  // epilepsy" does not, because a space after the word rules it out, so a disease name stays a
  // phenotype.
  const isSignificance = text.split(/[,&|/;]/).some((term) => SIGNIFICANCE.test(term.trim()));
  return isSignificance ? { significance: significanceText(text) } : { phenotype: text };
}

export function vClinvarPhenotype(variant: WorkspaceVariant): string | undefined {
  return clinvarText(variant).phenotype;
}

/**
 * The order of the tests is the rule: p together with b is "Conflicting" before p alone can win,
 * and p outranks us. Zero counts the same as missing, and only when none of the five is set does
 * the text decide.
 */
export function vClinvar(variant: WorkspaceVariant): string | undefined {
  const { p, lp, us, lb, b } = variant.variantSnapshot?.clinvarData ?? {};
  if ((p || lp) && b) return 'Conflicting';
  if (p) return 'Pathogenic';
  if (lp) return 'Likely Pathogenic';
  if (us) return 'VUS';
  if (lb) return 'Likely Benign';
  return b ? 'Benign' : clinvarText(variant).significance;
}

/** The key "gnomad" fits every part of gnomAD. A database called just "gnomAD" holds the exomes. */
function frequencies({ variantSnapshot }: WorkspaceVariant, key: string): PopulationFrequency[] {
  // The renaming touches only a database whose whole name is "gnomad", so the key "gnomad_genomes"
  // does not find it. An entry without a name is dropped.
  return (variantSnapshot?.frequencies ?? []).filter(({ database }) =>
    database
      ?.toLowerCase()
      .replace(/^gnomad$/, 'gnomad_exomes')
      .includes(key.toLowerCase()),
  );
}

export function vFreqAf(variant: WorkspaceVariant, databaseKey: string): number | undefined {
  // Entries without a frequency are passed over, so they do not hide a later one. A frequency of 0
  // is a known value and is returned.
  return frequencies(variant, databaseKey).find(({ af }) => af != null)?.af;
}

/** An unknown count stays unknown: "no homozygotes in the population" is evidence. */
export function vFreqHom(variant: WorkspaceVariant, databaseKey: string): number | undefined {
  // Searches on its own, so the count may come from another entry than the frequency that vFreqAf
  // returns.
  return frequencies(variant, databaseKey).find(({ homozygotes }) => homozygotes != null)?.homozygotes;
}

export function vScoreVal({ variantSnapshot }: WorkspaceVariant, toolName: string): number | string | undefined {
  const found = variantSnapshot?.variantScores?.find(({ tool }) => tool?.toLowerCase() === toolName.toLowerCase());
  // A score of 0 is kept, since only a missing score gives way to the text.
  return found?.score ?? found?.text?.replaceAll('_', ' ');
}

/** What the details panel is asked for: a structural variant by its range. */
export function vDetailsId({ id, variantSnapshot: snapshot }: WorkspaceVariant): string {
  // Each of these parts must be there before a range is built. If one is missing, the variant is
  // asked for by its display name, or by its id where that name is empty.
  const hasRange =
    isRangeBasedVariantType(snapshot?.variantType) && snapshot?.chromosome && snapshot.start && hasStretch(snapshot);
  return hasRange ? rangeId(snapshot) : snapshot?.variantDisplay || id;
}

export function vExon({ variantSnapshot }: WorkspaceVariant): string {
  const { exon, exonsCount, chromosome, start, end, variantType } = variantSnapshot ?? {};
  // The range comes before the exon, so a long variant shows its place even where an exon is
  // known.
  if (isRangeBasedVariantType(variantType) && start && end && end > start) return `${chromosome}:${start}-${end}`;
  // Exon 5 of 11 reads "Exon 5/11". Without a count, or with a count of 0, it is just "Exon 5".
  if (exon != null) return exonsCount ? `Exon ${exon}/${exonsCount}` : `Exon ${exon}`;
  return chromosome && start ? `${chromosome}:${start}` : '-';
}

export function formatAF(af: number | null | undefined): string {
  if (af == null) return 'N/A';
  // Zero is caught first, as it would otherwise pass the next test and read "0.00e+0".
  if (af === 0) return '0.0';
  // Five decimals would blur the rarest values, so 0.00005 reads "5.00e-5" while 0.0123 reads
  // "0.01230".
  return af < 0.0001 ? af.toExponential(2) : af.toFixed(5);
}

/**
 * `satisfies` makes the compiler demand an entry for each Zygosity, while the looser declared type
 * lets the lookups below use any string and forces them to handle a miss.
 */
const ZYGOSITY_TEXTS: Partial<Record<string, { short: string; long: string }>> = {
  HOMOZYGOUS: { short: 'Hom', long: 'Homozygous' },
  HETEROZYGOUS: { short: 'Het', long: 'Heterozygous' },
  HEMIZYGOUS: { short: 'Hemi', long: 'Hemizygous' },
  SOMATIC: { short: 'Som', long: 'Somatic' },
  REFERENCE: { short: 'Ref', long: 'Reference' },
  UNKNOWN: { short: 'Unk', long: 'Unknown' },
  OTHER: { short: 'Other', long: 'Other' },
} satisfies Record<Zygosity, unknown>;

export function getZygosityAbbrev(zygosity: Zygosity | undefined): string {
  // A missing zygosity looks up the empty key, which has no entry, and so ends as a dash. The long
  // label ends empty instead.
  return ZYGOSITY_TEXTS[zygosity ?? '']?.short ?? '-';
}

export function getZygosityLabel(zygosity: Zygosity | undefined): string {
  return ZYGOSITY_TEXTS[zygosity ?? '']?.long ?? '';
}

const TIER_LABELS = {
  1: 'Tier 1 - Pathogenic & Clinically Important',
  2: 'Tier 2 - Likely Pathogenic / Suspicious',
  3: 'Tier 3 - Variant of Uncertain Significance (VUS)',
  4: 'Tier 4 - Benign / Artifact (Non-Relevant)',
};

export function getTierLabel(tier: TierNumber | undefined): string {
  // The plain truth test works because tier numbers start at 1.
  return tier ? TIER_LABELS[tier] : 'Unassigned Variants';
}
