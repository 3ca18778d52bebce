import type { Account } from '#shared/account-record';
import { type AdminOrganizationRow, listAccounts, listOrganizations, type PageTotals } from '#shared/api/admin-lists';
import type { AccountStores } from '../account/account-stores.ts';
import { sql } from '../database/sql.ts';
import { route, type Route } from '../http/route.ts';

export function listRoutes({ database, apiKeys }: AccountStores): Route[] {
  return [
    route(listAccounts, 'administrator', ({ query: { page, size, query } }) => {
      const text = query.trim().toLowerCase();
      const matching = sql`accounts WHERE instr(lower(login), ${text}) OR instr(lower(email), ${text})`;
      const { total = 0 } = database.get<{ total: number }>`SELECT count(*) AS total FROM ${matching}` ?? {};
      const accounts = database.documents<Account>`
        SELECT document FROM ${matching} ORDER BY id LIMIT ${size} OFFSET ${page * size}`;
      return {
        content: accounts.map(({ id, publicId, login, institution, roles }) => ({
          id,
          publicId,
          login,
          institution,
          rolesSet: roles,
          hasApiKey: apiKeys.list(id).length > 0,
        })),
        ...totals(total, page, size),
      };
    }),

    route(listOrganizations, 'administrator', ({ query: { page, size, query } }) => {
      const text = query.trim().toLowerCase();
      // Not in SQL, which knows the case of ASCII letters only.
      const matching = database.all<AdminOrganizationRow>`
        SELECT id, name, shortName FROM organizations ORDER BY id`.filter(({ name, shortName }) =>
        [name, shortName].some((one) => one.toLowerCase().includes(text)),
      );
      return { organizations: matching.slice(page * size, (page + 1) * size), ...totals(matching.length, page, size) };
    }),
  ];
}

function totals(totalElements: number, page: number, size: number): PageTotals {
  const totalPages = Math.ceil(totalElements / size);
  return { totalElements, totalPages, hasNext: page + 1 < totalPages, hasPrevious: page > 0 };
}
