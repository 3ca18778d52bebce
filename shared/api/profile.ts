/*
 * Declares how account data is read and changed, in three pairs of requests: the profile, the
 * public data and the administrators' record. Both requests of a pair share a path and an answer
 * type, so a save returns the same shape as a read. The save bodies pass their changeable fields
 * through `replacing` and keep an account's `id` outside it. A further request, which only reads,
 * gets another user's public profile.
 */
import * as v from 'valibot';
import { type Account, ACCOUNT_ROLES, type AccountRole } from '#shared/account-record';
import { answers, endpoint } from '#shared/api/endpoint';
import { emailAddress, filledText, integer, listOf, replacing } from '#shared/api/fields';
import { AccountPlan } from '#shared/enumerations';

/** `name` is the short name, which stands in the organisation's address. */
type Memberships = { organizations: { id: number; name: string }[] };

export type UserProfile = Memberships &
  Pick<Account, 'id' | 'publicId' | 'login' | 'name' | 'email' | 'newsletter' | 'affiliations' | 'accountPlan'>;

export type PublicUserData = Pick<
  Account,
  'publiclyVisible' | 'firstName' | 'lastName' | 'bio' | 'location' | 'website'
>;

export type PublicUserProfile = Memberships &
  Omit<PublicUserData, 'publiclyVisible'> & { publicId: string; username: string; joinedDate: string };

/**
 * The organisations are taken out and the roles added, so code that shows a `UserProfile` cannot
 * take this record in its place.
 */
export type AdminAccountRecord = Omit<UserProfile, 'organizations'> &
  Pick<Account, 'createdAt' | 'firstName' | 'lastName' | 'institution' | 'enabled'> & { rolesSet: AccountRole[] };

// In every body here, a field that is absent stays as it is.
const line = v.optional(v.pipe(v.string(), v.maxLength(1000)));
/**
 * There is no default on purpose: absent means unchanged and false means off, so a default of
 * false would switch off whatever a request leaves out.
 */
const flag = v.optional(v.boolean());

/**
 * The limit of 1000 is checked after trimming, so spaces around the name do not count towards it.
 */
const affiliation = v.object({
  name: v.pipe(filledText, v.trim(), v.maxLength(1000)),
  affiliationEmail: line,
  main: v.optional(v.boolean(), false),
});

const PROFILE = '/api-x/profile';
const PUBLIC_DATA = '/api-x/v1/user-public-data';
const ADMIN_ACCOUNT = '/api-admin/account';

/** `id` is a public id. */
export const getProfile = endpoint('GET', PROFILE, {
  query: v.object({ id: v.optional(v.string()) }),
  answer: answers<UserProfile>(),
});

/**
 * `v.object` drops keys it does not list, so an `email` or `accountPlan` sent here does not get
 * into the parsed body.
 */
export const saveProfile = endpoint('POST', PROFILE, {
  body: v.object({
    id: v.optional(integer),
    ...replacing({
      name: line,
      newsletter: flag,
      affiliations: v.optional(listOf(affiliation, 100)),
    }),
  }),
  answer: answers<UserProfile>(),
});

export const getPublicData = endpoint('GET', PUBLIC_DATA, { answer: answers<PublicUserData>() });

/**
 * An empty text passes the length checks and is a value of its own, different from an absent
 * field.
 */
export const savePublicData = endpoint('POST', PUBLIC_DATA, {
  body: v.object(
    replacing({
      publiclyVisible: flag,
      firstName: line,
      lastName: line,
      bio: v.optional(v.pipe(v.string(), v.maxLength(20_000))),
      location: line,
      website: line,
    }),
  ),
  answer: answers<PublicUserData>(),
});

/** A hidden profile is there for its owner alone. */
export const getPublicUser = endpoint('GET', '/api-public/v1/user/:publicId', { answer: answers<PublicUserProfile>() });

/**
 * The account is named by its number, as `accountId` here and as `id` when saving.
 */
export const getAdminAccount = endpoint('GET', ADMIN_ACCOUNT, {
  query: v.object({ accountId: integer }),
  answer: answers<AdminAccountRecord>(),
});

export const saveAdminAccount = endpoint('POST', ADMIN_ACCOUNT, {
  body: v.object({
    id: integer,
    ...replacing({
      email: v.optional(emailAddress),
      firstName: line,
      lastName: line,
      institution: line,
      enabled: flag,
      /** The empty text is no plan. */
      accountPlan: v.optional(v.union([v.enum(AccountPlan), v.literal('')])),
      newsletter: flag,
      rolesSet: v.optional(listOf(v.picklist(ACCOUNT_ROLES))),
    }),
  }),
  answer: answers<AdminAccountRecord>(),
});
