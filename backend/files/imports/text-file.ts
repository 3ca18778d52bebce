// The long texts of a table, which filters hardly ever ask, in a Parquet file beside its database: there they would be
// two thirds of all that an import stores. Workers compress them, in groups of rows.
import { open, rm, type FileHandle } from 'node:fs/promises';
import { constants, crc32, zstdCompressSync } from 'node:zlib';
import { ROW_NUMBER } from '../../tables/columns.ts';
import type { TextGroup, TextPage } from '../../tables/row-writer.ts';
import { readAt } from '../compression/source-file.ts';

/** With the checksum, the engine refuses a damaged page. */
const PAGE_OPTIONS = {
  params: { [constants.ZSTD_c_compressionLevel]: 1, [constants.ZSTD_c_checksumFlag]: 1 },
};

/** For one row the engine reads a whole page, and the hundred rows of a sorted table may lie in a hundred pages. */
const PAGE_ROWS = 256;
/** Each costs every later statement some time, so there must not be too many. */
const ROW_GROUP_ROWS = 30_720;
const MAX_PAGE_BYTES = 2 ** 31 - 1;

/** Gathers the long texts of rows. */
export class TextWriter {
  readonly #pages: PageWriter[];
  readonly #groups: TextGroup[] = [];
  #rows = 0;

  constructor(columnCount: number) {
    this.#pages = Array.from({ length: columnCount }, () => new PageWriter());
  }

  /** One for each column, and then `endRow`. */
  add(column: number, source: Buffer, start: number, end: number): void {
    this.#pages[column]?.add(source, start, end);
  }

  endRow(): void {
    if (++this.#rows === PAGE_ROWS) this.#endGroup();
  }

  take(): TextGroup[] {
    if (this.#rows > 0) this.#endGroup();
    return this.#groups.splice(0);
  }

  #endGroup(): void {
    this.#groups.push({ rows: this.#rows, pages: this.#pages.map((page) => page.take()) });
    this.#rows = 0;
  }
}

/** The texts of one column, each after its length. */
class PageWriter {
  #bytes = Buffer.allocUnsafeSlow(1024 * 1024);
  #length = 0;

  add(source: Buffer, start: number, end: number): void {
    const next = this.#length + 4 + end - start;
    if (next > this.#bytes.length) {
      const larger = Buffer.allocUnsafeSlow(2 * next);
      this.#bytes.copy(larger, 0, 0, this.#length);
      this.#bytes = larger;
    }
    this.#bytes.writeUInt32LE(end - start, this.#length);
    source.copy(this.#bytes, this.#length + 4, start, end);
    this.#length = next;
  }

  /** Starts again with an empty page. */
  take(): TextPage {
    const page = pageOf(this.#bytes.subarray(0, this.#length));
    this.#length = 0;
    return page;
  }
}

function pageOf(plain: Uint8Array): TextPage {
  if (plain.length > MAX_PAGE_BYTES) throw new Error('The long texts of a few rows are more than can be stored.');
  return { packed: zstdCompressSync(plain, PAGE_OPTIONS), plainBytes: plain.length };
}

/** The end of a whole file. The engine trusts it blindly: damage there can end the process. */
export interface Footer {
  bytes: number;
  crc: number;
}

export async function hasFooter(path: string, { bytes, crc }: Footer): Promise<boolean> {
  await using file = await open(path);
  const start = (await file.stat()).size - bytes;
  return start > 0 && crc32(await readAt(file, start, bytes)) === crc;
}

function missingTexts(): never {
  throw new Error('Some rows have come without their long texts.');
}

export class TextFile {
  readonly #path: string;
  readonly #file: FileHandle;
  readonly #columns: Column[];
  readonly #groups: Encoded[] = [];
  readonly #waiting: TextGroup[] = [];
  #waitingRows = 0;
  #bytes = MARK.length;
  #rows = 0;
  #isWhole = false;

  private constructor(path: string, file: FileHandle, textColumns: readonly string[]) {
    this.#path = path;
    this.#file = file;
    this.#columns = [{ name: ROW_NUMBER, type: INT64 }, ...textColumns.map((name) => ({ name, type: BYTE_ARRAY }))];
  }

  static async create(path: string, textColumns: readonly string[]): Promise<TextFile> {
    const file = await open(path, 'wx', 0o600);
    await file.appendFile(MARK);
    return new TextFile(path, file, textColumns);
  }

  /** The next rows' texts. */
  async add(groups: readonly TextGroup[]): Promise<void> {
    this.#waiting.push(...groups);
    this.#waitingRows += groups.reduce((sum, { rows }) => sum + rows, 0);
    if (this.#waitingRows >= ROW_GROUP_ROWS) await this.#writeRowGroup();
  }

  /** Writes the rows' numbers, from 1 on, beside the texts. */
  async #writeRowGroup(): Promise<void> {
    const groups = this.#waiting.splice(0);
    const rows = this.#waitingRows;
    this.#waitingRows = 0;
    if (rows === 0) return;
    const [first, last] = [this.#rows + 1, this.#rows + rows];
    const numbers = BigInt64Array.from({ length: rows }, (_, row) => BigInt(first + row));
    const parts: Uint8Array[] = [];
    const chunks = this.#columns.map((column, index) => {
      const pages =
        index === 0
          ? [{ ...pageOf(new Uint8Array(numbers.buffer)), rows }]
          : groups.flatMap((group) => ({ ...(group.pages[index - 1] ?? missingTexts()), rows: group.rows }));
      const start = this.#bytes;
      const sizes = { plain: 0, packed: 0 };
      for (const { packed, plainBytes, rows: pageRows } of pages) {
        const header = pageHeader(pageRows, plainBytes, packed.length);
        parts.push(header, packed);
        sizes.plain += header.length + plainBytes;
        sizes.packed += header.length + packed.length;
      }
      parts.push(NO_PAGE);
      this.#bytes += sizes.packed + NO_PAGE.length;
      const chunk = columnChunk(column, rows, start, sizes, index === 0 ? statistics(first, last) : undefined);
      return { chunk, plainBytes: sizes.plain };
    });
    const plainBytes = chunks.reduce((sum, chunk) => sum + chunk.plainBytes, 0);
    this.#groups.push(struct({ 1: list(chunks.map(({ chunk }) => chunk)), 2: i64(plainBytes), 3: i64(rows) }));
    this.#rows = last;
    // It writes on until everything is written, unlike `writev`.
    await this.#file.appendFile(Buffer.concat(parts));
  }

  /** Adds the footer, without which the file cannot be read. The table that it belongs to must have as many rows. */
  async finish(rows: number): Promise<Footer> {
    await this.#writeRowGroup();
    if (rows !== this.#rows) throw new Error(`There are long texts for ${this.#rows} of ${rows} rows.`);
    const root = struct({ 4: text('rows'), 5: i32(this.#columns.length) });
    const schema = [root, ...this.#columns.map(schemaElement)];
    const footer = struct({ 1: i32(1), 2: list(schema), 3: i64(this.#rows), 4: list(this.#groups) }).bytes;
    const length = Buffer.alloc(4);
    length.writeUInt32LE(footer.length);
    const end = Buffer.concat([footer, length, MARK]);
    await this.#file.appendFile(end);
    await this.#file.sync();
    this.#isWhole = true;
    return { bytes: end.length, crc: crc32(end) };
  }

  /** Deletes a file that was not finished. */
  async [Symbol.asyncDispose](): Promise<void> {
    await this.#file.close();
    if (!this.#isWhole) await rm(this.#path, { force: true });
  }
}

// What Parquet writes about its pages: https://github.com/apache/parquet-format, in Thrift's compact protocol.

interface Column {
  name: string;
  type: number;
}

const MARK = Buffer.from('PAR1');

/** Stands after a column's pages: the engine would take what a damaged header no longer counts from the next rows' pages. */
const NO_PAGE = Buffer.from([0]);

const [INT64, BYTE_ARRAY] = [2, 6];
const [PLAIN, RLE, ZSTD, REQUIRED, UTF8] = [0, 3, 6, 0, 0];

function schemaElement({ name, type }: Column): Encoded {
  return struct({ 1: i32(type), 3: i32(REQUIRED), 4: text(name), 6: type === BYTE_ARRAY ? i32(UTF8) : undefined });
}

function pageHeader(rows: number, plainBytes: number, packedBytes: number): Buffer {
  const levels = { 3: i32(RLE), 4: i32(RLE) };
  const data = struct({ 1: i32(rows), 2: i32(PLAIN), ...levels });
  return struct({ 1: i32(0), 2: i32(plainBytes), 3: i32(packedBytes), 5: data }).bytes;
}

function columnChunk(
  { name, type }: Column,
  rows: number,
  start: number,
  sizes: { plain: number; packed: number },
  ofValues: Encoded | undefined,
): Encoded {
  const facts = struct({
    1: i32(type),
    2: list([i32(PLAIN)]),
    3: list([text(name)]),
    4: i32(ZSTD),
    5: i64(rows),
    6: i64(sizes.plain),
    7: i64(sizes.packed),
    9: i64(start),
    12: ofValues,
  });
  return struct({ 2: i64(start), 3: facts });
}

/** By these the engine skips what a page of rows doesn't need. */
function statistics(least: number, greatest: number): Encoded {
  const bytes = (value: number) => new Uint8Array(BigInt64Array.of(BigInt(value)).buffer);
  return struct({ 5: text(bytes(greatest)), 6: text(bytes(least)) });
}

interface Encoded {
  type: number;
  bytes: Buffer;
}

/** Of a number that is not negative. */
function varint(value: number): Buffer {
  const bytes: number[] = [];
  for (; value > 127; value = Math.floor(value / 128)) bytes.push((value % 128) | 128);
  return Buffer.from([...bytes, value]);
}

const i32 = (value: number): Encoded => ({ type: 5, bytes: varint(2 * value) });
const i64 = (value: number): Encoded => ({ type: 6, bytes: varint(2 * value) });

function text(value: string | Uint8Array): Encoded {
  const bytes = Buffer.from(value);
  return { type: 8, bytes: Buffer.concat([varint(bytes.length), bytes]) };
}

function list(items: readonly Encoded[]): Encoded {
  const type = items[0]?.type ?? 0;
  const head = items.length < 15 ? [(items.length << 4) | type] : [0xf0 | type, ...varint(items.length)];
  return { type: 9, bytes: Buffer.concat([Buffer.from(head), ...items.map(({ bytes }) => bytes)]) };
}

function struct(fields: Record<number, Encoded | undefined>): Encoded {
  let last = 0;
  const parts = Object.entries(fields).flatMap(([key, field]) => {
    if (!field) return [];
    const step = Number(key) - last;
    last = Number(key);
    return [Buffer.from([(step << 4) | field.type]), field.bytes];
  });
  return { type: 12, bytes: Buffer.concat([...parts, Buffer.from([0])]) };
}
