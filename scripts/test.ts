// Runs every check and sums them up. `npm test -- lint types` runs only the named ones.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';

/** The phases follow one another. A phase's lanes run side by side, the checks within a lane one after another. */
const phases: Record<string, string>[][] = [
  [
    { format: 'oxfmt --check', lint: 'oxlint --type-aware --deny-warnings' },
    { modules: 'node scripts/test-modules.ts' },
    { build: 'node e2e/build.fixture.ts' },
  ],
  // The browser tests leave a fifth of the machine idle: enough for what keeps a core or two busy.
  [
    { application: 'playwright test' },
    { types: 'tsc', templates: 'ngc -p renderer/tsconfig.json --noEmit', components: 'ng test' },
  ],
];

// Hundreds of processes and workers load the same modules: the first of each kind compiles them for all.
process.env.NODE_COMPILE_CACHE ??= join(import.meta.dirname, '../node_modules/.cache/node');

const chosen = process.argv.slice(2);
const isChosen = (name: string) => chosen.length === 0 || chosen.includes(name);
const passed: string[] = [];
const failed: string[] = [];

async function check(name: string, command: string): Promise<void> {
  const started = Date.now();
  const child = spawn(command, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] });
  const output: Buffer[] = [];
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (piece: Buffer) => output.push(piece));
  const [code] = await once(child, 'close');

  (code === 0 ? passed : failed).push(name);
  console.log(`\n── ${name} ${code === 0 ? 'passed' : 'FAILED'} in ${Math.round((Date.now() - started) / 1000)} s`);
  console.log(Buffer.concat(output).toString().trimEnd());
}

async function runLane(lane: Record<string, string>): Promise<void> {
  for (const [name, command] of Object.entries(lane)) {
    if (isChosen(name)) await check(name, command);
  }
}

// The types of the page and of its tests are checked once, not again by the component tests and by each build.
if (isChosen('templates')) process.env['NG_BUILD_TYPE_CHECK'] = '0';

for (const lanes of phases) await Promise.all(lanes.map(runLane));

console.log(`\nPassed: ${passed.join(', ') || 'nothing'}. Failed: ${failed.join(', ') || 'nothing'}.`);
process.exitCode = failed.length === 0 && passed.length > 0 ? 0 : 1;
