import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { LOCAL_ACTOR, LOCAL_LOGIN } from './local-user.ts';

export function accountRoutes(): Route[] {
  return [
    route('GET', '/api-x/me', () => ({
      id: 1,
      local: true,
      publicId: LOCAL_ACTOR.userPublicId,
      login: LOCAL_LOGIN,
      name: LOCAL_ACTOR.displayName,
      displayName: LOCAL_ACTOR.displayName,
      roles: [],
      organizations: [],
      organizationsTyped: [],
    })),
    route('GET', '/api-x/v1/organization', () => []),
    route('POST', '/api-x/logout', () => {
      throw new HttpError(409, 'You are working as the user of this computer, so there is no session to end.');
    }),
    route('POST', '/api-x/v1/desktop/account/connect/start', () => {
      throw new HttpError(503, 'This installation has no web portal to connect to.');
    }),
    route('GET', '/api-x/v1/desktop/account/connect/status', () => ({ status: 'idle' })),
  ];
}
