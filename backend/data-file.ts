import { join } from 'node:path';

/** A file of `backend/data`. The build copies that folder beside the bundle, so the same rule finds it there. */
export function dataFile(name: string): string {
  return join(import.meta.dirname, 'data', name);
}
