// What is worth telling about the step from one status of an import to the next.
import { hasImportFailed } from '#shared/failed-import';
import type { LocalImportStatus } from '#shared/local-import';
import type { AppConsoleLevel } from '../../frame/session/app-console';

/**
 * The phase and the figures are those of the whole status, so a warning's entry carries them too.
 */
export interface LocalImportLogEntry {
  id: string;
  importId: string;
  timestamp: string;
  level: 'info' | 'warning' | 'error';
  message: string;
  phase?: string;
  rowsMaterialized?: number;
  progressPercent?: number | null;
}

type Line<Level> = [level: Level, message: string];

/**
 * Compares two statuses of one import and returns the lines in a fixed order: state, progress,
 * warnings. Without a previous status the import counts as registered, and its rows and warnings
 * so far are told as well. A status that brings nothing new gives an empty list.
 */
export function importLogEntries(
  previous: LocalImportStatus | undefined,
  status: LocalImportStatus,
): LocalImportLogEntry[] {
  const { importId, state, phase, rowsMaterialized, progressPercent } = status;
  const lines: Line<LocalImportLogEntry['level']>[] = [];
  if (!previous) {
    lines.push(['info', `Import registered: ${describe(status)}`]);
  } else if (previous.state !== state || previous.phase !== phase || previous.message !== status.message) {
    lines.push([hasImportFailed(status) ? 'error' : 'info', describe(status)]);
  }
  if (isProgressDue(previous, status)) {
    const percent = progressPercent == null ? '' : ` (${Math.round(progressPercent)}%)`;
    lines.push(['info', `Materialized ${rowsMaterialized.toLocaleString()} rows${percent}.`]);
  }
  for (const warning of newWarnings(previous, status)) lines.push(['warning', warning]);

  const timestamp = status.updatedAt ?? new Date().toISOString();
  // The id joins import, time, level and message, so two lines of one status differ in id as long
  // as their level or text differs.
  return lines.map(([level, message]) => ({
    id: `${importId}-${timestamp}-${level}-${message}`,
    importId,
    timestamp,
    level,
    message,
    phase,
    rowsMaterialized,
    progressPercent,
  }));
}

export function importConsoleLines(
  previous: LocalImportStatus | undefined,
  status: LocalImportStatus,
): Line<AppConsoleLevel>[] {
  const name = `"${status.displayName ?? status.importId}"`;
  // The first status gives this one line, whatever its state or warnings are.
  if (!previous) return [['info', `${name}: Import started`]];

  const lines: Line<AppConsoleLevel>[] = [];
  // Undefined while the state stays the same, so a repeated READY or failure is not told again.
  const reached = previous.state === status.state ? undefined : status.state;
  const reason = status.message ?? 'unknown error';
  if (reached === 'READY')
    lines.push(['success', `${name}: Ready — ${status.rowsMaterialized.toLocaleString()} variants`]);
  if (reached === 'FAILED') lines.push(['error', `${name}: Failed — ${reason}`]);
  if (reached === 'INDEXING_FAILED') lines.push(['error', `${name}: VCF indexing failed - ${reason}`]);
  for (const warning of newWarnings(previous, status)) lines.push(['warn', `${name}: ${warning}`]);
  return lines;
}

/**
 * The status's own message wins, then a failure, then a finished cache. With none of these the
 * phase stands in, or else the bare state, such as "CACHING".
 */
function describe({ state, message, phase, cacheReady }: LocalImportStatus): string {
  if (message) return message;
  if (state === 'FAILED') return 'Cache materialization failed.';
  if (state === 'INDEXING_FAILED') return 'Automatic VCF indexing failed; preview remains available.';
  if (cacheReady || state === 'READY') return 'DuckDB cache ready.';
  return phase ?? state;
}

function isProgressDue(previous: LocalImportStatus | undefined, status: LocalImportStatus): boolean {
  if (!previous) return status.rowsMaterialized > 0;
  // The end is told even within the same tenth, so that the final row count gets a line.
  if (status.state === 'READY' && previous.state !== 'READY') return true;
  // Without a percentage on both sides there are no tenths to compare, and just the step from no
  // rows to some is told.
  if (previous.progressPercent == null || status.progressPercent == null) {
    return previous.rowsMaterialized === 0 && status.rowsMaterialized > 0;
  }
  // From 9.9 to 10 the tenth goes from 0 to 1 and a line is due; from 10 to 19.9 it stays 1.
  return Math.floor(status.progressPercent / 10) > Math.floor(previous.progressPercent / 10);
}

/**
 * Compares texts with the previous status alone, so a warning that went away and came back counts
 * as new.
 */
function newWarnings(previous: LocalImportStatus | undefined, status: LocalImportStatus): string[] {
  return status.warnings?.filter((warning) => !previous?.warnings?.includes(warning)) ?? [];
}
