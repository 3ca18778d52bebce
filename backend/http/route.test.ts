/*
 * Checks declared routes from both ends: what the caller sends, what the handler gets and what
 * comes back. One shared client asks as person 2, and its three handlers mostly return what they
 * were given, so an answer shows how query, body and path were parsed. Where the typed client
 * would not let a wrong request through, plain `fetch` sends it. The tests on rights build a
 * server for each caller, and those on routing call `createRouter` directly, with no server at
 * all.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import * as v from 'valibot';
import { answers, answersText, endpoint, textBody } from '#shared/api/endpoint';
import { count, filledText } from '#shared/api/fields';
import type { Caller, Right } from './caller.ts';
import { askAs, person } from './door.fixture.ts';
import { route } from './route.ts';
import { createRouter } from './router.ts';

/**
 * Only `page` has a default, so a call without a query still gives the handler `{ page: 0 }`, and
 * the other members stay absent.
 */
const list = endpoint('GET', '/people', {
  query: v.object({
    name: v.optional(v.string()),
    page: v.optional(count, 0),
    all: v.optional(v.boolean()),
    ids: v.optional(v.array(v.number())),
  }),
  answer: answers<object>(),
});

/**
 * `exactOptional` lets a member be missing but doesn't make null acceptable: only `note` is
 * nullable. That is how a handler can tell "leave it" from "clear it".
 */
const edit = endpoint('PATCH', '/people/:id', {
  body: v.object({
    name: v.exactOptional(filledText),
    note: v.exactOptional(v.nullable(v.string())),
    password: v.exactOptional(v.pipe(v.string(), v.minLength(12))),
    roles: v.exactOptional(v.array(v.object({ kind: v.picklist(['head', 'staff']) }))),
    login: v.exactOptional(v.pipe(v.string(), v.regex(/^\w+$/, 'A login has letters and digits only.'))),
  }),
  answer: answers<object>(),
});

const shout = endpoint('POST', '/shout/*name', { body: textBody, answer: answersText });

const client = await askAs(person(2), [
  route(list, 'signed-in', ({ query }) => query),
  route(edit, 'signed-in', ({ body, answerHeaders }) => {
    // Appended to the handler's own `Headers`, which the server copies to the response only after
    // the handler has succeeded.
    answerHeaders.append('Set-Cookie', 'seen=1');
    return body;
  }),
  route(shout, 'signed-in', ({ caller, params, body }) => `${caller.login} ${params.name} ${body.toUpperCase()}`),
]);
// A hook and not a top-level `await using`, which would dispose of the client at the end of the
// module body, while tests are still to run.
after(() => client[Symbol.asyncDispose]());

/**
 * Goes round the typed client, so that bodies which break the declaration can be sent too.
 */
const patch = (body: unknown) => fetch(client.url('/people/1'), { method: 'PATCH', body: JSON.stringify(body) });

test('a query arrives with the types that it was sent with', async () => {
  // Each value would show a careless conversion: "007 + 1" has to stay a text with its plus and
  // its spaces, false must not become the text "false", and a list of one must stay a list.
  const query = { name: '007 + 1', page: 3, all: false, ids: [4] };
  assert.deepEqual(await client.call(list, { query }), query);
  assert.deepEqual(await client.call(list), { page: 0 });
  // An empty `name` is a text and stays, an empty `page` counts as absent and gets its default 0,
  // and the undeclared `token` is dropped.
  assert.deepEqual(await (await fetch(client.url('/people?name=&page=&token=x'))).json(), { name: '', page: 0 });
  // One bad item refuses the whole list: `ids=1&ids=a` is not cut down to `[1]`.
  for (const wrong of ['page=0x10', 'page=-1', 'page=1.5', 'all=yes', 'ids=1&ids=a']) {
    assert.equal((await fetch(client.url(`/people?${wrong}`))).status, 400, wrong);
  }
});

test('what a body leaves out stays out, null stays null, and what is not declared is dropped', async () => {
  assert.deepEqual(await (await patch({ note: null, actor: { displayName: 'Dr. Other' } })).json(), { note: null });
});

test('a handler can add headers to a plain answer', async () => {
  assert.deepEqual((await patch({})).headers.getSetCookie(), ['seen=1']);
});

test('a text and the rest of a path arrive as they were sent', async () => {
  // The "#" would begin a fragment if it were not encoded, and the slash has to stay part of the
  // rest. The body "{é" is not JSON: a text body is returned before anything tries to parse it.
  assert.equal(await client.call(shout, { params: { name: 'a b/ü#.txt' }, body: '{é' }), 'person2 a b/ü#.txt {É');
});

test('a refusal names the field and never repeats its value', async () => {
  // List positions count from 0, so the second role is "roles.1". A message that the schema brings
  // itself, as for `login`, replaces the general sentence. The last body is valid JSON, a bare
  // string, and is therefore refused for its shape and not for its syntax.
  const cases = [
    [{ password: 'hunter2' }, '"password" must have at least 12 characters.'],
    [{ password: 20260305 }, '"password" must be a text.'],
    [{ name: ' ' }, '"name" must not be empty.'],
    [{ name: null }, '"name" must be a text.'],
    [{ roles: [{ kind: 'head' }, { kind: 'king' }] }, '"roles.1.kind" must be one of head, staff.'],
    [{ roles: [{}] }, '"roles.0.kind" is missing.'],
    [{ login: 'a b' }, 'A login has letters and digits only.'],
    ['hunter2', 'The request body must be an object.'],
  ] as const;
  for (const [body, message] of cases) {
    const refusal = await patch(body);
    // The whole object is compared, so a value that slipped into any member of the refusal would
    // fail the test.
    assert.deepEqual([refusal.status, await refusal.json()], [400, { message, detail: message, error: message }]);
  }
});

test('a missing right is explained by what the caller can do about it', async () => {
  // Caller, right of the route, status and sentence. The last caller is an administrator without
  // "confirmed" and still gets in: the one right doesn't ask for the other.
  const cases: [Caller | undefined, Right, number, string][] = [
    [undefined, 'account', 401, 'Sign in first.'],
    [person(1, 'desktop'), 'confirmed', 403, 'Connect an account first.'],
    [person(2, 'account'), 'confirmed', 403, 'Confirm your e-mail address first.'],
    [person(2, 'account', 'confirmed'), 'administrator', 403, 'Only an administrator may do this.'],
    [person(2, 'account', 'administrator'), 'administrator', 200, 'Welcome'],
  ];
  for (const [caller, right, ...expected] of cases) {
    // Disposed of at the end of each round, so each caller has a server of its own.
    await using door = await askAs(caller, [route(list, right, () => ({ message: 'Welcome' }))]);
    const response = await door.attempt(list);
    assert.deepEqual([response.status, (await response.json()).message], expected);
  }
});

/**
 * The handlers do nothing, since only method and path matter to the router.
 */
const routesAt = (...paths: `/${string}`[]) =>
  paths.map((path) => route(endpoint('GET', path, { answer: answers<void>() }), 'anyone', () => {}));

test('the most exact route wins, in whatever order they were declared', () => {
  const routes = routesAt('/org/*rest', '/org/:id', '/org/:id/staff', '/org/summary', '/:any/summary/staff');
  // "/org/summary/staff" fits three of the routes. "/org/:id/staff" wins because its second
  // segment is fixed where "/:any/summary/staff" has a parameter: the leftmost difference decides.
  // The last two cases show that neither a parameter nor a rest matches nothing.
  const cases = [
    ['/org/summary', '/org/summary', {}],
    ['/org/7', '/org/:id', { id: '7' }],
    ['/org/summary/staff', '/org/:id/staff', { id: 'summary' }],
    ['/org/7/a%20b/c', '/org/*rest', { rest: '7/a b/c' }],
    ['/org/', undefined, undefined],
    ['/org', undefined, undefined],
  ] as const;
  for (const router of [createRouter(routes), createRouter(routes.toReversed())]) {
    for (const [path, ...expected] of cases) {
      const match = router('GET', path);
      assert.deepEqual([match?.route.endpoint.path, match?.params], expected);
    }
  }
});

test('a route that could never be reached stops the start', () => {
  // The names of parameters don't tell routes apart: both have the form "GET /org/:".
  assert.throws(() => createRouter(routesAt('/org/:id', '/org/:name')), /GET \/org\/:name is declared twice/);
  assert.throws(() => createRouter(routesAt('/org/*rest/staff')), /Only the last segment/);
});

/** Never run: the type check fails when one of these begins to compile. */
export function mistakes(): unknown[] {
  // A directive covers only the line below it, so each mistake has to stay on a single line.
  return [
    // @ts-expect-error: no right
    route(list, () => ({})),
    // @ts-expect-error: a wrong answer
    route(shout, 'signed-in', () => 1),
    // @ts-expect-error: nobody may be asking
    route(list, 'anyone', ({ caller }) => ({ id: caller.id })),
    // @ts-expect-error: a wrong body
    client.call(edit, { params: { id: 1 }, body: { name: 1 } }),
    // @ts-expect-error: a parameter is missing
    client.call(edit, { body: {} }),
    // @ts-expect-error: it takes no body
    client.call(list, { body: {} }),
  ];
}
