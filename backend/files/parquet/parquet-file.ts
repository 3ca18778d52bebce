import type { ColumnSemantic } from '#shared/enumerations';
import { errorMessage } from '#shared/error-message';
import type { ColumnConfigEntry } from '#shared/table-database';
import { HttpError } from '../../http/http-error.ts';
import { ROW_NUMBER, sqlType, withUniqueNames } from '../../tables/columns.ts';
import { knownColumns } from '../../tables/known-columns.ts';
import type { QueryEngine } from '../../tables/query-engine.ts';
import { quoteName, quotePath } from '../../tables/sql.ts';
import { assertUnchanged, FileFault, type SourceFile } from '../compression/source-file.ts';
import type { OpenedFile } from '../imports/file-format.ts';
import { checkCount } from '../imports/found-records.ts';

const CHROMOSOME_NAME = /^#?(chr|chrom|chromosome)$/i;

/** A column gets a role only when both its name and its type say so. */
const ROLES: [role: ColumnSemantic, name: RegExp, type: ColumnConfigEntry['type']][] = [
  ['CHROMOSOME', CHROMOSOME_NAME, 'STRING'],
  ['POSITION', /^(pos|position)$/i, 'INTEGER'],
  ['START', /^(chrom)?start$/i, 'INTEGER'],
  ['END', /^(chrom)?end$/i, 'INTEGER'],
  ['REFERENCE_ALLELE', /^ref$/i, 'STRING'],
  ['ALTERNATE_ALLELE', /^alt$/i, 'STRING'],
  ['GENE_SYMBOL', /^(gene|gene_?symbol|symbol)$/i, 'STRING'],
];

/** Whole numbers that may fit neither 64 signed bits nor a double. */
const WIDE_INTEGER = /^(UBIGINT|DECIMAL\(\d+,0\))$/;

const NOT_THE_FILES_FAULT = /^(Binder|Parser|Catalog) Error|operation was aborted|no space left|not enough space/i;

interface ParquetColumn {
  column: ColumnConfigEntry;
  /** SQL: its value in the type that tables use. */
  value: string;
}

/** Parquet is queried where it lies: nothing is copied. */
export async function openParquet(
  file: SourceFile,
  start: Buffer,
  engine: QueryEngine,
): Promise<OpenedFile | undefined> {
  // "PAR1" also begins a BED of the pseudoautosomal region.
  if (start.toString('latin1', 0, 4) !== 'PAR1' || /[ \t]/.test(start.toString('latin1', 4, 5))) return undefined;
  if (file.compression !== 'plain') throw new FileFault('A Parquet file is read in place: unpack it first.');

  const { source, columns: stored } = await describeParquet(file.path, engine);
  checkCount('columns', stored.length);
  const known = knownColumns(stored.map(({ column }) => column.name));
  const columns = withUniqueNames(stored.map(({ column }, index) => ({ ...column, meaning: known[index]?.meaning })));

  const hidesRowNumber = stored.some(({ column }) => column.name.toLowerCase() === 'file_row_number');
  // It counts from 0, and stays so: only by the bare number can the reader skip to a page's rows.
  const rowNumber = hidesRowNumber ? 'row_number() OVER ()' : 'file_row_number';
  const cells = columns.map(({ name }, index) => `${stored[index]?.value} AS ${quoteName(name)}`);
  const identifiers = columns.filter(({ role }) => role && role !== 'GENE_SYMBOL').map(({ name }) => name);
  return {
    kind: 'parquet',
    format: 'parquet',
    file,
    sampleNames: [],
    config: { columns, viewPresets: [], identifierColumnIds: identifiers },
    rows: {
      engine,
      relation: `(SELECT ${rowNumber} AS ${ROW_NUMBER}, ${cells.join()} FROM ${source})`,
      // Opening reads only the footer: damage elsewhere shows when a query gets there.
      guard: (read) => assertUnchanged(file).then(read).catch(undecodable),
    },
  };
}

/** `source` is the file as SQL takes it, under the name "parquet" in the columns' values. */
export async function describeParquet(path: string, engine: QueryEngine) {
  // The reader would also take columns from folders named "key=value".
  const source = `read_parquet(${quotePath(path)}, hive_partitioning = false) AS parquet`;
  const described = await engine.query(`DESCRIBE FROM ${source}`).catch(undecodable);
  return { source, columns: described.map(([name, type]) => columnOf(String(name), String(type))) };
}

export function undecodable(error: unknown): never {
  const reason = errorMessage(error);
  if (error instanceof HttpError || NOT_THE_FILES_FAULT.test(reason)) throw error;
  // Where the service keeps its files is nobody's business.
  const plain = reason.replace(/ (file )?["'][^"']*\/[^"']*["']/g, '');
  throw new FileFault(`The Parquet file is cut short, damaged or of a kind that cannot be read (${plain}).`);
}

/** A list of plain values is a column of several values; anything nested deeper, and dates, are shown as text. */
function columnOf(name: string, storedType: string): ParquetColumn {
  const listOf = /^([\w ]+(?:\([\d,]+\))?)\[\]$/.exec(storedType)?.[1];
  const itemType = listOf ?? storedType;
  // Chromosomes stored as numbers must still answer to "chr17".
  const type = CHROMOSOME_NAME.test(name) ? 'STRING' : tableType(itemType);
  const column: ColumnConfigEntry = {
    name,
    type,
    multiValued: listOf ? true : undefined,
    role: ROLES.find(([, pattern, roleType]) => !listOf && roleType === type && pattern.test(name))?.[0],
    template: type === 'BOOLEAN' ? 'FLAG' : type === 'INTEGER' && !listOf ? 'INTEGER' : 'TEXT',
    source: 'Parquet',
  };

  return { column, value: valueSql(`parquet.${quoteName(name)}`, itemType, column) };
}

function valueSql(stored: string, itemType: string, column: ColumnConfigEntry): string {
  const list = column.multiValued ? '[]' : '';
  // Widened directly, a 32-bit 0.1 becomes 0.10000000149 and no longer equals what the user types.
  const exact = itemType === 'FLOAT' ? `CAST(${stored} AS VARCHAR${list})` : stored;
  const value = `CAST(${exact} AS ${column.type === 'INTEGER' && WIDE_INTEGER.test(itemType) ? `HUGEINT${list}` : sqlType(column)})`;
  // A filter for empty cells must find the empty lists.
  if (list) return `nullif(${value}, [])`;
  // To the engine "not a number" is greater than every number, so it would pass every lower bound.
  return column.type === 'FLOAT' ? `nullif(${value}, 'nan')` : value;
}

function tableType(storedType: string): ColumnConfigEntry['type'] {
  if (/^U?(TINYINT|SMALLINT|INTEGER|BIGINT)$/.test(storedType) || WIDE_INTEGER.test(storedType)) return 'INTEGER';
  if (/^(FLOAT|DOUBLE|DECIMAL\([\d,]+\))$/.test(storedType)) return 'FLOAT';
  return storedType === 'BOOLEAN' ? 'BOOLEAN' : 'STRING';
}
