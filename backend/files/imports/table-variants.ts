// The variants of a table's rows, as the places of its genome name them.
import type { ColumnSemantic } from '#shared/enumerations';
import { chromosomeIn } from '#shared/genome-build';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { allOf } from '#shared/query-model';
import type { CellValue, TableRecord } from '#shared/table-database';
import type { Table } from '../../tables/table.ts';
import { fileIdIn } from './file-identity.ts';
import type { FileImport } from './file-import.ts';

export const VARIANT_ROLES: ColumnSemantic[] = ['CHROMOSOME', 'POSITION', 'REFERENCE_ALLELE', 'ALTERNATE_ALLELE'];
const MOST_ROWS_AT_A_PLACE = 1000;

/** Of the records of a table on that build. */
export function chromosomeReader({ config }: Table, build: GenomeBuild): (written: string) => string {
  const { mitochondrionNames = {} } = config.columns.find(({ role }) => role === 'CHROMOSOME') ?? {};
  return (written) => chromosomeIn(build, mitochondrionNames[written] ?? written);
}

export interface VariantRow {
  variant: GenomicVariant;
  record: TableRecord;
}

/** Those that begin in the range, with these columns of their rows. None of a table without alleles. */
export async function variantRowsIn(
  table: Table,
  build: GenomeBuild,
  { chr, start, end }: GenomicRange,
  columns: readonly string[],
  signal: AbortSignal,
): Promise<VariantRow[]> {
  const keys = VARIANT_ROLES.flatMap((role) => table.config.columns.find((one) => one.role === role)?.name ?? []);
  const [chrKey = '', posKey = ''] = keys;
  if (keys.length < VARIANT_ROLES.length) return [];
  const conditions = allOf([
    { column: posKey, operator: 'GREATER_THAN_OR_EQUAL', value: start },
    { column: posKey, operator: 'LESS_THAN_OR_EQUAL', value: end },
    { column: chrKey, operator: 'EQUAL', value: chr },
  ]);
  const query = { conditions, columns: [...keys, ...columns], pageSize: MOST_ROWS_AT_A_PLACE, skipCount: true };
  const { records } = await table.search(query, signal);
  const chromosomeOf = chromosomeReader(table, build);
  return records.flatMap((record) => {
    const [written = '', pos, ref = '', alt = ''] = keys.map((key) => textOf(record[key]));
    const variant = { chr: chromosomeOf(written), pos: Number(pos), ref: ref.toUpperCase(), alt: alt.toUpperCase() };
    return variant.chr === chromosomeIn(build, chr) ? { variant, record } : [];
  });
}

/** In an open file's table, as far as it is loaded. */
export async function variantsOfOpenTable(
  files: readonly FileImport[],
  databaseId: string,
  build: GenomeBuild,
  range: GenomicRange,
  signal: AbortSignal,
): Promise<GenomicVariant[]> {
  const table = files.find(({ fileId }) => fileId === fileIdIn(databaseId))?.table(databaseId);
  const rows = table ? await variantRowsIn(table, build, range, [], signal) : [];
  return rows.map(({ variant }) => variant);
}

/** The items of a list stand between "&". */
export function textOf(cell: CellValue | undefined): string {
  return [cell ?? []].flat().join('&');
}
