// Imported for its effect, before anything else writes. Node waits until a terminal has taken a line: Ctrl+S there, "save"
// everywhere else, would stop the whole program. So a `cat` of its own writes to the terminal, and waits alone.
import { spawn } from 'node:child_process';
import { Socket } from 'node:net';
import { isatty } from 'node:tty';

if (isatty(1) && isatty(2)) {
  // Detached, or Ctrl+C would end it before the last lines.
  const writer = spawn('cat', { stdio: ['pipe', 'inherit', 'inherit'], detached: true });
  writer.on('error', () => {}).unref();
  const { pid, stdin: pipe } = writer;
  if (pid !== undefined && pipe instanceof Socket) {
    pipe.on('error', () => {}).unref();
    for (const name of ['stdout', 'stderr']) Object.defineProperty(process, name, { value: pipe });
  }
}
