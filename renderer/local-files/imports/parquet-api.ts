/*
 * Binds the shared status, delete and URL calls to Parquet imports.
 */
import { Injectable } from '@angular/core';
import { ImportApi } from './import-api';

@Injectable({ providedIn: 'root' })
export class ParquetApi extends ImportApi {
  protected readonly kind = 'parquet';
}
