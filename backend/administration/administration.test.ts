/*
 * Checks the administrators' tools through their endpoints: test e-mails, reset links,
 * impersonation and the lists of accounts and organisations. One backend serves all the tests, so
 * accounts, mails and log entries pile up from one to the next. New tests therefore need logins of
 * their own and search texts that match nobody else, and whoever reads the newest log entries must
 * do so right after causing them.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { after, test } from 'node:test';
import { getMe } from '#shared/api/account';
import { listAccounts, listOrganizations } from '#shared/api/admin-lists';
import { generateResetLink, sendTestEmail } from '#shared/api/admin-tools';
import { getLog, searchAuditEvents } from '#shared/api/audit-log';
import { createApiKey } from '#shared/api/api-keys';
import { getImpersonationStatus, startImpersonation, stopImpersonation } from '#shared/api/impersonation';
import { adminResetPassword } from '#shared/api/sign-in';
import { startTestBackend } from '../backend.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();
const admin = people.administrator();
const anna = people.user('anna');

test("the administrators' tools, lists and logs ask for that role, wherever their address lies", () => {
  // Leaving an impersonation is exempt, since whoever impersonates has only the user's rights at
  // that moment. The $ after `log` keeps out longer paths that merely begin with it.
  const theirs = /^\/api-admin\/(?!impersonate\/exit)|^\/api-x\/(log$|audit-events|v1\/emails)/;
  const routes = backend.routes().filter(({ endpoint }) => theirs.test(endpoint.path));
  // Compared as sets, this fails on any other right and also when the pattern matches no route at
  // all.
  assert.deepEqual(new Set(routes.map(({ right }) => right)), new Set(['administrator']));
});

test('a test e-mail lies where the answer says, and only when its recipient is clear', async () => {
  const send = (recipient: object) =>
    admin.call(sendTestEmail, { body: { subject: 'Hello', content: 'Text', ...recipient } });
  // In turn: no recipient, no real address, a line break that would add a header, an unknown ID
  // beside a good address, and an address and an ID of two different people.
  for (const unclear of [
    {},
    { recipientEmail: 'anna' },
    { recipientEmail: `${anna.email}\nBcc: b@b.org` },
    { recipientEmail: anna.email, recipientPublicId: 'unknown' },
    { recipientEmail: admin.email, recipientPublicId: anna.publicId },
  ]) {
    // The refusal stands in the body of an ordinary answer, so `call` does not throw here.
    assert.equal((await send(unclear)).status, 'error', JSON.stringify(unclear));
  }
  // Both people named above must have received nothing, so a refusal comes before anything is
  // written.
  assert.deepEqual([...people.mailsTo(anna.email), ...people.mailsTo(admin.email)], []);

  const { status, message } = await send({ recipientPublicId: anna.publicId });
  assert.equal(status, 'success');
  // The path is cut out of the message. If the wording changes, the empty fallback makes the
  // reading fail.
  assert.equal(
    readFileSync(message.split(' lies in ')[1] ?? '', 'utf8'),
    `To: ${anna.email}\nSubject: Hello\n\nText\n`,
  );
});

test('a reset link sets the password once, and the audit trail does not hold it', async () => {
  const locked = people.user('locked');
  assert.equal((await admin.attempt(generateResetLink, { body: { accountId: 1 } })).status, 404);
  const { resetUrl, expiresAt } = await admin.call(generateResetLink, { body: { accountId: locked.id } });
  // 3,600,000 ms are an hour; rounding swallows the moments that passed since the answer.
  assert.equal(Math.round((Date.parse(expiresAt) - Date.now()) / 3_600_000), 24);

  const { origin, searchParams } = new URL(resetUrl);
  assert.equal(origin, people.portal);
  const token = searchParams.get('token') ?? '';
  const body = { accountId: `${locked.id}`, token, password: 'Another-one-8', passwordConfirm: 'Another-one-8' };
  await people.nobody.call(adminResetPassword, { body });
  // The very same body fails the second time, because the first use spent the token.
  assert.equal((await people.nobody.attempt(adminResetPassword, { body })).status, 400);

  assert.ok(!JSON.stringify(await admin.call(searchAuditEvents, { body: {} })).includes(token));
  // Newest first. The successful use is put down to the owner of the account, although nobody was
  // signed in; the failed one has no user, as a spent link proves nothing about who holds it.
  assert.deepEqual(
    (await admin.call(getLog)).slice(0, 3).map((entry) => [entry.user?.name, entry.body]),
    [
      [
        undefined,
        "Failed: Password set with an administrator's link for locked. The link is not valid, has expired or was used.",
      ],
      ['locked', "Password set with an administrator's link."],
      ['admin', 'Password reset link generated for locked.'],
    ],
  );
});

test('whoever impersonates has the rights of the user, stays the actor, and is signed out at the end', async () => {
  const helper = people.administrator('helper');
  await helper.call(startImpersonation, { body: { publicId: anna.publicId } });
  assert.deepEqual(await helper.call(getImpersonationStatus), {
    active: true,
    currentUserLogin: 'anna',
    currentUserPublicId: anna.publicId,
  });
  // The helper is still an administrator, but the sign-in now carries Anna's rights, and those do
  // not open the log.
  assert.equal((await helper.attempt(getLog)).status, 403);
  // A key would go on acting for the user when the administrator's account is long disabled.
  await assert.rejects(helper.call(createApiKey, { body: { name: 'mine' } }), /403.*Only .*anna.* can make/s);

  // Anna's own sign-in is untouched: it does not count as impersonating, and she has nothing to
  // stop.
  assert.deepEqual(await anna.call(getImpersonationStatus), { active: false });
  assert.equal((await anna.attempt(stopImpersonation)).status, 403);

  await helper.call(stopImpersonation);
  // The id 0 stands for nobody. The helper does not fall back to the administrator's account but
  // has to sign in again, while Anna stays signed in.
  assert.equal((await helper.call(getMe)).id, 0);
  assert.equal((await anna.call(getMe)).id, anna.id);
  // The actor is the helper and Anna only the subject, for the end as well, although that request
  // came in with her rights.
  const { events } = await admin.call(searchAuditEvents, { body: { actorId: helper.id, subjectId: `${anna.id}` } });
  assert.deepEqual(
    events.map(({ eventType }) => eventType),
    ['ADMIN_IMPERSONATION_ENDED', 'ADMIN_IMPERSONATION_STARTED'],
  );
});

test('a refused impersonation leaves the sign-in as it was', async () => {
  const chief = people.administrator('chief');
  // Takes whatever can send a request, so a person, an API key and the desktop go through the same
  // check.
  const start = async (by: Pick<typeof chief, 'attempt'>, { publicId }: { publicId: string }) =>
    (await by.attempt(startImpersonation, { body: { publicId } })).status;

  assert.equal(await start(chief, { publicId: 'unknown' }), 404);
  // Here and for the disabled account the impersonation has already begun when the refusal comes,
  // so the status asked below also proves that it was taken back.
  assert.equal(await start(chief, chief), 400);
  assert.equal(await start(chief, people.user('gone', { enabled: false })), 409);
  // Neither a key nor the desktop has a sign-in of the web that could be switched to another user.
  assert.equal(await start(people.keyOf(chief), anna), 501);
  people.connectDesktop(chief);
  assert.equal(await start(backend, anna), 501);
  assert.deepEqual(await chief.call(getImpersonationStatus), { active: false });

  // The target is an administrator on purpose: the next start then passes the check of the role
  // and is refused only because one is already running.
  assert.equal(await start(chief, admin), 204);
  assert.equal(await start(chief, anna), 403);
  assert.equal((await chief.call(getMe)).id, admin.id);
});

test('the accounts list pages by id and finds logins and addresses in any case, wildcards as they are', async () => {
  // The second account matches by its address alone, the others by login. The names run against
  // the alphabet, so an order by login would show.
  const first = people.user('pager-b', { institution: 'Lab' });
  people.user('other', { email: 'PAGER_a@lab.example' });
  people.user('pager-a');
  people.keyOf(first);
  const logins = async (query: string, page = 0) =>
    (await admin.call(listAccounts, { query: { query, page, size: 2 } })).content.map(({ login }) => login);

  assert.deepEqual(await logins(' Pager '), ['pager-b', 'other']);
  assert.deepEqual(await logins('pager', 1), ['pager-a']);
  // As a wildcard the underscore would find `pager-a` as well.
  assert.deepEqual(await logins('r_a'), ['other']);
  assert.deepEqual(await logins('%'), []);
  const { id, publicId, roles } = first;
  // Three matches at one to a page make three pages, and without a page number the first is given.
  assert.deepEqual(await admin.call(listAccounts, { query: { query: 'pager', size: 1 } }), {
    content: [{ id, publicId, login: 'pager-b', institution: 'Lab', rolesSet: roles, hasApiKey: true }],
    totalElements: 3,
    totalPages: 3,
    hasNext: true,
    hasPrevious: false,
  });
});

test('the organisations list finds names and short names in any case, also beyond ASCII', async () => {
  const id = people.organization('umed', anna);
  people.organization('umed-2', anna);
  // SQLite's own case folding leaves Ł, Ó and Ź alone, so a search that relied on it would miss
  // this name.
  people.stores.database.run`UPDATE organizations SET name = 'Łódź Genetics' WHERE id = ${id}`;
  const found = await admin.call(listOrganizations, { query: { query: 'łÓdŹ', sort: 'id' } });
  assert.deepEqual(found.organizations, [{ id, name: 'Łódź Genetics', shortName: 'umed' }]);

  // The first organisation now matches by its short name only. Pages count from 0, so page 1 is
  // the second and last.
  const last = await admin.call(listOrganizations, { query: { query: 'UMED', page: 1, size: 1 } });
  assert.deepEqual([last.organizations[0]?.shortName, last.hasPrevious, last.hasNext], ['umed-2', true, false]);
});
