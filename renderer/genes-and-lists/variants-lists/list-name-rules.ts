/*
 * Both rules carry one message, so an empty name and a malformed one read alike.
 */
import { pattern, required, schema } from '@angular/forms/signals';

const message = 'Name must start with a letter and contain only letters, numbers, and underscores.';

export const listNameRules = schema<string>((name) => {
  required(name, { message });
  pattern(name, /^[a-zA-Z][a-zA-Z0-9_]*$/, { message });
});
