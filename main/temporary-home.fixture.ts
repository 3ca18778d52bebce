import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TestContext } from 'node:test';

/** A folder for one test, which also holds the settings. */
export function temporaryHome(test: TestContext): string {
  const folder = mkdtempSync(join(tmpdir(), 'mirevo-host-'));
  process.env.XDG_CONFIG_HOME = folder;
  test.after(() => rmSync(folder, { recursive: true, force: true }));
  return folder;
}
