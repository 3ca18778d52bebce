// Installs what is missing. It runs on whichever Node.js the machine has, before ours is there.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { isServiceRunning, STILL_RUNS } from './running-service.mjs';

// The lock file, node_modules and the folder asked about below are taken from the project's root,
// wherever the script is called from.
process.chdir(join(import.meta.dirname, '..'));

/**
 * One of the names is enough, hence the `&&` where a package must bring two programs.
 */
const onPath = (...programs) =>
  (process.env.PATH ?? '').split(delimiter).some((folder) => programs.some((name) => existsSync(join(folder, name))));

const hasBrowser = () =>
  Boolean(process.env.MIREVO_CHROMIUM) || onPath('chromium', 'chromium-browser', 'google-chrome');

/**
 * Debian packages, each with a test for what it brings. The keys go to apt-get as they are, and
 * without --test the spread adds nothing.
 */
const systemPackages = {
  chromium: hasBrowser,
  zenity: () => onPath('zenity'),
  'xdg-utils': () => onPath('xdg-open'),
  'libnotify-bin': () => onPath('notify-send'),
  'fonts-noto-color-emoji': () => /emoji/i.test(spawnSync('fc-list', [':', 'family']).stdout ?? ''),
  'fonts-dejavu-core': () => existsSync('/usr/share/fonts'),
  ...(process.argv.includes('--test') && {
    'chromium-headless-shell': () => onPath('chromium-headless-shell'),
    xvfb: () => onPath('Xvfb'),
    openbox: () => onPath('openbox'),
    xdotool: () => onPath('xdotool'),
    'x11-utils': () => onPath('xprop') && onPath('xwininfo'),
    bcftools: () => onPath('bcftools'),
    tabix: () => onPath('tabix'),
    samtools: () => onPath('samtools'),
    bedtools: () => onPath('bedtools'),
    'python3-pybigwig': () => spawnSync('/usr/bin/python3', ['-c', 'import pyBigWig']).status === 0,
  }),
};

/**
 * Ends the whole set-up on failure, so what follows a call may count on its success. A command
 * that cannot start or is killed has the status null, which counts as failure too.
 */
function run(command, args, env = {}) {
  const { status } = spawnSync(command, args, { stdio: 'inherit', env: { ...process.env, ...env } });
  if (status === 0) return;
  console.error(`Set-up failed at: ${command} ${args.join(' ')}`);
  process.exit(1);
}

function installSystemPackages() {
  const missing = Object.keys(systemPackages).filter((name) => !systemPackages[name]());
  if (process.platform !== 'linux' || missing.length === 0) return;

  // Windows has no getuid, but the return above has already ruled it out.
  if (process.getuid() === 0 && existsSync('/etc/debian_version')) {
    console.log(`Installing system packages: ${missing.join(', ')}`);
    run('apt-get', ['update', '-q']);
    run('apt-get', ['install', '-y', '-q', '--no-install-recommends', ...missing], {
      DEBIAN_FRONTEND: 'noninteractive',
    });
    return;
  }
  console.error(
    `Mirevo needs programs that this machine lacks. Install them with:\n\n  sudo apt-get install ${missing.join(' ')}\n`,
  );
  // Only a missing browser stops the set-up here: without zenity, say, it goes on after the
  // message.
  if (!hasBrowser()) process.exit(1);
}

/**
 * Installs only where the SHA-256 of package-lock.json differs from the one noted after the last
 * install.
 */
function installNpmPackages() {
  const stamp = 'node_modules/.installed-lock';
  const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;

  if (existsSync(stamp) && isServiceRunning(process.cwd())) {
    console.error(STILL_RUNS);
    process.exit(1);
  }
  console.log('Installing npm packages...');
  const install = ['ci', '--include=dev', '--loglevel=error'];
  const { npm_node_execpath: node, npm_execpath: npm } = process.env;
  // Under npm the first `node` on the PATH may be ours, which this install replaces.
  if (node && npm) run(node, [npm, ...install]);
  else run('npm', install);
  // Noted last: npm ci removes node_modules and the old stamp with it, so an install that fails
  // leaves no matching stamp and the next run tries again.
  writeFileSync(stamp, wanted);
}

// The service alone opens no window.
if (!process.argv.includes('--service')) installSystemPackages();
installNpmPackages();
