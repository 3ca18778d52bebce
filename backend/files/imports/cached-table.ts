import { randomUUID } from 'node:crypto';
import { join } from 'node:path';
import { inTurn } from '#shared/in-turn';
import type { ColumnConfig, ColumnConfigEntry } from '#shared/table-database';
import { ROW_NUMBER, rowColumns, sqlType } from '../../tables/columns.ts';
import { ROW_GROUP_ROWS } from '../../tables/load-rows.ts';
import { quoteName, quotePath } from '../../tables/sql.ts';
import { Table, type TableDefinition, type TableLayer } from '../../tables/table.ts';
import type { TableEngine } from '../../tables/table-engine.ts';
import { readMarker, remove, removeMarker, removeUnfinished, ROWS_FILE, writeMarker } from './cache-folder.ts';
import type { CompleteMarker, LayerRecord, MarkedCounts, TextsRecord } from './cache-folder.ts';
import { hasFooter } from './text-file.ts';

/** Gives SQL that selects `_row_number` and the layer's columns from `rows`; it may leave rows out. */
export type LayerSelect = (rows: string) => string;

/** The finished cache of a file, attached for reading. Its files are written once and never changed. */
export class CachedTable {
  readonly #engine: TableEngine;
  readonly #folder: string;
  readonly #config: ColumnConfig;
  /** The attached databases by file name. */
  readonly #databases = new Map<string, string>();
  #marker: CompleteMarker;
  /** For the reads after the opening, which heals a cache by itself. */
  guard: TableDefinition['guard'];
  advice: TableDefinition['advice'];
  #table: Table | undefined;
  readonly #inTurn = inTurn();

  private constructor(engine: TableEngine, folder: string, config: ColumnConfig, marker: CompleteMarker) {
    this.#engine = engine;
    this.#folder = folder;
    this.#config = config;
    this.#marker = marker;
  }

  /** Undefined when there is none. One that cannot be read is deleted, so that it is made again. */
  static async open(engine: TableEngine, folder: string, config: ColumnConfig): Promise<CachedTable | undefined> {
    const marker = await readMarker(folder);
    if (!marker) return undefined;
    const cached = new CachedTable(engine, folder, config, marker);
    try {
      for (const fileName of [ROWS_FILE, ...marker.layers.map((layer) => layer.fileName)])
        await cached.#attach(fileName);
      if ((await cached.table.count(undefined)) !== marker.rows) throw new Error('Rows are missing.');
      if (marker.texts) await cached.#checkTexts(marker.texts);
      return cached;
    } catch (error) {
      console.warn('A cache could not be read and is deleted:', error);
      await cached.close();
      await removeMarker(folder);
      await removeUnfinished(folder);
      return undefined;
    }
  }

  get marker(): CompleteMarker {
    return this.#marker;
  }

  /** SQL: the file's own rows, without the long texts and the layers. */
  get relation(): string {
    return this.#relationOf(ROWS_FILE);
  }

  /** The long texts, and what was added to the file. */
  get layers(): TableLayer[] {
    const { texts, layers } = this.#marker;
    return [
      ...(texts ? [this.#textsOf(texts)] : []),
      ...layers.map(({ fileName, columns }) => ({ relation: this.#relationOf(fileName), columns })),
    ];
  }

  get table(): Table {
    return (this.#table ??= new Table(this.#engine, {
      config: this.#config,
      relation: this.relation,
      layers: this.layers,
      guard: (read) => this.guard?.(read) ?? read(),
      advice: (fact) => this.advice?.(fact),
    }));
  }

  /** Replaces the layer with the same id. The columns' keys and labels must be new to the table. */
  addLayer(id: string, columns: ColumnConfigEntry[], select: LayerSelect, signal: AbortSignal): Promise<void> {
    return this.#inTurn(() => this.#writeLayer({ id, fileName: `${randomUUID()}.duckdb`, columns }, select, signal));
  }

  removeLayers(): Promise<void> {
    return this.#inTurn(() => this.#keepLayers([]));
  }

  replaceCounts(counts: MarkedCounts): Promise<void> {
    return this.#inTurn(async () => {
      const marker = { ...this.#marker, ...counts };
      await writeMarker(this.#folder, marker);
      this.#marker = marker;
    });
  }

  async close(): Promise<void> {
    await this.#inTurn(() => {});
    await this.#table?.release();
    for (const database of this.#databases.values()) await this.#engine.detach(database);
  }

  #textsOf({ fileName, columns: names }: TextsRecord): TableLayer {
    const cells = names.map(quoteName).map((name) => `nullif(${name}, '') AS ${name}`);
    const file = `read_parquet(${quotePath(join(this.#folder, fileName))}, hive_partitioning = false)`;
    return {
      relation: `(SELECT ${[ROW_NUMBER, ...cells].join()} FROM ${file})`,
      columns: this.#config.columns.filter(({ name }) => names.includes(name)),
    };
  }

  async #checkTexts(texts: TextsRecord): Promise<void> {
    if (!(await hasFooter(join(this.#folder, texts.fileName), texts.footer)))
      throw new Error('Long texts are damaged.');
    // The footer is then read once, not for every statement: no file of ours is ever replaced under its name.
    await this.#engine.query('SET GLOBAL parquet_metadata_cache = true');
    const [[rows] = []] = await this.#engine.query(`SELECT count(*) FROM ${this.#textsOf(texts).relation}`);
    if (rows !== this.#marker.rows) throw new Error('Long texts are missing.');
  }

  async #writeLayer(layer: LayerRecord, select: LayerSelect, signal: AbortSignal): Promise<void> {
    signal.throwIfAborted();
    const cells = rowColumns(layer.columns).map(
      (column) => `CAST(${quoteName(column.name)} AS ${sqlType(column)}) AS ${quoteName(column.name)}`,
    );
    // A row number that came twice would double the row in the table.
    const rows = `SELECT DISTINCT ON (${ROW_NUMBER}) ${ROW_NUMBER}, ${cells.join()} FROM (${select(this.relation)})`;
    await writeDatabase(this.#engine, join(this.#folder, layer.fileName), ROW_GROUP_ROWS, (table) =>
      this.#engine.query(`CREATE TABLE ${table} AS ${rows} ORDER BY ${ROW_NUMBER}`, signal),
    );
    await this.#attach(layer.fileName);

    await this.#keepLayers([...this.#marker.layers.filter(({ id }) => id !== layer.id), layer]);
  }

  /** One that is left out stays attached for the queries that still read it; its file goes at the next start. */
  async #keepLayers(layers: LayerRecord[]): Promise<void> {
    const marker = { ...this.#marker, layers };
    await writeMarker(this.#folder, marker);
    const replaced = this.#table;
    this.#marker = marker;
    this.#table = undefined;
    await replaced?.release();
  }

  async #attach(fileName: string): Promise<void> {
    this.#databases.set(fileName, await this.#engine.attach(join(this.#folder, fileName)));
  }

  #relationOf(fileName: string): string {
    return `${this.#databases.get(fileName)}.content`;
  }
}

/** `fill` creates the table that it is given the name of. */
export async function writeDatabase<Result>(
  engine: TableEngine,
  path: string,
  rowGroupRows: number,
  fill: (table: string) => Promise<Result>,
): Promise<Result> {
  await remove(path);
  const database = await engine.attachNew(path, rowGroupRows);
  try {
    const result = await fill(`${database}.content`);
    await engine.query(`CHECKPOINT ${database}`);
    await engine.detach(database);
    return result;
  } catch (error) {
    // The first failure, a full disk perhaps, is the one to report.
    await engine.detach(database).catch(() => {});
    await remove(path);
    throw error;
  }
}
