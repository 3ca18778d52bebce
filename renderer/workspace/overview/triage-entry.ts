import type { WorkspaceVariant } from '#shared/workspace';
import type { DiscussionEvent } from '../../sample-page/activity/discussion-event';
import { getClinvarClass, getTierBgClass, getTypeClass } from './triage-colors';
import {
  formatAF,
  getZygosityAbbrev,
  getZygosityLabel,
  vClinvar,
  vClinvarPhenotype,
  vExon,
  vFreqAf,
  vFreqHom,
  vGene,
  vScoreVal,
  vTier,
  vType,
} from './variant-facts';

export type TriageEntry = ReturnType<typeof toTriageEntry>;

/** A variant with everything that its row, its card and its review sheet show, worked out once. */
export function toTriageEntry(variant: WorkspaceVariant, inReport: boolean) {
  const snapshot = variant.variantSnapshot ?? {};
  const observation = snapshot.observations?.[0] ?? {};
  const [tier, type, clinvar] = [vTier(variant), vType(variant), vClinvar(variant)];
  return {
    variant,
    id: variant.id,
    isRemoved: variant.isRemoved === true,
    inReport,
    snapshot,
    observation,
    display: snapshot.variantDisplay || variant.id,
    gene: vGene(variant),
    type,
    typeClass: getTypeClass(type),
    tier,
    tierClass: getTierBgClass(tier),
    consequence: snapshot.effects?.[0] ?? '',
    exon: vExon(variant),
    zygosity: getZygosityAbbrev(observation.zygosity),
    zygosityLabel: getZygosityLabel(observation.zygosity),
    vaf: observation.vaf == null ? '-' : `${Number((observation.vaf * 100).toFixed(1))}%`,
    clinvar,
    clinvarClass: getClinvarClass(clinvar),
    clinvarPhenotype: vClinvarPhenotype(variant),
    acmg: snapshot.acmgClassification?.classification,
    criteria: snapshot.acmgClassification?.criteriaMet ?? [],
    gnomadAf: formatAF(vFreqAf(variant, 'gnomad')),
    gnomadHom: vFreqHom(variant, 'gnomad') ?? '-',
    genomesAf: formatAF(vFreqAf(variant, 'gnomad_genomes')),
    localAf: formatAF(vFreqAf(variant, 'local')),
    revel: vScoreVal(variant, 'REVEL'),
    cadd: vScoreVal(variant, 'CADD'),
    polyphen: vScoreVal(variant, 'PolyPhen'),
    sift: vScoreVal(variant, 'SIFT'),
    splice: snapshot.variantSpliceScores?.[0]?.score,
  };
}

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
export function toDetailsRecord({ variant, snapshot, observation, acmg }: TriageEntry): Record<string, unknown> {
  return {
    variantId: variant.id,
    variantType: snapshot.variantType,
    variantDisplay: snapshot.variantDisplay,
    gene: snapshot.gene?.symbol,
    transcript: snapshot.transcript,
    hgvsC: snapshot.hgvsC,
    hgvsP: snapshot.hgvsP,
    chromosome: snapshot.chromosome,
    start: snapshot.start,
    end: snapshot.end,
    ref: snapshot.ref,
    alt: snapshot.alt,
    zygosity: observation.zygosity,
    qualityScore: observation.qualityScore,
    readDepth: observation.readDepth,
    inheritance: snapshot.inheritance,
    effects: snapshot.effects,
    currentTier: variant.currentTier,
    pathogenicity: acmg,
    status: variant.status,
  };
}
