/*
 * Tests the instance lock over real sockets, each time with a temporary profile directory. One
 * test holds the lock and sends it both forged and proper launches; the other lets a foreign
 * server hold the socket name.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdtempDisposableSync, readdirSync, writeFileSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { handOverLaunch, socketName, takeInstanceLock } from './single-instance.ts';

const LAUNCH = { argv: ['patient.vcf'], cwd: '/cases' };

test('the holder of the lock takes the user’s launches, and none that a stranger sends or points to', async () => {
  using profile = mkdtempDisposableSync(join(tmpdir(), 'mirevo-profile-'));
  const launches: object[] = [];
  await using lock = takeInstanceLock(profile.path, (launch) => launches.push(launch));
  assert.ok(lock);
  // A valid note under a name that no launch gets: `launch-/../planted.json` would resolve to it
  // if the id were not checked.
  writeFileSync(join(profile.path, 'planted.json'), JSON.stringify(LAUNCH));

  // The first and last fail the id pattern; `unknown` passes it but has no note.
  for (const message of [JSON.stringify(LAUNCH), 'unknown', '/../planted']) {
    await once(connect(socketName(profile.path)).end(message).resume(), 'close');
  }
  await handOverLaunch(profile.path, LAUNCH);

  assert.deepEqual(launches, [LAUNCH]);
});

test('a stranger who holds the socket learns no file name, and the launch does not pass for delivered', async () => {
  using profile = mkdtempDisposableSync(join(tmpdir(), 'mirevo-profile-'));
  let heard = '';
  await using stranger = createServer((socket) => socket.on('data', (piece) => socket.end((heard += String(piece)))));
  stranger.listen(socketName(profile.path));

  assert.equal(
    takeInstanceLock(profile.path, () => undefined),
    undefined,
  );
  await assert.rejects(handOverLaunch(profile.path, LAUNCH), /does not answer/);
  assert.doesNotMatch(heard, /patient|cases/);
  // The undelivered note is taken back before the error is thrown.
  assert.deepEqual(readdirSync(profile.path), []);
});
