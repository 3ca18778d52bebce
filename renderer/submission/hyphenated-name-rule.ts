import { pattern, required, type SchemaPath } from '@angular/forms/signals';

const FORMS = { Project_: /^Project_[\w-]+$/, Sample_: /^Sample_[\w-]+$/ };

/** The older upload pages, unlike the newer one, also take hyphens in names. `subject` begins the messages. */
export function hyphenatedNameRule(path: SchemaPath<string>, prefix: keyof typeof FORMS, subject = 'Name'): void {
  const message = `${subject} must start with '${prefix}' and contain only letters, numbers, underscores, and hyphens.`;
  required(path, { message: `${subject} is required.` });
  pattern(path, FORMS[prefix], { message });
}
