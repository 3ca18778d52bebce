/*
 * Works out the standard directories for each platform without creating them. Linux follows the
 * XDG variables, Windows its application data variables, and any other platform gets the macOS
 * Library layout. Platform and environment are parameters, but the home and temporary folders
 * still come from the running system.
 */
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';

export interface AppPaths {
  configDir: string;
  dataDir: string;
  cacheDir: string;
  sessionDir: string;
  logsDir: string;
  tempDir: string;
}

export function computeDefaultAppPaths(platform = process.platform, env = process.env): AppPaths {
  // An empty variable counts as unset. With XDG_DATA_HOME set to /data the Linux data directory is
  // /data/mirevo; without it, ~/.local/share/mirevo.
  const base = (variable: string, ...underHome: string[]) => env[variable] || join(homedir(), ...underHome);

  if (platform === 'linux') {
    const state = join(base('XDG_STATE_HOME', '.local', 'state'), 'mirevo');
    // The system's temporary folder may be shared between accounts, so the user id is part of the
    // name: user 1000 gets mirevo-1000.
    return {
      configDir: join(base('XDG_CONFIG_HOME', '.config'), 'mirevo'),
      dataDir: join(base('XDG_DATA_HOME', '.local', 'share'), 'mirevo'),
      cacheDir: join(base('XDG_CACHE_HOME', '.cache'), 'mirevo'),
      sessionDir: join(state, 'session'),
      logsDir: join(state, 'logs'),
      tempDir: join(tmpdir(), `mirevo-${process.getuid?.() ?? 'app'}`),
    };
  }

  if (platform === 'win32') {
    const local = join(base('LOCALAPPDATA', 'AppData', 'Local'), 'Mirevo');
    return {
      configDir: join(base('APPDATA', 'AppData', 'Roaming'), 'Mirevo', 'config'),
      dataDir: join(local, 'data'),
      cacheDir: join(local, 'cache'),
      sessionDir: join(local, 'session'),
      logsDir: join(local, 'logs'),
      tempDir: join(tmpdir(), 'mirevo'),
    };
  }

  const library = join(homedir(), 'Library');
  const support = join(library, 'Application Support', 'Mirevo');
  return {
    configDir: join(support, 'config'),
    dataDir: join(support, 'data'),
    cacheDir: join(library, 'Caches', 'Mirevo'),
    sessionDir: join(support, 'session'),
    logsDir: join(library, 'Logs', 'Mirevo'),
    tempDir: join(tmpdir(), 'mirevo'),
  };
}
