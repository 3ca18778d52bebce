import { getAccountConnectStatus, listMyOrganizations, startAccountConnect } from '#shared/api/account';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';

export function accountRoutes(): Route[] {
  return [
    route(listMyOrganizations, 'signed-in', ({ caller }) => [...caller.organizations]),
    route(startAccountConnect, 'desktop', () => {
      throw new HttpError(503, 'This installation has no web portal to connect to.');
    }),
    route(getAccountConnectStatus, 'desktop', () => ({ status: 'idle' })),
  ];
}
