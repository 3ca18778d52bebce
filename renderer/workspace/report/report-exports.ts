// The three forms in which a report leaves the application: text, a sheet's rows and a template's data.
import type { ReportTemplateData } from '#shared/report-template-data';
import type { Workspace } from '#shared/workspace';
import { withSampleName } from '../overview/call-texts';
import { exactPercent, toFixedAboveZero } from './fraction-percent';
import { type ReportVariantRow, toReportPhenotype, toReportRows } from './report-rows';
import type { TierGroup } from './tier-groups';

/**
 * `toText` ends each variant with a blank line, so the groups need no separator of their own.
 * Without groups, the `unreported` sentence follows on a second line if it isn't empty.
 */
export function toReportText(groups: readonly TierGroup[], unreported = ''): string {
  if (groups.length === 0) return ['No variants to report.', unreported].filter(Boolean).join('\n');
  return groups
    .map(({ label, description, rows }) => `--- TIER ${label} - ${description} ---\n\n${rows.map(toText).join('')}`)
    .join('');
}

function toText(row: ReportVariantRow): string {
  // Falsy entries are dropped below, so a missing fact leaves no line. Numbers and `deNovo` are
  // compared with null, because 0 and false are findings to print. Position and Classification are
  // never empty strings here and always get their line.
  const lines = [
    row.gene,
    row.hgvsC && `HGVSc: ${row.hgvsC}`,
    row.hgvsP && `HGVSp: ${row.hgvsP}`,
    !row.hgvsC && !row.hgvsP && row.hgvs && `HGVS: ${row.hgvs}`,
    `Position: ${row.coordinate}`,
    row.file && `File: ${row.file}`,
    row.calls && `Zygosity: ${row.calls}`,
    `Classification: ${row.classification}`,
    row.af != null && `Population Frequency: ${exactPercent(row.af)}`,
    row.vaf != null && `Variant Allele Frequency: ${withSampleName(exactPercent(row.vaf), row.sampleName)}`,
    row.deNovo != null && `De Novo: ${row.deNovo ? 'Yes' : 'No'}`,
    row.comment && `Comment: ${row.comment}`,
  ];
  return `${lines.filter(Boolean).join('\n')}\n\n`;
}

/**
 * The order here is the order offered for a sheet. Each label becomes the key of a cell in
 * `toSheetRows`, so two columns mustn't share one.
 */
export const EXPORT_COLUMNS = [
  { key: 'gene', label: 'Gene' },
  { key: 'tier', label: 'Tier' },
  { key: 'coordinate', label: 'Position' },
  { key: 'hgvsC', label: 'HGVSc' },
  { key: 'hgvsP', label: 'HGVSp' },
  { key: 'af', label: 'AF' },
  { key: 'classification', label: 'Classification' },
  { key: 'comment', label: 'Comment' },
] as const;

export type ExportColumn = (typeof EXPORT_COLUMNS)[number];

/** They say whose variant a row is, so they cannot be left out where a row has them. */
const ORIGIN_COLUMNS = [
  { key: 'calls', label: 'Zygosity' },
  { key: 'file', label: 'File' },
] as const;

/**
 * Whether an origin column is needed is decided over all the rows, so every row gets the same
 * keys. The tier cell takes the group's label, giving '1' for TIER_1 and 'N/A' for a row without a
 * tier. `??` blanks a missing value but keeps an AF of 0.
 */
export function toSheetRows(groups: readonly TierGroup[], chosen: readonly ExportColumn[]) {
  const rows = groups.flatMap((group) => group.rows);
  const columns = [...chosen, ...ORIGIN_COLUMNS.filter(({ key }) => rows.some((row) => row[key]))];
  return groups.flatMap((group) =>
    group.rows.map((row) =>
      Object.fromEntries(columns.map(({ key, label }) => [label, key === 'tier' ? group.label : (row[key] ?? '')])),
    ),
  );
}

/**
 * Takes the workspace instead of groups, so the variants stay in report order. Without a `subject`
 * the patient's facts come from the notebook alone.
 */
export function buildReportData(
  workspace: Workspace,
  clinician: string,
  subject = toReportPhenotype(workspace),
  now = new Date(),
): ReportTemplateData {
  // `af` is written as an exponent, 0.000123 as 1.23e-4. An unknown frequency becomes an empty
  // string, which keeps it apart from 0.00e+0.
  const variants = toReportRows(workspace).map((row) => {
    const { gene, hgvsC, hgvsP, classification, calls, file: sourceFile = '', comment: reportComment } = row;
    return {
      // A template from before {sourceFile} must tell two patients' files apart too.
      variantDisplay: sourceFile ? `${row.coordinate} in ${sourceFile}` : row.coordinate,
      sourceFile,
      calls,
      gene,
      hgvsC,
      hgvsP,
      effects: row.effects?.join(', ') ?? '',
      classification,
      tier: row.tier ?? '',
      reportComment,
      vaf: row.vaf == null ? '' : withSampleName(toFixedAboveZero(row.vaf, 2), row.sampleName),
      af: row.af?.toExponential(2) ?? '',
    };
  });
  // The date is that of signing, or of `now` while there is none, and is cut from the UTC form, so
  // it can differ from the local day. `variants` and `variantRows` are the same array under two
  // names.
  return {
    sampleName: workspace.sampleName ?? workspace.samplePublicId ?? '',
    samplePublicId: workspace.samplePublicId ?? '',
    workspaceName: workspace.name ?? '',
    reportDate: (workspace.finalAt ? new Date(workspace.finalAt) : now).toISOString().slice(0, 10),
    reportText: workspace.report?.reportText ?? '',
    diagnosis: subject.primaryDiagnosis,
    phenotype: subject.hpoTerms.join(', '),
    clinician,
    variants,
    variantRows: variants,
  };
}
