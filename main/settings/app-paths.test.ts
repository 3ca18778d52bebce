/*
 * Checks how platform defaults, user overrides and the settings file combine, and how unusable
 * directories are reported. Tests that touch the settings call `temporaryHome` first, which points
 * XDG_CONFIG_HOME at a fresh folder; on Linux each then has a settings file of its own.
 */
import assert from 'node:assert/strict';
import { chownSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { temporaryHome } from '../temporary-home.fixture.ts';
import { computeAppPaths, createDirectories } from './app-paths.ts';
import { computeDefaultAppPaths } from './default-app-paths.ts';
import {
  loadUpdatePreferences,
  loadUserSettingsOverrides,
  saveUpdatePreferences,
  saveUserSettingsOverrides,
  userSettingsPath,
  userSettingsProblem,
} from './user-settings.ts';

// Each expected string joins the directories in the order in which the function returns them:
// configuration, data, cache, session, logs, temporary. A set variable replaces the base only:
// LOCALAPPDATA as /L moves four Windows directories at once, such as the logs to /L/Mirevo/logs.
for (const [platform, env, expected] of [
  [
    'linux',
    { XDG_DATA_HOME: '/data', XDG_CACHE_HOME: '' },
    `~/.config/mirevo|/data/mirevo|~/.cache/mirevo|~/.local/state/mirevo/session|~/.local/state/mirevo/logs|${tmpdir()}/mirevo-${process.getuid?.()}`,
  ],
  [
    'win32',
    { LOCALAPPDATA: '/L' },
    `~/AppData/Roaming/Mirevo/config|/L/Mirevo/data|/L/Mirevo/cache|/L/Mirevo/session|/L/Mirevo/logs|${tmpdir()}/mirevo`,
  ],
  [
    'darwin',
    {},
    `~/Library/Application Support/Mirevo/config|~/Library/Application Support/Mirevo/data|~/Library/Caches/Mirevo|~/Library/Application Support/Mirevo/session|~/Library/Logs/Mirevo|${tmpdir()}/mirevo`,
  ],
] as const) {
  test(`the default directories on ${platform}`, () => {
    // The tilde is filled in with the real home directory, so the table holds for any account.
    assert.equal(Object.values(computeDefaultAppPaths(platform, env)).join('|'), expected.replaceAll('~', homedir()));
  });
}

test('an override replaces its default unless it is empty, and outlives other settings being saved', (t) => {
  temporaryHome(t);
  saveUserSettingsOverrides({ dataDir: '/genomes', cacheDir: '' });
  // This save rewrites the whole file, so the first check below fails if the other section is not
  // carried along.
  saveUpdatePreferences({ skippedVersion: '2.0.0' });

  assert.deepEqual(computeAppPaths(), { ...computeDefaultAppPaths(), dataDir: '/genomes' });
  assert.deepEqual(loadUpdatePreferences(), { skippedVersion: '2.0.0' });
});

test('settings that cannot be understood are named and never written over', (t) => {
  temporaryHome(t);
  // No file exists yet, and that counts as empty settings, not as damage.
  assert.equal(userSettingsProblem(), '');
  saveUserSettingsOverrides({});
  // The first is broken by a trailing comma; the second is valid JSON but not an object.
  for (const damaged of ['{"overrides": {"dataDir": "/genomes",}}', 'null']) {
    writeFileSync(userSettingsPath(), damaged);
    assert.match(userSettingsProblem(), new RegExp(`${userSettingsPath()} cannot be read`));
    assert.throws(() => saveUserSettingsOverrides({ logsDir: '/logs' }), /cannot be read/);
    // The refused save must leave the text as it was, so that the user can still correct it.
    assert.equal(readFileSync(userSettingsPath(), 'utf8'), damaged);
  }
  // A leading byte order mark, a section that is not an object and a directory that is not a
  // string are all tolerated: they load as no overrides, and saving still works.
  for (const odd of ['', '\uFEFF{}', '{"overrides": 7}', '{"overrides": {"dataDir": 7}}']) {
    writeFileSync(userSettingsPath(), odd);
    assert.deepEqual(loadUserSettingsOverrides(), {});
    saveUserSettingsOverrides({ logsDir: '/logs' });
    assert.deepEqual(loadUserSettingsOverrides(), { logsDir: '/logs' });
  }
});

test('a directory that cannot be made is named, and the others are still made', (t) => {
  const logsDir = join(temporaryHome(t), 'a', 'logs');
  // /dev/null is not a directory, so making one below it fails with ENOTDIR, while `cache` fails
  // for being relative. Neither stops the loop before it reaches the logs.
  const problems = createDirectories({ dataDir: '/dev/null/data', cacheDir: 'cache', tempDir: '', logsDir });

  assert.match(problems, /^The directory \/dev\/null\/data .*ENOTDIR.*\nThe directory cache .*not an absolute path$/);
  assert.ok(existsSync(logsDir));
});

test('a temporary directory that another account made first is refused', (t) => {
  const tempDir = temporaryHome(t);
  assert.equal(createDirectories({ tempDir }), '');

  // Only root may give a folder to another account; for other users the faked user id below makes
  // the owner differ.
  if (process.getuid?.() === 0) chownSync(tempDir, 1, 1);
  t.mock.property(process, 'getuid', () => 4711);
  assert.match(createDirectories({ tempDir }), /belongs to another account$/);
});
