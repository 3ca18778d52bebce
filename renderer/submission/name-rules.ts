/*
 * Holds the naming rules of the submission forms: a kind such as 'Sample', an underscore, then at
 * least one more character. The rules attach to a form path, while `isSampleName` and
 * `repeatedNames` test plain strings.
 */
import { pattern, required, type SchemaPath } from '@angular/forms/signals';

/** What a name begins with. */
type Named = 'Sample' | 'Project' | 'Trio' | 'Pair' | 'Joint';

/**
 * 'Sample_A1' passes; 'Sample_' and 'Sample_A-1' do not.
 */
const formOf = (kind: Named) => new RegExp(`^${kind}_\\w+$`);
export const inWords = (kind: Named) => `start with '${kind}_' and contain only letters, numbers, and underscores.`;

export const DEFAULT_PROJECT = 'Project_Default';

export const SAMPLE_NAME_MESSAGE = `Must ${inWords('Sample')}`;

export function isSampleName(text: string): boolean {
  return formOf('Sample').test(text);
}

/**
 * Gives each name that occurs again, once: 'a', 'b', 'a', '' yields just 'a', since empty names
 * are passed over.
 */
export function repeatedNames(names: readonly string[]): ReadonlySet<string> {
  return new Set(names.filter((name, index) => name !== '' && names.indexOf(name) !== index));
}

export function nameRule(path: SchemaPath<string>, kind: Named, message?: string): void {
  pattern(path, formOf(kind), { message });
}

export function sampleNameRule(path: SchemaPath<string>): void {
  nameRule(path, 'Sample', SAMPLE_NAME_MESSAGE);
}

/** An empty one gets a name of its own. */
export function optionalNameRule(path: SchemaPath<string>, kind: Named): void {
  nameRule(path, kind, `If provided, must ${inWords(kind)}`);
}

/** The older upload pages also take hyphens, as the service does. `subject` begins the messages. */
export function hyphenatedNameRule(path: SchemaPath<string>, kind: Named, subject = 'Name'): void {
  const message = `${subject} must start with '${kind}_' and contain only letters, numbers, underscores, and hyphens.`;
  // Needed beside the pattern, which lets an empty value pass.
  required(path, { message: `${subject} is required.` });
  pattern(path, new RegExp(`^${kind}_[\\w-]+$`), { message });
}
