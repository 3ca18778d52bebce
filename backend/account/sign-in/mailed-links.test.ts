/*
 * Follows the links that are mailed for confirming an address and setting a password, from sign-up
 * to the last use. Each test starts a backend of its own through `start`, asks for mails over HTTP
 * and reads the links back from the outbox. Between them the tests check that secrets stay out of
 * other files and the log, that refused sign-ups leave nothing behind, and when a link stops
 * working.
 */
import assert from 'node:assert/strict';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { test, type TestContext } from 'node:test';
import { getMe } from '#shared/api/account';
import * as api from '#shared/api/sign-in';
import { startTestBackend } from '../../backend.fixture.ts';
import { TEST_PASSWORD } from '../people.fixture.ts';

const HOUR_MS = 3_600_000;
const NEW_PASSWORD = 'Another-horse-8';
const ANNA = { email: 'anna@clinic.example', login: 'anna', password: TEST_PASSWORD, password_confirm: TEST_PASSWORD };

/**
 * The links name their parameters as the routes name their body fields, so they can be posted as
 * they stand.
 */
const parametersOf = (link: URL) => Object.fromEntries(link.searchParams);
const resetBy = (link: URL, password = NEW_PASSWORD) => ({
  body: { ...parametersOf(link), password, passwordConfirm: password },
});

async function start(t: TestContext) {
  // Replaced before the backend starts, so that whatever it logs from then on is recorded and can
  // be searched for secrets.
  const log = t.mock.method(console, 'log', () => {});
  const backend = await startTestBackend();
  t.after(() => backend.close());
  const people = await backend.people();
  // The newest mail to the address is read, so each call gives the link that it has just asked
  // for.
  async function resetLinkFor(email: string): Promise<URL> {
    await people.nobody.call(api.forgotPassword, { body: { email } });
    return people.linkMailedTo(email);
  }
  return { backend, people, nobody: people.nobody, resetLinkFor, log };
}

test('sign up, confirm, sign in and reset leave no secret anywhere but in the outbox', async (t) => {
  const { backend, people, nobody, resetLinkFor, log } = await start(t);
  // A refused sign-in is not an error here: it gives an empty cookie, with which `getMe` answers
  // as for nobody, id 0. Of `Set-Cookie` only the part before the first semicolon is sent back.
  async function signIn(password: string) {
    const answer = await nobody.attempt(api.login, { body: { username: 'anna', password } });
    return { headers: { Cookie: answer.headers.get('Set-Cookie')?.split(';')[0] ?? '' } };
  }

  const signedUp = await nobody.attempt(api.signUp, { body: ANNA });
  // Signing up does not sign in, so no cookie is set.
  assert.deepEqual([await signedUp.json(), signedUp.headers.get('Set-Cookie')], [{ error: false }, null]);
  const browser = await signIn(TEST_PASSWORD);
  assert.deepEqual((await nobody.call(getMe, browser)).roles, ['USER']);

  const confirmation = people.linkMailedTo(ANNA.email);
  await nobody.call(api.confirmEmail, { body: parametersOf(confirmation) });
  // Opening the link a second time is accepted while the account is still confirmed.
  await nobody.call(api.confirmEmail, { body: parametersOf(confirmation) });
  const me = await nobody.call(getMe, browser);
  assert.deepEqual(me.roles, ['USER_CONFIRMED', 'USER']);
  // A key has to exist before the reset, or no mail about remaining keys would be sent.
  const { key } = people.keyOf(people.stores.accounts.get(me.id));

  const [earlier, reset] = [await resetLinkFor(ANNA.email), await resetLinkFor(ANNA.email)];
  // Two requests with the same link at once: one sets the password and the other is refused. The
  // set leaves open which is first.
  const atOnce = await Promise.all([1, 2].map(() => nobody.attempt(api.setNewPassword, resetBy(reset))));
  assert.deepEqual(new Set(atOnce.map(({ status }) => status)), new Set([204, 400]));
  // This link was never opened, but a successful reset uses up all that are open for the account.
  assert.equal((await nobody.attempt(api.setNewPassword, resetBy(earlier))).status, 400);
  // Exactly one such mail, as the refused requests send none. It is also the newest, so its link
  // leads to the keys.
  const keysLeft = people.mailsTo(ANNA.email).filter((mail) => mail.includes('- "Script", created on '));
  assert.deepEqual([keysLeft.length, people.linkMailedTo(ANNA.email).pathname], [1, '/settings/api-keys']);
  // The reset ended the sign-in from before it, and the old password no longer gives a new one.
  assert.equal((await nobody.call(getMe, browser)).id, 0);
  assert.equal((await nobody.call(getMe, await signIn(TEST_PASSWORD))).id, 0);
  const again = await signIn(NEW_PASSWORD);
  assert.equal((await nobody.call(getMe, again)).id, me.id);

  // A secret is 32 random bytes in hex, so 64 characters, and stands at the end of both the cookie
  // and the link.
  const secrets = [
    TEST_PASSWORD,
    NEW_PASSWORD,
    key,
    ...[browser, again].map(({ headers }) => headers.Cookie.slice(-64)),
    ...[confirmation, earlier, reset].map((link) => link.href.slice(-64)),
  ];
  const outbox = join(backend.settings.dataDir, 'outbox');
  // The search starts one folder above the data directory, to include what is written beside it.
  // Reading as latin1 turns each byte into one character, so binary files can be searched as well.
  const files = readdirSync(dirname(backend.settings.dataDir), { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && entry.parentPath !== outbox)
    .map(({ parentPath, name }) => readFileSync(join(parentPath, name), 'latin1'));
  const kept = files.join() + JSON.stringify(log.mock.calls.map((call) => call.arguments));
  // Shows that the search does see stored data; without this, an empty list of files would pass.
  assert.ok(kept.includes(ANNA.email) && kept.includes('argon2id'));
  assert.deepEqual(
    secrets.filter((secret) => kept.includes(secret)),
    [],
  );
  // Neither group nor others may have any right to the outbox: 0o700 gives 0 here, 0o750 would
  // give 0o050.
  assert.equal(statSync(outbox).mode & 0o077, 0);
});

test('a refused sign-up says why, and makes neither account nor mail', async (t) => {
  const { people, nobody } = await start(t);
  people.user('taken');
  // Each entry spoils one thing in a sign-up that is otherwise valid. `local` counts as taken
  // though no test account has it.
  const refusals: [Partial<typeof ANNA>, RegExp][] = [
    [{ login: 'taken' }, /login is already taken/],
    [{ login: 'local' }, /login is already taken/],
    [{ login: '@lab' }, /starts with a letter/],
    [{ email: 'TAKEN@clinic.example' }, /already an account/],
    [{ email: 'anna@Inbox.MAILINATOR.com' }, /Disposable/],
    [{ email: 'anna@clinic.example\nBcc: x@y.example' }, /correct email/],
    [{ password: 'short', password_confirm: 'short' }, /at least 8/],
    [{ password_confirm: NEW_PASSWORD }, /differ/],
  ];
  for (const [change, reason] of refusals) {
    const answer = await nobody.call(api.signUp, { body: { ...ANNA, ...change } });
    // Refusals come in the body, not as a status. A sign-up that went through gives '', which
    // matches none of the reasons.
    assert.match(answer.error ? answer.text : '', reason);
  }
  // With no account there is nobody to mail, so the empty outbox proves both halves of the title.
  await nobody.call(api.forgotPassword, { body: { email: ANNA.email } });
  assert.deepEqual(people.mailsTo(ANNA.email), []);

  const atOnce = await Promise.all([1, 2].map(() => nobody.call(api.signUp, { body: ANNA })));
  assert.deepEqual(new Set(atOnce.map(({ error }) => error)), new Set([true, false]));
});

test('a link holds for its own account, address, purpose and time only', async (t) => {
  const { people, nobody, resetLinkFor } = await start(t);
  const { accounts, links } = people.stores;
  const [anna, bert] = [people.unconfirmed('anna'), people.unconfirmed('bert')];
  await anna.call(api.resendConfirmation);
  const confirmation = parametersOf(people.linkMailedTo(anna.email));
  const reset = resetBy(await resetLinkFor(anna.email));
  const issueAdminLink = () => new URL(links.issue(anna, 'admin-reset').path, people.portal);
  // Both are issued now. One is tried after its 24 hours, the other within them.
  const [late, tooLate] = [issueAdminLink(), issueAdminLink()];
  const refused = async (answer: Promise<Response>) => assert.equal((await answer).status, 400);

  await refused(nobody.attempt(api.confirmEmail, { body: { ...confirmation, id: String(bert.id) } }));
  await refused(nobody.attempt(api.confirmEmail, { body: {} }));
  await refused(nobody.attempt(api.setNewPassword, { body: { ...reset.body, accountId: String(bert.id) } }));
  await refused(nobody.attempt(api.setNewPassword, { body: { ...reset.body, password: 'a', passwordConfirm: 'a' } }));
  // The secret is genuine and the account is right, but it was issued to confirm an address.
  await refused(nobody.attempt(api.adminResetPassword, { body: { ...reset.body, token: confirmation['hash'] } }));

  // A link is bound to the address it was issued for. It fails while the account has another, and
  // holds again once the old one is back.
  accounts.update(anna.id, { email: 'colleague@clinic.example' });
  await refused(nobody.attempt(api.confirmEmail, { body: confirmation }));
  await refused(nobody.attempt(api.setNewPassword, reset));
  accounts.update(anna.id, { email: anna.email });

  await nobody.call(api.confirmEmail, { body: confirmation });
  // Without the confirmed role, the used link must not confirm the account a second time.
  accounts.update(anna.id, { roles: ['ROLE_USER'] });
  await refused(nobody.attempt(api.confirmEmail, { body: confirmation }));

  const now = Date.now();
  // Only `Date` is replaced, so real timers keep running. One millisecond past 24 hours is enough
  // to expire the link.
  t.mock.timers.enable({ apis: ['Date'], now: now + 24 * HOUR_MS + 1 });
  await refused(nobody.attempt(api.adminResetPassword, resetBy(tooLate)));
  // Back to just over one hour: too late for the ordinary reset link, still in time for the
  // administrator's.
  t.mock.timers.setTime(now + HOUR_MS + 1);
  await refused(nobody.attempt(api.setNewPassword, reset));
  // The password has 45 characters, as this route sets no upper limit on the length.
  await nobody.call(api.adminResetPassword, resetBy(late, NEW_PASSWORD.repeat(3)));
  await refused(nobody.attempt(api.adminResetPassword, resetBy(late)));
});
