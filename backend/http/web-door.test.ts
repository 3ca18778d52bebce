/*
 * Asks the web door over its real port and checks whom it lets in, whom it takes the caller for,
 * and which files it serves with which headers. One backend, its accounts and a made-up page
 * folder serve all the tests, so each test that changes an account uses people of its own. Most
 * requests are built by hand, because Host, Origin and cookies have to be wrong in ways that a
 * browser or the typed client would not allow.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdtempDisposableSync, writeFileSync } from 'node:fs';
import { request, type IncomingMessage } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { logout } from '#shared/api/account';
import { getPublicData, savePublicData } from '#shared/api/profile';
import { ACCOUNT_HEADER } from '#shared/backend-access';
import { startTestBackend } from '../backend.fixture.ts';
import { REPORT_FRAME_HEADERS, REPORT_FRAME_PAGE } from './content-security-policy.ts';
import { SIGN_IN_COOKIE } from './web-door.ts';

const page = mkdtempDisposableSync(join(tmpdir(), 'mirevo-portal-'));
// The content of each file is its own name, so the text of an answer tells which file was served.
for (const name of ['index.html', REPORT_FRAME_PAGE]) writeFileSync(join(page.path, name), name);
const backend = await startTestBackend({ portalDir: page.path });
const people = await backend.people();
const port = Number(new URL(people.portal).port);
// The backend goes first, since it serves from the folder.
after(() => backend.close().then(() => page.remove()));

/** Not `fetch`, which sets Host itself. */
async function forgotPassword(email: string, headers: Record<string, string>): Promise<number | undefined> {
  const asking = request(people.url('/api-x/forgot-password'), { method: 'POST', headers, agent: false });
  const [answer]: IncomingMessage[] = await once(asking.end(JSON.stringify({ email })), 'response');
  // An answer that nobody reads would keep its connection open, so the body is drained.
  return answer?.resume().statusCode;
}

test('a request from another page or for another host does nothing, and no Host gets into a link', async () => {
  const { email } = people.user('anna');
  // Each entry is wrong in one respect only. `localhost` without a port means port 80. The Origin
  // with `localhost` has the right port and an accepted name, but differs from the Host of the
  // request, which is 127.0.0.1.
  const foreign: Record<string, string>[] = [
    { Host: `evil.example:${port}` },
    { Host: `127.0.0.1:${port + 1}` },
    { Host: 'localhost' },
    { Origin: `http://127.0.0.1:${port + 1}` },
    { Origin: `http://localhost:${port}` },
    { Origin: 'null' },
    { 'Sec-Fetch-Site': 'same-site' },
    { 'Sec-Fetch-Site': 'cross-site' },
  ];
  for (const headers of foreign) assert.equal(await forgotPassword(email, headers), 403, JSON.stringify(headers));
  // A 403 alone would not show that the request was stopped before its mail went out.
  assert.deepEqual(people.mailsTo(email), []);

  const own = { Host: `localhost:${port}`, Origin: `http://localhost:${port}`, 'Sec-Fetch-Site': 'same-origin' };
  assert.equal(await forgotPassword(email, own), 204);
  // The request came in under `localhost`, yet the link has the numeric address: it is not built
  // from the Host header.
  assert.equal(people.linkMailedTo(email).origin, `http://127.0.0.1:${port}`);
});

test('a sign-in that another page has slipped in beside the own one is refused, and both are ended', async () => {
  const [anna, mallory] = [people.user('anna2'), people.user('mallory')];
  const path = '/api-x/v1/analyses/user-labels';
  const ask = (...cookies: string[]) =>
    fetch(people.url(path), { headers: { Cookie: cookies.map((one) => `${SIGN_IN_COOKIE}=${one}`).join('; ') } });
  // A single cookie must not be taken away, or every request would sign its sender out.
  assert.deepEqual((await ask(anna.cookie)).headers.getSetCookie(), []);
  // The foreign cookie stands first, as a browser would send one with a longer path. Taking the
  // first one would let the wrong account in.
  const refused = await ask(mallory.cookie, anna.cookie);
  assert.equal(refused.status, 401);
  const paths = refused.headers.getSetCookie().map((cookie) => /=; .*Path=([^;]+); Max-Age=0/.exec(cookie)?.[1]);
  // A browser drops a cookie only if the path is the same to the letter, and the request does not
  // tell the path. So the door clears the root and each of the five segments' paths with and
  // without a final slash, eleven in all.
  for (const own of ['/cloud', '/cloud/api-x/v1', '/cloud/api-x/v1/', `/cloud${path}`])
    assert.ok(paths.includes(own), own);
});

test('what a page holds of one account is not stored for another that has signed in since', async () => {
  const [ada, ben] = [people.user('ada-b'), people.user('ben-c')];
  const save = (bio: string, headers?: Record<string, string>) =>
    ben.attempt(savePublicData, { body: { bio, publiclyVisible: true }, headers });
  const naming = ({ id }: { id: number }) => ({ [ACCOUNT_HEADER]: `${id}` });

  // A caller that names no account is let through, as scripts know nothing of this header.
  assert.equal((await save('By a script')).status, 200);
  assert.equal((await save('By Ben', naming(ben))).status, 200);
  assert.equal((await save('By Ada', naming(ada))).status, 403);
  // Ada's attempt came last, so the text would be hers if the refusal had come after the saving.
  assert.equal((await ben.call(getPublicData)).bio, 'By Ben');
  // Whoever sits there can still end the session.
  assert.ok((await ben.attempt(logout, { headers: naming(ada) })).ok);
});

test('a request whose body is held back has the rights of the moment when it is complete', async () => {
  const rogue = people.administrator('rogue');
  // With `Expect`, Node sends the head at once and holds the body until the server says to go on.
  // This opens the gap in which the role is taken away.
  const headers = { ...rogue.headers, Expect: '100-continue' };
  const asking = request(people.url('/api-admin/account'), { method: 'POST', headers, agent: false });
  await once(asking, 'continue');
  people.stores.accounts.update(rogue.id, { roles: ['ROLE_USER'] });

  // The body would give the role back to its sender. Rights judged by the head alone would let
  // this through.
  asking.end(JSON.stringify({ id: rogue.id, rolesSet: ['ROLE_ADMIN'] }));
  const [answer]: IncomingMessage[] = await once(asking, 'response');
  assert.equal(answer?.resume().statusCode, 403);
});

test('every path outside the API is the page, also for a link from elsewhere, and keeps its address to itself', async () => {
  // `/cloudy` begins like the API's path but does not lie beneath it: `isForApi` compares with a
  // slash at the end. A foreign site is refused for the API only, so mailed links open.
  const entry = await fetch(`${people.portal}/cloudy/reset-password?hash=1`, {
    headers: { 'Sec-Fetch-Site': 'cross-site' },
  });
  assert.equal(await entry.text(), 'index.html');
  assert.equal(entry.headers.get('Referrer-Policy'), 'same-origin');
  assert.match(entry.headers.get('Content-Security-Policy') ?? '', /^default-src 'self'/);

  const { headers } = await fetch(`${people.portal}/${REPORT_FRAME_PAGE}`);
  for (const [name, value] of Object.entries(REPORT_FRAME_HEADERS)) assert.equal(headers.get(name), value);
});

test('a script is sent again only when it has changed, and a page or an answer is never kept', async () => {
  const ask = async (path: string, tag = '') => {
    const answer = await fetch(people.portal + path, { headers: { 'If-None-Match': tag } });
    return { status: answer.status, text: await answer.text(), kept: answer.headers.get('Cache-Control'), answer };
  };
  writeFileSync(join(page.path, 'main.js'), 'old');
  const first = await ask('/main.js');
  assert.partialDeepStrictEqual(first, { status: 200, text: 'old', kept: 'no-cache' });
  const tag = first.answer.headers.get('ETag') ?? '';
  assert.partialDeepStrictEqual(await ask('/main.js', tag), { status: 304, text: '' });
  // The new text is as long as the old one and may be written in the same moment, so only a tag
  // made of the content tells them apart.
  writeFileSync(join(page.path, 'main.js'), 'new');
  assert.partialDeepStrictEqual(await ask('/main.js', tag), { status: 200, text: 'new' });

  for (const path of ['/', '/sample/1', '/chunk-of-an-older-build.js', '/cloud/api-x/v1/analyses/user-labels'])
    assert.equal((await ask(path, '*')).kept, 'no-store', path);
});

test('a second service takes the next free port', async () => {
  await using second = await startTestBackend({ door: 'web', webPort: port });
  // The next port may be taken by another program, so the test asks for a higher one and not for
  // `port + 1`.
  assert.ok(Number(new URL((await second.people()).portal).port) > port);
});
