// How filter presets and view presets are named: a namespace, "/" and a short name.

export type PresetNameMessages = Record<'required' | 'tooLong' | 'pattern', string> & { noNamespace?: string };

/**
 * The 20 is written out in both sets of messages, so it has to follow `MAX_PRESET_NAME_LENGTH`.
 */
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

export function namespaceOf(fullName: string): string {
  return fullName.split('/')[0]?.trim() ?? '';
}

/**
 * The id is the full name, so another namespace or name means another id.
 */
export function presetIdentity(namespace: string, name: string) {
  const fullName = `${namespace}/${name}`;
  return { id: fullName, namespace, name, fullName };
}
