/*
 * Turns the judged fields of an interval file into the column configuration of its table, and that
 * configuration into SQL for the span of a row. Both steps count on chromosome, start and end
 * being the first three columns, in that order.
 */
import type { ColumnSemantic } from '#shared/enumerations';
import type { ColumnConfig, ColumnConfigEntry } from '#shared/table-database';
import { withUniqueNames } from '../../tables/columns.ts';
import { quoteName } from '../../tables/sql.ts';
import type { BedField } from './bed-schema.ts';

/**
 * Given by position, so these three keep their roles whatever the file calls them. From index 3 on
 * the lookup yields undefined, and the standard name decides.
 */
const LEADING_ROLES: ColumnSemantic[] = ['CHROMOSOME', 'START', 'END'];

const NAMED_ROLES = new Map<string, ColumnSemantic>([
  ['strand', 'STRAND'],
  ['strand2', 'STRAND_2'],
  ['chrom2', 'CHROMOSOME_2'],
  ['chromStart2', 'START_2'],
  ['chromEnd2', 'END_2'],
]);

export function bedColumnConfig(fields: readonly BedField[]): ColumnConfig {
  const columns = withUniqueNames(
    fields.map(({ name, standardName = name, type, description }, index): ColumnConfigEntry => ({
      name,
      type,
      role: LEADING_ROLES[index] ?? NAMED_ROLES.get(standardName),
      // Fractions are shown as they are: rounded, a p-value would read 0.
      template: type !== 'INTEGER' ? 'TEXT' : index < 3 ? 'POSITION' : 'INTEGER',
      source: 'BED',
      vcfDescription: description ?? undefined,
    })),
  );
  return { columns, viewPresets: [], identifierColumnIds: columns.slice(0, 3).map(({ name }) => name) };
}

/** An interval without length, an insertion point, counts as the base after it. */
export function bedSpanSql({ columns }: ColumnConfig): { start: string; end: string } {
  const [, start, end] = columns.map(({ name }) => quoteName(name));
  // An interval from 5 to 5 becomes 5 to 6, while one from 5 to 10 stays as it is.
  return { start: `${start}`, end: `greatest(${end}, ${start} + 1)` };
}
