/*
 * Defines the templates that columns are built on: type, format, width, colours and ready-made
 * filters, each under a key. Two small helpers write the filters and colour rules, and the last
 * function picks a key by type alone, for a column of which nothing more is known.
 */
import type { Operator } from '#shared/enumerations';
import type { ConditionValue } from '#shared/query-model';
import type { ColorRule, ColumnFilterPreset, ColumnTemplate } from '#shared/table-database';

/**
 * The single quotes are meant: the column's placeholder stays in the query as literal text, and is
 * not filled in here.
 */
function quickFilter(key: string, label: string, operator: Operator, value: ConditionValue): ColumnFilterPreset {
  return { key, label, query: { column: '${name}', operator, value } };
}

/**
 * A value that is not named gets no entry. LOW, for one, has no colour in the IMPACT template.
 */
export function valueColors(colors: Record<string, string>): ColorRule {
  return { type: 'THRESHOLD', valueColors: Object.entries(colors).map(([value, color]) => ({ value, color })) };
}

/** None has a description: it would stand in for the name of every column built on it. */
export const COLUMN_TEMPLATES: readonly ColumnTemplate[] = [
  { key: 'TEXT', type: 'STRING', format: 'TEXT' },
  { key: 'INTEGER', type: 'INTEGER', format: 'INTEGER', width: { value: 100, unit: 'PX' } },
  // Its format would not round a stray fraction.
  { key: 'COUNT', type: 'INTEGER', format: 'TEXT' },
  { key: 'DECIMAL', type: 'FLOAT', format: 'DECIMAL', width: { value: 100, unit: 'PX' } },
  { key: 'FLAG', type: 'BOOLEAN', width: { value: 80, unit: 'PX' } },
  { key: 'POSITION', type: 'INTEGER', format: 'INTEGER', textStyle: 'MONOSPACE' },
  { key: 'ALLELE', type: 'STRING', textStyle: 'MONOSPACE', width: { value: 80, unit: 'PX' } },
  {
    key: 'FILTER',
    type: 'STRING',
    filter: { presets: [quickFilter('pass', 'Passed', 'EQUAL', 'PASS')] },
  },
  {
    key: 'FREQUENCY',
    type: 'FREQUENCY',
    format: 'DECIMAL_0_1',
    category: 'Frequencies',
    filter: {
      presets: [
        quickFilter('rare', 'Below 1 %', 'LESS_THAN', 0.01),
        quickFilter('very-rare', 'Below 0.1 %', 'LESS_THAN', 0.001),
      ],
    },
  },
  {
    key: 'GENOTYPE',
    type: 'STRING',
    textStyle: 'MONOSPACE',
    filter: {
      presets: [
        quickFilter('heterozygous', 'Heterozygous', 'IN', ['0/1', '1/0', '0|1', '1|0', './1']),
        quickFilter('homozygous', 'Homozygous or hemizygous', 'IN', ['1/1', '1|1', '1']),
      ],
    },
  },
  {
    key: 'IMPACT',
    type: 'ENUM',
    colorRule: valueColors({ HIGH: 'error', MODERATE: 'warning', MODIFIER: 'muted' }),
    filter: {
      presets: [quickFilter('high', 'High', 'EQUAL', 'HIGH'), quickFilter('moderate', 'Moderate', 'EQUAL', 'MODERATE')],
    },
  },
];

/** The template that formats a column of this type and says nothing about its meaning. */
export function plainTemplate(type: ColumnTemplate['type']): string {
  // FREQUENCY and ENUM are left out on purpose of this table and fall to TEXT, as does a missing
  // type: their own templates would bring a category, colours or filters that claim a meaning.
  // FLOAT gives DECIMAL.
  const templates: Partial<Record<string, string>> = { INTEGER: 'INTEGER', FLOAT: 'DECIMAL', BOOLEAN: 'FLAG' };
  return templates[type ?? ''] ?? 'TEXT';
}
