// Plain JavaScript: the set-up runs on whichever Node.js the machine has.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

export const STILL_RUNS = 'Mirevo still runs, with its window or as the portal. Quit it, and start it again.';

/**
 * Whether a service that was built in this folder runs. It loads much of its program late, and would go on with another
 * version's: it then takes sound files for damaged.
 */
export function isServiceRunning(folder) {
  const program = join(folder, 'dist/resources/backend/mirevo-local-backend.jar');
  try {
    return readdirSync('/proc')
      .filter((name) => /^\d+$/.test(name))
      .some((pid) => argumentsOf(pid).includes(program));
  } catch {
    return false;
  }
}

function argumentsOf(pid) {
  try {
    return readFileSync(`/proc/${pid}/cmdline`, 'utf8').split('\0');
  } catch {
    // It has ended meanwhile.
    return [];
  }
}
