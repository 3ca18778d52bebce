// Runs the benchmarks one after another. `npm run bench -- table` runs only the named ones.
import { spawnSync } from 'node:child_process';
import { globSync } from 'node:fs';
import { basename } from 'node:path';

const chosen = process.argv.slice(2);
const benchmarks = globSync('bench/*.bench.ts').filter(
  (file) => chosen.length === 0 || chosen.includes(basename(file, '.bench.ts')),
);

for (const program of ['scripts/build.ts', ...benchmarks.toSorted()]) {
  console.log(`\n── ${program}`);
  if (spawnSync(process.execPath, [program], { stdio: 'inherit' }).status !== 0) process.exitCode = 1;
}
