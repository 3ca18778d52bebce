/*
 * Tests connecting a desktop from both sides: it asks for a code, a person decides on it, and the
 * desktop learns the outcome by polling. Polling is itself a step, because it takes up an
 * approval, so where a test places it matters. Each test starts its own backend, since the awaited
 * code and the connection belong to one desktop.
 */
import assert from 'node:assert/strict';
import { hostname } from 'node:os';
import { test } from 'node:test';
import { getMe, logout } from '#shared/api/account';
import { deleteApiKey, listApiKeys, MAX_API_KEYS } from '#shared/api/api-keys';
import {
  cancelAccountConnect,
  decideDeviceRequest,
  getAccountConnectStatus,
  getDesktopEnvironment,
  getDeviceRequest,
  setDesktopEnvironment,
  startAccountConnect,
} from '#shared/api/devices';
import { startTestBackend, type TestBackend } from '../../backend.fixture.ts';
import type { Person } from '../people.fixture.ts';

/**
 * Reads the code out of the link, as the portal page would, and returns the two things a person
 * can do with it.
 */
async function startConnect(desktop: TestBackend) {
  const { verificationUriComplete } = await desktop.call(startAccountConnect);
  const userCode = new URL(verificationUriComplete).searchParams.get('user_code') ?? '';
  return {
    lookUp: (person: Person) => person.attempt(getDeviceRequest, { query: { user_code: userCode } }),
    decide: (person: Person, approve: boolean) => person.attempt(decideDeviceRequest, { body: { userCode, approve } }),
  };
}

/**
 * Not a mere reading: this call connects the desktop if an approval is waiting.
 */
const statusOf = async (desktop: TestBackend) => (await desktop.call(getAccountConnectStatus)).status;
const userOf = async (desktop: TestBackend) => (await desktop.call(getMe)).login;

test('an approved desktop acts for the account until its key is deleted, also after a restart', async () => {
  await using desktop = await startTestBackend();
  const ada = (await desktop.people()).user('adam');
  assert.equal(await statusOf(desktop), 'idle');
  const request = await startConnect(desktop);
  assert.deepEqual(await (await request.lookUp(ada)).json(), { clientId: 'Mirevo Desktop', deviceName: hostname() });
  assert.equal(await statusOf(desktop), 'pending');

  await request.decide(ada, true);
  assert.equal(await userOf(desktop), 'local', 'It takes the approval up when it next asks.');
  // The first poll takes up the key and forgets the code. The second finds no code and answers
  // from the account the desktop now acts for.
  assert.deepEqual([await statusOf(desktop), await statusOf(desktop)], ['connected', 'connected']);
  // The connection is stored in the database, unlike the awaited code, so it outlasts the process.
  await desktop.restart();
  assert.equal(await userOf(desktop), 'adam');

  // The desktop lists and deletes its key as the account itself. Once that key is gone, no
  // connection is found and the local user is back.
  const [key, ...others] = await desktop.call(listApiKeys);
  assert.deepEqual([key?.name, others], [hostname().slice(0, 50), []]);
  await desktop.call(deleteApiKey, { params: { keyId: key?.keyId ?? '' } });
  assert.deepEqual([await userOf(desktop), await statusOf(desktop)], ['local', 'idle']);
});

test('signing out withdraws the key, and the old approval does not connect again', async () => {
  await using desktop = await startTestBackend();
  const ada = (await desktop.people()).user('adam');
  const request = await startConnect(desktop);
  await request.decide(ada, true);
  // Takes up the approval, so that there is a connection to sign out of.
  await statusOf(desktop);
  await desktop.call(logout);
  // The decided request is still stored. Repeating the same decision returns it without making a
  // key, and the desktop no longer awaits its code.
  await request.decide(ada, true);
  assert.deepEqual([await statusOf(desktop), await userOf(desktop)], ['idle', 'local']);
  assert.deepEqual(await ada.call(listApiKeys), []);
});

for (const [approve, status, keys] of [
  [true, 'connected', 1],
  [false, 'denied', 0],
] as const) {
  test(`the first decision holds: ${status}`, async () => {
    await using desktop = await startTestBackend();
    const people = await desktop.people();
    const [ada, eve] = [people.user('adam'), people.user('evelyn')];
    const { decide, lookUp } = await startConnect(desktop);
    // In order: an unconfirmed person may not decide, the first decision counts, its repetition is
    // accepted, the opposite is refused, so is another person's approval, and a decided request
    // can no longer be looked up.
    const answers = [
      await decide(people.unconfirmed('newcomer'), true),
      await decide(ada, approve),
      await decide(ada, approve),
      await decide(ada, !approve),
      await decide(eve, true),
      await lookUp(eve),
    ];
    assert.deepEqual(
      answers.map((answer) => answer.status),
      [403, 200, 200, 409, 409, 404],
    );
    // One key after two approvals shows that the repetition made no second one.
    assert.deepEqual([await statusOf(desktop), (await ada.call(listApiKeys)).length], [status, keys]);
  });
}

/**
 * The ways in which a desktop stops waiting for its code. Asking anew counts, because a new start
 * withdraws the code before it.
 */
const GIVING_UP: Record<string, (desktop: TestBackend) => Promise<unknown>> = {
  cancels: (desktop) => desktop.call(cancelAccountConnect),
  'asks anew': startConnect,
  ends: (desktop) => desktop.restart(),
};

for (const [how, giveUp] of Object.entries(GIVING_UP)) {
  test(`when the desktop ${how}, its code cannot be approved, and an approval not yet taken up leaves no key`, async () => {
    await using desktop = await startTestBackend();
    // A second backend on the same data directory plays the portal, so the decision comes from
    // outside the desktop and can still be made after that has restarted.
    await using portal = await startTestBackend({ door: 'web', dataDir: desktop.settings.dataDir });
    const ada = (await portal.people()).user('adam');

    // Approved but never polled: giving up must delete the key that the approval made.
    const approvedBefore = await startConnect(desktop);
    assert.equal((await approvedBefore.decide(ada, true)).status, 200);
    await giveUp(desktop);
    // Given up while undecided: the code itself must be gone, so the later approval finds nothing.
    const approvedAfter = await startConnect(desktop);
    await giveUp(desktop);
    assert.equal((await approvedAfter.decide(ada, true)).status, 404);
    // Would connect the desktop if an approval were still waiting.
    await statusOf(desktop);
    assert.deepEqual([await userOf(desktop), await ada.call(listApiKeys)], ['local', []]);
  });
}

test('a code ends after fifteen minutes', async (t) => {
  await using desktop = await startTestBackend();
  const ada = (await desktop.people()).user('adam');
  // Only the date is mocked, since expiry is a comparison with the current time. Real timers keep
  // running for the requests.
  t.mock.timers.enable({ apis: ['Date'], now: Date.now() });
  const request = await startConnect(desktop);
  // A code is found while its expiry lies in the future. One millisecond before the end it is, and
  // at exactly fifteen minutes it is not.
  t.mock.timers.tick(15 * 60_000 - 1);
  assert.equal((await request.lookUp(ada)).status, 200);
  t.mock.timers.tick(1);
  assert.deepEqual([(await request.decide(ada, true)).status, await statusOf(desktop)], [404, 'expired']);
});

test('neither side says "connected" without a key', async () => {
  await using desktop = await startTestBackend();
  const people = await desktop.people();
  const ada = people.user('adam');
  await (await startConnect(desktop)).decide(ada, true);
  // Deletes the key between approval and poll, so the desktop finds an approval whose key is gone.
  // That failure has no reason attached.
  for (const params of await ada.call(listApiKeys)) await ada.call(deleteApiKey, { params });
  assert.deepEqual(await desktop.call(getAccountConnectStatus), { status: 'failed' });

  // Fills the account, so the next approval is recorded without a key. The person is told of the
  // obstacle and the desktop gets the reason.
  for (let made = 0; made < MAX_API_KEYS; made++) people.keyOf(ada);
  const answer = await (await startConnect(desktop)).decide(ada, true);
  assert.match(await answer.text(), /obstacle.*maximum number of API keys/);
  assert.deepEqual(await desktop.call(getAccountConnectStatus), { status: 'failed', reason: 'api_key_limit_reached' });
  assert.equal(await userOf(desktop), 'local');
});

test("the desktop's server is its own web door and no other", async () => {
  await using desktop = await startTestBackend();
  const { host } = await desktop.call(getDesktopEnvironment);
  assert.equal(host, (await desktop.people()).portal);
  const accepts = async (host: string) => (await desktop.attempt(setDesktopEnvironment, { body: { host } })).ok;
  // The first two match once the final slash is dropped. The third begins with the host but names
  // another server, so comparing beginnings would not do.
  const typed = [host, `${host}/cloud/`, `${host}@evil.example`, 'https://api.mirevo.example/cloud/', ''];
  assert.deepEqual(await Promise.all(typed.map(accepts)), [true, true, false, false, false]);
});
