/*
 * Runs a real server behind the desktop door and asks it over HTTP. The routes echo a request,
 * serve a file from a temporary folder, refuse or break, so each kind of answer can be provoked.
 * The tests go from who is let in, through the headers that a page in a browser needs, to refusals
 * and byte ranges. They share the one server and folder, which are removed after the last test.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { get } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import * as v from 'valibot';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { backendBaseUrl, DESKTOP_TOKEN_HEADER } from '#shared/backend-access';
import { readSettings } from '../settings.ts';
import { desktopDoor } from './desktop-door.ts';
import { person } from './door.fixture.ts';
import { fileResponse } from './file-response.ts';
import { HttpError } from './http-error.ts';
import { route } from './route.ts';
import { listen } from './server.ts';

const PAGE = 'http://mirevo.localhost';
const folder = await mkdtemp(join(tmpdir(), 'mirevo-http-'));
// Ten bytes, each the digit of its own position, so a served range can be read off its text.
await writeFile(join(folder, 'digits'), '0123456789');

/**
 * The extra `rowCount` shows whether details of an error reach the caller beside its sentence.
 */
const refuse = () => Promise.reject(new HttpError(409, 'Not now.', { rowCount: 3 }));
/**
 * A low limit, so that a body of a million characters is already too large.
 */
const echo = endpoint('POST', '/echo/:id', { body: v.unknown(), maxBodyMegabytes: 0.5, answer: answers<object>() });
const answer = answersBytes;
const routes = [
  route(echo, 'desktop', ({ params, body }) => ({ id: params.id, body })),
  route(endpoint('GET', '/file/:name', { answer }), 'signed-in', ({ params, headers }) =>
    fileResponse(join(folder, params.name), 'text/plain', headers.range),
  ),
  route(endpoint('GET', '/refused', { answer }), 'anyone', refuse),
  route(endpoint('GET', '/refused-plainly', { answer, plainErrors: true }), 'anyone', refuse),
  route(endpoint('GET', '/broken', { answer }), 'anyone', () => JSON.parse('{')),
];
const door = desktopDoor({ token: 'secret', allowedOrigins: [PAGE] }, () => person(1, 'desktop'));
/**
 * Port 0 lets the system choose a free one, which `server.port` then tells.
 */
const server = await listen({ port: 0, door, routes, uploadDir: folder });
after(() => Promise.all([server.close(), rm(folder, { recursive: true })]));

const url = (path: string) => backendBaseUrl(server.port) + path;
const token = { [DESKTOP_TOKEN_HEADER]: 'secret' };

test('only the page of the application, with the token, is answered', async () => {
  // "secre" shows that the beginning of the token is not enough, and "localhost.example.org" that
  // a host which merely begins with "localhost" is not local. "null" is the text that browsers
  // send for an origin they don't disclose.
  const cases: [string, Record<string, string>, number][] = [
    ['', token, 200],
    ['?token=secret', {}, 200],
    ['', { ...token, Origin: PAGE }, 200],
    ['', {}, 401],
    ['?token=secre', {}, 401],
    ['', { ...token, Origin: 'https://example.org' }, 403],
    ['', { ...token, Origin: 'null' }, 403],
    ['', { ...token, Host: `example.org:${server.port}` }, 403],
    ['', { ...token, Host: 'localhost.example.org' }, 403],
  ];
  for (const [query, headers, status] of cases) {
    // `get` sends the `Host` header as it is given, which these cases depend on.
    const [response] = await once(get(url(`/file/digits${query}`), { headers }), 'response');
    // The body is of no interest, but has to be drained before the response can end.
    response.resume();
    assert.equal(response.statusCode, status, JSON.stringify([query, headers]));
    assert.equal(response.headers['access-control-allow-origin'], headers['Origin'] === PAGE ? PAGE : undefined);
  }
});

test('the page may ask ahead without the token, and may read a refusal', async () => {
  // Browsers send a preflight without the headers that they ask about, so it can't carry the
  // token.
  const preflight = await fetch(url('/echo/1'), { method: 'OPTIONS', headers: { Origin: PAGE } });
  assert.equal(preflight.status, 204);
  assert.match(
    preflight.headers.get('Access-Control-Allow-Headers') ?? '',
    /Range, X-Mirevo-Desktop-Token, X-Mirevo-Upload/,
  );
  // The route is open to anyone, yet the door wants the token: hence 401 and not the handler's
  // 409. The headers from `admit` are set before the refusal, without which the page could not
  // read it.
  const refusal = await fetch(url('/refused'), { headers: { Origin: PAGE } });
  assert.deepEqual([refusal.status, refusal.headers.get('Access-Control-Allow-Credentials')], [401, 'true']);
});

test('a required token that is missing stops the start instead of opening the door', () => {
  assert.throws(() => readSettings(['--mirevo.desktop.security.require-token=true'], {}), /token is required/);
});

test('ids are decoded, and bad requests are refused in words', async (context) => {
  const post = (id: string, body: string) => fetch(url(`/echo/${id}`), { method: 'POST', headers: token, body });
  // The id is decoded after the path has been split, so its encoded slash doesn't make a second
  // segment.
  assert.deepEqual(await (await post('a%2Fb%3Ac', '[1]')).json(), { id: 'a/b:c', body: [1] });
  // "%E0" begins a character of several bytes that never comes, so it can't be decoded.
  assert.equal((await post('%E0', '[1]')).status, 400);
  assert.equal((await post('a', '[1')).status, 400);
  assert.equal((await post('a', `"${'x'.repeat(1e6)}"`)).status, 413);

  // The 500 and the 501 below are logged by the server. The mocks keep that out of the test's
  // output and end with this test.
  context.mock.method(console, 'error', () => {});
  context.mock.method(console, 'warn', () => {});
  const ask = (path: string) => fetch(url(path), { headers: token });
  // The handler throws a `SyntaxError`, not an `HttpError`, so the server treats it as its own
  // failure.
  assert.equal((await ask('/broken')).status, 500);
  assert.equal((await ask('/api-x/v1/later')).status, 501);
  assert.deepEqual(await (await ask('/refused')).json(), {
    error: 'Not now.',
    detail: 'Not now.',
    message: 'Not now.',
    rowCount: 3,
  });
  // With `plainErrors` the sentence is the whole body, and `rowCount` is left out.
  assert.equal(await (await ask('/refused-plainly')).text(), 'Not now.');
  assert.equal((await ask('/file/gone')).status, 404);
});

test('a file is served by range', async () => {
  // Both ends of a range count: 2-4 is three bytes. An end past the file is cut to 9, and "-3"
  // means the last three. A start at 10 lies behind the last byte and gets 416 with the size. A
  // unit other than bytes is ignored, and the whole file comes.
  const cases = [
    ['bytes=2-4', 206, 'bytes 2-4/10', '234'],
    ['bytes=0-0', 206, 'bytes 0-0/10', '0'],
    ['bytes=8-', 206, 'bytes 8-9/10', '89'],
    ['bytes=7-2000', 206, 'bytes 7-9/10', '789'],
    ['bytes=-3', 206, 'bytes 7-9/10', '789'],
    ['bytes=10-20', 416, 'bytes */10', ''],
    ['lines=1-2', 200, null, '0123456789'],
  ] as const;
  for (const [range, ...expected] of cases) {
    const response = await fetch(url('/file/digits'), { headers: { ...token, Range: range } });
    assert.deepEqual([response.status, response.headers.get('Content-Range'), await response.text()], expected);
  }
});
