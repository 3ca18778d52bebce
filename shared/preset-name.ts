/**
 * Limits preset names to 1 to 20 ASCII letters, digits, underscores and hyphens.
 */
export const MAX_PRESET_NAME_LENGTH = 20;

export function isValidPresetName(name: string): boolean {
  return name.length <= MAX_PRESET_NAME_LENGTH && /^[a-zA-Z0-9_-]+$/.test(name);
}
