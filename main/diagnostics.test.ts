/*
 * Pins down the text built from backend logs and status: how much of a long log survives, and what
 * stands in for absent values.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { BackendLogEntry } from '#shared/desktop-api';
import { buildBackendLogPreview, buildDiagnosticsReport } from './diagnostics.ts';

const entries = (count: number, padding = ''): BackendLogEntry[] =>
  Array.from({ length: count }, (_, index) => ({
    sequence: index + 1,
    timestamp: 'T',
    stream: 'stderr',
    message: `${padding}line ${index + 1}`,
  }));

test('the preview holds the newest 80 lines, and of those the last 10,000 characters', () => {
  assert.equal(buildBackendLogPreview([]), 'No backend logs captured.');
  assert.match(buildBackendLogPreview(entries(100)), /^\[T\] stderr: line 21\n.*line 100$/s);
  assert.match(buildBackendLogPreview(entries(100, 'x'.repeat(200))), /^\[truncated\]\n.{9992}line 100$/s);
});

test('the report can be made without a backend', () => {
  const report = buildDiagnosticsReport({ version: '1.0.0', packaged: false, logsDir: '/logs' });
  assert.match(report, /^Mirevo Desktop diagnostics\nGenerated: \S+Z\nApplication: Mirevo 1.0.0\n/);
  // The six are message, base URL, port, process id, Java executable and jar; the logs directory
  // comes from the host instead.
  assert.match(report, /\nState: unavailable\n(.+: n\/a\n){6}\nLog files\nLogs directory: \/logs\nstdout: n\/a\n/);
  assert.ok(report.endsWith('Recent backend logs (last 200)\nNo backend logs captured.'));
});
