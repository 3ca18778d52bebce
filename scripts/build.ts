// Builds into dist/ what has changed since the last build.
// `--web` also builds the page for the web portal, and `--web-only` just what the portal needs.
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { cpSync, existsSync, globSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { build, type BuildOptions } from 'esbuild';
import { errorMessage } from '#shared/error-message';
import manifest from '../package.json' with { type: 'json' };
import { lockFile } from '../backend/process-lock.ts';
import { joinSmallScripts } from './join-small-scripts.ts';
import { isServiceRunning, STILL_RUNS } from './running-service.mjs';

// The paths below are relative to the project's root, so the script can be started from any
// folder.
process.chdir(join(import.meta.dirname, '..'));

/**
 * One part of the build, which runIfChanged() skips while its sources stay the same. The sources
 * are glob patterns. The outputs are deleted before run(), so they may name only what the step
 * itself makes again.
 */
interface Step {
  name: string;
  sources: string[];
  outputs: string[];
  run(): Promise<void>;
}

const BACKEND = 'dist/resources/backend';
/**
 * Added to the sources of each step: a change to this script or to the packages builds everything
 * again.
 */
const COMMON_SOURCES = ['shared/**', 'package*.json', 'tsconfig*.json', 'scripts/build.ts'];
const FOR_NODE: BuildOptions = { bundle: true, platform: 'node', format: 'esm', target: 'node24' };
/**
 * As CommonJS, with the packages that it needs at once, the backend starts a fifth faster: a module that imports
 * "node:http" has all of `fetch` loaded. Native code and what is imported late stay where they are.
 */
const FOR_BACKEND: BuildOptions = {
  ...FOR_NODE,
  format: 'cjs',
  external: ['@duckdb/node-bindings'],
  plugins: [
    {
      name: 'late imports',
      setup(bundler) {
        // The filter passes over names that begin with "." or "#", which are the project's own and
        // get bundled even when imported late. For the others, undefined leaves a static import to
        // esbuild's usual handling.
        bundler.onResolve({ filter: /^[^.#]/ }, ({ kind }) =>
          kind === 'dynamic-import' ? { external: true } : undefined,
        );
      },
    },
  ],
  banner: {
    js: "const itsUrl = require('node:url').pathToFileURL(__filename).href, isMain = require.main === module;",
  },
  define: {
    'import.meta.dirname': '__dirname',
    'import.meta.filename': '__filename',
    'import.meta.main': 'isMain',
    'import.meta.url': 'itsUrl',
  },
};
/** Not `packages: 'external'`, which would take "#shared/..." for a package. */
const PACKAGES = ['electron', ...Object.keys(manifest.dependencies)];

/**
 * Makes the folders above the file too, as dist/.built does not exist on a first build.
 */
function write(path: string, text: string, mode?: number): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, text, { mode });
}

/**
 * The options go to Angular's build and have to make it write to the given output: that folder is
 * what joinSmallScripts() works on and what runIfChanged() looks for.
 */
function pageStep(name: string, output: string, ...options: string[]): Step {
  return {
    name,
    sources: [
      'renderer/**',
      'docs/report-template.docx',
      'angular.json',
      '.postcssrc.json',
      'scripts/join-small-scripts.ts',
    ],
    outputs: [output],
    async run() {
      const cli = 'node_modules/@angular/cli/bin/ng.js';
      const child = spawn(process.execPath, [cli, 'build', '--no-progress', ...options], {
        stdio: ['ignore', 'ignore', 'inherit'],
      });
      // A child ended by a signal closes with the code null, which counts as a failure too.
      const [code] = await once(child, 'close');
      if (code !== 0) throw new Error(`The ${name} could not be built.`);
      await joinSmallScripts(output);
    },
  };
}

const hostStep: Step = {
  name: 'host',
  sources: ['main/**', 'bridge/**', 'backend/http/**', 'backend/scratch-folder.ts'],
  outputs: ['dist/main', 'dist/bridge', 'dist/package.json'],
  async run() {
    await build({ ...FOR_NODE, external: PACKAGES, entryPoints: ['main/main.ts'], outdir: 'dist/main' });
    // The bridges are CommonJS, but dist/package.json declares the type "module", under which Node
    // would read a .js file as an ES module. Hence the extension .cjs.
    await build({
      bundle: true,
      format: 'cjs',
      external: ['electron'],
      entryPoints: ['bridge/*-bridge.ts'],
      outdir: 'dist/bridge',
      outExtension: { '.js': '.cjs' },
    });
    cpSync('main/icons', 'dist/resources/icons', { recursive: true });
    const { name, productName, version } = manifest;
    write('dist/package.json', JSON.stringify({ name, productName, version, type: 'module', main: 'main/main.js' }));
  },
};

/** The backend is a Node program in the place of a jar. Its workers and data keep their names, beside it. */
const backendStep: Step = {
  name: 'backend',
  sources: ['backend/**'],
  outputs: [BACKEND],
  async run() {
    // Puts each bundle directly into the backend's folder. Two workers with the same file name in
    // different source folders would overwrite each other.
    const bundle = (entry: string, name: string) =>
      build({ ...FOR_BACKEND, entryPoints: [entry], outfile: join(BACKEND, name) });
    await Promise.all([
      bundle('backend/main.ts', 'mirevo-local-backend.jar'),
      ...globSync('backend/**/*-worker.ts').map((worker) => bundle(worker, basename(worker))),
    ]);
    // Node goes by the nearest package.json. Without this one, the type "module" of
    // dist/package.json would apply to these CommonJS bundles.
    write(join(BACKEND, 'package.json'), JSON.stringify({ type: 'commonjs' }));
    // The data folders are merged into a single one, so what they contain needs distinct names.
    for (const data of globSync('backend/**/data')) cpSync(data, join(BACKEND, 'data'), { recursive: true });
  },
};

const javaStep: Step = {
  name: 'backend runtime',
  sources: ['scripts/java-home/**'],
  outputs: ['dist/java-home'],
  async run() {
    cpSync('scripts/java-home', 'dist/java-home', { recursive: true });
  },
};

/**
 * Hashes path and content in sorted order: a renamed file counts as a change, the order of the
 * file system does not. Tests and fixtures are left out, so editing them builds nothing.
 */
function fingerprint(patterns: string[]): string {
  const hash = createHash('sha256');
  for (const path of globSync(patterns, { exclude: ['**/*.test.ts', '**/*.fixture.ts'] }).sort()) {
    if (statSync(path).isFile()) hash.update(path).update(readFileSync(path));
  }
  return hash.digest('hex');
}

async function runIfChanged(step: Step): Promise<void> {
  const stamp = `dist/.built/${step.name}`;
  // Taken before the step runs. A source edited during the build then differs from the stamp, and
  // the next build runs the step again.
  const wanted = fingerprint([...COMMON_SOURCES, ...step.sources]);
  if ([stamp, ...step.outputs].every((path) => existsSync(path)) && readFileSync(stamp, 'utf8') === wanted) return;

  // Asked only when there is something to delete, so a first build goes ahead in any case.
  if (step.outputs.some((path) => existsSync(path)) && isServiceRunning(process.cwd())) throw new Error(STILL_RUNS);
  console.log(`Building the ${step.name}...`);
  // The stamp goes first and is written last, after run() has succeeded. A step that fails or is
  // broken off is therefore built again next time.
  for (const path of [stamp, ...step.outputs]) rmSync(path, { recursive: true, force: true });
  await step.run();
  write(stamp, wanted);
}

const webOnly = process.argv.includes('--web-only');
const steps = [backendStep, javaStep];
if (!webOnly) steps.push(hostStep, pageStep('page', 'dist/renderer'));
if (webOnly || process.argv.includes('--web')) steps.push(pageStep('web portal', 'dist/web', '--configuration=web'));

// The lock file lies in this folder, which must exist before the lock can be taken.
mkdirSync('dist', { recursive: true });
// Who comes second finds nothing left to do.
using _ = lockFile('dist/.building', 600_000);
try {
  // The steps run side by side, so none may depend on what another one writes.
  await Promise.all(steps.map(runIfChanged));
} catch (error) {
  console.error(errorMessage(error));
  process.exitCode = 1;
}
