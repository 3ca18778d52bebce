/*
 * Registers accounts and confirms their email addresses by a mailed link. Signing up checks the
 * form, hashes the password, and then creates the account, audits it and sends the mail within one
 * transaction. Following the link adds the role ROLE_USER_CONFIRMED and uses the link up; a
 * signed-in account can ask for another mail until then.
 */
import * as v from 'valibot';
import type { Account } from '#shared/account-record';
import { emailAddress } from '#shared/api/fields';
import { confirmEmail, resendConfirmation, signUp } from '#shared/api/sign-in';
import { isLogin } from '#shared/credentials';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import { confirmationMail } from './account-mails.ts';
import type { AccountStores } from '../account-stores.ts';
import type { NewAccount } from '../accounts.ts';
import { accountSubject, audit } from '../audit.ts';
import { hashPassword, objectionToPassword } from './passwords.ts';

const BAD_LINK = 'This confirmation link is not valid. Sign in to have a new one sent.';

export function signUpRoutes({ database, accounts, links, outbox, portalAddress }: AccountStores): Route[] {
  function mailConfirmation(account: Account, portal: string): void {
    outbox.send(confirmationMail(account, portal + links.issue(account, 'confirm').path));
  }

  return [
    route(signUp, 'anyone', async ({ client, body }) => {
      // Cheap checks come first, so an ill-formed request costs no hashing. Objections are
      // answered as text for the form, not as an HTTP error.
      const illFormed = objectionToNames(body) ?? objectionToPassword(body.password, body.password_confirm);
      if (illFormed) return { error: true, text: illFormed };
      // Both are awaited before the transaction, whose callback runs without a pause. No name is
      // passed for the hash, so all sign-ups wait in one line.
      const [passwordHash, portal] = await Promise.all([hashPassword(body.password), portalAddress()]);

      return database.atomically(() => {
        // Checked in the same transaction as the account is created, so that of two sign-ups for
        // one login the second finds it taken.
        const taken = accounts.objectionTo(body);
        if (taken) return { error: true, text: taken };
        const account = accounts.create(body, passwordHash);
        const subject = accountSubject(account);
        audit(database, accounts.asCaller(account, client), { type: 'USER_REGISTERED', subject });
        mailConfirmation(account, portal);
        return { error: false };
      });
    }),

    route(resendConfirmation, 'account', async ({ caller }) => {
      // Somebody already confirmed gets no mail and no error.
      if (caller.rights.includes('confirmed')) return;
      mailConfirmation(accounts.get(caller.id), await portalAddress());
    }),

    route(confirmEmail, 'anyone', ({ client, body }) => {
      const confirmed = database.atomically(() => {
        const link = links.find('confirm', body.id, body.hash);
        // The page asks again at every reload.
        if (link?.account.roles.includes('ROLE_USER_CONFIRMED')) return true;
        // A used link gets here only if its account lacks the role, and it cannot bring the role
        // back.
        if (!link || link.used) {
          const subject = link && accountSubject(link.account);
          audit(database, client, { type: 'EMAIL_CONFIRMATION_FAILED', subject, failure: 'The link is not valid.' });
          return false;
        }
        const account = accounts.update(link.account.id, { roles: [...link.account.roles, 'ROLE_USER_CONFIRMED'] });
        const subject = accountSubject(account);
        links.useUp(account.id, 'confirm');
        audit(database, accounts.asCaller(account, client), { type: 'EMAIL_CONFIRMED', subject });
        return true;
      });
      // Thrown after the transaction and not inside it, so that the audit entry for the failure is
      // already kept.
      if (!confirmed) throw new HttpError(400, BAD_LINK);
    }),
  ];
}

/**
 * Judges only the form of the names, the address first. Whether they are taken is asked later, in
 * the transaction.
 */
function objectionToNames({ email, login }: NewAccount): string | undefined {
  if (!v.is(emailAddress, email)) return 'Provide a correct email address.';
  return isLogin(login)
    ? undefined
    : 'A login has 4 to 24 small letters, digits and hyphens, and starts with a letter.';
}
