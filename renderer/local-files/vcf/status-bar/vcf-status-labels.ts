/*
 * Builds the texts of the status bar from an import status: the state, the rows, the time left and
 * the genome build. The functions hold no state, but the order of their checks matters, because
 * several conditions can be true of one status and the first decides. An empty text or null means
 * that there is nothing to show.
 */
import type { GenomeBuild, LocalImportStatus } from '#shared/local-import';
import { formatDuration } from '../../../frame/format/format-duration';
import { isCached, isCaching } from '../../imports/import-status';

/** Before this, the rate says more about starting up than about the file. */
const MIN_MEASURED_SECONDS = 3;

/**
 * Failures come first, so a failed cache with 12 rows does not read as loaded. Caching comes
 * before the indexed and preview states, and index building before the preview, because the work
 * under way says more than the state it started from.
 */
export function vcfStatusLabel(status: LocalImportStatus): string {
  const { state, rowsMaterialized: rows } = status;
  if (state === 'INDEXING_FAILED') return 'Indexing failed';
  if (state === 'FAILED') return 'Cache failed';
  if (isCached(status)) {
    // Without an estimate the row count stands on both sides, as in 12/12.
    return `Loaded ${rows.toLocaleString()}/${(status.estimatedVariantCount ?? rows).toLocaleString()}`;
  }
  if (isCaching(status)) return 'Building cache';
  if (state === 'INDEXED_READY') return 'Indexed';
  if (status.phase === 'index-building') return 'Building index…';
  if (state === 'PREVIEW_ONLY') return 'Preview only';
  return status.capabilities?.interactiveReady ? 'Preview ready' : 'Opening…';
}

export function rowsLabel({ rowsMaterialized, estimatedVariantCount }: LocalImportStatus): string {
  // Null and undefined both leave the total out; an estimate of 0 is still shown.
  const total = estimatedVariantCount == null ? '' : ` / ~${estimatedVariantCount.toLocaleString()}`;
  return `${rowsMaterialized.toLocaleString()}${total} rows`;
}

/** The time left at the rate so far; empty while it cannot be told. */
export function etaLabel(status: LocalImportStatus): string {
  const { startedAt, updatedAt, rowsMaterialized: rows, estimatedVariantCount: total } = status;
  // Without a start, a total or any rows there is no rate, and from the total on nothing is left
  // to wait for.
  if (!startedAt || total == null || rows <= 0 || rows >= total) return '';
  // Measured up to the status's own update, as its row count dates from then; the present time is
  // just the fallback.
  const elapsed = ((updatedAt ? Date.parse(updatedAt) : Date.now()) - Date.parse(startedAt)) / 1000;
  // 200 of 1000 rows in 10 seconds make 20 a second, so the other 800 take 40 seconds. A time that
  // cannot be parsed makes this NaN, which passes the comparison and is formatted as an empty
  // text.
  return elapsed < MIN_MEASURED_SECONDS ? '' : formatDuration((total - rows) / (rows / elapsed));
}

/** What a file whose genome only the user can tell counts as. */
export function chosenBuild({
  genomeBuild,
  genomeBuildAssumed,
  genomeBuildSource,
  otherGenome,
}: LocalImportStatus): GenomeBuild | 'assumed' | null {
  // Another genome outweighs the other fields. Next comes an assumed build, whatever its source,
  // and then a build the user chose. Null means that the bar offers no choice.
  if (otherGenome) return null;
  if (genomeBuildAssumed) return 'assumed';
  return genomeBuildSource === 'USER' ? (genomeBuild ?? null) : null;
}

export function buildLabel({ genomeBuild, genomeBuildSource, otherGenome }: LocalImportStatus) {
  // Must precede the check for a missing build, since a file on another genome may have none and
  // would then get no label.
  if (otherGenome) {
    return { label: 'Neither hg38 nor hg19', tooltip: `In the file's header, ${otherGenome}.`, isDoubtful: true };
  }
  if (!genomeBuild) return null;
  const sign =
    genomeBuildSource === 'ALLELES' ? "its reference alleles. The file's header names none" : "the file's header";
  return { label: genomeBuild, tooltip: `The genome build, by ${sign}`, isDoubtful: false };
}
