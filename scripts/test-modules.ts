// Runs the tests of the host and the backend, many files in one process: to start one, to load our modules and to read
// the genes costs more than most of the tests. `node --test FILE` runs a file alone.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { globSync, statSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { resolve } from 'node:path';
import { run } from 'node:test';
import { spec } from 'node:test/reporters';

/** A test that waits in vain would hold up all. It is the one after the last that passed. */
const TIME_LIMIT_MS = 10 * 60_000;

/** The folders whose tests share one. Those of files fill the memory and all cores, and that of uploads measures it. */
const SHARED_PROCESS = /^(backend\/(?!files|tables|http\/upload)[^/]+|main|shared)\//;

/** In this process: all are set up first, and their tests follow one after another. */
function runTogether(files: string[]): void {
  let hasRun = false;
  // Where the set-up of a file waits for what never comes, Node ends without a word.
  process.once('exit', () => (process.exitCode = hasRun ? process.exitCode : 1));
  run({ files: files.map((file) => resolve(file)), isolation: 'none' })
    .on('test:pass', () => (hasRun = true))
    .on('test:fail', () => (process.exitCode = 1))
    .compose(spec)
    .pipe(process.stdout);
}

async function runAll(): Promise<void> {
  const files = globSync('{backend,bridge,main,scripts,shared,shell}/**/*.test.ts');
  const bytesOf = (group: string[]) => group.reduce((bytes, file) => bytes + statSync(file).size, 0);
  // The longest first, or it would be left running alone.
  const waiting = [...Map.groupBy(files, (file) => SHARED_PROCESS.exec(file)?.[0] ?? file).values()].sort(
    (one, other) => bytesOf(other) - bytesOf(one),
  );
  const failures: Buffer[] = [];

  async function runWaiting(): Promise<void> {
    for (let group; (group = waiting.shift());) {
      const child = spawn(process.execPath, [import.meta.filename, ...group], {
        stdio: ['ignore', 'pipe', 'pipe'],
        timeout: TIME_LIMIT_MS,
      });
      const output: Buffer[] = [];
      for (const stream of [child.stdout, child.stderr]) stream.on('data', (piece: Buffer) => output.push(piece));
      const [code] = await once(child, 'close');
      if (code === 0) process.stdout.write(Buffer.concat(output));
      else failures.push(Buffer.from(`\n${group.join(' ')} failed:\n`), ...output);
    }
  }

  await Promise.all(Array.from({ length: Math.max(availableParallelism() - 1, 1) }, runWaiting));
  process.stdout.write(Buffer.concat(failures));
  process.exitCode = failures.length > 0 ? 1 : 0;
}

const named = process.argv.slice(2);
if (named.length > 0) runTogether(named);
else await runAll();
