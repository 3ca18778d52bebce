import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { emailAddress, filledText, integer, listOf, replacing } from '#shared/api/fields';
import type { Assignee, OrganizationRef } from '#shared/sample';

export interface OrganizationSummary {
  id: number;
  publicId: string;
  /** For showing: it may change, and two organisations may have the same. */
  name: string;
  /** Unique and fixed. Addresses and namespaces hold this one. */
  shortName: string;
}

export interface Organization extends OrganizationSummary {
  /** Without one, whoever created the organisation is its head. */
  headEmail?: string;
  /** Then this is the creator's address. Only where the organisation is read for its form. */
  creatorEmail?: string;
  staff: string[];
}

export const SHORT_NAME = /^[a-z0-9-]+$/;
export const SHORT_NAME_RULE = 'Only lowercase letters, digits and - are allowed';

const MOST_STAFF = 10_000;

const ORGANIZATIONS = '/api-x/v1/organization';

/** Each `name` is a short name. */
export const listMyOrganizations = endpoint('GET', ORGANIZATIONS, { answer: answers<OrganizationRef[]>() });

export const listMyShortNames = endpoint('GET', '/api-organization/ids', { answer: answers<string[]>() });

export const getOrganizationSummary = endpoint('GET', `${ORGANIZATIONS}/summary`, {
  query: v.object({ shortName: v.string() }),
  answer: answers<OrganizationSummary>(),
});

export const getOrganizationForEdit = endpoint('GET', `${ORGANIZATIONS}/edit`, {
  query: v.object({ id: integer }),
  answer: answers<Organization>(),
});

/** Without an id it creates one. An empty head address counts as absent. */
export const saveOrganization = endpoint('POST', `${ORGANIZATIONS}/edit`, {
  query: v.object({ id: v.optional(integer) }),
  body: v.object({
    id: v.optional(integer),
    ...replacing({
      name: v.optional(v.pipe(filledText, v.trim(), v.maxLength(1000))),
      headEmail: v.optional(v.union([v.literal(''), emailAddress])),
    }),
    // It goes into addresses, and to everybody whom the head names as staff, with each of their requests.
    shortName: v.optional(v.pipe(v.string(), v.maxLength(100), v.regex(SHORT_NAME, SHORT_NAME_RULE))),
    staff: v.optional(listOf(emailAddress, MOST_STAFF)),
  }),
  answer: answers<Organization>(),
});

/** Removes before it adds, since a change of letter case sends one address in both lists. */
export const patchOrganizationStaff = endpoint('PATCH', `${ORGANIZATIONS}/:id/staff`, {
  body: v.object({
    add: v.optional(listOf(emailAddress, MOST_STAFF), []),
    remove: v.optional(listOf(v.string(), MOST_STAFF), []),
  }),
  answer: answers<Organization>(),
});

export const changeOrganizationHead = endpoint('PUT', `${ORGANIZATIONS}/:id/head-email`, {
  body: v.object(replacing({ newHeadEmail: emailAddress })),
  answer: answers<Organization>(),
});

export interface OrganizationPeople {
  head?: Assignee;
  staff: Assignee[];
  /** Who takes over when the head leaves. Only the head is told. */
  nextHead?: { id: number; email: string };
}

/** Only addresses that are confirmed by an account stand for somebody. */
export const getOrganizationDetails = endpoint('GET', `${ORGANIZATIONS}/:id/details`, {
  answer: answers<OrganizationPeople>(),
});

/** Ends the caller's own membership. A head names who takes over, as `getOrganizationDetails` has told them. */
export const leaveOrganization = endpoint('DELETE', `${ORGANIZATIONS}/:id/membership`, {
  query: v.object({ nextHeadId: v.optional(integer) }),
  answer: answers<void>(),
});
