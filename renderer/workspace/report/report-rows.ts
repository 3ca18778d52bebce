import type { VariantTier, WorkspaceVariantType } from '#shared/enumerations';
import { patientFacts } from '#shared/patient-facts';
import { reportSubject } from '#shared/report-subject';
import type { SampleDetails } from '#shared/sample';
import { isSigned } from '#shared/signed-notebook';
import type { ReportSubject, VariantSnapshot, Workspace, WorkspaceVariant } from '#shared/workspace';
import { assemblyOf, fileLabels } from '../../notebook/record/variant-origins';
import { carriersText } from '../overview/call-texts';
import { vDetailsId, vFreqAf, vGenes, vMoreGenes, vType } from '../overview/variant-facts';

export interface ReportPhenotype extends ReportSubject {
  sampleId: string;
  /** Only where it is another than the ID. */
  sampleName?: string;
  specimenType?: string;
}

export interface ReportVariantRow {
  /** The id of the `WorkspaceVariant`. */
  id: string;
  /** Says so where there are more: "TBX1 +45 genes". Empty for a copy-number variant whose row names none. */
  gene: string;
  type?: WorkspaceVariantType;
  /** "SNV", "CNV", "SV". */
  typeName?: string;
  genome?: VariantSnapshot['genome'];
  genomeAssumed?: boolean;
  /** With its build, unless that is hg38. */
  coordinate: string;
  detailsId: string;
  /** Only where the notebook has to say which file the variant is from. */
  file?: string;
  isFileDeleted: boolean;
  /** Who has the variant, where that need not be the patient: "Het (Mother), Hom (Child)". */
  calls: string;
  /** Whose `vaf` it is, in the same case. */
  sampleName?: string;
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
  /** The latest comment in the notebook, which is no part of the report. */
  noted: string;
  /** It is shown only for a comment that is still being written. */
  removedFrom?: 'notebook' | 'report';
}

const CLASSIFICATIONS = new Map([
  ['P', 'Pathogenic'],
  ['LP', 'Likely Pathogenic'],
  ['US', 'Uncertain Significance'],
  ['LB', 'Likely Benign'],
  ['B', 'Benign'],
]);

/** The details may still be those of the sample before. */
export function toReportPhenotype(workspace: Workspace, details?: SampleDetails | null): ReportPhenotype {
  const { samplePublicId } = workspace;
  const own = details?.summary.publicId === samplePublicId ? details : undefined;
  const name = workspace.sampleName || own?.summary.name;
  return {
    ...reportSubject(workspace, patientFacts(own ?? {})),
    sampleId: samplePublicId ?? 'Unknown',
    sampleName: name && name !== samplePublicId ? name : undefined,
    specimenType: 'Unknown',
  };
}

/** In report order. A variant that was removed from the notebook has left the report with it. */
export function toReportRows(workspace: Workspace): ReportVariantRow[] {
  const files = fileLabels(workspace);
  return reportedVariants(workspace).map((variant) => toRow(variant, files.get(variant.id)));
}

/** Those outside the report on which somebody is still writing a comment for it. */
export function toRemovedRows(workspace: Workspace, isWrittenOn: (variantId: string) => boolean): ReportVariantRow[] {
  const reported = new Set(reportedVariants(workspace));
  const removed = workspace.variants?.filter((variant) => !reported.has(variant) && isWrittenOn(variant.id)) ?? [];
  if (removed.length === 0) return [];
  const files = fileLabels(workspace);
  return removed.map((variant) => ({
    ...toRow(variant, files.get(variant.id)),
    removedFrom: variant.isRemoved ? 'notebook' : 'report',
  }));
}

function reportedVariants({ report, variants = [] }: Workspace): WorkspaceVariant[] {
  const held = new Map(variants.filter(({ isRemoved }) => !isRemoved).map((variant) => [variant.id, variant]));
  return (report?.variants ?? []).flatMap(({ variantId }) => held.get(variantId) ?? []);
}

/** An empty report must not read as a negative result, nor as lost work. */
export function unreportedText(workspace: Workspace): string {
  const count = workspace.variants?.filter(({ isRemoved }) => !isRemoved).length ?? 0;
  if (count === 0 || toReportRows(workspace).length > 0) return '';
  const yet = isSigned(workspace.status) ? '' : ' yet';
  return count === 1
    ? `1 variant in the notebook, not in the report${yet}.`
    : `${count} variants in the notebook, none of them in the report${yet}.`;
}

function toRow(variant: WorkspaceVariant, file: string | undefined): ReportVariantRow {
  const { id, comments, currentTier, reportComment, variantSnapshot } = variant;
  const snapshot = variantSnapshot ?? {};
  const { genome, genomeAssumed, effects, hgvsP = '', observations } = snapshot;
  const hgvsC = codingName(snapshot);
  const { sampleName, vaf, deNovo } = observations?.[0] ?? {};
  return {
    id,
    gene: extractGene(variant),
    type: snapshot.variantType,
    typeName: snapshot.variantType && vType(variant),
    genome,
    genomeAssumed,
    coordinate: coordinateOf(snapshot),
    detailsId: vDetailsId(variant),
    file,
    isFileDeleted: variant.fileDeletedFrom !== undefined,
    calls: carriersText(observations),
    sampleName,
    effects,
    hgvs: hgvsC || hgvsP,
    hgvsC,
    hgvsP,
    vaf,
    deNovo,
    tier: currentTier,
    classification: mapPathogenicity(snapshot.acmgClassification?.classification),
    af: vFreqAf(variant, 'gnomad'),
    comment: reportComment?.text ?? '',
    noted: comments?.at(-1)?.text ?? '',
  };
}

/** The screen's status bar names the build, but paper has none. */
export function buildNote(rows: readonly ReportVariantRow[]): string {
  const isUnnamed = rows.some(({ genome, genomeAssumed }) => genome === 'hg38' && !genomeAssumed);
  return isUnnamed ? 'Positions are on GRCh38, unless they name another build.' : '';
}

/** On another transcript the same change has another number. SnpEff writes the transcript into a field of its own. */
function codingName({ transcript, hgvsC = '' }: VariantSnapshot): string {
  return transcript && /^[cn]\./.test(hgvsC) ? `${transcript}:${hgvsC}` : hgvsC;
}

function coordinateOf({ variantDisplay = '', ...snapshot }: VariantSnapshot): string {
  if (snapshot.genomeAssumed) return `${variantDisplay} (assumed to be on GRCh38)`;
  if (!variantDisplay || (snapshot.genome === 'hg38' && !snapshot.otherGenome)) return variantDisplay;
  return `${variantDisplay} (${assemblyOf(snapshot) ?? 'genome unknown'})`;
}

/** A copy-number variant mostly takes genes that its row doesn't name. */
function extractGene(variant: WorkspaceVariant): string {
  const unnamed = vType(variant) === 'CNV' ? '' : '(no gene)';
  return `${vGenes(variant)[0] ?? unnamed} ${vMoreGenes(variant)}`.trim();
}

function mapPathogenicity(code: string | undefined): string {
  return code ? (CLASSIFICATIONS.get(code) ?? code) : 'Unknown';
}
