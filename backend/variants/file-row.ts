// Finds a variant's row in the files that are open.
import type { ColumnSemantic } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import type { ColumnConfigEntry } from '#shared/table-database';
import type { FileImport } from '../files/imports/file-import.ts';
import { textOf, variantRowsIn } from '../files/imports/table-variants.ts';
import {
  ALLELE_NUMBER_PARTS,
  annotationFields,
  CONSEQUENCE_PARTS,
  entriesKey,
  type AnnotationField,
} from '../files/vcf/annotation-fields.ts';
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
      fields.some((field) =>
        [entriesKey(field), ...[...ALLELE_PARTS, ...CONSEQUENCE_PARTS].map((part) => partKey(field, part))].includes(
          name,
        ),
      );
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
export const ALLELE_PARTS = ['Allele', ...ALLELE_NUMBER_PARTS, 'dna_change'];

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
  const keys = wanted.map(({ name }) => name);
  const rows = await variantRowsIn(table, build, placesOf(inRepeat), keys, signal);
  const alike = rows.filter((row) => isSameChange(row.variant, inRepeat));
  const { record } = alike.find((row) => variantIdentity(row.variant) === variantIdentity(variant)) ?? alike[0] ?? {};
  return record && wanted.map((column) => ({ column, text: textOf(record[column.name]) })).filter(({ text }) => text);
}
