import { isDeepStrictEqual } from 'node:util';
import { type Account, ACCOUNT_ROLES, type Affiliation } from '#shared/account-record';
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
import { type Caller, checkRight } from '../http/caller.ts';
import { found, HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import type { AccountStores } from './account-stores.ts';
import type { AccountChanges } from './accounts.ts';
import { accountSubject, audit } from './audit.ts';

export function profileRoutes(stores: AccountStores): Route[] {
  const { accounts } = stores;
  const organizationsOf = (account: Account) =>
    accounts.organizationsOf(account.id).map(({ id, name }) => ({ id, name }));
  const withOrganizations = (account: Account) => ({ ...profileOf(account), organizations: organizationsOf(account) });

  return [
    route(getProfile, 'account', ({ caller, query: { id = caller.publicId } }) => {
      if (id !== caller.publicId) checkRight(caller, 'administrator');
      return withOrganizations(found(accounts.findByPublicId(id), 'The account'));
    }),
    route(saveProfile, 'account', ({ caller, body: { id = caller.id, affiliations, ...changes } }) => {
      if (id < 1) throw new HttpError(404, 'The account was not found.');
      const { affiliations: stored } = accounts.ownOrAdministered(caller, id);
      return withOrganizations(
        change(stores, caller, id, { ...changes, affiliations: affiliations && asDeclared(affiliations, stored) }),
      );
    }),
    route(getPublicData, 'account', ({ caller }) => publicDataOf(accounts.get(caller.id))),
    route(savePublicData, 'account', ({ caller, body }) => publicDataOf(change(stores, caller, caller.id, body))),
    route(getPublicUser, 'anyone', ({ caller, params: { publicId } }) => {
      const wanted = accounts.findByPublicId(publicId);
      const isShown = wanted?.enabled && (wanted.publiclyVisible || wanted.id === caller?.id);
      const account = found(isShown ? wanted : undefined, 'The profile');
      const { login: username, createdAt: joinedDate, firstName, lastName, bio, location, website } = account;
      const organizations = organizationsOf(account);
      return { publicId, username, firstName, lastName, bio, location, website, joinedDate, organizations };
    }),
    route(getAdminAccount, 'administrator', ({ query }) => adminRecordOf(accounts.get(query.accountId))),
    route(saveAdminAccount, 'administrator', ({ caller, body: { id, rolesSet, accountPlan, ...changes } }) =>
      adminRecordOf(
        change(stores, caller, id, {
          ...changes,
          accountPlan: accountPlan === '' ? null : accountPlan,
          roles: rolesSet && inRoleOrder(rolesSet),
        }),
      ),
    ),
  ];
}

/** The pages send whole records, so the audit trail is told only of what differs afterwards. */
function change(stores: AccountStores, caller: Caller, id: number, changes: AccountChanges): Account {
  const { database, accounts, signIns } = stores;
  return database.atomically(() => {
    const before = accounts.get(id);
    const after = accounts.update(id, changes);
    const differs = (field: string) => !isDeepStrictEqual(Reflect.get(before, field), Reflect.get(after, field));
    const subject = accountSubject(after);

    const fields = Object.keys(changes).filter((field) => field !== 'roles' && differs(field));
    if (fields.length > 0) {
      // These decide what a person can reach, so their values are kept too.
      const access = {
        ...(differs('email') && { oldEmail: before.email, newEmail: after.email }),
        ...(differs('enabled') && { enabled: after.enabled }),
      };
      audit(database, caller, { type: 'PROFILE_UPDATED', subject, metadata: { fields, ...access } });
    }
    const [oldRoles, newRoles] = [inRoleOrder(before.roles), inRoleOrder(after.roles)];
    if (!isDeepStrictEqual(oldRoles, newRoles)) {
      audit(database, caller, { type: 'USER_ROLE_CHANGED', subject, metadata: { oldRoles, newRoles } });
    }
    if (!after.enabled) signIns.endAll(id);
    return after;
  });
}

/** Nobody confirms their own affiliation: one that was confirmed stays so while it is unchanged. */
function asDeclared(sent: Omit<Affiliation, 'confirmed'>[], stored: Affiliation[]): Affiliation[] {
  const main = sent.findLast((entry) => entry.main);
  return sent.map((entry) => {
    const { name } = entry;
    const affiliationEmail = entry.affiliationEmail?.trim() || undefined;
    const confirmed = stored.some(
      (old) => old.confirmed && old.name === name && old.affiliationEmail === affiliationEmail,
    );
    return { name, affiliationEmail, main: entry === main, confirmed };
  });
}

function inRoleOrder(roles: Account['roles']): Account['roles'] {
  return ACCOUNT_ROLES.filter((role) => roles.includes(role));
}

function profileOf(account: Account): Omit<UserProfile, 'organizations'> {
  const { id, publicId, login, name, email, newsletter, affiliations, accountPlan } = account;
  return { id, publicId, login, name, email, newsletter, affiliations, accountPlan };
}

function publicDataOf({ publiclyVisible, firstName, lastName, bio, location, website }: Account): PublicUserData {
  return { publiclyVisible, firstName, lastName, bio, location, website };
}

function adminRecordOf(account: Account): AdminAccountRecord {
  const { createdAt, firstName, lastName, institution, enabled, roles } = account;
  return { ...profileOf(account), createdAt, firstName, lastName, institution, enabled, rolesSet: inRoleOrder(roles) };
}
