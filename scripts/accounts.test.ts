/*
 * Runs the accounts command as a child process while a test backend is up, and asks that backend
 * for the effect. The data directory is named only in a settings file below the folder given as
 * XDG_CONFIG_HOME, so the command has to find it there.
 */
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { getMe } from '#shared/api/account';
import { startTestBackend } from '../backend/backend.fixture.ts';

test("the command finds the desktop's data directory and makes an administrator while the service runs", async () => {
  await using backend = await startTestBackend();
  const anna = (await backend.people()).user('anna');
  mkdirSync(join(backend.filesDir, 'mirevo'));
  const overrides = { dataDir: backend.settings.dataDir };
  writeFileSync(join(backend.filesDir, 'mirevo/settings.json'), JSON.stringify({ overrides }));
  const run = (...args: string[]) =>
    spawnSync(process.execPath, [join(import.meta.dirname, 'accounts.ts'), ...args], {
      env: { ...process.env, XDG_CONFIG_HOME: backend.filesDir },
      encoding: 'utf8',
    });

  const unknown = run('admin', 'nobody');
  assert.deepEqual([unknown.status, /no account "nobody"/.test(unknown.stderr)], [1, true]);
  // The same running service is asked before and after the command, without a restart, so it has
  // to notice the change by itself.
  assert.equal((await anna.call(getMe)).admin, false);
  assert.equal(run('admin', 'anna').status, 0);
  assert.equal((await anna.call(getMe)).admin, true);
});
