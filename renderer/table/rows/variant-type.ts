import type { ColumnSemantic, TableVariantType, WorkspaceVariantType } from '#shared/enumerations';
import { firstChangedBase } from '#shared/first-changed-base';
import { structuralType } from '#shared/structural-type';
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

/** "STR" for <STR22>, an allele of 22 repeats. */
function repeatOf(allele: string): string | undefined {
  return /^<(STR)\d*>$/.exec(allele)?.[1];
}

/** Newer files name the type of a breakend by its allele alone, such as N]chr2:29223528]. */
function breakendOf(allele: string): string | undefined {
  return /[[\]]/.test(allele) ? 'BND' : undefined;
}

export function isRangeBasedVariantType(type: WorkspaceVariantType | null | undefined): boolean {
  return type === 'NUCLEAR_CNV' || type === 'NUCLEAR_SV';
}

/** Two places that were joined, a repeat, or an insertion of unknown bases: there is no stretch to describe. */
const WITHOUT_STRETCH = /^(BND|TRA|CTX|INS|STR)/i;
const LONG_DELETION_BASES = 50;
const BASES = /^[ACGTN]+$/i;

/** A table of small variants may hold structural ones too; those that change a stretch are treated as CNVs. */
export function effectiveVariantType(
  columns: readonly TableColumn[],
  row: RowValues,
  tableType: WorkspaceVariantType,
): WorkspaceVariantType {
  if (isRangeBasedVariantType(tableType)) return tableType;
  const valueOf = (role: ColumnSemantic) => getValueByRole(columns, row, role);
  const allele = valueText(valueOf('ALTERNATE_ALLELE'));
  const structural = valueText(
    symbolicAltType(allele) ?? repeatOf(allele) ?? valueOf('SV_TYPE') ?? valueOf('CNV_TYPE') ?? breakendOf(allele),
  );
  if (!structural || isWrittenOut(columns, row)) return tableType;
  return WITHOUT_STRETCH.test(structural) ? 'NUCLEAR_SV' : 'NUCLEAR_CNV';
}

/** The alleles tell the whole change, and it is no long deletion: that is described by its range. */
function isWrittenOut(columns: readonly TableColumn[], row: RowValues): boolean {
  const text = (role: ColumnSemantic) => valueText(getValueByRole(columns, row, role));
  const [ref, alt] = [text('REFERENCE_ALLELE'), text('ALTERNATE_ALLELE')];
  if (!BASES.test(ref) || !BASES.test(alt)) return false;
  if (alt.length > ref.length) return true;
  const { start = 0, end = start } = rangeOf(columns, row);
  return ref.length - alt.length < LONG_DELETION_BASES && end <= start + ref.length;
}

export type VariantRange = Pick<VariantSnapshot, 'chromosome' | 'start' | 'isFirstBase' | 'end' | 'cnvType'>;

export function rangeOf(columns: readonly TableColumn[], row: RowValues): VariantRange {
  const valueOf = (role: ColumnSemantic) => getValueByRole(columns, row, role);
  const start = decimalOf(valueOf('START') ?? valueOf('POSITION'));
  const allele = valueText(valueOf('ALTERNATE_ALLELE'));
  const named = valueText(valueOf('CNV_TYPE') ?? valueOf('SV_TYPE'));
  const cnvType = structuralType(named, symbolicAltType(allele) ?? repeatOf(allele) ?? breakendOf(allele));
  // Newer files leave END out. The length of an insertion covers nothing of the reference.
  const length = /^(del|dup|inv|cnv)/i.test(cnvType)
    ? (decimalOf(valueOf('SV_LENGTH')) ?? valueText(valueOf('REFERENCE_ALLELE')).slice(1).length)
    : undefined;
  const end = decimalOf(valueOf('END')) ?? (start && length ? start + Math.abs(length) : undefined);
  return {
    chromosome: valueText(valueOf('CHROMOSOME')) || undefined,
    start,
    isFirstBase: (allele !== '' && valueOf('START') != null) || undefined,
    // Some callers write the position of a breakend's mate there, which may lie on another chromosome.
    end: /^(BND|TRA|CTX)/i.test(cnvType) ? undefined : end,
    cnvType: cnvType || undefined,
  };
}

type RangeWithAllele = VariantRange & Pick<VariantSnapshot, 'alt'>;

export function buildRangeId(columns: readonly TableColumn[], row: RowValues): string {
  const alt = valueText(getValueByRole(columns, row, 'ALTERNATE_ALLELE'));
  return rangeId({ ...rangeOf(columns, row), alt });
}

/** Whether the CNV page can describe it. A file need not say where a deletion ends. */
export function hasStretch({ cnvType = '', alt, start = 0, end = start }: RangeWithAllele): boolean {
  return !alt || BASES.test(alt) || (end > start && !WITHOUT_STRETCH.test(cnvType));
}

export function firstBaseOf({ start, isFirstBase, end = start, alt }: RangeWithAllele): number | undefined {
  return start && end && alt && !isFirstBase ? firstChangedBase(start, end) : start;
}

/** "del:chr1:100-900"; without the prefix for anything but a deletion or a duplication. */
export function rangeId(variant: RangeWithAllele): string {
  const { chromosome = '', start, end = start, cnvType = '' } = variant;
  const range = `${chromosome}:${valueText(firstBaseOf(variant))}-${valueText(end)}`;
  const typeText = cnvType.toLowerCase();
  const prefix = /^(del|dup)/.exec(typeText)?.[0];
  if (prefix) return `${prefix}:${range}`;
  console.warn('Unsupported SV/CNV type for range ID prefix, expected a string starting with DEL or DUP:', typeText);
  return range;
}
