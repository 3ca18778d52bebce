import { execFileSync } from 'node:child_process';
import { join } from 'node:path';

/** Tests never run against an outdated build. */
export default function build(): void {
  execFileSync(process.execPath, [join(import.meta.dirname, '../scripts/build.ts'), '--web'], { stdio: 'inherit' });
}

export const BUILT_BACKEND = join(import.meta.dirname, '../dist/resources/backend/mirevo-local-backend.jar');

/** Node must `--require` it to run the backend's files. */
export const LOAD_BUNDLES = join(import.meta.dirname, '../dist/java-home/load-bundles.cjs');
