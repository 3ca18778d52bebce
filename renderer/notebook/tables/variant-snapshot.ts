import type { ColumnSemantic } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import type { VariantSnapshot } from '#shared/workspace';
import { decimalOf, type RowValues, valueText } from '../../query/columns/cell-value';
import { buildVariantDisplay, getValueByRole } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';
import { genotypeToZygosity } from '../../table/rows/zygosity';

/** What a notebook keeps of a full row. A fact that the row lacks stays absent. */
export function variantSnapshotOf(columns: readonly TableColumn[], row: RowValues, sampleId: string): VariantSnapshot {
  const value = (role: ColumnSemantic) => getValueByRole(columns, row, role);
  const text = (role: ColumnSemantic) => valueText(value(role)) || undefined;
  const number = (role: ColumnSemantic) => decimalOf(value(role));
  const numberOrText = (role: ColumnSemantic) => number(role) ?? text(role);

  const classification = text('ACMG_CLASSIFICATION');
  const score = number('ACMG_SCORE');
  const criteriaMet = commaParts(value('ACMG_CRITERIA'));
  const isClassified = classification !== undefined || score !== undefined || criteriaMet.length > 0;
  const affectedGenes = value('AFFECTED_GENES');

  return {
    chromosome: text('CHROMOSOME'),
    start: number('START') ?? number('POSITION'),
    end: number('END'),
    ref: text('REFERENCE_ALLELE'),
    alt: text('ALTERNATE_ALLELE'),
    variantDisplay: buildVariantDisplay(columns, row),
    gene: { symbol: text('GENE_SYMBOL'), hgncId: numberOrText('GENE_HGNC_ID') },
    transcript: text('TRANSCRIPT_ID'),
    hgvsC: text('HGVS_C'),
    hgvsP: text('HGVS_P'),
    observations: [
      {
        zygosity: genotypeToZygosity(valueText(value('GENOTYPE'))),
        // It is shown as "GQ": a high site quality must not hide a poor call, not even one of 0.
        qualityScore: numberOrText('GENOTYPE_QUALITY') ?? (numberOrText('QUALITY') || numberOrText('CNV_CONFIDENCE')),
        readDepth: number('READ_DEPTH'),
        sampleId,
        sampleRole: 'PROBAND',
        vaf: number('VARIANT_ALLELE_FREQUENCY'),
      },
    ],
    effects: listOf(value('CONSEQUENCE')),
    inheritance: listOf(value('INHERITANCE')),
    acmgClassification: isClassified ? { classification, score, criteriaMet } : undefined,
    userGeneLists: [],
    userVariantLists: [],
    clinvarData: { clinvarPhenotype: text('CLINICAL_SIGNIFICANCE') },
    frequencies: [
      {
        database: 'gnomAD',
        af: number('ALLELE_FREQUENCY'),
        ac: number('ALLELE_COUNT'),
        homozygotes: number('HOMOZYGOUS_ALTERNATE_COUNT'),
      },
    ],
    cnvType: text('CNV_TYPE'),
    size: number('SV_LENGTH'),
    exon: numberOrText('EXON_NUMBER'),
    intron: numberOrText('INTRON_NUMBER'),
    genes: affectedGenes == null ? undefined : commaParts(affectedGenes).map((symbol) => ({ symbol })),
  };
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
