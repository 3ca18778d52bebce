/*
 * Flattens a workspace variant into one entry of display values, and reshapes parts of it for the
 * discussion thread and the details panel. toTriageEntry comes first and toDetailsRecord takes its
 * result, while toDiscussionEvents works on the raw comments. Missing data turns into a
 * placeholder or undefined and not into zero, so a frequency of 0 can be told from an unknown one.
 */
import type { WorkspaceVariant } from '#shared/workspace';
import type { DiscussionEvent } from '../../sample-page/activity/discussion-event';
import { isRangeBasedVariantType } from '../../table/rows/variant-type';
import {
  carriersText,
  holderOf,
  leadingCallText,
  qualityLabel,
  qualityScores,
  vafPercent,
  withSampleName,
  zygosityText,
} from './call-texts';
import { getTypeClass } from './triage-colors';
import {
  formatAF,
  type TierNumber,
  vClinvar,
  vClinvarPhenotype,
  vExon,
  vFreqAf,
  vFreqHom,
  vGene,
  vGenes,
  vMoreGenes,
  vScoreVal,
  vTier,
  vType,
} from './variant-facts';

/**
 * Inferred from the function, so a field added to its result also reaches TriageFacts unless it is
 * omitted there.
 */
export type TriageEntry = ReturnType<typeof toTriageEntry>;

/** What a row, a card and the head of a review sheet show, whatever the variant was read from. */
export type TriageFacts = Omit<TriageEntry, 'variant' | 'observation' | 'genes'>;

/** What a user asks for a variant on its row, its card or its review sheet. */
export type TriageRequest = 'report' | 'details' | 'igv' | 'remove' | 'restore' | { tier: TierNumber | undefined };

/** A variant with everything that its row, its card and its review sheet show, worked out once. */
export function toTriageEntry(variant: WorkspaceVariant, inReport: boolean, file?: string) {
  // The empty object spares the lines below a check for a variant without a snapshot.
  const snapshot = variant.variantSnapshot ?? {};
  // VAF, quality and depth come from this first call alone, while the zygosity texts look at all
  // observations.
  const observation = snapshot.observations?.[0] ?? {};
  const [tier, type, clinvar] = [vTier(variant), vType(variant), vClinvar(variant)];
  // The last in the list as it stands; dates are not compared.
  const lastNote = variant.comments?.at(-1);
  // Adds the sample to a text, as in `3x Depth (Kid)`; without a sample name the text stays bare.
  const named = (text: string) => withSampleName(text, observation.sampleName);
  // `||` stands where an empty text counts as missing, `??` where a zero has to survive: 0
  // homozygotes stay 0 and do not become a dash. For two carriers, zygosity gives `Hom (Aunt) +1`
  // and zygosityLabel gives `Hom (Aunt), Het (Kid)`.
  return {
    variant,
    id: variant.id,
    isRemoved: variant.isRemoved === true,
    inReport,
    snapshot,
    observation,
    /** Only where the notebook has to say which file the variant is from. */
    file,
    isFileDeleted: variant.fileDeletedFrom !== undefined,
    isRange: isRangeBasedVariantType(snapshot.variantType),
    display: snapshot.variantDisplay || variant.id,
    gene: vGene(variant),
    genes: vGenes(variant),
    moreGenes: vMoreGenes(variant),
    type,
    typeClass: getTypeClass(type),
    tier,
    consequence: snapshot.effects?.[0] ?? '',
    exon: vExon(variant),
    call: observation.zygosity ?? observation.genotype,
    zygosity: leadingCallText(snapshot.observations),
    /** Every carrier. */
    zygosityLabel: carriersText(snapshot.observations) || zygosityText(observation),
    vaf: named(vafPercent(observation.vaf)),
    qualityScores: named(qualityScores(observation)),
    quality: named(`${qualityLabel(observation)} ${observation.qualityScore ?? '-'}`),
    depth: named(`${observation.readDepth ?? '-'}x Depth`),
    clinvar,
    clinvarPhenotype: vClinvarPhenotype(variant),
    acmg: snapshot.acmgClassification?.classification,
    criteria: snapshot.acmgClassification?.criteriaMet ?? [],
    gnomadAf: formatAF(vFreqAf(variant, 'gnomad')),
    gnomadHom: vFreqHom(variant, 'gnomad') ?? '-',
    exomes: populationOf(variant, 'gnomad_exomes'),
    genomes: populationOf(variant, 'gnomad_genomes'),
    overall: populationOf(variant, 'gnomad_overall'),
    localAf: formatAF(vFreqAf(variant, 'local')),
    score: vScoreVal(variant, 'REVEL') || undefined,
    revel: vScoreVal(variant, 'REVEL'),
    cadd: vScoreVal(variant, 'CADD'),
    polyphen: vScoreVal(variant, 'PolyPhen'),
    sift: vScoreVal(variant, 'SIFT'),
    splice: snapshot.variantSpliceScores?.[0]?.score,
    hypothesis: variant.hypothesis?.summary,
    lastNote: lastNote && {
      author: lastNote.author?.displayName ?? 'Unknown',
      text: lastNote.text,
      count: variant.comments?.length,
    },
  };
}

/**
 * The key has to be as specific as `gnomad_exomes`, since the first database whose name contains
 * it is taken. A count of homozygotes alone makes the population known, and so does a frequency of
 * 0.
 */
function populationOf(variant: WorkspaceVariant, databaseKey: string) {
  const [af, homozygotes] = [vFreqAf(variant, databaseKey), vFreqHom(variant, databaseKey)];
  return { af: formatAF(af), homozygotes, isKnown: (af ?? homozygotes) != null };
}

/**
 * A comment without an id is named after its position, `c_0` for the first, so that name holds
 * only while the order does.
 */
export function toDiscussionEvents(comments: WorkspaceVariant['comments']): DiscussionEvent[] {
  return (comments ?? []).map(({ id, author, createdAt, text }, position) => ({
    id: id ?? `c_${position}`,
    type: 'clinical_note',
    author: { id: author?.id ?? 'unknown', name: author?.displayName ?? 'Unknown', role: '' },
    timestamp: createdAt ? new Date(createdAt) : new Date(),
    content: text ?? '',
  }));
}

/** The lines of the right panel's "Properties" tab, in this order. */
export function toDetailsRecord({
  variant,
  snapshot,
  observation,
  acmg,
  file,
  genes,
  moreGenes,
}: TriageEntry): Record<string, unknown> {
  const { variantType, variantDisplay, transcript, hgvsC, hgvsP, inheritance, effects } = snapshot;
  const { chromosome, start, end, ref, alt } = snapshot;
  // The order of the keys is the order of the lines. Spreading undefined, false or an empty text
  // adds no key, so those lines are absent rather than blank. Genotype and alleles come together,
  // because the numbers in a genotype only make sense beside the list they index.
  return {
    variantId: variant.id,
    variantType,
    variantDisplay,
    gene: snapshot.gene?.symbol,
    ...(moreGenes && { genes }),
    transcript,
    hgvsC,
    hgvsP,
    chromosome,
    start,
    end,
    ref,
    alt,
    ...(file && { file }),
    ...(holderOf(observation) && { sample: holderOf(observation) }),
    zygosity: observation.zygosity,
    ...(observation.hasOtherAllele && { genotype: observation.writtenGenotype, alleles: snapshot.lineAlleles }),
    qualityScore: observation.qualityScore,
    readDepth: observation.readDepth,
    inheritance,
    effects,
    currentTier: variant.currentTier,
    pathogenicity: acmg,
    status: variant.status,
  };
}
