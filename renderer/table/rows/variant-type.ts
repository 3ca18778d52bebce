import type { ColumnSemantic, TableVariantType, WorkspaceVariantType } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import type { VariantSnapshot } from '#shared/workspace';
import { decimalOf, type RowValues, valueText } from '../../query/columns/cell-value';
import { getValueByRole } from '../../query/columns/row-roles';
import type { TableColumn } from '../../query/columns/table-column';

const WORKSPACE_TYPES = new Map<string, WorkspaceVariantType>(
  Object.entries({
    SNV_KWT: 'NUCLEAR_SNV',
    MT_KWT: 'MT_SNV',
    CNV_KWT: 'NUCLEAR_CNV',
    CNV_DECON: 'NUCLEAR_CNV',
    CNV_CNVKIT: 'NUCLEAR_CNV',
    SV_MANTA: 'NUCLEAR_SV',
  } satisfies Record<TableVariantType, WorkspaceVariantType>),
);

/** Throws for a type that a newer server knows and this version does not. */
export function toWorkspaceVariantType(tableType: string | null | undefined): WorkspaceVariantType {
  const type = WORKSPACE_TYPES.get(tableType ?? 'SNV_KWT');
  if (!type) throw new Error(`TableVariantType not yet mapped to WorkspaceVariantType: ${tableType}`);
  return type;
}

/** "DUP:TANDEM" for the allele <DUP:TANDEM>. A list counts when that allele is all it holds. */
export function symbolicAltType(alt: CellValue | undefined): string | undefined {
  return /^<([A-Za-z:]+)>$/.exec(valueText(alt))?.[1];
}

export function isRangeBasedVariantType(type: WorkspaceVariantType | null | undefined): boolean {
  return type === 'NUCLEAR_CNV' || type === 'NUCLEAR_SV';
}

/** A table of small variants may hold structural ones too; those are treated as CNVs. */
export function effectiveVariantType(
  columns: readonly TableColumn[],
  row: RowValues,
  tableType: WorkspaceVariantType,
): WorkspaceVariantType {
  if (isRangeBasedVariantType(tableType)) return tableType;
  const valueOf = (role: ColumnSemantic) => getValueByRole(columns, row, role);
  const structural = symbolicAltType(valueOf('ALTERNATE_ALLELE')) ?? valueOf('SV_TYPE') ?? valueOf('CNV_TYPE');
  return valueText(structural) ? 'NUCLEAR_CNV' : tableType;
}

export type VariantRange = Pick<VariantSnapshot, 'chromosome' | 'start' | 'end' | 'cnvType'>;

export function rangeOf(columns: readonly TableColumn[], row: RowValues): VariantRange {
  const valueOf = (role: ColumnSemantic) => getValueByRole(columns, row, role);
  const start = decimalOf(valueOf('START') ?? valueOf('POSITION'));
  const cnvType = valueText(valueOf('CNV_TYPE') ?? valueOf('SV_TYPE') ?? symbolicAltType(valueOf('ALTERNATE_ALLELE')));
  // Newer files leave END out. The length of an insertion covers nothing of the reference.
  const length = /^(del|dup|inv|cnv)/i.test(cnvType) ? decimalOf(valueOf('SV_LENGTH')) : undefined;
  const end = decimalOf(valueOf('END')) ?? (start && length ? start + Math.abs(length) : undefined);
  return {
    chromosome: valueText(valueOf('CHROMOSOME')) || undefined,
    start,
    // Some callers write the position of a breakend's mate there, which may lie on another chromosome.
    end: /^(BND|TRA|CTX)/i.test(cnvType) ? undefined : end,
    cnvType: cnvType || undefined,
  };
}

export function buildRangeId(columns: readonly TableColumn[], row: RowValues): string {
  return rangeId(rangeOf(columns, row));
}

/** "del:chr1:100-900"; without the prefix for anything but a deletion or a duplication. */
export function rangeId({ chromosome = '', start, end = start, cnvType = '' }: VariantRange): string {
  const range = `${chromosome}:${valueText(start)}-${valueText(end)}`;
  const typeText = cnvType.toLowerCase();
  const prefix = /^(del|dup)/.exec(typeText)?.[0];
  if (prefix) return `${prefix}:${range}`;
  console.warn('Unsupported SV/CNV type for range ID prefix, expected a string starting with DEL or DUP:', typeText);
  return range;
}
