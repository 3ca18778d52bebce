import type { ColumnSemantic, WorkspaceVariantType } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import type { VariantSnapshot } from '#shared/workspace';
import { decimalOf, type RowValues, valueText } from '../../query/columns/cell-value';
import { buildVariantDisplay, findColumnByRole, getValueByRole } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';
import {
  effectiveVariantType,
  hasStretch,
  isRangeBasedVariantType,
  rangeOf,
  type VariantRange,
} from '../../table/rows/variant-type';
import { evidenceOf } from './variant-evidence';
import { observationsOf, splitLineOf, type TablePeople } from './variant-observations';

/** What is known of the table that a row is in. */
export interface RowOrigin
  extends TablePeople, Pick<VariantSnapshot, 'genome' | 'genomeAssumed' | 'otherGenome' | 'fileName'> {
  tableType: WorkspaceVariantType;
}

/** What a notebook keeps of a full row. A fact that the row lacks stays absent. */
export function variantSnapshotOf(columns: readonly TableColumn[], row: RowValues, origin: RowOrigin): VariantSnapshot {
  const value = (role: ColumnSemantic) => getValueByRole(columns, row, role);
  const text = (role: ColumnSemantic) => valueText(value(role)) || undefined;
  const number = (role: ColumnSemantic) => decimalOf(value(role));
  const numberOrText = (role: ColumnSemantic) => number(role) ?? text(role);

  const variantType = effectiveVariantType(columns, row, origin.tableType);
  const range = rangeOf(columns, row);
  const isStructural = isRangeBasedVariantType(variantType) && text('ALTERNATE_ALLELE') !== undefined;
  const classification = text('ACMG_CLASSIFICATION');
  const score = number('ACMG_SCORE');
  const criteriaMet = commaParts(value('ACMG_CRITERIA'));
  const isClassified = classification !== undefined || score !== undefined || criteriaMet.length > 0;
  const allGenesKey = findColumnByRole(columns, 'GENE_SYMBOL')?.configEntry?.allEntriesKey;
  const affectedGenes = value('AFFECTED_GENES') ?? (isStructural && allGenesKey ? row[allGenesKey] : undefined);

  return {
    variantType,
    genome: origin.genome,
    genomeAssumed: origin.genomeAssumed,
    otherGenome: origin.otherGenome,
    fileName: origin.fileName,
    ...range,
    ref: text('REFERENCE_ALLELE'),
    alt: text('ALTERNATE_ALLELE'),
    lineAlleles: splitLineOf(columns, row)?.alleles,
    variantDisplay:
      (isStructural && hasStretch({ ...range, alt: text('ALTERNATE_ALLELE') }) && spanDisplay(range)) ||
      buildVariantDisplay(columns, row),
    gene: { symbol: text('GENE_SYMBOL'), hgncId: numberOrText('GENE_HGNC_ID') },
    transcript: text('TRANSCRIPT_ID'),
    hgvsC: text('HGVS_C'),
    hgvsP: text('HGVS_P'),
    observations: observationsOf(columns, row, origin),
    effects: listOf(value('CONSEQUENCE')),
    inheritance: listOf(value('INHERITANCE')),
    acmgClassification: isClassified ? { classification, score, criteriaMet } : undefined,
    userGeneLists: [],
    userVariantLists: [],
    ...evidenceOf(columns, row),
    size: number('SV_LENGTH'),
    exon: numberOrText('EXON_NUMBER'),
    intron: numberOrText('INTRON_NUMBER'),
    genes: affectedGenes == null ? undefined : commaParts(affectedGenes).map((symbol) => ({ symbol })),
  };
}

/** "chr1:100-900 DEL". An insertion or a breakend has no span: its alleles say more. */
function spanDisplay({ chromosome, start, end, cnvType = '' }: VariantRange): string | undefined {
  if (!start || !end || end <= start) return undefined;
  return `${chromosome}:${start}-${end} ${cnvType}`.trim();
}

function listOf(value: CellValue | undefined): string[] {
  return [value].flat().flatMap((item) => (item == null ? [] : valueText(item)));
}

function commaParts(value: CellValue | undefined): string[] {
  return valueText(value)
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean);
}
