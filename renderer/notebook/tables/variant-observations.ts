import type { ColumnSemantic } from '#shared/enumerations';
import type { CellValue, ColumnConfig } from '#shared/table-database';
import type { VariantObservation } from '#shared/workspace';
import { decimalOf, type RowValues, valueText } from '../../query/columns/cell-value';
import { columnsInOrder, getValueByRole } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';
import { carriesAllele, genotypeToZygosity } from '../../table/rows/zygosity';

/** Whose calls a table holds. */
export interface TablePeople {
  sampleId: string;
  samples?: ColumnConfig['samples'];
  /** The file need not be the patient's: it is another sample's, or one of several in a folder. */
  mayBeAnothers?: boolean;
}

/**
 * One for each sample that has columns. First stands the pedigree's child, else the first carrier. Only a call that is
 * known to be the patient's goes without a name, or as the proband's.
 */
export function observationsOf(
  columns: readonly TableColumn[],
  row: RowValues,
  { sampleId, samples, mayBeAnothers }: TablePeople,
): VariantObservation[] {
  const ofRow = (role: ColumnSemantic) => getValueByRole(columns, row, role);
  const entries = columnsInOrder(columns).flatMap(({ key, configEntry }) =>
    configEntry?.call ? { key, ...configEntry.call } : [],
  );
  if (entries.length === 0 || ((samples?.count ?? 1) === 1 && !mayBeAnothers)) {
    return [{ ...callOf(ofRow, ofRow), sampleId, sampleRole: mayBeAnothers ? undefined : 'PROBAND' }];
  }

  const calls = [...Map.groupBy(entries, ({ sample }) => sample)].map(([sampleName, own]): VariantObservation => {
    const ofSample = (role: ColumnSemantic) => row[own.find((entry) => entry.role === role)?.key ?? ''];
    const sampleRole = sampleName === samples?.child ? 'PROBAND' : undefined;
    return { ...callOf(ofSample, ofRow), sampleId, sampleName, sampleRole };
  });
  const first = calls.find(({ sampleRole }) => sampleRole) ?? calls.find(({ genotype }) => carriesAllele(genotype));
  return first ? [first, ...calls.filter((call) => call !== first)] : calls;
}

type Reader = (role: ColumnSemantic) => CellValue | undefined;

function callOf(ofSample: Reader, ofRow: Reader): VariantObservation {
  const genotype = valueText(ofSample('GENOTYPE'));
  return {
    genotype: genotype || undefined,
    zygosity: genotypeToZygosity(genotype),
    ...qualityOf(ofSample, ofRow),
    readDepth: decimalOf(ofSample('READ_DEPTH')),
    vaf: decimalOf(ofSample('VARIANT_ALLELE_FREQUENCY')),
  };
}

/** A high site quality must not hide a poor call, not even one of 0. A site quality of 0 stands for none. */
function qualityOf(ofSample: Reader, ofRow: Reader): Pick<VariantObservation, 'qualityScore' | 'qualityKind'> {
  const read = (value: CellValue | undefined) => decimalOf(value) ?? (valueText(value) || undefined);
  const qualities = [
    { qualityKind: 'GENOTYPE_QUALITY', qualityScore: read(ofSample('GENOTYPE_QUALITY')) },
    { qualityKind: 'QUALITY', qualityScore: read(ofRow('QUALITY')) || undefined },
    { qualityKind: 'CNV_CONFIDENCE', qualityScore: read(ofRow('CNV_CONFIDENCE')) },
  ] as const;
  return qualities.find(({ qualityScore }) => qualityScore !== undefined) ?? {};
}
