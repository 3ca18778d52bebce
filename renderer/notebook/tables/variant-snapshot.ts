import type { ColumnSemantic, WorkspaceVariantType } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import type { VariantSnapshot } from '#shared/workspace';
import { decimalOf, type RowValues, valueText } from '../../query/columns/cell-value';
import { buildVariantDisplay, columnsInOrder, findColumnByRole, getValueByRole } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';
import {
  effectiveVariantType,
  firstBaseOf,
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

/**
 * By the role of its column. A fact keeps this name in the notebook, on the report and in a template, so that whatever
 * passes it on never has to say what becomes what.
 */
const FACTS = {
  ref: ['REFERENCE_ALLELE', textOf],
  alt: ['ALTERNATE_ALLELE', textOf],
  transcript: ['TRANSCRIPT_ID', textOf],
  hgvsC: ['HGVS_C', textOf],
  hgvsP: ['HGVS_P', textOf],
  effects: ['CONSEQUENCE', listOf],
  inheritance: ['INHERITANCE', listOf],
  size: ['SV_LENGTH', decimalOf],
  exon: ['EXON_NUMBER', numberOrText],
  intron: ['INTRON_NUMBER', numberOrText],
} satisfies {
  [Name in keyof VariantSnapshot]: [ColumnSemantic, (value: CellValue | undefined) => VariantSnapshot[Name]];
};

/** What a notebook keeps of a full row. A fact that the row lacks stays absent. */
export function variantSnapshotOf(columns: readonly TableColumn[], row: RowValues, origin: RowOrigin): VariantSnapshot {
  const value = (role: ColumnSemantic) => getValueByRole(columns, row, role);
  const text = (role: ColumnSemantic) => textOf(value(role));

  const variantType = effectiveVariantType(columns, row, origin.tableType);
  const range = rangeOf(columns, row);
  const isStructural = isRangeBasedVariantType(variantType) && text('ALTERNATE_ALLELE') !== undefined;
  const classification = text('ACMG_CLASSIFICATION');
  const score = decimalOf(value('ACMG_SCORE'));
  const criteriaMet = commaParts(value('ACMG_CRITERIA'));
  const isClassified = classification !== undefined || score !== undefined || criteriaMet.length > 0;
  const allGenesKey = findColumnByRole(columns, 'GENE_SYMBOL')?.configEntry?.allEntriesKey;
  const { partners, named } = genesByName(columns, row);
  const affectedGenes = value('AFFECTED_GENES') ?? (isStructural && allGenesKey ? row[allGenesKey] : undefined);

  return {
    variantType,
    genome: origin.genome,
    genomeAssumed: origin.genomeAssumed,
    otherGenome: origin.otherGenome,
    fileName: origin.fileName,
    ...range,
    ...Object.fromEntries(Object.entries(FACTS).map(([name, [role, read]]) => [name, read(value(role))])),
    lineAlleles: splitLineOf(columns, row)?.alleles,
    variantDisplay:
      (isStructural && spanDisplay({ ...range, alt: text('ALTERNATE_ALLELE') })) || buildVariantDisplay(columns, row),
    gene: { symbol: text('GENE_SYMBOL') ?? partners[0] ?? named, hgncId: numberOrText(value('GENE_HGNC_ID')) },
    observations: observationsOf(columns, row, origin),
    acmgClassification: isClassified ? { classification, score, criteriaMet } : undefined,
    userGeneLists: [],
    userVariantLists: [],
    ...evidenceOf(columns, row),
    genes:
      affectedGenes == null && partners.length === 0
        ? undefined
        : [...partners, ...commaParts(affectedGenes)].map((symbol) => ({ symbol })),
  };
}

const FUSION_GENE = /GENE_?[AB12]$/i;

/** The two genes of a fusion, and else the one that the file names: a repeat, "HTT_CCG", is named after its gene. */
function genesByName(columns: readonly TableColumn[], row: RowValues): { partners: string[]; named?: string } {
  const partners: string[] = [];
  const others: string[] = [];
  for (const { key, configEntry } of columnsInOrder(columns)) {
    if (configEntry?.meaning !== 'gene_symbol') continue;
    const [gene = ''] = listOf(row[key]);
    if (!gene) continue;
    if (FUSION_GENE.test(key)) partners.push(gene);
    else others.push(/REPID$/i.test(key) ? gene.replace(/_.*/, '') : gene);
  }
  return { partners, named: others[0] };
}

/** "chr1:100-900 DEL", as its own page has it. An insertion or a breakend has no span: its alleles say more. */
function spanDisplay(variant: VariantRange & Pick<VariantSnapshot, 'alt'>): string | undefined {
  const { chromosome, start, end, cnvType = '' } = variant;
  if (!start || !end || end <= start || !hasStretch(variant)) return undefined;
  return `${chromosome}:${firstBaseOf(variant)}-${end} ${cnvType}`.trim();
}

function textOf(value: CellValue | undefined): string | undefined {
  return valueText(value) || undefined;
}

function numberOrText(value: CellValue | undefined): number | string | undefined {
  return decimalOf(value) ?? textOf(value);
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
