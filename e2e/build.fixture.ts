import { execFileSync } from 'node:child_process';
import { join } from 'node:path';
import { buildServerPage } from './server-page.fixture.ts';

/** Tests never run against an outdated build. */
export default async function build(): Promise<void> {
  execFileSync(process.execPath, [join(import.meta.dirname, '../scripts/build.ts'), '--web'], { stdio: 'inherit' });
  await buildServerPage();
}

export const BUILT_BACKEND = join(import.meta.dirname, '../dist/resources/backend/mirevo-local-backend.jar');

/** Node must `--require` it to run the backend's files. */
export const LOAD_BUNDLES = join(import.meta.dirname, '../dist/java-home/load-bundles.cjs');

if (import.meta.main) await build();
