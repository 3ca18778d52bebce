/*
 * Runs the manager against real child processes: a small Node program is written to a temporary
 * folder as bin/java, and that folder is passed as the Java home. Each test lets the program
 * behave in one way, such as answering, exiting or staying silent, then compares the returned
 * status with the sequence of states and messages a listener collected. Ports are real too, so a
 * second server can hold one to provoke a conflict. The manager is stopped after each test, which
 * ends a program that is still running.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { test, type TestContext } from 'node:test';
import { temporaryHome } from '../temporary-home.fixture.ts';
import { DesktopBackendManager, type BackendManagerOptions } from './backend-manager.ts';
import { probeLoopbackPort } from './loopback-port.ts';

/**
 * Gives the source of a server as text. It reads its port from the environment, because the Java
 * arguments it is also started with mean nothing to it.
 */
const serve = (handler: string) =>
  `require('http').createServer((request, response) => { ${handler} }).listen(process.env.MIREVO_DESKTOP_PORT, '127.0.0.1');`;

/** A manager whose backend is the given Node program, and what its status listener was told. */
function managerOf(t: TestContext, program: string, options: Partial<BackendManagerOptions> = {}) {
  const root = temporaryHome(t);
  for (const folder of ['bin', 'backend']) mkdirSync(join(root, folder));
  // The shebang line makes the file run under the same Node as the test, and the mode makes it
  // executable.
  writeFileSync(join(root, 'bin/java'), `#!${process.execPath}\n${program}`, { mode: 0o755 });
  // An empty jar will do: the manager checks that it exists, and the fake runtime does not open
  // it.
  writeFileSync(join(root, 'backend/mirevo-local-backend.jar'), '');

  const directories = { resourcesPath: root, dataDir: root, cacheDir: root, tempDir: root, logsDir: root };
  // Options are spread last, so a test that passes its own env replaces this one whole and loses
  // the fake Java home with it.
  const manager = new DesktopBackendManager({
    ...directories,
    env: { MIREVO_JAVA_HOME: root, DEBUG: '*' },
    ...options,
  });
  const told: string[] = [];
  // A message takes the place of its state, so errors show up by their text.
  manager.onStatusChange(({ state, message }) => told.push(message ?? state));
  t.after(() => manager.stop());
  return { manager, told };
}

test('a backend is ready once it answers the request with the token; the ring keeps its newest 500 lines', async (t) => {
  const { manager, told } = managerOf(
    t,
    `for (let line = 1; line <= 501; line++) console.log('line ' + line + ' ' + process.env.DEBUG + '\\n');` +
      serve(
        `response.writeHead(request.headers['x-mirevo-desktop-token'] === process.env.MIREVO_DESKTOP_TOKEN ? 200 : 401).end()`,
      ),
  );
  const { pid, port, apiBaseUrl } = await manager.start();
  const logs = manager.getBackendLogs();

  // Ready implies that the token matched, since a 401 would have kept the health wait going.
  assert.deepEqual(told, ['starting', 'ready']);
  assert.ok(pid);
  assert.equal(apiBaseUrl, `http://127.0.0.1:${port}/cloud`);
  // Each console.log ends in two line breaks, but empty lines are neither kept nor numbered. So
  // 501 entries are counted, the first is dropped and sequence 2 leads. The undefined shows that
  // the host's DEBUG did not reach the process.
  assert.deepEqual([logs.length, logs[0]?.sequence, logs[0]?.message], [500, 2, 'line 2 undefined']);
});

test('an early exit is told twice, after the last words of the process', async (t) => {
  const { manager, told } = managerOf(t, `process.stderr.write('no memory'); process.exit(3);`);
  const { state, pid } = await manager.start();

  // The text has no line break, so it is recorded only when the stream ends; the manager has to
  // wait for that before it reports the exit.
  assert.deepEqual([state, pid, manager.getBackendLogs()[0]?.message], ['error', undefined, 'no memory']);
  // The first message comes from watching the process, the second from the start that was still
  // waiting for health.
  assert.deepEqual(told.slice(1), [
    'Backend exited with code 3 and signal n/a.',
    'Backend exited before becoming healthy with code 3 and signal n/a.',
  ]);
});

test('a backend that finds its port taken by another program is started again at another one', async (t) => {
  const { manager, told } = managerOf(t, serve('response.end()'));
  await using squatter = createServer((connection) => connection.destroy());
  // The first status carries the chosen port before the process is launched, which lets the
  // squatter take it in time. Unsubscribing at once leaves the second port free.
  const stopWaiting = manager.onStatusChange(({ port }) => {
    squatter.listen(port, '127.0.0.1');
    stopWaiting();
  });

  assert.equal((await manager.start()).state, 'ready');
  assert.deepEqual(told, ['starting', 'starting', 'ready']);
});

for (const [handler, lastError] of [
  ['response.writeHead(503).end()', '503 Service Unavailable'],
  ['', 'no answer'],
]) {
  test(`the health wait gives up with "${lastError}" and leaves the process running`, async (t) => {
    // The limit must leave the program time to listen, because the message quotes the last attempt
    // and early ones are refused.
    const { message, apiBaseUrl, pid } = await managerOf(t, serve(handler ?? ''), {
      healthLimitMs: 4000,
    }).manager.start();
    assert.equal(message, `Backend health check failed at ${apiBaseUrl}/actuator/health: ${lastError}`);
    assert.ok(pid);
  });
}

test('a runtime that cannot be run fails the start', async (t) => {
  // This env has no Java home and no runtime is shipped, so the bare name java is looked up on a
  // path that does not contain it.
  const { manager } = managerOf(t, '', { env: { PATH: '/nowhere' } });
  assert.equal((await manager.start()).message, 'Backend process failed to start: spawn java ENOENT');
  assert.equal(manager.getBackendLogs()[0]?.message, 'Failed to start backend process: spawn java ENOENT');
});

test('a taken development port fails the start', async (t) => {
  const port = await probeLoopbackPort(0);
  await using squatter = createServer().listen(port, '127.0.0.1');
  // Without this wait the port could still look free when the manager probes it.
  await once(squatter, 'listening');
  const { manager } = managerOf(t, '', {
    env: { MIREVO_DESKTOP_BACKEND_DEV: '1', MIREVO_DESKTOP_BACKEND_PORT: `${port}` },
  });

  assert.match(
    (await manager.start()).message ?? '',
    new RegExp(`^Development backend port ${port} is already in use`),
  );
});

test('an external backend is ready at once, unasked', async (t) => {
  const { manager } = managerOf(t, '', { env: { MIREVO_BACKEND_URL: 'http://127.0.0.1:1/cloud' } });
  // Nothing needs to listen at this address: the status is taken from the setting, with no port or
  // process id.
  assert.deepEqual(await manager.start(), { state: 'ready', apiBaseUrl: 'http://127.0.0.1:1/cloud' });
  assert.deepEqual(manager.getDesktopHeaders(), {});
});

test('a stop just before the process would start is final', async (t) => {
  const { manager, told } = managerOf(t, serve('response.end()'));
  // The start pauses at its port probe, so the stop runs first and the start resumes to find
  // itself cancelled.
  await Promise.all([manager.start(), manager.stop()]);

  assert.deepEqual(told, ['stopped']);
  // The path is stored just before spawning, so its absence shows that no process was started.
  assert.equal(manager.getDiagnosticsSnapshot().javaExecutable, undefined);
});
