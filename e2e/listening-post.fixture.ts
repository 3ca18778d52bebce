import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { createServer } from 'node:net';

/** Stands for the outside world: keeps whatever is sent to its port, by TCP or UDP. Use with `using`. */
export async function listeningPost() {
  const heard: string[] = [];
  const hear = (bytes: Buffer) => heard.push(bytes.toString());
  const tcp = createServer((socket) =>
    socket
      .on('error', () => undefined)
      .on('data', hear)
      .unref(),
  );
  await once(tcp.listen(0, '127.0.0.1'), 'listening');
  const bound = tcp.address();
  const port = typeof bound === 'object' ? bound?.port : undefined;
  const udp = createSocket({ type: 'udp4', reuseAddr: true }, hear).bind(port, '127.0.0.1');
  await once(udp, 'listening');
  return {
    address: `127.0.0.1:${port}`,
    heard,
    [Symbol.dispose]() {
      tcp.close();
      udp.close();
    },
  };
}
