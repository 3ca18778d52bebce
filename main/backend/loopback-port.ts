import { once } from 'node:events';
import { createServer } from 'node:net';

/** Listens on the port for a moment (0: on any free one) and returns it; rejects when it is taken. */
export async function probeLoopbackPort(port: number): Promise<number> {
  await using server = createServer().listen(port, '127.0.0.1');
  await once(server, 'listening');
  const address = server.address();
  return typeof address === 'object' && address ? address.port : port;
}

export function isFree(port: number): Promise<boolean> {
  return probeLoopbackPort(port).then(
    () => true,
    () => false,
  );
}
