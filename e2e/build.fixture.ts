import { execFileSync } from 'node:child_process';
import { join } from 'node:path';

/** Tests never run against an outdated build. */
export default function build(): void {
  execFileSync(process.execPath, [join(import.meta.dirname, '../scripts/build.ts'), '--web'], { stdio: 'inherit' });
}

/** Node's arguments for the built backend, which starts in half the time of its sources. */
export const BUILT_BACKEND = [
  '--require',
  join(import.meta.dirname, '../dist/java-home/load-bundles.cjs'),
  join(import.meta.dirname, '../dist/resources/backend/mirevo-local-backend.jar'),
];
