// How filter presets and view presets are named: a namespace, "/" and a short name.
import { isValidPresetName, MAX_PRESET_NAME_LENGTH } from '#shared/preset-name';

export type PresetNameMessages = Record<'required' | 'tooLong' | 'pattern', string>;

export const SHORT_NAME_MESSAGES: PresetNameMessages = {
  required: 'Filter name is required',
  tooLong: 'Maximum 20 characters',
  pattern: 'Only letters, numbers, hyphens and underscores allowed',
};

export const LONG_NAME_MESSAGES: PresetNameMessages = {
  required: 'Name is required.',
  tooLong: 'Name cannot be longer than 20 characters.',
  pattern: 'Name can only contain letters, numbers, underscores, or hyphens.',
};

/** The message of each rule that the name breaks. */
export function presetNameFaults(name: string, messages: PresetNameMessages): string[] {
  if (name === '') return [messages.required];
  if (name.length > MAX_PRESET_NAME_LENGTH) return [messages.tooLong, messages.pattern];
  return isValidPresetName(name) ? [] : [messages.pattern];
}

export function namespaceOf(fullName: string): string {
  return fullName.split('/')[0]?.trim() ?? '';
}

export function presetIdentity(namespace: string, name: string) {
  const fullName = `${namespace}/${name}`;
  return { id: fullName, namespace, name, fullName };
}
