/*
 * Settles which directories the application uses and creates them. `computeAppPaths` lays the
 * user's overrides over the platform defaults, and `createDirectories` returns its failures as
 * text, so that the caller can show them later.
 */
import { accessSync, constants, mkdirSync } from 'node:fs';
import { isAbsolute } from 'node:path';
import { errorMessage } from '#shared/error-message';
import { isPlanted } from '../../backend/scratch-folder.ts';
import { computeDefaultAppPaths, type AppPaths } from './default-app-paths.ts';
import { loadUserSettingsOverrides } from './user-settings.ts';

export function computeAppPaths(): AppPaths {
  const paths = computeDefaultAppPaths();
  const overrides = loadUserSettingsOverrides();
  // The configuration directory is left out because the file holding the overrides lies in it. An
  // empty override falls through to the default.
  for (const key of ['dataDir', 'cacheDir', 'tempDir', 'logsDir'] as const) paths[key] = overrides[key] || paths[key];
  return paths;
}

/** Creates every directory it can, and returns what is wrong with the others, a line each (empty when all is well). */
export function createDirectories(paths: Partial<AppPaths>): string {
  const problems: string[] = [];
  for (const path of Object.values(paths).filter(Boolean)) {
    try {
      if (!isAbsolute(path)) throw new Error('it is not an absolute path');
      // The mode applies to directories made here. An existing one passes unchanged, so its owner
      // and write access are checked afterwards.
      mkdirSync(path, { recursive: true, mode: 0o700 });
      if (isPlanted(path)) throw new Error('it belongs to another account');
      accessSync(path, constants.W_OK);
    } catch (error) {
      problems.push(`The directory ${path} cannot be used: ${errorMessage(error)}`);
    }
  }
  return problems.join('\n');
}
