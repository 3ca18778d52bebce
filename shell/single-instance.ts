// The lock is an abstract unix socket, which the system frees however its holder ends. Every local account can reach
// or take such a socket, so a launch travels as a note in the user's own profile, and the socket only carries its id.
import { createHash, randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { join } from 'node:path';

interface Launch {
  argv: string[];
  cwd: string;
}

const ANSWER_LIMIT_MS = 20_000;

export function socketName(profile: string): string {
  return `\0mirevo-${process.getuid?.()}-${createHash('sha256').update(profile).digest('hex').slice(0, 32)}`;
}

const notePath = (profile: string, id: string) => join(profile, `launch-${id}.json`);

function takeNote(profile: string, id: string): Launch | undefined {
  const path = notePath(profile, id);
  if (!/^[\w-]+$/.test(id) || !existsSync(path)) return undefined;
  const launch: Launch = JSON.parse(readFileSync(path, 'utf8'));
  rmSync(path);
  return launch;
}

/** A holder that is leaving keeps a launch waiting, untaken, until it has ended. */
export function takeInstanceLock(
  profile: string,
  onLaunch: (launch: Launch) => void,
  isLeaving = () => false,
): Server | undefined {
  const server = createServer((socket) => {
    socket.on('error', () => undefined);
    socket.once('data', (id) => {
      if (isLeaving()) return;
      const launch = takeNote(profile, String(id));
      socket.destroy();
      if (launch) onLaunch(launch);
    });
  });
  // A unix socket is bound at once, so `listening` already tells what the error will.
  server.on('error', () => undefined).listen(socketName(profile));
  return server.listening ? server : undefined;
}

export async function handOverLaunch(profile: string, launch: Launch): Promise<'taken' | 'lock-free'> {
  const id = randomUUID();
  writeFileSync(notePath(profile, id), JSON.stringify(launch), { mode: 0o600 });
  const socket = connect({ path: socketName(profile), signal: AbortSignal.timeout(ANSWER_LIMIT_MS) }).resume();
  socket.write(id);
  await once(socket, 'close').catch(() => undefined);
  if (!takeNote(profile, id)) return 'taken';
  if (takeInstanceLock(profile, () => undefined)?.close()) return 'lock-free';
  throw new Error('Mirevo seems to be running, but does not answer. End it and try again.');
}
