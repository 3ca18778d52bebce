// Builds the portal if it has changed, and starts the service with its web door open.
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { createDirectories } from '../main/settings/app-paths.ts';
import { portalPaths } from './portal-paths.ts';

const build = spawnSync(process.execPath, [join(import.meta.dirname, 'build.ts'), '--web-only'], { stdio: 'inherit' });
if (build.status !== 0) process.exit(1);

const paths = portalPaths(process.argv);
const problems = createDirectories(paths);
if (problems) {
  console.error(problems);
  process.exit(1);
}

process.argv.push(
  '--mirevo.web=true',
  `--mirevo.paths.data-dir=${paths.dataDir}`,
  `--mirevo.paths.cache-dir=${paths.cacheDir}`,
  `--mirevo.paths.temp-dir=${paths.tempDir}`,
);
const { main } = await import('../backend/main.ts');
main();
