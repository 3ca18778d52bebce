/*
 * Checks how environment variables become launch settings, how those settings become command-line
 * arguments, and in which order a Java executable is looked for. Settings and arguments are
 * computed from plain objects, without starting a process. The Java lookup runs on empty files in
 * a temporary home, which is enough because it tests only for existence.
 */
import assert from 'node:assert/strict';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { temporaryHome } from '../temporary-home.fixture.ts';
import { backendArguments, readBackendSettings } from './backend-launch.ts';
import { resolveJavaExecutable } from './java-executable.ts';

test('a token is required unless the environment says otherwise', () => {
  // The second row still gets a token because the switch is compared case-sensitively and an empty
  // token counts as unset. The third shows development mode overriding even a fixed token.
  const cases: [NodeJS.ProcessEnv, RegExp][] = [
    [{}, /^[0-9a-f]{64}$/],
    [{ MIREVO_DESKTOP_BACKEND_DEV: 'TRUE', MIREVO_DESKTOP_TOKEN: '' }, /^[0-9a-f]{64}$/],
    [{ MIREVO_DESKTOP_BACKEND_DEV: 'yes', MIREVO_DESKTOP_TOKEN: 'fixed' }, /^$/],
    [{ MIREVO_DESKTOP_REQUIRE_TOKEN: '0' }, /^$/],
    [{ MIREVO_BACKEND_URL: 'http://elsewhere' }, /^$/],
    [{ MIREVO_BACKEND_URL: 'http://elsewhere', MIREVO_DESKTOP_TOKEN: 'fixed' }, /^fixed$/],
  ];
  for (const [env, token] of cases) assert.match(readBackendSettings(env).token, token, JSON.stringify(env));
});

test('development mode runs without token and ahead-of-time code, on its own port', () => {
  const settings = readBackendSettings({ MIREVO_DESKTOP_BACKEND_DEV: '1', MIREVO_DESKTOP_BACKEND_PORT: 'no number' });
  const args = backendArguments(settings, { dataDir: '/d', cacheDir: '/c', tempDir: '/t', logsDir: '/l' }, 'a.jar', 1);

  assert.equal(settings.developmentPort, 7185);
  // Finding -jar in first place proves that the ahead-of-time option, which would stand before it,
  // is absent.
  assert.deepEqual(
    [args[0], ...args.slice(-3)],
    [
      '-jar',
      '--mirevo.desktop.security.require-token=false',
      '--mirevo.desktop.token=',
      '--spring.profiles.active=dev',
    ],
  );
});

test('the runtime is that of the Java home, else a shipped one, else the search path’s', (t) => {
  const root = temporaryHome(t);
  const install = (home: string) => {
    mkdirSync(join(root, home, 'bin'), { recursive: true });
    writeFileSync(join(root, home, 'bin', 'java'), '');
    return join(root, home, 'bin', 'java');
  };
  const resolve = (env = {}) => resolveJavaExecutable(root, env, { platform: 'darwin', arch: 'arm64' });

  const own = install('jdk');
  // A MIREVO_JAVA_HOME without a runtime hides a working JAVA_HOME: the two are alternatives, not
  // successive tries.
  assert.equal(resolve({ MIREVO_JAVA_HOME: root, JAVA_HOME: join(root, 'jdk') }), 'java');
  // Ordered from least to most preferred, so each new install must win over the earlier ones.
  for (const home of ['darwin', 'darwin-arm64', 'darwin-aarch64/Contents/Home', 'darwin-aarch64']) {
    assert.equal(install(`runtime/${home}`), resolve());
  }
  assert.equal(resolve({ MIREVO_JAVA_HOME: '', JAVA_HOME: join(root, 'jdk') }), own);
});
