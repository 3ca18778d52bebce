/*
 * Follows one process id through the states in which `RunningServices` can find it: without a
 * file, with a file that nobody holds, and with one that is held. The order matters, as each step
 * changes the same folder.
 */
import assert from 'node:assert/strict';
import { existsSync, writeFileSync } from 'node:fs';
import { mkdtempDisposable } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { lockFile } from './process-lock.ts';
import { RunningServices } from './running-services.ts';

test('a living process counts as a service of the same data only while it holds its file', async () => {
  await using data = await mkdtempDisposable(join(tmpdir(), 'mirevo-running-'));
  using services = new RunningServices(data.path);
  // The parent process is alive and is not this one, so only its file decides.
  const [other, gone] = [process.ppid, 4_194_305];
  const file = join(data.path, 'running', String(other));
  assert.equal(services.isOther(other), true, 'as an earlier version, which holds none');
  assert.deepEqual(
    [process.pid, gone].map((pid) => services.isOther(pid)),
    [false, false],
  );

  writeFileSync(file, '');
  assert.equal(services.isOther(other), false, 'a killed service, whose id another program has got');
  {
    using _ = lockFile(file);
    assert.equal(services.isOther(other), true);
    services.forgetKilled();
    assert.ok(existsSync(file));
  }
  services.forgetKilled();
  assert.ok(!existsSync(file));
  // Its own file stays because `services` still holds it.
  assert.ok(existsSync(join(data.path, 'running', String(process.pid))));
});
