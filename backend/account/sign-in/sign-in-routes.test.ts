/*
 * Runs sign-in, sign-out, keys, impersonation and the desktop connection against a real test
 * backend. Each test starts its own backend, makes its people there and sends requests as one of
 * them, as `nobody`, or as the desktop through `backend` itself. `getMe` is the usual probe: it
 * answers with id 0 for whoever is not signed in, and with `local` for the desktop without an
 * account.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { getMe, logout } from '#shared/api/account';
import { login } from '#shared/api/sign-in';
import type { AuditEvent } from '#shared/audit-event';
import { startTestBackend } from '../../backend.fixture.ts';
import { TEST_PASSWORD } from '../people.fixture.ts';

const DAY_MS = 24 * 3_600_000;

test('a login or an address signs in with a new cookie, and signing out ends it in the service', async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const anna = people.administrator('anna');
  // The member is named by an address in capitals, and the sign-in below writes it in yet another
  // way. Both have to lead to anna, who is then listed in "lab".
  people.organization('lab', people.user('head'), { email: 'ANNA@clinic.example' });

  const answer = await anna.attempt(login, { body: { username: 'Anna@Clinic.example', password: TEST_PASSWORD } });
  const [cookie = '', ...attributes] = answer.headers.get('Set-Cookie')?.split('; ') ?? [];
  assert.equal(await answer.json(), true);
  assert.deepEqual(attributes.slice(0, 3), ['HttpOnly', 'SameSite=Strict', 'Path=/cloud']);
  // Signing in ends the sign-in that the request came with, so the old cookie no longer stands for
  // anybody.
  assert.deepEqual(await anna.call(getMe), { id: 0 }, 'the cookie that the browser had before');

  // Another cookie stands in front, so the backend has to find its own among several.
  const headers = { Cookie: `other=1; ${cookie}` };
  const me = await people.nobody.call(getMe, { headers });
  assert.deepEqual(
    [me.login, me.admin, me.confirmed, me.local, me.roles, me.organizations],
    ['anna', true, true, false, ['USER_CONFIRMED', 'ROLE_ADMIN', 'USER'], ['lab']],
  );
  await people.nobody.call(logout, { headers });
  // The same cookie is sent again after signing out. It fails because the stored sign-in is gone,
  // not merely because a browser was told to forget it.
  assert.deepEqual(await people.nobody.call(getMe, { headers }), { id: 0 });
});

test('every refused sign-in is `false` and is audited without what was typed', async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  people.user('anna');
  people.user('gone', { enabled: false });
  // The third attempt has a password typed into the login field. The order matters, since the
  // audited reasons are compared in the same order below.
  const attempts = { anna: 'Wrong-horse-7', gone: TEST_PASSWORD, [TEST_PASSWORD]: TEST_PASSWORD, local: '' };

  for (const [username, password] of Object.entries(attempts)) {
    const answer = await people.nobody.attempt(login, { body: { username, password } });
    assert.deepEqual([await answer.json(), answer.headers.get('Set-Cookie')], [false, null], username);
  }
  const events = people.stores.database.documents<AuditEvent>`SELECT document FROM audit_events ORDER BY id`;
  assert.deepEqual(
    events.map(({ action }) => action.reason),
    ['Wrong password.', 'The account is disabled.', 'Unknown login.', 'Unknown login.'],
  );
  assert.doesNotMatch(JSON.stringify(events), /horse/);
});

test('a sign-in ends after thirty days without use', async (t) => {
  await using backend = await startTestBackend();
  const anna = (await backend.people()).user('anna');
  t.mock.timers.enable({ apis: ['Date'], now: Date.now() });
  // The second 29 days pass only because the request after the first 29 renewed the sign-in: 58
  // days after it began, it still holds. After 31 days without a request it does not.
  for (const [idleDays, id] of [
    [29, anna.id],
    [29, anna.id],
    [31, 0],
  ] as const) {
    t.mock.timers.tick(idleDays * DAY_MS);
    assert.equal((await anna.call(getMe)).id, id);
  }
});

test("a key counts only with its own account's address, and only while the account is enabled", async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const [anna, bert] = [people.user('anna'), people.user('bert')];
  const script = people.keyOf(anna);
  people.connectDesktop(anna);
  assert.equal((await script.call(getMe)).login, 'anna');
  // A right key with somebody else's address, a right address with the password in place of the
  // key, and an address alone.
  for (const pair of [`${bert.email}:${script.key}`, `${anna.email}:${TEST_PASSWORD}`, anna.email]) {
    const answer = await anna.attempt(getMe, { headers: { Authorization: `Basic ${btoa(pair)}` } });
    assert.equal(answer.status, 401, pair);
  }

  // Disabling the account stops all three ways in, but each answers differently: the key is
  // refused with 401, the cookie counts as nobody, and the desktop goes back to the local user.
  people.stores.accounts.update(anna.id, { enabled: false });
  assert.equal((await script.attempt(getMe)).status, 401);
  assert.equal((await anna.call(getMe)).id, 0);
  assert.equal((await backend.call(getMe)).local, true);
});

test('an impersonation is audited as the administrator, and ends with their right', async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const { accounts, database } = people.stores;
  const [anna, admin, former] = [people.user('anna'), people.administrator(), people.administrator('former')];
  for (const person of [admin, former]) people.impersonate(person, anna);

  accounts.update(former.id, { roles: ['ROLE_USER'] });
  // Without the administrator's role the whole sign-in ends. The browser becomes nobody, neither
  // anna nor the former administrator.
  assert.equal((await former.call(getMe)).id, 0);
  await admin.call(logout);
  const [event] = database.documents<AuditEvent>`SELECT document FROM audit_events ORDER BY id DESC`;
  assert.deepEqual(
    [event?.eventType, event?.actor.id, event?.metadata],
    ['ADMIN_IMPERSONATION_ENDED', admin.id, { impersonatedLogin: 'anna' }],
  );
  // Ending the impersonation leaves the sign-in that anna has herself.
  assert.equal((await anna.call(getMe)).id, anna.id);
});

test('the desktop takes no password and no cookie; connected, it acts for the account until it signs out', async () => {
  await using backend = await startTestBackend();
  const anna = (await backend.people()).user('anna');
  const refused = await backend.attempt(login, { body: { username: 'anna', password: TEST_PASSWORD } });
  assert.match(await refused.text(), /takes no password/);
  // The desktop ignores a cookie that would be good in the web portal, and stays the local user.
  assert.equal((await backend.call(getMe, { headers: anna.headers })).local, true);

  (await backend.people()).connectDesktop(anna);
  // The connection is stored, so it outlives a restart. Signing out then deletes the key behind
  // it, as the empty list at the end shows.
  await backend.restart();
  assert.equal((await backend.call(getMe)).login, 'anna');
  await backend.call(logout);
  assert.equal((await backend.call(getMe)).local, true);
  assert.deepEqual((await backend.people()).stores.apiKeys.list(anna.id), []);
});
