import type { VariantTier, WorkspaceVariantType } from '#shared/enumerations';
import type { VariantSnapshot, Workspace, WorkspaceVariant } from '#shared/workspace';

export interface ReportPhenotype {
  sampleId: string;
  patientSex: string;
  primaryDiagnosis: string;
  hpoTerms: readonly string[];
  specimenType: string;
  collectionDate: string;
}

export interface ReportVariantRow {
  /** The id of the `WorkspaceVariant`. */
  id: string;
  gene: string;
  type?: WorkspaceVariantType;
  genome?: VariantSnapshot['genome'];
  coordinate: string;
  effects?: readonly string[];
  hgvs: string;
  hgvsC: string;
  hgvsP: string;
  vaf?: number;
  deNovo?: boolean;
  tier?: VariantTier;
  classification: string;
  /** Absent is unknown; 0 is "not seen in the population". */
  af?: number;
  comment: string;
}

const CLASSIFICATIONS = new Map([
  ['P', 'Pathogenic'],
  ['LP', 'Likely Pathogenic'],
  ['US', 'Uncertain Significance'],
  ['LB', 'Likely Benign'],
  ['B', 'Benign'],
]);

export function toReportPhenotype({ samplePublicId, phenotype, createdAt }: Workspace): ReportPhenotype {
  return {
    sampleId: samplePublicId ?? 'Unknown',
    patientSex: 'Unknown',
    primaryDiagnosis: phenotype?.description ?? '',
    hpoTerms: phenotype?.hpoTerms ?? [],
    specimenType: 'Unknown',
    collectionDate: createdAt ? utcDate(new Date(createdAt)) : '',
  };
}

/** In report order. A variant that was removed from the notebook has left the report with it. */
export function toReportRows({ report, variants = [] }: Workspace): ReportVariantRow[] {
  const held = new Map(variants.filter(({ isRemoved }) => !isRemoved).map((variant) => [variant.id, variant]));
  return (report?.variants ?? []).flatMap(({ variantId }) => held.get(variantId) ?? []).map(toRow);
}

export function utcDate(moment: Date): string {
  return moment.toISOString().slice(0, 10);
}

function toRow({ id, currentTier, reportComment, variantSnapshot }: WorkspaceVariant): ReportVariantRow {
  const snapshot = variantSnapshot ?? {};
  const observation = snapshot.observations?.[0];
  return {
    id,
    gene: extractGene(snapshot),
    type: snapshot.variantType,
    genome: snapshot.genome,
    coordinate: snapshot.variantDisplay ?? '',
    effects: snapshot.effects,
    hgvs: snapshot.hgvsC ?? snapshot.hgvsP ?? '',
    hgvsC: snapshot.hgvsC ?? '',
    hgvsP: snapshot.hgvsP ?? '',
    vaf: observation?.vaf,
    deNovo: observation?.deNovo,
    tier: currentTier,
    classification: mapPathogenicity(snapshot.acmgClassification?.classification),
    af: extractAlleleFrequency(snapshot),
    comment: reportComment?.text ?? '',
  };
}

function extractGene({ gene }: VariantSnapshot): string {
  return gene?.symbol ?? '(no gene)';
}

function mapPathogenicity(code: string | undefined): string {
  return code ? (CLASSIFICATIONS.get(code) ?? code) : 'Unknown';
}

function extractAlleleFrequency({ frequencies }: VariantSnapshot): number | undefined {
  return frequencies?.find(({ database }) => database === 'gnomAD')?.af;
}
