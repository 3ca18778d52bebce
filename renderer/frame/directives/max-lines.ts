/*
 * Rejects text of more lines than the limit; "\r\n" counts once, empty passes.
 */
import type { AbstractControl, ValidatorFn } from '@angular/forms';

export function maxLines(limit: number): ValidatorFn {
  return ({ value }: AbstractControl<string | null | undefined>) =>
    value && value.split(/\r\n|\r|\n/).length > limit ? { maxLines: { value } } : null;
}
