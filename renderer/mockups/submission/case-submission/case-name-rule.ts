/*
 * Holds one pattern for case names and offers it as a yes-or-no check and as a form rule.
 */
import { pattern, type SchemaPath } from '@angular/forms/signals';

const NAME = /^[\w.-]+$/;

export function isCaseName(text: string): boolean {
  return NAME.test(text);
}

export function caseNameRule(path: SchemaPath<string>): void {
  pattern(path, NAME, { message: 'Must contain only letters, numbers, hyphens, dots, and underscores.' });
}
