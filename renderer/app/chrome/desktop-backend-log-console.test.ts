/*
 * Checks the log relay against a fake bridge that delivers the same lines twice, once as replay
 * and once as snapshot. A helper starts the relay, lets pending work settle and hands back what
 * reached the in-app console.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import type { BackendLogEntry, DesktopBridge } from '#shared/desktop-api';
import { settle } from '../../frame/api/api.fixture';
import { provideTestBridge } from '../../frame/runtime/bridge.fixture';
import { AppConsole } from '../../frame/session/app-console';
import { DesktopBackendLogConsole } from './desktop-backend-log-console';

/**
 * Sequences run from 1 to 700. Even indexes are stdout, so odd line numbers are too.
 */
const lines = Array.from({ length: 700 }, (_, index): BackendLogEntry => ({
  sequence: index + 1,
  timestamp: 'unreadable',
  stream: index % 2 ? 'stderr' : 'stdout',
  message: `line ${index + 1}`,
}));

async function relayed(getBackendLogs: DesktopBridge['getBackendLogs'], replay: BackendLogEntry[]) {
  const onBackendLog: DesktopBridge['onBackendLog'] = (listener) => {
    // Replay comes a microtask after subscribing, so the listener is first called when start() has
    // already returned.
    queueMicrotask(() => replay.forEach((line) => listener(line)));
    return () => {};
  };
  TestBed.configureTestingModule({ providers: [provideTestBridge({ getBackendLogs, onBackendLog })] });
  TestBed.inject(DesktopBackendLogConsole).start();
  await settle();
  return TestBed.inject(AppConsole).entries();
}

describe('DesktopBackendLogConsole', () => {
  it('shows the lines from before the page listened once each, in order', async () => {
    const newest = lines.slice(-500);
    const entries = await relayed(async () => newest, newest);
    expect(entries.map(({ message }) => message)).toEqual(newest.map(({ message }) => message));
    expect(entries.slice(0, 2)).toMatchObject([
      { source: 'backend.stdout', level: 'info' },
      { source: 'backend.stderr', level: 'error' },
    ]);
    // The timestamp text cannot be parsed, so a valid time shows the fallback to the present.
    expect(entries[0]?.timestamp.getTime()).toBeGreaterThan(0);
  });

  it('goes on relaying when the snapshot fails', async () => {
    const entries = await relayed(() => Promise.reject(new Error('gone')), lines.slice(0, 1));
    // The replay's microtask was queued before the rejection is handled, so the line precedes the
    // warning.
    expect(entries.map(({ message }) => message)).toEqual(['line 1', 'Could not load backend logs: gone']);
  });
});
