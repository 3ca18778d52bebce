/*
 * Fetches a file from the server, saves it, and keeps the user informed through toasts and
 * dialogs. A caller asks `confirmPart` first when the table may hold only part of the file, and
 * calls `export` if the answer is true. `export` can run a second time with force when the server
 * refuses the number of rows. Failed requests and failed saves end as notices here, so the caller
 * gets no reason back.
 */
import { inject, Injectable } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom, type Observable } from 'rxjs';
import { isRecord } from '#shared/json';
import type { ExportFormat, RecordsPage } from '#shared/table-database';
import { failureText } from '../../frame/api/failure-text';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { LASTING } from '../../frame/dialogs/toast-service';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { LargeExportDialog } from './large-export-dialog';
import { PartialExportDialog } from './partial-export-dialog';

const FILTER_NAMES = { xlsx: 'Excel', csv: 'CSV' };
const EXPORT_FAILED = 'Failed to export. Please try again.';

/** Saves a file that the server makes, asking first if it would be only a part, or very large. */
@Injectable({ providedIn: 'root' })
export class AllPagesExporter {
  private readonly fileExporter = inject(FileExporter);
  private readonly dialogs = inject(DialogService);
  private readonly toastr = inject(ToastrService);

  /** Whether to go on. The matches are counted afresh: the whole file may have arrived since the page was fetched. */
  async confirmPart(counting: Observable<RecordsPage>): Promise<boolean> {
    try {
      const { firstRows, totalSize: rowCount = 0 } = await firstValueFrom(counting);
      // Only a partly loaded file reports `firstRows`, so without it there is nothing to ask.
      if (firstRows === undefined) return true;
      // Strictly true, since a dialog that was closed without a choice gives undefined and must
      // count as a no.
      return (await this.dialogs.open(PartialExportDialog, undefined, { rowCount, firstRows })) === true;
    } catch (failure) {
      this.toastr.error(failureText(failure, EXPORT_FAILED), 'Error');
      return false;
    }
  }

  async export(format: ExportFormat, force: boolean, request: (force: boolean) => Observable<Blob>): Promise<void> {
    try {
      await this.save(format, await this.prepare(request(force)));
    } catch (failure) {
      // Anything but a failure with a record in `error` leaves all four undefined, which leads to
      // the general message below.
      const { rowCount, maxRows, message, detail } =
        isRecord(failure) && isRecord(failure['error']) ? failure['error'] : {};
      // A refusal with 9 rows where 5 are allowed opens the dialog once. With force already set
      // the same refusal is only reported, so the call below repeats at most once.
      if (force || rowCount == null || maxRows == null) {
        const reason = [message, detail].find((text): text is string => typeof text === 'string' && text !== '');
        this.toastr.error(reason ?? EXPORT_FAILED, 'Error');
      } else if (
        await this.dialogs.open(LargeExportDialog, undefined, { rowCount: Number(rowCount), maxRows: Number(maxRows) })
      ) {
        await this.export(format, true, request);
      }
    }
  }

  private prepare(file: Observable<Blob>): Promise<Blob> {
    const { toastId } = this.toastr.info('Preparing the export…', undefined, LASTING);
    // Removed on success and failure alike, as nothing else takes this notice away.
    return firstValueFrom(file).finally(() => this.toastr.remove(toastId));
  }

  private async save(format: ExportFormat, file: Blob): Promise<void> {
    const { toastId } = this.toastr.info('Saving the export…', undefined, LASTING);
    try {
      const filter = { name: FILTER_NAMES[format], extensions: [format] };
      // A falsy result ends without a notice of either kind: nothing was saved, but nothing
      // failed.
      if (await this.fileExporter.saveBlob(file, `mrv-variants-all.${format}`, [filter]))
        this.toastr.success('Export saved');
    } catch (failure) {
      this.toastr.error(failureText(failure, 'Failed to save the export.'), 'Error');
    } finally {
      this.toastr.remove(toastId);
    }
  }
}
