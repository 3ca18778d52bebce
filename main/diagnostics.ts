/*
 * Turns log entries and a backend snapshot into plain text, as a short preview or a full report.
 * Both share one line format and take the newest entries from the end of the list, so entries must
 * arrive oldest first. Nothing is stored between calls.
 */
import type { BackendLogEntry } from '#shared/desktop-api';
import type { BackendDiagnosticsSnapshot } from './backend/backend-manager.ts';
import { APPLICATION_NAME } from './product.ts';

const MAX_SPLASH_LOG_PREVIEW_LINES = 80;
const MAX_SPLASH_LOG_PREVIEW_CHARS = 10_000;
const MAX_DIAGNOSTIC_LOG_LINES = 200;

export interface HostFacts {
  version: string;
  packaged: boolean;
  logsDir: string;
}

function formatBackendLogs(entries: BackendLogEntry[]): string {
  const lines = entries.map(({ timestamp, stream, message }) => `[${timestamp}] ${stream}: ${message}`);
  // Each entry gives at least its brackets and stream, so the text is empty only for an empty
  // list.
  return lines.join('\n') || 'No backend logs captured.';
}

export function buildBackendLogPreview(entries: BackendLogEntry[]): string {
  // Cut by lines first and by characters after, so a shortened preview can begin in the middle of
  // a line. The marker is added on top of the character limit.
  const text = formatBackendLogs(entries.slice(-MAX_SPLASH_LOG_PREVIEW_LINES));
  return text.length > MAX_SPLASH_LOG_PREVIEW_CHARS
    ? `[truncated]\n${text.slice(-MAX_SPLASH_LOG_PREVIEW_CHARS)}`
    : text;
}

/**
 * Works without a snapshot, so a report can be made when there is no backend to ask.
 */
export function buildDiagnosticsReport(facts: HostFacts, backend?: BackendDiagnosticsSnapshot): string {
  // Only null and undefined become n/a; a false or 0 is printed as it is.
  const line = (label: string, value?: string | number | boolean) => `${label}: ${value ?? 'n/a'}`;
  return [
    'Mirevo Desktop diagnostics',
    line('Generated', new Date().toISOString()),
    line('Application', `${APPLICATION_NAME} ${facts.version}`),
    line('Shell', process.versions.electron),
    line('Node.js', process.versions.node),
    line('Chromium', process.versions.chrome),
    line('Platform', `${process.platform} ${process.arch}`),
    line('Packaged', facts.packaged),
    line('Renderer', process.env.MIREVO_RENDERER_URL || 'packaged'),
    '',
    'Backend status',
    line('State', backend?.status.state ?? 'unavailable'),
    line('Message', backend?.status.message),
    line('API base URL', backend?.status.apiBaseUrl),
    line('Port', backend?.status.port),
    line('PID', backend?.status.pid),
    line('Java executable', backend?.javaExecutable),
    line('Backend jar', backend?.jarPath),
    '',
    'Log files',
    line('Logs directory', backend?.logsDir ?? facts.logsDir),
    line('stdout', backend?.stdoutLogPath),
    line('stderr', backend?.stderrLogPath),
    '',
    `Recent backend logs (last ${MAX_DIAGNOSTIC_LOG_LINES})`,
    formatBackendLogs(backend?.logs.slice(-MAX_DIAGNOSTIC_LOG_LINES) ?? []),
  ].join('\n');
}
