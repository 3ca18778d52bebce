// Builds what has changed and opens the application: on our shell under Linux, unless Electron is asked for, which the
// other systems need.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { hasDisplay } from '../shell/find-chromium.ts';

const inProject = (...path: string[]) => join(import.meta.dirname, '..', ...path);

/** Not by importing the package, which would download the program. */
function installedElectron(): string | undefined {
  const note = inProject('node_modules/electron/path.txt');
  const program = existsSync(note) && inProject('node_modules/electron/dist', readFileSync(note, 'utf8'));
  return program && existsSync(program) ? program : undefined;
}

// With the portal, in which "Connect account" is approved.
const { status } = spawnSync(process.execPath, [inProject('scripts/build.ts'), '--web'], { stdio: 'inherit' });
if (status !== 0) process.exit(1);

const windowless = process.platform === 'linux' && !hasDisplay;
if (windowless) console.log('There is no display, so Mirevo runs without visible windows. Ctrl+C ends it.');

// npm moves to the project's folder, but the files were named from where it was called.
process.chdir(process.env.INIT_CWD ?? '.');
process.env.MIREVO_JAVA_HOME ||= inProject('dist/java-home');

const takesElectron = process.platform !== 'linux' || process.env.MIREVO_ELECTRON === '1';
const electron = takesElectron ? installedElectron() : undefined;
if (takesElectron && !electron) {
  console.error('Electron is not installed. Install it with:\n\n  npx install-electron\n');
  process.exit(1);
}
const args = [...(electron ? [] : [inProject('shell/launch.ts')]), inProject('dist'), ...process.argv.slice(2)];
const program = electron ?? process.execPath;
// Becoming the application, where the system can, lets it receive the terminal's signals itself.
if (process.platform !== 'win32') process.execve?.(program, [program, ...args], process.env);
process.exitCode = spawnSync(program, args, { stdio: 'inherit' }).status ?? 1;
