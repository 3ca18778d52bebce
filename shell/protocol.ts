// Chromium knows no schemes of ours, so `scheme://host/` is served as `http://scheme.host/`, without any socket.
// The host sees only the first form and the page only the second.
import type { Protocol } from 'devtools-protocol';
import { chromium } from './chromium.ts';
import { whileAlive } from './devtools-connection.ts';

type Handler = (request: Request) => Response | Promise<Response>;

const HOST = 'localhost';
const handlers = new Map<string, Handler>();
let installed: Promise<unknown> | undefined;

const browserOrigin = (scheme: string) => `http://${scheme}.${HOST}`;

function swapPrefix(url: string, swap: (hostForm: string, browserForm: string) => [string, string]): string {
  for (const scheme of handlers.keys()) {
    const [from, to] = swap(`${scheme}://${HOST}/`, `${browserOrigin(scheme)}/`);
    if (url.startsWith(from)) return to + url.slice(from.length);
  }
  return url;
}

export const toHostUrl = (url: string): string => swapPrefix(url, (hostForm, browserForm) => [browserForm, hostForm]);

export async function toBrowserUrl(url: string): Promise<string> {
  await installed;
  return swapPrefix(url, (hostForm, browserForm) => [hostForm, browserForm]);
}

async function answer({ requestId, request }: Protocol.Fetch.RequestPausedEvent): Promise<void> {
  const { browser } = chromium();
  try {
    const url = new URL(toHostUrl(request.url));
    const response = (await handlers.get(url.protocol.slice(0, -1))?.(new Request(url))) ?? Response.error();
    await browser.send('Fetch.fulfillRequest', {
      requestId,
      responseCode: response.status,
      responseHeaders: [...response.headers].map(([name, value]) => ({ name, value })),
      body: Buffer.from(await response.arrayBuffer()).toString('base64'),
    });
  } catch {
    await browser.send('Fetch.failRequest', { requestId, errorReason: 'Failed' });
  }
}

function decide(paused: Protocol.Fetch.RequestPausedEvent): Promise<unknown> {
  const { browser, isRefused } = chromium();
  const { requestId, frameId, request } = paused;
  // A refused window waits to be closed, but any other debugger may wake it first.
  if (isRefused(frameId)) return browser.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
  return toHostUrl(request.url) === request.url ? browser.send('Fetch.continueRequest', { requestId }) : answer(paused);
}

export const protocol = {
  /** A name under "localhost" is a secure context with storage of its own: it has every privilege already. */
  registerSchemesAsPrivileged: () => undefined,
  handle: (scheme: string, handler: Handler): void => {
    const { browser } = chromium();
    if (handlers.size === 0) browser.on('Fetch.requestPaused', (paused) => whileAlive(decide(paused)));
    handlers.set(scheme, handler);

    const origin = browserOrigin(scheme);
    // Chromium takes a page that no socket served for a public one, and would refuse it the loopback address.
    // Its versions know these permissions under different names, so each is asked for by itself.
    const permissions = [
      'localNetworkAccess',
      'loopbackNetwork',
      'clipboardReadWrite',
      'clipboardSanitizedWrite',
    ] as const;
    installed = Promise.allSettled([
      browser.send('Browser.grantPermissions', { origin, permissions: [...permissions] }),
      browser.send('Fetch.enable', {
        patterns: [
          ...[...handlers.keys()].map((name) => ({ urlPattern: `${browserOrigin(name)}/*` })),
          { resourceType: 'Document' },
        ],
      }),
    ]);
  },
} satisfies Pick<Electron.Protocol, 'registerSchemesAsPrivileged' | 'handle'>;
