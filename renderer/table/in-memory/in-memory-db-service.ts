import { Injectable } from '@angular/core';
import type { StructuredQuery } from '#shared/query-model';
import type { LooseRow } from './row-matching';
import { type ColumnDescription, describeColumns, type QueryResult, queryRows } from './row-query';

/** Answers table queries over rows held in the page. Screens share it: the last `setData` wins. */
@Injectable({ providedIn: 'root' })
export class InMemoryDbService {
  private rows: readonly LooseRow[] = [];

  setData(rows: readonly LooseRow[]): void {
    this.rows = rows;
  }

  runQueryTyped(query: StructuredQuery, pageSize?: number | null): Promise<QueryResult> {
    return Promise.resolve(queryRows(this.rows, query, pageSize));
  }

  getColumnsWithTypes(): ColumnDescription[] {
    return describeColumns(this.rows);
  }
}
