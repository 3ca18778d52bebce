import type { ColumnSemantic } from '#shared/enumerations';
import type { CellValue } from '#shared/table-database';
import type { MarkKind } from '../../frame/genetics/mark-tone';
import { type TableRow, valueText } from '../../query/columns/cell-value';
import {
  isBooleanColumnType,
  isEnumColumnType,
  isNumericColumnType,
  type TableColumn,
} from '../../query/columns/table-column';
import { cssColor, getValueColorClass } from '../columns/value-color';
import { formatNumber } from './format-number';
import { gravestFirst } from './gravest-first';
import { cssWidth } from './grid-geometry';

export interface CellView {
  column: TableColumn;
  look: 'text' | 'monospace' | 'number' | 'flag' | 'badge';
  /** Where the column holds a fact that has a look of its own. */
  mark?: MarkKind;
  text: string;
  tooltip: string;
  /** A CSS colour, or the empty text. */
  color: string;
  width: string;
  /** The genes or terms that the row has on other transcripts. */
  more?: { label: string; tooltip: string };
}

/** More than the widest column shows. An allele can be thousands of times longer, and slow to lay out. */
const LONGEST_TEXT = 1000;

const MARKS: Partial<Record<ColumnSemantic, MarkKind>> = {
  CHROMOSOME: 'locus',
  CHROMOSOME_2: 'locus',
  POSITION: 'locus',
  START: 'locus',
  START_2: 'locus',
  END: 'locus',
  END_2: 'locus',
  GENE_SYMBOL: 'gene',
  HGVS_C: 'hgvs',
  HGVS_G: 'hgvs',
  HGVS_P: 'hgvs',
  GENOTYPE: 'genotype',
  ZYGOSITY: 'genotype',
  CONSEQUENCE: 'consequence',
  CLINICAL_SIGNIFICANCE: 'significance',
  ACMG_CLASSIFICATION: 'significance',
};

/** Only one sample's genotype has the role; those of its relatives are known by their template. */
function markOf({ configEntry, columnType }: TableColumn): MarkKind | undefined {
  if (configEntry?.template === 'GENOTYPE') return 'genotype';
  if (configEntry?.template === 'IMPACT') return 'impact';
  if (columnType === 'FREQUENCY') return 'frequency';
  // A file can hold ClinVar's word twice, and only one column has the role.
  if (configEntry?.meaning === 'clinvar_significance') return 'significance';
  return configEntry?.role && MARKS[configEntry.role];
}

const worked = new WeakMap<TableRow, WeakMap<TableColumn, CellView>>();

/** Worked out once for a row and a column, however often the cell scrolls into view. */
export function cellsOf(row: TableRow, columns: readonly TableColumn[]): CellView[] {
  const cells = worked.get(row) ?? new WeakMap<TableColumn, CellView>();
  worked.set(row, cells);
  return columns.map((column) => {
    const cell = cells.get(column) ?? { ...cellView(row[column.key], column), more: moreOf(row, column) };
    cells.set(column, cell);
    return cell;
  });
}

function moreOf(row: TableRow, { key, configEntry }: TableColumn): CellView['more'] {
  const { role, allEntriesKey } = configEntry ?? {};
  if (!allEntriesKey || (role !== 'GENE_SYMBOL' && role !== 'CONSEQUENCE')) return undefined;
  const shown = [row[key]].flat();
  const others = [row[allEntriesKey]].flat().filter((item) => item && !shown.includes(item));
  return others.length ? { label: `+${others.length}`, tooltip: `Also: ${others.join(', ')}` } : undefined;
}

export function cellView(value: CellValue | undefined, column: TableColumn): CellView {
  const whole = valueText(value);
  const text = whole.length > LONGEST_TEXT ? `${whole.slice(0, LONGEST_TEXT)}…` : whole;
  const mark = text ? markOf(column) : undefined;
  const cell = { column, mark, text, tooltip: text, color: '', width: cssWidth(column) };
  const ruleColor = () => cssColor(getValueColorClass(value, column));

  if (isNumericColumnType(column.columnType)) {
    return { ...cell, look: 'number', text: formatNumber(value, column), color: ruleColor() };
  }
  if (isBooleanColumnType(column.columnType)) {
    if (text === 'true') return { ...cell, look: 'flag', text: '✓', color: cssColor('success') };
    return { ...cell, look: 'flag', text: text === 'false' ? '✗' : '—', color: cssColor('faint') };
  }
  if (isEnumColumnType(column.columnType) && column.colorRule?.valueColors?.length && text) {
    return { ...cell, look: 'badge', color: ruleColor() };
  }
  const look = column.textStyle === 'MONOSPACE' ? 'monospace' : 'text';
  if (mark === 'significance') return { ...cell, look, text: gravestFirst(text) };
  return { ...cell, look, color: text === '.' ? cssColor('faint') : '' };
}

export function getColumnHeaderTooltip({ name, columnType, description, category }: TableColumn): string {
  const lines = [name, `Type: ${columnType}`, description !== name && description, category && `Category: ${category}`];
  return lines.filter(Boolean).join('\n');
}
