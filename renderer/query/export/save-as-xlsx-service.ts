/*
 * Turns rows into a sheet, writes it as an Excel workbook or CSV, and passes the blob to the
 * exporter, with a toast for the outcome. Both formats share saveRows and differ in the function
 * that writes the sheet. Errors from building, writing or saving all end in report.
 */
import { inject, Injectable } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { type SheetCell, toCsv, workbookRefusal } from '#shared/sheet';
import type { SaveFileFilter } from '#shared/desktop-api';
import { failureText } from '../../frame/api/failure-text';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { type ExportRow, toSheet } from './sheet';

type Rows = readonly ExportRow[] | null | undefined;

export const XLSX_FILTERS: SaveFileFilter[] = [{ name: 'Excel Workbook', extensions: ['xlsx'] }];
const CSV_FILTERS: SaveFileFilter[] = [{ name: 'CSV', extensions: ['csv'] }];

/** Saves rows as a spreadsheet file and says how it went. It never rejects. */
@Injectable({ providedIn: 'root' })
export class SaveAsXlsxService {
  private readonly exporter = inject(FileExporter);
  private readonly toastr = inject(ToastrService);

  saveVisibleAsXlsx(rows: Rows, fileName = 'mrv-exported.xlsx', sheetName = 'Sheet1'): Promise<void> {
    return this.saveRows(rows, fileName, XLSX_FILTERS, async (sheet) => {
      // Checked before writing, so that the user gets the reason as an error toast instead of a
      // file. The throw is caught in saveRows.
      const refusal = workbookRefusal(sheet);
      if (refusal) throw new Error(refusal);
      // Loaded on demand: the library is fetched when a workbook is first written, not with the
      // service.
      const { default: writeXlsxFile } = await import('write-excel-file/universal');
      // The writer leaves it out, and two words would become one.
      const cells = sheet.map((line) =>
        line.map((cell) => (typeof cell === 'string' ? cell.replaceAll('\v', ' ') : cell)),
      );
      const workbook = await writeXlsxFile(cells, { sheet: sheetName }).toBlob();
      // Wraps the same bytes again to give the blob another media type.
      return new Blob([workbook], { type: 'application/octet-stream' });
    });
  }

  saveVisibleAsCsv(rows: Rows, fileName = 'mrv-exported.csv'): Promise<void> {
    const type = 'text/csv;charset=utf-8;';
    return this.saveRows(rows, fileName, CSV_FILTERS, (sheet) => new Blob([toCsv(sheet)], { type }));
  }

  /**
   * Also serves callers that have a finished file. A false result from the exporter shows no
   * toast, since nothing was saved and nothing failed.
   */
  async saveAndNotify(file: Blob, fileName: string, filters: SaveFileFilter[]): Promise<void> {
    try {
      if (await this.exporter.saveBlob(file, fileName, filters)) this.toastr.success('Export saved');
    } catch (error) {
      this.report(error);
    }
  }

  private async saveRows(
    rows: Rows,
    fileName: string,
    filters: SaveFileFilter[],
    write: (sheet: SheetCell[][]) => Blob | Promise<Blob>,
  ): Promise<void> {
    // Null, undefined and empty rows end here with a console message, without a toast or a save.
    if (!rows?.length) return console.error('Cannot export empty table.');
    try {
      // The catch below serves toSheet and write. saveAndNotify handles its own errors, so a
      // failed save is reported once.
      await this.saveAndNotify(await write(toSheet(rows)), fileName, filters);
    } catch (error) {
      this.report(error);
    }
  }

  private report(error: unknown): void {
    this.toastr.error(failureText(error, 'Failed to export.'), 'Error');
  }
}
