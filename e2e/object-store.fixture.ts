/*
 * Runs a small HTTP server on the local machine for the parts and intercepts three requests of the
 * page: its main script, the opening of an upload and its completion. A random key made at the
 * opening links the part addresses, the stored bytes and the completion. Call it before the portal
 * is loaded, because the script is changed on its way to the page.
 */
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { createServer, type IncomingMessage } from 'node:http';
import { buffer } from 'node:stream/consumers';
import { setTimeout } from 'node:timers/promises';
import type { Page } from '@playwright/test';

interface Opening {
  fileName: string;
  fileSize: number;
  metadata: { analysisId: string };
}

interface Arriving extends Opening {
  parts: Buffer[];
}

/**
 * Turns the built portal to uploads through an object store, and stands in for one that a bad line leads to: it drops
 * every third part request and refuses every fifth. `keep` gets each completed file. Use with `await using`.
 */
export async function standInForObjectStore(page: Page, keep: (sampleId: string, file: File) => Promise<unknown>) {
  const uploads = new Map<string, Arriving>();
  const seen = { requests: 0, open: 0, mostOpen: 0 };
  const partBytes = 1000;

  // Splits /key/2 into the key and the index 2. A refused part is not stored, so it stays absent
  // until it is sent again.
  async function take(request: IncomingMessage): Promise<number> {
    const [, key = '', index] = request.url?.split('/') ?? [];
    const bytes = await buffer(request);
    // Holds each part for a moment, so that parallel requests overlap and show up in mostOpen.
    await setTimeout(20);
    const upload = uploads.get(key);
    if (!upload) return 404;
    if (seen.requests % 5 === 0) return 503;
    upload.parts[Number(index)] = bytes;
    return 200;
  }

  const server = createServer((request, response) => {
    response.setHeaders(
      new Headers({
        'Access-Control-Allow-Origin': request.headers.origin ?? '',
        'Access-Control-Allow-Methods': 'PUT',
        // With credentials or any other header, the browser itself refuses to send the part.
        'Access-Control-Allow-Headers': 'Content-Type',
      }),
    );
    // Preflight requests are answered before the counters, which therefore count parts only.
    if (request.method === 'OPTIONS') {
      response.end();
      return;
    }
    seen.requests++;
    seen.open++;
    seen.mostOpen = Math.max(seen.mostOpen, seen.open);
    // The close event comes for answered and for dropped requests alike, so open goes down in both
    // cases.
    response.once('close', () => seen.open--);
    if (seen.requests % 3 === 0) request.destroy();
    else void take(request).then((status) => response.writeHead(status).end());
  });
  // Port 0 lets the system choose a free port, which is known only once the server listens.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const address = server.address();
  const port = typeof address === 'object' ? address?.port : undefined;

  await page.route('**/main-*.js', async (route) => {
    const script = await (await route.fetch()).text();
    await route.fulfill({ contentType: 'text/javascript', body: script.replace('useS3:!1', 'useS3:!0') });
  });
  await page.route('**/api-x/v2/s3/initiate-upload', async (route) => {
    const opening: Opening = route.request().postDataJSON();
    const key = randomUUID();
    uploads.set(key, { ...opening, parts: [] });
    // The last part may be shorter: 2500 bytes give three addresses, with indexes 0 to 2.
    const presignedUrls = Array.from(
      { length: Math.ceil(opening.fileSize / partBytes) },
      (_, index) => `http://127.0.0.1:${port}/${key}/${index}`,
    );
    const contentType = 'application/octet-stream';
    await route.fulfill({
      json: { uploadId: key, presignedUrls, key, chunkSize: partBytes, contentType, multipart: true },
    });
  });
  await page.route('**/api-x/v2/s3/complete-upload', async (route) => {
    const { key, parts }: { key: string; parts: { partNumber: number }[] } = route.request().postDataJSON();
    const upload = uploads.get(key);
    // Part numbers start at 1 and the stored indexes at 0. A part that never arrived counts as
    // empty, so the file comes out too short.
    const bytes = parts.map(({ partNumber }) => upload?.parts[partNumber - 1] ?? Buffer.of());
    if (upload)
      await keep(
        upload.metadata.analysisId,
        new File(
          bytes.map((one) => new Uint8Array(one)),
          upload.fileName,
        ),
      );
    // Answered only after keep has finished, so the file is stored by the time the page sees the
    // upload completed.
    await route.fulfill({ json: {} });
  });

  return {
    seen,
    async [Symbol.asyncDispose]() {
      // Connections kept alive would hold up the closing, so they are ended as well.
      server.close().closeAllConnections();
      await once(server, 'close');
    },
  };
}
