import { execFileSync } from 'node:child_process';
import { join } from 'node:path';

/** Tests never run against an outdated build. */
export default function build(): void {
  execFileSync(process.execPath, [join(import.meta.dirname, '../scripts/build.ts'), '--web'], { stdio: 'inherit' });
}
