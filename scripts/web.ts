// Builds the portal if it has changed, and becomes the service with its web door open. It runs what was built, not the
// sources: an update would change those under it.
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { createDirectories } from '../main/settings/app-paths.ts';
import { portalPaths } from './portal-paths.ts';

const inProject = (...path: string[]) => join(import.meta.dirname, '..', ...path);

const build = spawnSync(process.execPath, [inProject('scripts/build.ts'), '--web-only'], { stdio: 'inherit' });
if (build.status !== 0) process.exit(1);

const paths = portalPaths(process.argv);
const problems = createDirectories(paths);
if (problems) {
  console.error(problems);
  process.exit(1);
}

const args = [
  '--require',
  inProject('dist/java-home/load-bundles.cjs'),
  inProject('dist/resources/backend/mirevo-local-backend.jar'),
  ...process.argv.slice(2),
  '--mirevo.web=true',
  `--mirevo.paths.data-dir=${paths.dataDir}`,
  `--mirevo.paths.cache-dir=${paths.cacheDir}`,
  `--mirevo.paths.temp-dir=${paths.tempDir}`,
];
if (process.platform !== 'win32') process.execve?.(process.execPath, [process.execPath, ...args], process.env);
process.exitCode = spawnSync(process.execPath, args, { stdio: 'inherit' }).status ?? 1;
