import { hash } from 'node:crypto';
import { join, resolve } from 'node:path';
import { argumentIn } from '../backend/settings.ts';
import { computeAppPaths } from '../main/settings/app-paths.ts';

/** A computer has one set of accounts, so the portal takes the desktop's data directory unless another is named. */
export function portalPaths(args: string[]) {
  const desktop = computeAppPaths();
  // npm moves to the project's folder, but the directory was named from where it was called.
  const dataDir = resolve(process.env.INIT_CWD ?? '.', argumentIn(args, 'mirevo.paths.data-dir') || desktop.dataDir);
  // A service clears up its cache when it starts, which must never be the work of another one.
  const cacheDir = join(desktop.cacheDir, `web-${hash('sha256', dataDir).slice(0, 8)}`);
  return { dataDir, cacheDir, tempDir: desktop.tempDir };
}
