import type { ColumnSemantic } from '#shared/enumerations';
import { type CellValue, type ColumnConfig, WRITTEN_CALLS_KEY } from '#shared/table-database';
import { isTumour } from '#shared/tumour-name';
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
  const line = splitLineOf(columns, row);
  const callIn = (sample: string | undefined, ofSample: Reader) => {
    const call = callOf(ofSample, ofRow);
    const written = line?.calls
      .find((item) => item.slice(0, item.lastIndexOf('=')) === sample)
      ?.split('=')
      .at(-1);
    return line && written ? asWritten(call, written, line.ownAllele) : call;
  };
  if (entries.length === 0 || ((samples?.count ?? 1) === 1 && !mayBeAnothers)) {
    return [{ ...callIn(entries[0]?.sample, ofRow), sampleId, sampleRole: mayBeAnothers ? undefined : 'PROBAND' }];
  }

  const calls = [...Map.groupBy(entries, ({ sample }) => sample)].map(([sampleName, own]): VariantObservation => {
    const ofSample = (role: ColumnSemantic) => row[own.find((entry) => entry.role === role)?.key ?? ''];
    const sampleRole = sampleName === samples?.child ? 'PROBAND' : undefined;
    return { ...callIn(sampleName, ofSample), sampleId, sampleName, sampleRole };
  });
  const first =
    calls.find(({ sampleRole }) => sampleRole) ??
    calls.find(({ genotype }) => carriesAllele(genotype)) ??
    // Some callers write no genotypes, and the normal tissue first.
    calls.find(({ sampleName }) => isTumour(sampleName));
  return first ? [first, ...calls.filter((call) => call !== first)] : calls;
}

/** The line with several alternate alleles that the row was split from, if it was. */
export function splitLineOf(columns: readonly TableColumn[], row: RowValues) {
  const [alts, ...calls] = [row[WRITTEN_CALLS_KEY]].flat().map(valueText);
  if (!alts || calls.length === 0) return undefined;
  const text = (role: ColumnSemantic) => valueText(getValueByRole(columns, row, role));
  const alleles = [text('REFERENCE_ALLELE'), ...alts.split(',')];
  return { alleles, ownAllele: alleles.indexOf(text('ALTERNATE_ALLELE'), 1), calls };
}

/** The table gives every other allele as 0, but someone who is "2/2" is not the reference. */
function asWritten(call: VariantObservation, writtenGenotype: string, ownAllele: number): VariantObservation {
  const hasOtherAllele = writtenGenotype
    .split(/[/|]/)
    .map(Number)
    .some((allele) => allele > 0 && allele !== ownAllele);
  const zygosity = hasOtherAllele && !carriesAllele(call.genotype) ? 'OTHER' : call.zygosity;
  return { ...call, writtenGenotype, hasOtherAllele, zygosity };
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
