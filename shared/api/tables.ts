/*
 * Declares the requests that read a sample's tables: their columns, pages of records, single rows,
 * distinct values and exports. The column templates belong to no sample. The other paths start
 * from one prefix with `:sampleId`, and their queries name the table by `databaseId`. Searching,
 * fetching one row and exporting take the same structured query as their body, so one query can be
 * sent to all three.
 */
import * as v from 'valibot';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { count, filledText, listOf } from '#shared/api/fields';
import { structuredQuery } from '#shared/api/structured-query';
import type { ColumnConfig, ColumnTemplate, DistinctValues, ExportFormat, RecordsPage } from '#shared/table-database';

const DATABASES = '/api-x/v1/sample/:sampleId/table/databases';

/** At once, of rows with all their columns. */
export const MAX_FULL_ROWS = 500;

const databaseId = filledText;

export const getColumnTemplatesByKeys = endpoint('GET', '/api-x/v1/table/column-templates/by-keys', {
  /** Joined by commas. */
  query: v.object({ keys: v.optional(v.string(), '') }),
  answer: answers<ColumnTemplate[]>(),
});

export const getDatabaseColumns = endpoint('GET', `${DATABASES}/columns`, {
  query: v.object({ databaseId }),
  answer: answers<ColumnConfig>(),
});

export const searchRecords = endpoint('POST', `${DATABASES}/records/search`, {
  query: v.object({ databaseId }),
  body: structuredQuery,
  answer: answers<RecordsPage>(),
});

/**
 * The body is taken by the structured query, so the row id travels in the query string.
 */
export const getRecordByRowId = endpoint('POST', `${DATABASES}/records/by-row-id`, {
  query: v.object({ databaseId, rowId: count }),
  body: structuredQuery,
  answer: answers<RecordsPage>(),
});

/** The complete rows, in the order of their ids. Those that are not in the table are left out. */
export const getRecordsByRowIds = endpoint('POST', `${DATABASES}/records/by-row-ids`, {
  query: v.object({ databaseId }),
  body: v.object({ rowIds: listOf(count, MAX_FULL_ROWS) }),
  answer: answers<RecordsPage>(),
});

/**
 * A request without `maxDistinctValues` is read as asking for 100.
 */
export const getDistinctValues = endpoint('POST', `${DATABASES}/records/distinct-values`, {
  query: v.object({ databaseId, column: filledText, maxDistinctValues: v.optional(count, 100) }),
  answer: answers<DistinctValues>(),
});

/**
 * A function, since the format is part of the path: each call builds an endpoint of its own.
 */
export const exportRecords = (format: ExportFormat) =>
  endpoint('POST', `${DATABASES}/records/export-${format}`, {
    query: v.object({ databaseId, force: v.optional(v.boolean(), false) }),
    body: structuredQuery,
    answer: answersBytes,
  });
