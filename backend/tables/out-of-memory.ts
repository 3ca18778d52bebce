import { errorMessage } from '#shared/error-message';
import { HttpError } from '../http/http-error.ts';

/** Neither the engine nor the runtime has one code for it. */
const OUT_OF_MEMORY = /out of memory|insufficient memory|allocation failed|failed to allocate|bad_alloc/i;

/** Ask before blaming a file: whoever is told that it is damaged throws a sound file away. */
export function throwIfOutOfMemory(error: unknown): void {
  if (!OUT_OF_MEMORY.test(errorMessage(error))) return;
  throw new HttpError(507, 'There is not enough memory for this. Close other files, or ask for fewer rows or columns.');
}
