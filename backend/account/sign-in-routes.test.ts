/*
 * Checks that an account gets in by cookie, by password and through the connected desktop door.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { getMe } from '#shared/api/account';
import { login } from '#shared/api/sign-in';
import { startTestBackend } from '../backend.fixture.ts';
import { TEST_PASSWORD } from './people.fixture.ts';

test('a password signs in', async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const anna = people.user('anna');
  // The capitals check that staff are matched to an account whatever the case of the address.
  people.organization('lab', people.user('head'), { email: 'ANNA@clinic.example' });
  assert.deepEqual((await anna.call(getMe)).organizations, ['lab']);
  assert.equal(await people.nobody.call(login, { body: { username: 'anna', password: TEST_PASSWORD } }), true);
  people.connectDesktop(anna);
  assert.equal((await backend.call(getMe)).login, 'anna');
});
