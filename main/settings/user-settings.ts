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

/** A missing or damaged file reads as empty: it is read before anything could show an error. */
function readSettings(): Record<string, unknown> {
  try {
    const settings = parseJson(readFileSync(userSettingsPath(), 'utf8'));
    return isRecord(settings) ? settings : {};
  } catch {
    return {};
  }
}

function load(section: Section): Record<string, string> {
  const stored = readSettings()[section];
  const members = Object.entries(isRecord(stored) ? stored : {});
  return Object.fromEntries(members.flatMap(([key, value]) => (typeof value === 'string' ? [[key, value]] : [])));
}

function save(section: Section, record: object): void {
  const path = userSettingsPath();
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(`${path}.new`, JSON.stringify({ ...readSettings(), [section]: record }, null, 2), { flush: true });
  renameSync(`${path}.new`, path);
}

export const loadUserSettingsOverrides = (): UserSettingsOverrides => load('overrides');
export const saveUserSettingsOverrides = (overrides: UserSettingsOverrides): void => save('overrides', overrides);

export const loadUpdatePreferences = (): UpdatePreferences => load('updates');
export const saveUpdatePreferences = (preferences: UpdatePreferences): void => save('updates', preferences);

export const loadVcfOpenStrategyPreferences = (): VcfOpenStrategyPreferences => load('vcfOpenStrategies');
export const saveVcfOpenStrategyPreferences = (preferences: VcfOpenStrategyPreferences): void =>
  save('vcfOpenStrategies', preferences);
