// Watches over a reader from a second thread, as the first may be in a loop that never ends.
import { parentPort } from 'node:worker_threads';
import { MEGABYTE } from '../http/http-error.ts';

const LOOK_MS = 50;
/** With what the process takes by itself. */
const MOST_BYTES = 1536 * MEGABYTE;

let looking: NodeJS.Timeout | undefined;

/** How long the next job may compute, or nothing once it has ended. */
parentPort?.on('message', (computingMs?: number) => {
  clearInterval(looking);
  if (computingMs === undefined) return;
  const before = process.cpuUsage();
  looking = setInterval(() => {
    // Of all threads: unpacking has its own, and waiting for a slow disk takes none.
    const { user, system } = process.cpuUsage(before);
    if (user + system > 1000 * computingMs || process.memoryUsage.rss() > MOST_BYTES) {
      // Ends a loop too. SIGKILL would look as if the system had ended it for want of memory.
      process.kill(process.pid, 'SIGALRM');
    }
  }, LOOK_MS);
});
