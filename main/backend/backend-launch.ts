// What the backend process is started with.
import { randomBytes } from 'node:crypto';
import { DEFAULT_BACKEND_PORT } from '#shared/backend-access';
import type { UserSettingsOverrides } from '#shared/desktop-api';

export type BackendDirectories = Required<UserSettingsOverrides>;

export interface BackendSettings {
  externalUrl?: string;
  development: boolean;
  developmentPort: number;
  aheadOfTime: boolean;
  /** Empty when none is required. */
  token: string;
}

/**
 * Without a fixed token each call draws a new random one, so a caller has to read the settings
 * once and use the same object for the process and for its requests.
 */
export function readBackendSettings(env: NodeJS.ProcessEnv): BackendSettings {
  const externalUrl = env.MIREVO_BACKEND_URL || undefined;
  const development = ['1', 'true', 'yes'].includes(env.MIREVO_DESKTOP_BACKEND_DEV ?? '');
  // An unset variable gives NaN and an empty one 0. The range check below turns both into the
  // default port, as it does 65536.
  const port = Number(env.MIREVO_DESKTOP_BACKEND_PORT);
  // A random token would be unknown to a backend started elsewhere, so an external URL goes
  // without one unless the environment names it.
  const tokenless =
    development || env.MIREVO_DESKTOP_REQUIRE_TOKEN === '0' || (externalUrl && !env.MIREVO_DESKTOP_TOKEN);
  return {
    externalUrl,
    development,
    developmentPort: Number.isInteger(port) && port > 0 && port < 65536 ? port : DEFAULT_BACKEND_PORT,
    aheadOfTime: !development && env.MIREVO_DESKTOP_BACKEND_AOT !== '0',
    token: tokenless ? '' : env.MIREVO_DESKTOP_TOKEN || randomBytes(32).toString('hex'),
  };
}

export function backendArguments(
  { aheadOfTime, development, token }: BackendSettings,
  directories: BackendDirectories,
  jarPath: string,
  port: number,
): string[] {
  // Order matters: JVM options have to precede -jar, and whatever follows the jar path is passed
  // to the program itself.
  return [
    ...(aheadOfTime ? ['-Dspring.aot.enabled=true'] : []),
    '-jar',
    jarPath,
    '--debug=false',
    '--server.address=127.0.0.1',
    `--server.port=${port}`,
    '--mirevo.desktop=true',
    `--mirevo.paths.data-dir=${directories.dataDir}`,
    `--mirevo.paths.cache-dir=${directories.cacheDir}`,
    `--mirevo.paths.temp-dir=${directories.tempDir}`,
    `--mirevo.paths.logs-dir=${directories.logsDir}`,
    `--mirevo.desktop.security.require-token=${token !== ''}`,
    // Every local account can read a command line, so a token travels in the environment only.
    ...(token ? [] : ['--mirevo.desktop.token=']),
    ...(development ? ['--spring.profiles.active=dev'] : []),
  ];
}

export function backendEnvironment(
  { development, token }: BackendSettings,
  hostEnv: NodeJS.ProcessEnv,
  port: number,
): NodeJS.ProcessEnv {
  // The host's variables are spread first so that the entries below win. The undefined value makes
  // spawn leave DEBUG out, and an empty token replaces an inherited one.
  return {
    ...hostEnv,
    DEBUG: undefined,
    MIREVO_DESKTOP: 'true',
    MIREVO_DESKTOP_DEV: String(development),
    MIREVO_DESKTOP_PORT: String(port),
    MIREVO_DESKTOP_REQUIRE_TOKEN: String(token !== ''),
    MIREVO_DESKTOP_TOKEN: token,
  };
}
