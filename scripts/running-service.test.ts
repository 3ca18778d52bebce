/*
 * Starts a real process whose command line names the service's program, and asks about it while it
 * runs and after its end, which needs /proc.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { test } from 'node:test';
import { isServiceRunning } from './running-service.mjs';

test('a service is known by the folder that it was built in, for as long as it runs', async () => {
  const folder = '/somebody’s project';
  const program = join(folder, 'dist/resources/backend/mirevo-local-backend.jar');
  const service = spawn(process.execPath, ['-e', 'console.log(); setInterval(() => {}, 1000)', '--', program]);
  // Its first output shows that the new command line stands in /proc.
  await once(service.stdout, 'data');
  // '/somebody' only begins the folder's path: whole arguments are compared.
  assert.deepEqual([isServiceRunning(folder), isServiceRunning('/somebody')], [true, false]);
  service.kill();
  await once(service, 'exit');
  assert.equal(isServiceRunning(folder), false);
});
