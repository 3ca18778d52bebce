import { realpath } from 'node:fs/promises';
import { connect } from 'node:net';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';

/**
 * Hands a command line to the browser that runs on this profile, as a second launch of its program does after most of a
 * start. Resolves to whether the browser has taken it.
 */
export async function handOverCommandLine(profile: string, command: string[]): Promise<boolean> {
  try {
    const socket = connect(await realpath(join(profile, 'SingletonSocket')));
    socket.end(['START', process.cwd(), ...command].join('\0'));
    return (await text(socket)) === 'ACK';
  } catch {
    return false;
  }
}
