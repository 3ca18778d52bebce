// Finds a variant's row in the files that are open.
import type { ColumnSemantic } from '#shared/enumerations';
import { chromosomeIn } from '#shared/genome-build';
import type { GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { allOf } from '#shared/query-model';
import type { CellValue, ColumnConfigEntry, TableRecord } from '#shared/table-database';
import type { FileImport } from '../files/imports/file-import.ts';
import { chromosomeReader, VARIANT_ROLES } from '../files/imports/search-open-files.ts';
import { annotationFields, entriesKey, type AnnotationField } from '../files/vcf/annotation-fields.ts';
import { OpenedVcf } from '../files/vcf/opened-vcf.ts';
import { isSameChange, placesOf, variantIdentity } from '../genes/variant-alleles.ts';
import type { Table } from '../tables/table.ts';

export interface FileCell {
  column: ColumnConfigEntry;
  /** The items of a list stand between "&". Never empty. */
  text: string;
}

/** Only what describes the variant: nobody's genotype or reads, for the asker has not said whose variant it is. */
export interface FileRow {
  fileName: string;
  fields: AnnotationField[];
  cells: FileCell[];
}

export interface WantedVariant {
  /** As it was asked for. A row that is written so comes first. */
  variant: GenomicVariant;
  /** The same, from `acrossRepeat`. */
  inRepeat: GenomicVariant;
}

const MOST_ROWS_AT_A_PLACE = 1000;

/** The newest file's first. Of a file that is not yet loaded, only its first rows and its loaded regions are known. */
export async function fileRowsOf(
  files: readonly FileImport[],
  build: GenomeBuild,
  wanted: WantedVariant,
  isWanted: (column: ColumnConfigEntry) => boolean,
  signal: AbortSignal,
): Promise<FileRow[]> {
  async function rowIn(file: FileImport): Promise<FileRow | undefined> {
    const { opened } = file;
    if (!(opened instanceof OpenedVcf) || opened.details?.genomeBuild !== build) return undefined;
    const fields = annotationFields(opened.header);
    const isAnnotation = ({ name }: ColumnConfigEntry) =>
      fields.some((field) => [entriesKey(field), ...ALLELE_PARTS.map((part) => partKey(field, part))].includes(name));
    const columns = opened.config.columns.filter((one) => !one.call && (isAnnotation(one) || isWanted(one)));
    const { chr, pos, ref } = wanted.inRepeat;
    for (const table of file.tablesAt({ chr, start: pos - 1, end: pos + ref.length })) {
      const cells = await cellsIn(table, build, wanted, columns, signal);
      if (cells) return { fileName: opened.file.name, fields, cells };
    }
    return undefined;
  }

  const rows = files.toReversed().map((file) =>
    rowIn(file).catch((error: unknown) => {
      // A tab that is closed meanwhile must not fail the page beside it.
      if (!file.signal.aborted) throw error;
    }),
  );
  return (await Promise.all(rows)).flatMap((row) => row ?? []);
}

/** The parts by which an entry tells whose it is. */
export const ALLELE_PARTS = ['Allele', 'ALLELE_NUM', 'dna_change'];

export const partKey = ({ id }: AnnotationField, part: string) => `${id.toLowerCase()}_${part}`.replace(/\W/g, '_');

export function textOfKey({ cells }: FileRow, key: string): string | undefined {
  return cells.find(({ column }) => column.name === key)?.text;
}

export function textOfRole({ cells }: FileRow, role: ColumnSemantic): string | undefined {
  return cells.find(({ column }) => column.role === role)?.text;
}

async function cellsIn(
  table: Table,
  build: GenomeBuild,
  { variant, inRepeat }: WantedVariant,
  wanted: ColumnConfigEntry[],
  signal: AbortSignal,
): Promise<FileCell[] | undefined> {
  const keys = VARIANT_ROLES.map((role) => table.config.columns.find((one) => one.role === role)?.name ?? role);
  const [chrKey = '', posKey = ''] = keys;
  const { start, end } = placesOf(inRepeat);
  const conditions = allOf([
    { column: posKey, operator: 'GREATER_THAN_OR_EQUAL', value: start },
    { column: posKey, operator: 'LESS_THAN_OR_EQUAL', value: end },
    { column: chrKey, operator: 'EQUAL', value: variant.chr },
  ]);
  const chromosomeOf = chromosomeReader(table, build);
  const variantIn = (record: TableRecord): GenomicVariant => {
    const [chr = '', pos, ref = '', alt = ''] = keys.map((key) => textOf(record[key]));
    return { chr: chromosomeOf(chr), pos: Number(pos), ref: ref.toUpperCase(), alt: alt.toUpperCase() };
  };
  const columns = [...keys, ...wanted.map(({ name }) => name)];
  const { records } = await table.search(
    { conditions, columns, pageSize: MOST_ROWS_AT_A_PLACE, skipCount: true },
    signal,
  );
  const alike = records.filter((one) => {
    const own = variantIn(one);
    return own.chr === chromosomeIn(build, variant.chr) && isSameChange(own, inRepeat);
  });
  const record = alike.find((one) => variantIdentity(variantIn(one)) === variantIdentity(variant)) ?? alike[0];
  return record && wanted.map((column) => ({ column, text: textOf(record[column.name]) })).filter(({ text }) => text);
}

function textOf(cell: CellValue | undefined): string {
  return [cell ?? []].flat().join('&');
}
