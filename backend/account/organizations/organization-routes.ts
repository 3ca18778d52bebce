/*
 * Translates organisation requests into calls on the one `Organizations` object it is given, or
 * answers from the memberships the caller already carries. The access level named on a route is
 * only the first check: for edits, details and leaving, `Organizations` also checks the caller
 * against the organisation.
 */
import {
  changeOrganizationHead,
  getOrganizationDetails,
  getOrganizationForEdit,
  getOrganizationSummary,
  leaveOrganization,
  listMyOrganizations,
  listMyShortNames,
  patchOrganizationStaff,
  saveOrganization,
} from '#shared/api/organizations';
import { checkRight } from '../../http/caller.ts';
import { route, type Route } from '../../http/route.ts';
import type { Organizations } from './organizations.ts';

export function organizationRoutes(organizations: Organizations): Route[] {
  // Ids in the path arrive as text; one that is no number becomes NaN, matches no row and ends as
  // a 404.
  return [
    route(listMyOrganizations, 'signed-in', ({ caller }) => [...caller.organizations]),
    route(listMyShortNames, 'signed-in', ({ caller }) => caller.organizations.map(({ name }) => name)),
    route(getOrganizationSummary, 'anyone', ({ query }) => organizations.summary(query.shortName)),
    route(getOrganizationDetails, 'account', ({ caller, params }) => organizations.people(caller, Number(params.id))),
    route(leaveOrganization, 'account', ({ caller, params, query }) =>
      organizations.leave(caller, Number(params.id), query.nextHeadId),
    ),
    route(getOrganizationForEdit, 'account', ({ caller, query }) => organizations.forEdit(caller, query.id)),
    route(saveOrganization, 'account', ({ caller, query, body }) => {
      // The id in the query wins over the one in the body. Only creation requires a confirmed
      // account here, since an update checks for the head or an administrator itself.
      const id = query.id ?? body.id;
      if (id !== undefined) return organizations.update(caller, id, body);
      checkRight(caller, 'confirmed');
      return organizations.create(caller, body);
    }),
    route(patchOrganizationStaff, 'account', ({ caller, params, body }) =>
      organizations.changeStaff(caller, Number(params.id), body),
    ),
    route(changeOrganizationHead, 'account', ({ caller, params, body: { newHeadEmail: headEmail, seen } }) =>
      organizations.update(caller, Number(params.id), { headEmail, seen: seen && { headEmail: seen.newHeadEmail } }),
    ),
  ];
}
