/*
 * Tests API keys over HTTP: signing in with one, the limit per account, and who may list or delete
 * them. One backend serves all the tests, so each takes people with names of its own.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { getMe } from '#shared/api/account';
import { createApiKey, deleteApiKey, listApiKeys } from '#shared/api/api-keys';
import { startTestBackend } from '../../backend.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();

test('a key signs in until it is deleted, and is never listed', async () => {
  const ada = people.user('adam');
  const { key } = await ada.call(createApiKey, { body: { name: 'Pipeline' } });
  // Basic authentication carries the account's e-mail address as the user name and the key as the
  // password.
  const withKey = { headers: { Authorization: `Basic ${btoa(`${ada.email}:${key}`)}` } };
  assert.equal((await people.nobody.call(getMe, withKey)).login, 'adam');

  const [listed] = await ada.call(listApiKeys);
  // The exact list of members shows that neither the secret nor its hash is given out.
  assert.deepEqual(Object.keys(listed ?? {}), ['keyId', 'name', 'createdAt']);
  assert.equal(await ada.call(deleteApiKey, { params: { keyId: listed?.keyId ?? '' } }), true);
  assert.equal((await people.nobody.attempt(listApiKeys, withKey)).status, 401);
});

test('of twelve keys asked for at once, ten are made', async () => {
  const bob = people.user('bobby');
  const answers = await Promise.all(Array.from({ length: 12 }, () => bob.attempt(createApiKey, { body: {} })));
  // The count and the insert share a transaction, so simultaneous requests cannot pass the limit:
  // 12 asked, 10 made, 2 refused.
  assert.equal(answers.filter(({ status }) => status === 409).length, 2);
  assert.equal((await bob.call(listApiKeys)).length, 10);
});

test("another's keys are for administrators", async () => {
  const [owner, stranger] = [people.user('owner'), people.user('stranger')];
  const { keyId } = people.keyOf(owner);
  const query = { accountId: owner.id };
  assert.equal((await stranger.attempt(listApiKeys, { query })).status, 403);
  // The deletion matches key and owner together, so another's key looks the same as one that does
  // not exist: 404, not 403.
  assert.equal((await stranger.attempt(deleteApiKey, { params: { keyId } })).status, 404);
  assert.equal((await people.administrator().call(listApiKeys, { query }))[0]?.keyId, keyId);
});
