/*
 * Lets an administrator act as another user and tells whether that is going on. The switch lies in
 * the sign-in itself, so later requests arrive with the user's rights and with the administrator
 * as `impersonator`. That is why stopping asks for any account and not for the administrator's
 * role, which the caller may lack by then.
 */
import { getImpersonationStatus, startImpersonation, stopImpersonation } from '#shared/api/impersonation';
import type { AccountStores } from '../account/account-stores.ts';
import { accountSubject, audit } from '../account/audit.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { signInCookie } from '../http/web-door.ts';

export function impersonationRoutes({ database, accounts, signIns }: AccountStores): Route[] {
  return [
    route(startImpersonation, 'administrator', ({ caller, body }) =>
      database.atomically(() => {
        // The one refusal that must come first, as the switch needs the account's number.
        const account = accounts.findByPublicId(body.publicId);
        if (!account) throw new HttpError(404, 'No account has this public ID.');
        // First, since it refuses the desktop and a second start whoever is named. A later refusal takes it back.
        signIns.impersonate(caller, account.id);
        if (account.id === caller.id) throw new HttpError(400, 'This is your own account.');
        if (!account.enabled) throw new HttpError(409, 'This account is disabled, so nobody can act as it.');
        // In the same transaction as the switch, so there is no impersonation without its entry.
        // `caller` is still the administrator as the request came in.
        audit(database, caller, {
          type: 'ADMIN_IMPERSONATION_STARTED',
          subject: accountSubject(account),
          metadata: { login: account.login },
        });
      }),
    ),

    // Whoever impersonates has the user's rights only.
    route(stopImpersonation, 'account', ({ caller, answerHeaders }) => {
      if (!caller.impersonator) throw new HttpError(403, 'You are not impersonating anybody.');
      // Ends the whole sign-in and does not return to the administrator's own account.
      signIns.end(caller);
      // Without a value the cookie is cleared, so the browser stops sending a sign-in that has
      // ended.
      answerHeaders.set('Set-Cookie', signInCookie(undefined));
    }),

    route(getImpersonationStatus, 'anyone', ({ caller }) =>
      caller?.impersonator
        ? { active: true, currentUserLogin: caller.login, currentUserPublicId: caller.publicId }
        : { active: false },
    ),
  ];
}
