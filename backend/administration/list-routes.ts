/*
 * Answers the administrators' two paged lists, of accounts and of organizations. The account
 * search is given the page and its size and returns one page with a total, while the organization
 * search returns every match and the page is cut out here. `totals` then works out the same paging
 * figures for both.
 */
import { listAccounts, listOrganizations, type PageTotals } from '#shared/api/admin-lists';
import type { AccountStores } from '../account/account-stores.ts';
import { route, type Route } from '../http/route.ts';

export function listRoutes({ accounts, organizations, apiKeys }: AccountStores): Route[] {
  return [
    route(listAccounts, 'administrator', ({ query: { page, size, query } }) => {
      const found = accounts.search(query.trim(), page, size);
      return {
        content: found.accounts.map(({ id, publicId, login, institution, roles }) => ({
          id,
          publicId,
          login,
          institution,
          rolesSet: roles,
          hasApiKey: apiKeys.list(id).length > 0,
        })),
        ...totals(found.total, page, size),
      };
    }),

    route(listOrganizations, 'administrator', ({ query: { page, size, query } }) => {
      const matching = organizations.search(query.trim());
      return { organizations: matching.slice(page * size, (page + 1) * size), ...totals(matching.length, page, size) };
    }),
  ];
}

/**
 * Pages count from 0. With 41 elements and a size of 20 there are 3 pages, so page 1 has a next
 * one (2 < 3) and page 2 has none. Without elements there are 0 pages and no next one.
 */
function totals(totalElements: number, page: number, size: number): PageTotals {
  const totalPages = Math.ceil(totalElements / size);
  return { totalElements, totalPages, hasNext: page + 1 < totalPages, hasPrevious: page > 0 };
}
