/*
 * Answers a signed-in caller with a fresh array of the memberships it already carries.
 */
import { listMyOrganizations } from '#shared/api/account';
import { route, type Route } from '../http/route.ts';

export function accountRoutes(): Route[] {
  return [route(listMyOrganizations, 'signed-in', ({ caller }) => [...caller.organizations])];
}
