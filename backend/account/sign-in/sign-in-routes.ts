/*
 * Answers who is signed in, signs in with a password and signs out. A sign-in waits for the name's
 * earlier failures, then for the hash, and only then opens a transaction that decides, audits and
 * sets the cookie. Signing out ends a cookie's sign-in in the web portal and removes the stored
 * key on the desktop.
 */
import { getMe, logout } from '#shared/api/account';
import { login } from '#shared/api/sign-in';
import type { SignedInUser } from '#shared/signed-in-user';
import type { Caller } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import { signInCookie } from '../../http/web-door.ts';
import type { AccountStores } from '../account-stores.ts';
import { accountSubject, audit } from '../audit.ts';
import { isRightPassword } from './passwords.ts';
import { SignInFailures } from './sign-in-failures.ts';

export function signInRoutes({ database, accounts, signIns, apiKeys }: AccountStores): Route[] {
  // Kept in memory and shared by all requests to these routes, so the counts start anew with the
  // process.
  const failures = new SignInFailures();

  return [
    route(getMe, 'anyone', ({ caller }) => (caller ? signedInUser(caller) : { id: 0 })),

    route(login, 'anyone', async ({ caller, client, body: { username, password }, answerHeaders }) => {
      if (client.source === 'DESKTOP') {
        throw new HttpError(501, 'The desktop application takes no password. Choose "Connect account" instead.');
      }
      const account = accounts.findByLogin(username) ?? accounts.findByEmail(username);
      // Failures count under the account's login whether the login or the address was typed, so
      // switching between them does not win extra guesses. Unknown names are put in small letters
      // for the same reason.
      const name = account?.login ?? username.toLowerCase();
      await failures.pause(name);
      // Read before the slow check and compared again in the transaction: a password that was
      // replaced meanwhile must not sign anybody in.
      const passwordHash = accounts.passwordHashOf(account?.id);
      const matches = await isRightPassword(password, passwordHash, name);
      failures.note(name, matches);

      return database.atomically(() => {
        // The password may have been reset while it was being checked.
        const isRight = account && matches && passwordHash === accounts.passwordHashOf(account.id);
        // A right password is not enough: when no caller is found for the account, the attempt is
        // audited as disabled.
        const person = isRight ? accounts.findCaller(account.id, client) : undefined;
        const subject = account && accountSubject(account);
        if (!person) {
          const failure = isRight ? 'The account is disabled.' : account ? 'Wrong password.' : 'Unknown login.';
          audit(database, client, { type: 'USER_LOGIN_FAILED', subject, failure });
          return false;
        }
        // The old sign-in ends in the same transaction as the new one starts, so a browser does
        // not leave one behind.
        signIns.end(caller);
        answerHeaders.set('Set-Cookie', signInCookie(signIns.start(person.id)));
        audit(database, person, { type: 'USER_LOGIN', subject });
        return true;
      });
    }),

    route(logout, 'anyone', ({ caller, client, answerHeaders }) => {
      if (client.source !== 'DESKTOP') {
        signIns.end(caller);
        answerHeaders.set('Set-Cookie', signInCookie(undefined));
      } else if (caller?.rights.includes('account')) {
        // The key and the audit entry go together. A desktop without an account reaches the 409
        // below instead.
        database.atomically(() => {
          apiKeys.disconnectDesktop(client);
          audit(database, caller, { type: 'USER_LOGOUT', subject: accountSubject(caller) });
        });
      } else {
        throw new HttpError(409, 'You are working as the user of this computer, so there is no session to end.');
      }
    }),
  ];
}

/**
 * Only the prefix before "USER" is cut: "ROLE_USER_CONFIRMED" becomes "USER_CONFIRMED", while
 * "ROLE_ADMIN" stays whole.
 */
function signedInUser({ id, publicId, login, displayName, rights, roles, organizations }: Caller): SignedInUser {
  return {
    id,
    local: !rights.includes('account'),
    publicId,
    login,
    name: displayName,
    displayName,
    admin: rights.includes('administrator'),
    confirmed: rights.includes('confirmed'),
    // The frame knows these two as "USER" and "USER_CONFIRMED".
    roles: roles.map((role) => role.replace(/^ROLE_(?=USER)/, '')),
    organizations: organizations.map(({ name }) => name),
    organizationsTyped: [...organizations],
  };
}
