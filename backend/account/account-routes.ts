import { getAccountConnectStatus, getMe, listMyOrganizations, logout, startAccountConnect } from '#shared/api/account';
import type { SignedInUser } from '#shared/signed-in-user';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';

export function accountRoutes(): Route[] {
  return [
    route(getMe, 'anyone', ({ caller }) => (caller ? signedInUser(caller) : { id: 0 })),
    route(logout, 'anyone', () => {
      throw new HttpError(409, 'You are working as the user of this computer, so there is no session to end.');
    }),
    route(listMyOrganizations, 'signed-in', () => []),
    route(startAccountConnect, 'desktop', () => {
      throw new HttpError(503, 'This installation has no web portal to connect to.');
    }),
    route(getAccountConnectStatus, 'desktop', () => ({ status: 'idle' })),
  ];
}

function signedInUser({ id, publicId, login, displayName, rights }: Caller): SignedInUser {
  const local = !rights.includes('account');
  return {
    id,
    local,
    publicId,
    login,
    name: displayName,
    displayName,
    roles: [],
    organizations: [],
    organizationsTyped: [],
  };
}
