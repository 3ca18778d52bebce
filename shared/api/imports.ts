// An import is an opened VCF, BED or Parquet file. Its `id` is the handle of one opening, or the file's own id.
import * as v from 'valibot';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { count, filledText, integer, keptAsSent, listOf } from '#shared/api/fields';
import { GENOME_BUILDS } from '#shared/genome-build';
import type { BigBedRow, LocalImportStatus, RegionScope, VcfHeader, VcfRawBody, VcfStats } from '#shared/local-import';

/**
 * The base path is all that differs between kinds in the functions below, which append "/:id" and
 * an action to it.
 */
export const IMPORT_PATHS = {
  vcf: '/api-x/v1/desktop/local-files/imports',
  bed: '/api-x/v1/desktop/local-beds/imports',
  parquet: '/api-x/v1/desktop/local-parquets/imports',
} as const;

/**
 * Follows the keys above, so a new path widens status and deletion at once; materializing,
 * reindexing and loading regions list their kinds by hand.
 */
export type ImportKind = keyof typeof IMPORT_PATHS;

/**
 * These apply when `limit` is left out: 200 lines for the body preview, 500 for a raw range.
 */
export const DEFAULT_PREVIEW_LINES = 200;
export const DEFAULT_RANGE_LINES = 500;

/**
 * Also spread into `loadBigBedWindow`, so a new required member here becomes required there too.
 */
const region = v.object({ chromosome: filledText, start: integer, end: integer, label: v.optional(v.string()) });

export const clearCache = endpoint('DELETE', '/api-x/v1/desktop/cache', {
  answer: answers<{ deletedFiles: number; deletedBytes: number }>(),
  plainErrors: true,
});

// What several kinds of file offer, each under its own path

export const getImportStatus = (kind: ImportKind) =>
  endpoint('GET', `${IMPORT_PATHS[kind]}/:id/status`, { answer: answers<LocalImportStatus>() });

export const deleteImport = (kind: ImportKind) =>
  endpoint('DELETE', `${IMPORT_PATHS[kind]}/:id`, { answer: answers<void>() });

/**
 * The narrower type makes a call with "parquet" fail to compile.
 */
export const materializeImport = (kind: 'vcf' | 'bed') =>
  endpoint('POST', `${IMPORT_PATHS[kind]}/:id/materialize`, { answer: answers<LocalImportStatus>() });

export const reindexImport = (kind: 'vcf' | 'bed') =>
  endpoint('POST', `${IMPORT_PATHS[kind]}/:id/reindex`, { answer: answers<LocalImportStatus>() });

export const loadRegion = (kind: 'vcf' | 'bed') =>
  endpoint('POST', `${IMPORT_PATHS[kind]}/:id/regions`, { body: region, answer: answers<RegionScope>() });

// VCF and BCF

/** For a file whose header names no genome. */
export const chooseGenome = endpoint('PUT', `${IMPORT_PATHS.vcf}/:id/genome`, {
  body: v.object({ genomeBuild: v.picklist(GENOME_BUILDS) }),
  answer: answers<LocalImportStatus>(),
});

export const getVcfStats = endpoint('GET', `${IMPORT_PATHS.vcf}/:id/stats`, {
  answer: answers<VcfStats>(),
});

export const getVcfHeader = endpoint('GET', `${IMPORT_PATHS.vcf}/:id/header`, {
  answer: answers<VcfHeader>(),
});

export const getVcfBodyPreview = endpoint('GET', `${IMPORT_PATHS.vcf}/:id/body-preview`, {
  query: v.object({ limit: v.optional(count, DEFAULT_PREVIEW_LINES) }),
  answer: answers<VcfRawBody>(),
});

/**
 * The region travels in the body and `limit` in the query, so the two are validated separately.
 */
export const loadVcfRawRange = endpoint('POST', `${IMPORT_PATHS.vcf}/:id/regions/raw`, {
  query: v.object({ limit: v.optional(count, DEFAULT_RANGE_LINES) }),
  body: region,
  answer: answers<VcfRawBody>(),
});

// BigBed: the page reads its regions itself, by range, and sends the rows back to be made a table

export const getBigBedContent = endpoint('GET', `${IMPORT_PATHS.bed}/:id/content`, {
  answer: answersBytes,
});

/**
 * At this many rows, the 24 megabytes allowed below leave roughly 240 bytes for each, so raise the
 * two together.
 */
const MOST_BIGBED_ROWS = 100_000;

/**
 * `nullish` accepts a null description as well as a missing one.
 */
const bedField = v.object({
  name: filledText,
  type: v.picklist(['INTEGER', 'FLOAT', 'STRING']),
  description: v.nullish(v.string()),
});

/**
 * The columns come with the rows because the page has done the reading. Two fields fail with the
 * message below, three pass; only their number is checked, not which columns they are. The answer
 * has the same type as that of `loadRegion`.
 */
export const loadBigBedWindow = endpoint('POST', `${IMPORT_PATHS.bed}/:id/windows`, {
  body: v.object({
    ...region.entries,
    fields: v.pipe(listOf(bedField), v.minLength(3, 'A window has at least a chromosome, a start and an end.')),
    rows: listOf(
      keptAsSent<BigBedRow>(),
      MOST_BIGBED_ROWS,
      'The region holds too many intervals. Choose a smaller one.',
    ),
  }),
  maxBodyMegabytes: 24,
  answer: answers<RegionScope>(),
});
