/*
 * Turns the result of a table query into a CSV or xlsx response. The rows are counted first, so
 * that an export that is too large is refused before anything is written. Then they flow in
 * portions from readAll through sheet, which adds the headings and flattens lists, and through an
 * encoder into the scratch file, from which the response is made. The scratch file is removed at
 * the end, whether the export succeeded or not.
 */
import { rm, writeFile } from 'node:fs/promises';
import type { StructuredQuery } from '#shared/query-model';
import { toCsv, workbookRefusal } from '#shared/sheet';
import type { CellScalar, CellValue, ExportFormat } from '#shared/table-database';
import { fileResponse } from '../http/file-response.ts';
import { HttpError } from '../http/http-error.ts';
import type { Table } from './table.ts';
import { SHEET_COLUMNS, SHEET_ROWS, XLSX_MEDIA_TYPE, xlsxBytes } from './xlsx.ts';

const RECOMMENDED_ROWS = 100_000;

interface ExportOptions {
  format: ExportFormat;
  force: boolean;
  signal: AbortSignal;
}

/** The whole file is written before its first byte is sent, so that a failure is never saved as an export. */
export async function exportTable(
  table: Table,
  query: StructuredQuery,
  scratchPath: string,
  { format, force, signal }: ExportOptions,
): Promise<Response> {
  const headings = table.columnsOf(query).map(({ name, label }) => label ?? name);
  const rowCount = await table.count(query.conditions, signal);
  // The heading needs a row of its own, hence >= for rows but > for columns. This check comes
  // before the one that looks at force, so force cannot lift it.
  if (format === 'xlsx' && (rowCount >= SHEET_ROWS || headings.length > SHEET_COLUMNS)) {
    const size = `${rowCount.toLocaleString('en')} rows and ${headings.length} columns`;
    throw new HttpError(400, `An Excel sheet cannot hold ${size}. Export as CSV, or narrow the filter.`);
  }
  if (rowCount > RECOMMENDED_ROWS && !force) {
    const message = `This export matches ${rowCount} rows, more than the recommended ${RECOMMENDED_ROWS}.`;
    throw new HttpError(400, message, { rowCount, maxRows: RECOMMENDED_ROWS });
  }

  async function* sheet(portions: AsyncIterable<CellValue[][]>): AsyncGenerator<CellScalar[][]> {
    // Comes before the first portion, so an export without matching rows still has its heading.
    yield [headings];
    let written = 0;
    for await (const rows of portions) {
      written += rows.length;
      const lines = rows.map((row) => row.map((cell) => (Array.isArray(cell) ? cell.join(', ') : cell)));
      const refusal = format === 'xlsx' && workbookRefusal([headings, ...lines]);
      if (refusal) throw new HttpError(400, refusal);
      yield lines;
    }
    // Throwing here makes writeFile fail, so no response is made from a file with fewer or more
    // rows than were counted.
    if (written !== rowCount) throw new Error(`The export stopped after ${written} of ${rowCount} rows.`);
  }

  try {
    const encode = format === 'xlsx' ? xlsxBytes : csvText;
    await table.readAll(query, (portions) => writeFile(scratchPath, encode(sheet(portions)), { signal }), signal);
    // Without this await, finally could remove the file before fileResponse has opened it.
    return await fileResponse(scratchPath, format === 'xlsx' ? XLSX_MEDIA_TYPE : 'text/csv; charset=utf-8');
  } finally {
    // The answer keeps the file open.
    await rm(scratchPath, { force: true });
  }
}

async function* csvText(portions: AsyncIterable<CellScalar[][]>): AsyncGenerator<string> {
  for await (const rows of portions) yield toCsv(rows);
}
