/*
 * Gives administrators two tools: a test mail that is put into the outbox, and a password reset
 * link for an account. The mail's recipient is checked step by step, and a failed check is an
 * ordinary answer with the status `error`, not an exception. The reset link is issued and recorded
 * in the audit log in one transaction.
 */
import * as v from 'valibot';
import { generateResetLink, sendTestEmail, type TestEmailOutcome } from '#shared/api/admin-tools';
import { emailAddress } from '#shared/api/fields';
import type { AccountStores } from '../account/account-stores.ts';
import { accountSubject, audit } from '../account/audit.ts';
import { route, type Route } from '../http/route.ts';

const notWritten = (message: string): TestEmailOutcome => ({ status: 'error', message });

export function toolRoutes({ database, accounts, links, outbox, portalAddress }: AccountStores): Route[] {
  return [
    route(sendTestEmail, 'administrator', ({ body: { subject, content, recipientEmail, recipientPublicId } }) => {
      const publicId = recipientPublicId.trim();
      const account = accounts.findByPublicId(publicId);
      // A blank public ID is no mistake, since an address alone is enough. Only one that was given
      // and finds nobody ends here.
      if (publicId && !account) return notWritten('No account has this public ID.');

      // `||` and not `??`, so that a blank address falls through to the account's own.
      const to = recipientEmail.trim() || account?.email;
      if (!to) return notWritten("Give the recipient's e-mail address or public ID.");
      if (!v.is(emailAddress, to)) return notWritten("The recipient's e-mail address is not valid.");
      // With only a public ID, `to` is the account's own address and this cannot differ. Case is
      // ignored.
      if (account && account.email.toLowerCase() !== to.toLowerCase()) {
        return notWritten('The address and the public ID name different recipients. Give only one of them.');
      }
      const path = outbox.send({ to, subject, text: content });
      return {
        status: 'success' as const,
        message: `This service has no mail server. The mail to ${to} lies in ${path}`,
      };
    }),

    route(generateResetLink, 'administrator', async ({ caller, body: { accountId } }) => {
      // Awaited beforehand, because the work inside the transaction is synchronous.
      const portal = await portalAddress();
      return database.atomically(() => {
        const account = accounts.get(accountId);
        const link = links.issue(account, 'admin-reset');
        const expiresAt = new Date(link.expiresAt).toISOString();
        // The entry keeps the login and the expiry but not the link, which goes into the answer.
        audit(database, caller, {
          type: 'ADMIN_PASSWORD_RESET_LINK_GENERATED',
          subject: accountSubject(account),
          metadata: { login: account.login, expiresAt },
        });
        return { accountLogin: account.login, accountId, expiresAt, resetUrl: portal + link.path };
      });
    }),
  ];
}
