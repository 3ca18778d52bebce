// The lock is an abstract unix socket, which the system frees however its holder ends.
import { createHash, randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { isRecord, isTextList, parseJson } from '#shared/json';

function socketName(profile: string): string {
  return `\0mirevo-${process.getuid?.()}-${createHash('sha256').update(profile).digest('hex').slice(0, 32)}`;
}

/** Every local account can reach such a socket; only this user can read the key. */
const keyPath = (profile: string) => join(profile, 'instance-key');

export function takeInstanceLock(
  profile: string,
  onLaunch: (argv: string[], workingDirectory: string) => void,
): Server | undefined {
  if (!existsSync(keyPath(profile))) writeFileSync(keyPath(profile), randomUUID(), { mode: 0o600 });

  const server = createServer(async (socket) => {
    const launch = parseJson(await text(socket).catch(() => ''));
    if (!isRecord(launch) || launch.key !== readFileSync(keyPath(profile), 'utf8')) return;
    if (isTextList(launch.argv) && typeof launch.cwd === 'string') onLaunch(launch.argv, launch.cwd);
  });
  // A unix socket is bound at once, so `listening` already tells what the error will.
  server.on('error', () => undefined).listen(socketName(profile));
  return server.listening ? server : undefined;
}

export async function handOverLaunch(profile: string): Promise<void> {
  const launch = { key: readFileSync(keyPath(profile), 'utf8'), argv: process.argv, cwd: process.cwd() };
  await once(connect(socketName(profile)).end(JSON.stringify(launch)), 'finish');
}
