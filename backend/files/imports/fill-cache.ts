/*
 * Streams the rows of a source into a new cache in one pass: each batch adds to the counts and
 * warnings, hands its long texts to a file of their own and goes on to the table. The marker is
 * written once both files are finished, and only then is the cache opened. A recount makes the
 * same pass without storing rows and replaces the counts of an existing cache. Both passes check
 * the file after the last batch, since it may have changed while it was read.
 */
import { randomUUID } from 'node:crypto';
import { join } from 'node:path';
import { loadRows, rowGroupRowsFor } from '../../tables/load-rows.ts';
import { addFindings, warningTexts, type Findings, type RowBatch } from '../../tables/row-writer.ts';
import type { TableEngine } from '../../tables/table-engine.ts';
import { assertUnchanged } from '../compression/source-file.ts';
import { markedCounts, ROWS_FILE, writeMarker } from './cache-folder.ts';
import { CachedTable, writeDatabase } from './cached-table.ts';
import type { OpenedFile, RowSource } from './file-format.ts';
import { TextFile } from './text-file.ts';

export interface FillOptions {
  folder: string;
  signal: AbortSignal;
  onLoaded: (rows: number, estimatedRows: number) => void;
}

/** Reads every row of a file into its cache. Nothing is left of an attempt that fails. */
export async function fillCache(
  engine: TableEngine,
  { file, config }: OpenedFile,
  source: RowSource,
  { folder, signal, onLoaded }: FillOptions,
): Promise<CachedTable> {
  const preview = await source.preview();
  const { longTexts = [] } = source;
  const textsName = `${randomUUID()}.parquet`;
  await using texts = longTexts.length > 0 ? await TextFile.create(join(folder, textsName), longTexts) : undefined;
  const findings: Findings = { counts: new Map(), warnings: new Map() };
  // Shared by the generator, which corrects it, and by `onLoaded`, so each report carries the
  // latest estimate.
  let { estimatedRows } = preview;

  async function* batches(): AsyncGenerator<RowBatch> {
    let rowsRead = 0;
    for await (const batch of source.all(signal)) {
      addFindings(findings, batch);
      await texts?.add(batch.texts ?? []);
      rowsRead += batch.rows;
      // 3000 rows at a progress of 0.25 make an estimate of 12,000. Without a progress the
      // estimate only gives way once more rows were read than it promised.
      estimatedRows = batch.progress ? Math.round(rowsRead / batch.progress) : Math.max(estimatedRows, rowsRead);
      yield batch;
    }
    await assertUnchanged(file);
  }

  const stored = config.columns.filter(({ name }) => !longTexts.includes(name));
  const rowGroupRows = rowGroupRowsFor(preview.batch);
  const options = { rowGroupRows, signal, onLoaded: (loaded: number) => onLoaded(loaded, estimatedRows) };
  const rows = await writeDatabase(engine, join(folder, ROWS_FILE), rowGroupRows, (table) =>
    loadRows(engine, table, stored, batches(), options),
  );
  const footer = await texts?.finish(rows);
  await writeMarker(folder, {
    ...markedCounts(file, findings.counts),
    rows,
    warnings: warningTexts(findings),
    texts: footer && { fileName: textsName, columns: longTexts, footer },
    layers: [],
  });

  const cached = await CachedTable.open(engine, folder, config);
  if (!cached) throw new Error('The cache was written but cannot be read.');
  return cached;
}

/** Reads the file once more for its counts alone. */
export async function recount(cached: CachedTable, { file }: OpenedFile, source: RowSource, signal: AbortSignal) {
  const findings: Findings = { counts: new Map(), warnings: new Map() };
  for await (const batch of source.all(signal)) addFindings(findings, batch);
  // Should a source end quietly on an abort, the counts so far would otherwise replace the full
  // ones.
  signal.throwIfAborted();
  await assertUnchanged(file);
  await cached.replaceCounts(markedCounts(file, findings.counts));
}
