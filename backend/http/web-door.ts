import { hash } from 'node:crypto';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import type { Caller, Client } from './caller.ts';
import type { Door, Visit } from './door.ts';
import { HttpError } from './http-error.ts';
import { servePackagedPage } from './packaged-page.ts';

export const SIGN_IN_COOKIE = 'mirevo_session';

/** The longest that browsers keep a cookie. It is the service that ends an unused sign-in. */
const COOKIE_SECONDS = 400 * 24 * 3600;

const HEADERS = {
  // Mailed links carry their secret in the address.
  'Referrer-Policy': 'same-origin',
  'X-Frame-Options': 'SAMEORIGIN',
};

export interface Credentials {
  signIns: { findCaller(cookie: string, client: Client): Caller | undefined };
  apiKeys: { findCaller(email: string, key: string, client: Client): Caller | undefined };
}

/** The door of browsers and scripts: the portal's page at "/", and the routes for whoever has a cookie or an API key. */
export function webDoor(pageFolder: string, { signIns, apiKeys }: Credentials): Door {
  return {
    source: 'WEB',

    admit(visit) {
      const { host = '', origin, 'sec-fetch-site': site = 'none' } = visit.headers;
      const ownHosts = ['127.0.0.1', 'localhost'].map((name) => new URL(`http://${name}:${visit.port}`).host);
      if (!ownHosts.includes(host.toLowerCase())) {
        throw new HttpError(403, 'The web portal answers only at its loopback address.');
      }
      // A page on another port counts as the same site, so the cookie's SameSite does not keep it out.
      const foreignOrigin = origin !== undefined && origin !== originOf(visit);
      if (foreignOrigin || (isForApi(visit) && site !== 'same-origin' && site !== 'none')) {
        throw new HttpError(403, 'The web portal does not answer requests from other pages.');
      }
      const headers = new Headers(HEADERS);
      if (secretsIn(visit).length > 1) {
        for (const path of pathsAbove(visit.url.pathname)) headers.append('Set-Cookie', signInCookie(undefined, path));
      }
      return headers;
    },

    answerItself(visit) {
      if (isForApi(visit) || !['GET', 'HEAD'].includes(visit.method)) return undefined;
      return servePackagedPage(pageFolder, visit.url.href, originOf(visit)).then((file) => unlessKnown(file, visit));
    },

    identify(visit) {
      const { client } = visit;
      const { authorization } = visit.headers;
      if (authorization === undefined) {
        const [secret, another] = secretsIn(visit);
        // A page on another port of this computer can set one of its own: the user's patients would go to its account.
        if (another)
          throw new HttpError(401, 'This browser has sent two sign-ins at once. Both are ended: sign in again.');
        return secret ? signIns.findCaller(secret, client) : undefined;
      }
      const pair = Buffer.from(/^Basic +(\S+)$/i.exec(authorization)?.[1] ?? '', 'base64').toString();
      const [email = '', key = ''] = pair.split(':');
      const caller = apiKeys.findCaller(email, key, { ...client, source: 'API' });
      if (!caller) throw new HttpError(401, 'The e-mail address or the API key is wrong.');
      return caller;
    },
  };
}

/** A file that may change under its name is sent again only when it has. */
async function unlessKnown(file: Response, visit: Visit): Promise<Response> {
  const { headers } = file;
  if (headers.get('Cache-Control') !== 'no-store') return file;
  // Of a page, the browser would also keep what it shows of patients, for its Back button.
  if (headers.get('Content-Type')?.startsWith('text/html')) return file;
  const content = await file.bytes();
  const tag = `"${hash('sha256', content)}"`;
  headers.set('Cache-Control', 'no-cache');
  headers.set('ETag', tag);
  return visit.headers['if-none-match'] === tag
    ? new Response(null, { status: 304, headers })
    : new Response(content, { headers });
}

/** The value of a Set-Cookie header. Without a secret it takes the cookie away. */
export function signInCookie(secret: string | undefined, path = BACKEND_BASE_PATH): string {
  const seconds = secret ? COOKIE_SECONDS : 0;
  return `${SIGN_IN_COOKIE}=${secret ?? ''}; HttpOnly; SameSite=Strict; Path=${path}; Max-Age=${seconds}`;
}

function secretsIn({ headers: { cookie = '' } }: Visit): string[] {
  const name = `${SIGN_IN_COOKIE}=`;
  const pairs = cookie.split(';').map((pair) => pair.trim());
  return pairs.filter((pair) => pair.startsWith(name) && pair !== name).map((pair) => pair.slice(name.length));
}

/** Where a cookie that was sent to this address may belong. No address of ours has as many segments. */
function pathsAbove(path: string): string[] {
  const segments = path.split('/').filter(Boolean).slice(0, 20);
  const above = segments.map((_, index) => `/${segments.slice(0, index + 1).join('/')}`);
  return ['/', ...above, ...above.map((one) => `${one}/`)];
}

const originOf = ({ headers }: Visit) => `http://${headers.host}`.toLowerCase();

const isForApi = ({ url }: Visit) => `${url.pathname}/`.startsWith(`${BACKEND_BASE_PATH}/`);
