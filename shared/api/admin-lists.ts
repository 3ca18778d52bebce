/*
 * Declares the paged searches over accounts and organizations. Both take the same query and answer
 * the same totals, but the rows lie under `content` for accounts and under `organizations` for the
 * others.
 */
import * as v from 'valibot';
import type { AccountRole } from '#shared/account-record';
import { answers, endpoint } from '#shared/api/endpoint';
import { pageIndex, pageSize } from '#shared/api/fields';

export interface AdminAccountRow {
  id: number;
  publicId: string;
  login: string;
  institution: string;
  rolesSet: AccountRole[];
  hasApiKey: boolean;
}

export interface AdminOrganizationRow {
  id: number;
  name: string;
  shortName: string;
}

export interface PageTotals {
  totalElements: number;
  totalPages: number;
  hasNext: boolean;
  hasPrevious: boolean;
}

/**
 * Without parameters this asks for page 0 with 20 rows. A size outside 1 to 1000 is refused, as is
 * any sort but "id".
 */
const search = v.object({
  page: v.optional(pageIndex, 0),
  size: v.optional(pageSize, 20),
  query: v.optional(v.string(), ''),
  sort: v.optional(v.literal('id')),
});

export const listAccounts = endpoint('GET', '/api-admin/accounts', {
  query: search,
  answer: answers<PageTotals & { content: AdminAccountRow[] }>(),
});

export const listOrganizations = endpoint('GET', '/api-admin/organizations', {
  query: search,
  answer: answers<PageTotals & { organizations: AdminOrganizationRow[] }>(),
});
