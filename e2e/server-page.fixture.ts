// The page as a program that renders it on a server. To compile it takes longer than to render all its screens.
import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { build } from 'esbuild';

const PROJECT = join(import.meta.dirname, '..');
const FOLDER = join(PROJECT, 'dist/server');

/** With the stamp of the built page, which changes with any of its sources. */
const SOURCES = ['dist/.built/web portal', 'renderer/server-render.fixture.ts', 'renderer/tsconfig.server.json'];

export async function buildServerPage(): Promise<void> {
  const stamp = join(FOLDER, 'built');
  const wanted = SOURCES.map((path) => readFileSync(join(PROJECT, path), 'utf8')).join();
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;

  console.log('Building the page for a server...');
  rmSync(FOLDER, { recursive: true, force: true });
  execFileSync(process.execPath, ['node_modules/.bin/ngc', '-p', 'renderer/tsconfig.server.json'], {
    cwd: PROJECT,
    stdio: 'inherit',
  });
  writeFileSync(join(FOLDER, 'package.json'), JSON.stringify({ imports: { '#shared/*': './shared/*.js' } }));
  await build({
    entryPoints: [join(FOLDER, 'renderer/server-render.fixture.js')],
    outfile: join(FOLDER, 'render.mjs'),
    external: ['@angular/*', 'marked-katex-extension'],
    bundle: true,
    format: 'esm',
  });
  writeFileSync(stamp, wanted);
}
