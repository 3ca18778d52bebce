/*
 * Runs the profile, public profile and administrator routes over HTTP against one backend that the
 * tests here share. Accounts are made directly in its stores through `people`; a test then calls
 * routes as one or more of them and compares the answers, in two cases also the audit events.
 * Because the database is shared, each test takes logins of its own, while `admin` serves several
 * of them.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { getMe } from '#shared/api/account';
import {
  getAdminAccount,
  getProfile,
  getPublicData,
  getPublicUser,
  saveAdminAccount,
  saveProfile,
  savePublicData,
} from '#shared/api/profile';
import type { AuditEvent } from '#shared/audit-event';
import { startTestBackend } from '../backend.fixture.ts';
import { makeAdministrator } from './make-administrator.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();
const admin = people.administrator();

/**
 * The subject's id is stored as text, hence `String(id)`. Events of API keys are left out, so that
 * a test may make and delete keys without listing them among the changes it expects.
 */
function eventsAbout({ id }: { id: number }) {
  const events = people.stores.database.documents<AuditEvent>`
    SELECT document FROM audit_events WHERE subjectId = ${String(id)} AND eventType NOT LIKE 'API_KEY%' ORDER BY id`;
  return events.map(({ eventType, actor, metadata }) => [eventType, actor.id, metadata]);
}

test('a profile takes name, newsletter and affiliations only, and keeps what is absent', async () => {
  const clinic = { name: 'Clinic', affiliationEmail: 'a@clinic.example', main: true, confirmed: true };
  const anna = people.user('anna', { affiliations: [clinic], bio: 'Mine' });
  const loaded = await anna.call(getProfile);
  // Everything but the loaded fields is something that this route must not take. The empty `bio`
  // would erase 'Mine' if it got through, which is checked further down.
  const forged = { ...loaded, email: 'x@y.org', login: 'x', accountPlan: 'UNLIMITED', roles: ['ROLE_ADMIN'], bio: '' };
  const claimed = { name: ' Academy ', affiliationEmail: ' ', main: true, confirmed: true };

  // Same name as the confirmed entry but another address, so the confirmation must not carry over
  // to it.
  const moved = { ...clinic, affiliationEmail: 'a@elsewhere.example', main: false };
  // Both `clinic` and `claimed` say that they are the main one. The last wins, so `clinic` comes
  // back with `main: false`.
  await anna.call(saveProfile, { body: { ...forged, affiliations: [clinic, moved, claimed] } });
  // The second save sends a name alone, so the affiliations in its answer are those kept from the
  // first.
  assert.deepEqual(await anna.call(saveProfile, { body: { name: 'Anna N.' } }), {
    ...loaded,
    name: 'Anna N.',
    affiliations: [
      { ...clinic, main: false },
      { ...moved, confirmed: false },
      { name: 'Academy', main: true, confirmed: false },
    ],
  });
  await anna.call(savePublicData, { body: { firstName: 'Anna' } });
  // Saving back what was just read changes nothing and must write no event: the list below has
  // three, none for this line.
  await anna.call(savePublicData, { body: await anna.call(getPublicData) });
  assert.equal((await anna.call(getPublicData)).bio, 'Mine');
  assert.deepEqual(
    eventsAbout(anna),
    ['affiliations', 'name', 'firstName'].map((field) => ['PROFILE_UPDATED', anna.id, { fields: [field] }]),
  );
});

test("another's profile is for administrators", async () => {
  const [bert, carl] = [people.user('bert'), people.user('carl')];
  const answers = await Promise.all([
    carl.attempt(getProfile, { query: { id: bert.publicId } }),
    carl.attempt(getProfile, { query: { id: 'unknown' } }),
    carl.attempt(saveProfile, { body: { id: bert.id, name: 'x' } }),
    carl.attempt(saveProfile, { body: { id: -1, name: 'x' } }),
    admin.attempt(getProfile, { query: { id: 'unknown' } }),
  ]);
  // Carl gets 403 for Bert and for an unknown id alike, so the answer does not tell him which
  // accounts exist. An id below 1 is 404 even for him, as it is turned down before rights are
  // looked at.
  assert.deepEqual(
    answers.map(({ status }) => status),
    [403, 403, 403, 404, 404],
  );

  await admin.call(saveProfile, { body: { id: bert.id, name: 'Bert' } });
  assert.equal((await admin.call(getProfile, { query: { id: bert.publicId } })).name, 'Bert');
  assert.equal((await admin.call(getProfile)).name, 'admin');
});

test('a public profile is hidden from all but its owner until it is shown, and never holds the address', async () => {
  const dora = people.user('dora');
  const id = people.organization('lab', dora);
  const request = { params: { publicId: dora.publicId } };
  // In the order nobody, administrator, owner. An administrator gets no exception on this route.
  const statuses = () =>
    Promise.all([people.nobody, admin, dora].map(async (who) => (await who.attempt(getPublicUser, request)).status));
  assert.deepEqual(await statuses(), [404, 404, 200]);

  await dora.call(savePublicData, { body: { publiclyVisible: true } });
  const shown = await people.nobody.call(getPublicUser, request);
  assert.deepEqual(
    [shown.username, shown.joinedDate, shown.organizations],
    ['dora', dora.createdAt, [{ id, name: 'lab' }]],
  );
  // Neither the login nor the name of the organization has an @, so one in the answer could only
  // come from an address.
  assert.doesNotMatch(JSON.stringify(shown), /@/);

  await admin.call(saveAdminAccount, { body: { id: dora.id, enabled: false } });
  // Shutting the account out hides the profile again although it is still marked as visible, and
  // from its owner too.
  assert.deepEqual(await statuses(), [404, 404, 404]);
});

test('the command that makes an administrator brings back the only one, who has shut themselves out', async () => {
  const chief = people.administrator('chief');
  await chief.call(saveAdminAccount, { body: { id: chief.id, enabled: false } });
  // The command works on the data directory and needs no sign-in, which `chief` no longer has.
  assert.equal((await makeAdministrator(backend.settings.dataDir, 'chief')).enabled, true);
});

test('an administrator changes roles, plan and address, and shuts an account out', async () => {
  const emil = people.user('emil', { accountPlan: 'SMALL' });
  const key = people.keyOf(emil);
  const record = await admin.call(getAdminAccount, { query: { accountId: emil.id } });
  assert.doesNotMatch(JSON.stringify(record), /password|argon/i);
  // The address of another account is refused even in capitals, and so is a disposable one.
  for (const [email, status] of [
    [admin.email.toUpperCase(), 409],
    ['emil@mailinator.com', 400],
  ] as const) {
    assert.equal((await admin.attempt(saveAdminAccount, { body: { ...record, email } })).status, status);
  }

  // An unchanged record must leave no event, so the list at the end starts with the save after
  // this one.
  await admin.call(saveAdminAccount, { body: record });
  const rolesSet = ['ROLE_ADMIN', 'ROLE_USER'] as const;
  // An empty plan clears the stored 'SMALL', and the answer then has no plan at all.
  const saved = await admin.call(saveAdminAccount, { body: { ...record, accountPlan: '', rolesSet } });
  assert.deepEqual([saved.accountPlan, saved.rolesSet], [undefined, rolesSet]);
  // Emil's cookie dates from before the change: new roles count at once, without a new sign-in.
  assert.equal((await emil.call(getMe)).admin, true);

  await admin.call(saveAdminAccount, { body: { id: emil.id, enabled: false } });
  assert.equal((await key.attempt(getProfile)).status, 401);
  // Enabling the account again revives neither the old cookie nor the key.
  await admin.call(saveAdminAccount, { body: { id: emil.id, enabled: true, email: 'new@clinic.example' } });
  assert.equal((await emil.attempt(getProfile)).status, 401);
  assert.deepEqual(people.stores.apiKeys.list(emil.id), []);
  assert.deepEqual(eventsAbout(emil), [
    ['PROFILE_UPDATED', admin.id, { fields: ['accountPlan'] }],
    ['USER_ROLE_CHANGED', admin.id, { oldRoles: record.rolesSet, newRoles: rolesSet }],
    ['PROFILE_UPDATED', admin.id, { fields: ['enabled'], enabled: false }],
    [
      'PROFILE_UPDATED',
      admin.id,
      { fields: ['email', 'enabled'], oldEmail: emil.email, newEmail: 'new@clinic.example', enabled: true },
    ],
  ]);
});
