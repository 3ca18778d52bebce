/*
 * Serves the routes by which people read and save their own profile and public data, anyone reads
 * a profile that is shown, and administrators read and save accounts. A save turns the request
 * into `AccountChanges`, hands them to `accounts.change` and answers from the account that comes
 * back. Where `seen` is sent, it is translated in the same way as the changes, so that both have
 * the same form.
 */
import type * as v from 'valibot';
import type { Account, Affiliation } from '#shared/account-record';
import {
  type AdminAccountRecord,
  getAdminAccount,
  getProfile,
  getPublicData,
  getPublicUser,
  type PublicUserData,
  saveAdminAccount,
  saveProfile,
  savePublicData,
  type UserProfile,
} from '#shared/api/profile';
import { checkRight } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import type { AccountStores } from './account-stores.ts';
import type { AccountChanges } from './accounts.ts';

export function profileRoutes({ database, accounts, signIns, apiKeys }: AccountStores): Route[] {
  const organizationsOf = (account: Account) =>
    accounts.organizationsOf(account.id).map(({ id, name }) => ({ id, name }));
  const withOrganizations = (account: Account) => ({ ...profileOf(account), organizations: organizationsOf(account) });

  return [
    route(getProfile, 'account', ({ caller, query: { id = caller.publicId } }) => {
      // Checked before the lookup, so that others get the same refusal whether or not the id
      // exists.
      if (id !== caller.publicId) checkRight(caller, 'administrator');
      return withOrganizations(found(accounts.findByPublicId(id), 'The account'));
    }),
    route(saveProfile, 'account', ({ caller, body: { id = caller.id, affiliations, seen, ...changes } }) => {
      if (id < 1) throw new HttpError(404, 'The account was not found.');
      // The affiliations as they were before this save are what decides which of the sent ones
      // stay confirmed.
      const { affiliations: stored } = accounts.ownOrAdministered(caller, id);
      // `affiliations` is among the changes only if it was sent, so saving a name alone keeps the
      // stored list. An empty array counts as sent and clears it.
      return withOrganizations(
        accounts.change(
          caller,
          id,
          { ...changes, ...(affiliations && { affiliations: asDeclared(affiliations, stored) }) },
          seen && { ...seen, affiliations: asDeclared(seen.affiliations ?? [], stored) },
        ),
      );
    }),
    route(getPublicData, 'account', ({ caller }) => publicDataOf(accounts.get(caller.id))),
    route(savePublicData, 'account', ({ caller, body: { seen, ...changes } }) =>
      publicDataOf(accounts.change(caller, caller.id, changes, seen)),
    ),
    route(getPublicUser, 'anyone', ({ caller, params: { publicId } }) => {
      const wanted = accounts.findByPublicId(publicId);
      // `enabled` comes first, so a disabled account is hidden even from its owner. A hidden
      // profile and an unknown id both end as undefined and give the same 404.
      const isShown = wanted?.enabled && (wanted.publiclyVisible || wanted.id === caller?.id);
      const account = found(isShown ? wanted : undefined, 'The profile');
      const { login: username, createdAt: joinedDate, firstName, lastName, bio, location, website } = account;
      const organizations = organizationsOf(account);
      return { publicId, username, firstName, lastName, bio, location, website, joinedDate, organizations };
    }),
    route(getAdminAccount, 'administrator', ({ query }) => adminRecordOf(accounts.get(query.accountId))),
    route(saveAdminAccount, 'administrator', ({ caller, body: { id, seen, ...record } }) =>
      database.atomically(() => {
        // In one transaction with the steps below, so that an account is not left disabled with
        // sign-ins or keys still working.
        const account = accounts.change(caller, id, changesOf(record), seen && changesOf(seen));
        // For good: a stolen cookie or key must not come back to life with the account.
        if (!account.enabled) {
          signIns.endAll(id);
          for (const { keyId } of apiKeys.list(id)) apiKeys.delete(caller, keyId);
        }
        return adminRecordOf(account);
      }),
    ),
  ];
}

/**
 * The body type may include undefined; `& {}` takes that out before the fields are dropped.
 */
type AdminChanges = Omit<v.InferOutput<typeof saveAdminAccount.body & {}>, 'id' | 'seen'>;

/**
 * A plan has three cases: absent leaves the stored one, '' becomes null and clears it, and 'SMALL'
 * is passed on as it is.
 */
function changesOf({ rolesSet, accountPlan, ...others }: AdminChanges): AccountChanges {
  return {
    ...others,
    ...(rolesSet && { roles: rolesSet }),
    ...(accountPlan !== undefined && { accountPlan: accountPlan || null }),
  };
}

/** Nobody confirms their own affiliation: one that was confirmed stays so while it is unchanged. */
function asDeclared(sent: Omit<Affiliation, 'confirmed'>[], stored: Affiliation[]): Affiliation[] {
  // At most one entry stays the main one. If the first and third of three say so, the third is
  // kept, as entries are compared by identity below; if none does, all get false.
  const main = sent.findLast((entry) => entry.main);
  return sent.map((entry) => {
    const { name } = entry;
    const affiliationEmail = entry.affiliationEmail?.trim() || undefined;
    // Name and trimmed address must both match a confirmed entry. A changed `main` does not cost
    // the confirmation.
    const confirmed = stored.some(
      (old) => old.confirmed && old.name === name && old.affiliationEmail === affiliationEmail,
    );
    return { name, affiliationEmail, main: entry === main, confirmed };
  });
}

/**
 * Fields are picked by name, so that others of the account, such as its roles, stay out of the
 * answer.
 */
function profileOf(account: Account): Omit<UserProfile, 'organizations'> {
  const { id, publicId, login, name, email, newsletter, affiliations, accountPlan } = account;
  return { id, publicId, login, name, email, newsletter, affiliations, accountPlan };
}

function publicDataOf({ publiclyVisible, firstName, lastName, bio, location, website }: Account): PublicUserData {
  return { publiclyVisible, firstName, lastName, bio, location, website };
}

/**
 * `roles` goes out as `rolesSet`, the reverse of what `changesOf` does on the way in.
 */
function adminRecordOf(account: Account): AdminAccountRecord {
  const { createdAt, firstName, lastName, institution, enabled, roles } = account;
  return { ...profileOf(account), createdAt, firstName, lastName, institution, enabled, rolesSet: roles };
}
