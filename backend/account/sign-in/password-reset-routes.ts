/*
 * Lets people who cannot sign in set a new password through a mailed link or one from an
 * administrator. `forgotPassword` issues and mails the link, and the other two routes hash the new
 * password and then share `reset`, which differs for them only in the audit type and the lookup.
 */
import { adminResetPassword, forgotPassword, setNewPassword } from '#shared/api/sign-in';
import type { AuditEventType } from '#shared/enumerations';
import type { Client } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import { keysMail, resetMail } from './account-mails.ts';
import type { AccountStores } from '../account-stores.ts';
import { accountSubject, audit } from '../audit.ts';
import type { Link } from './links.ts';
import { hashPassword, objectionToPassword } from './passwords.ts';

export function passwordResetRoutes(stores: AccountStores): Route[] {
  const { database, accounts, signIns, apiKeys, links, outbox, portalAddress } = stores;

  /** The link is looked up in the transaction that uses it up, so of two requests at once one is refused. */
  async function reset(
    client: Client,
    type: AuditEventType,
    passwordHash: string,
    findLink: () => Link | undefined,
  ): Promise<void> {
    // Fetched beforehand, because the work in the transaction is synchronous and cannot await.
    const portal = await portalAddress();
    const done = database.atomically(() => {
      const link = findLink();
      const subject = link && accountSubject(link.account);
      // A used link is still found, so the event can name its account; for an unknown one the
      // subject stays undefined.
      if (!link || link.used) {
        audit(database, client, { type, subject, failure: 'The link is not valid, has expired or was used.' });
        // Returns instead of throwing, so that the transaction ends normally and keeps the event.
        // The error follows after it.
        return false;
      }
      const { id } = link.account;
      accounts.setPasswordHash(id, passwordHash);
      signIns.endAll(id);
      // Links of both kinds are used up, so no other open one can change the password again.
      links.useUp(id, 'reset');
      links.useUp(id, 'admin-reset');
      audit(database, accounts.asCaller(link.account, client), { type, subject });
      const keys = apiKeys.list(id);
      if (keys.length > 0) outbox.send(keysMail(link.account, keys, `${portal}/settings/api-keys`));
      return true;
    });
    if (!done) throw new HttpError(400, 'This link has expired or has already been used. Ask for a new one.');
  }

  return [
    route(forgotPassword, 'anyone', async ({ client, body }) => {
      const portal = await portalAddress();
      database.atomically(() => {
        // An unknown address is recorded but answered like a known one, so the caller cannot tell
        // them apart.
        const account = accounts.findByEmail(body.email);
        audit(database, client, {
          type: 'PASSWORD_RESET_REQUESTED',
          subject: account && accountSubject(account),
          failure: account ? undefined : 'No account has this address.',
        });
        if (account) outbox.send(resetMail(account, portal + links.issue(account, 'reset').path));
      });
    }),

    route(setNewPassword, 'anyone', async ({ client, body }) =>
      reset(client, 'PASSWORD_CHANGED', await hashOfNewPassword(body), () => {
        const link = links.find('reset', body.accountId, body.hash);
        // The time in the link must equal the stored one, so an altered time is refused even with
        // the right secret.
        return String(link?.issuedAt) === body.time ? link : undefined;
      }),
    ),

    route(adminResetPassword, 'anyone', async ({ client, body }) =>
      reset(client, 'ADMIN_PASSWORD_RESET_LINK_USED', await hashOfNewPassword(body, Infinity), () =>
        links.find('admin-reset', body.accountId, body.token),
      ),
    ),
  ];
}

/**
 * Runs before `reset` is called, so an unacceptable password is refused without using up the link.
 */
function hashOfNewPassword(given: { password: string; passwordConfirm: string }, longest?: number): Promise<string> {
  const objection = objectionToPassword(given.password, given.passwordConfirm, longest);
  if (objection) throw new HttpError(400, objection);
  return hashPassword(given.password);
}
