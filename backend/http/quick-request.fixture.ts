import { Agent, request, type IncomingHttpHeaders } from 'node:http';

export interface QuickAnswer {
  status: number | undefined;
  headers: IncomingHttpHeaders;
  text: string;
}

const agent = new Agent({ keepAlive: true, maxSockets: 8 });

/** For tests that ask thousands of times: `fetch` costs several times as much as the service's answer. */
export function quickRequest(
  url: string,
  { method, headers, body = '' }: { method: string; headers: Record<string, string>; body?: string | Buffer },
): Promise<QuickAnswer> {
  // Node leaves it out of a DELETE, whose body would then pass for the next request.
  const options = { method, agent, headers: { ...headers, 'Content-Length': Buffer.byteLength(body) } };
  return new Promise((resolve, reject) => {
    request(url, options, (response) => {
      const { statusCode: status, headers } = response;
      let text = '';
      response
        .setEncoding('utf8')
        .on('data', (piece: string) => (text += piece))
        .on('end', () => resolve({ status, headers, text }))
        .on('error', reject);
    })
      .on('error', reject)
      .end(body);
  });
}
