// What the host keeps between launches: one JSON file in the configuration directory, which is never overridden.
import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { UserSettingsOverrides, VcfOpenStrategyPreferences } from '#shared/desktop-api';
import { isRecord, parseJson } from '#shared/json';
import { computeDefaultAppPaths } from './default-app-paths.ts';

export interface UpdatePreferences {
  skippedVersion?: string;
}

type Section = 'overrides' | 'updates' | 'vcfOpenStrategies';

export function userSettingsPath(): string {
  return join(computeDefaultAppPaths().configDir, 'settings.json');
}

/** Undefined for a file that cannot be understood. */
function readSettings(): Record<string, unknown> | undefined {
  let text: string;
  try {
    text = readFileSync(userSettingsPath(), 'utf8');
  } catch (error) {
    return isRecord(error) && error['code'] === 'ENOENT' ? {} : undefined;
  }
  // Trimmed of the mark, too, that some editors put first.
  const trimmed = text.trim();
  const settings = trimmed === '' ? {} : parseJson(trimmed);
  return isRecord(settings) ? settings : undefined;
}

/** Empty unless the file is damaged: the user's own directories are then unknown, and no others may take their place. */
export function userSettingsProblem(): string {
  if (readSettings()) return '';
  return `The settings in ${userSettingsPath()} cannot be read. Correct the file, or delete it to start with the standard directories. Nothing was changed.`;
}

function load(section: Section): Record<string, string> {
  // Read before anything could show an error: the start then shows `userSettingsProblem`.
  const stored = readSettings()?.[section];
  const members = Object.entries(isRecord(stored) ? stored : {});
  return Object.fromEntries(members.flatMap(([key, value]) => (typeof value === 'string' ? [[key, value]] : [])));
}

function save(section: Section, record: object): void {
  const path = userSettingsPath();
  const settings = readSettings();
  if (!settings) throw new Error(userSettingsProblem());
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(`${path}.new`, JSON.stringify({ ...settings, [section]: record }, null, 2), { flush: true });
  renameSync(`${path}.new`, path);
}

export const loadUserSettingsOverrides = (): UserSettingsOverrides => load('overrides');
export const saveUserSettingsOverrides = (overrides: UserSettingsOverrides): void => save('overrides', overrides);

export const loadUpdatePreferences = (): UpdatePreferences => load('updates');
export const saveUpdatePreferences = (preferences: UpdatePreferences): void => save('updates', preferences);

export const loadVcfOpenStrategyPreferences = (): VcfOpenStrategyPreferences => load('vcfOpenStrategies');
export const saveVcfOpenStrategyPreferences = (preferences: VcfOpenStrategyPreferences): void =>
  save('vcfOpenStrategies', preferences);
