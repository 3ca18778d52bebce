import { pattern, type SchemaPath } from '@angular/forms/signals';

/** What the submission page asks of names. The service also takes hyphens. */
const FORMS = { Sample: /^Sample_\w+$/, Project: /^Project_\w+$/, Trio: /^Trio_\w+$/ };

export const DEFAULT_PROJECT = 'Project_Default';

type Named = keyof typeof FORMS;

const formOf = (prefix: Named) => `start with '${prefix}_' and contain only letters, numbers, and underscores.`;

export const SAMPLE_NAME_MESSAGE = `Must ${formOf('Sample')}`;

export function isSampleName(text: string): boolean {
  return FORMS.Sample.test(text);
}

export const REPEATED_NAME_MESSAGE = 'Another sample here has this name, and lists tell patients apart by it.';

export function repeatedNames(names: readonly string[]): ReadonlySet<string> {
  return new Set(names.filter((name, index) => name !== '' && names.indexOf(name) !== index));
}

export function sampleNameRule(path: SchemaPath<string>): void {
  pattern(path, FORMS.Sample, { message: SAMPLE_NAME_MESSAGE });
}

/** An empty one gets a name of its own. */
export function optionalNameRule(path: SchemaPath<string>, prefix: Exclude<Named, 'Sample'>): void {
  pattern(path, FORMS[prefix], { message: `If provided, must ${formOf(prefix)}` });
}
