/*
 * Connects a desktop app to an account through two route lists. The desktop starts an attempt and
 * gets a portal address ending in a user code; the portal looks a request up by such a code and
 * records the decision, while the desktop polls its attempt for the outcome.
 */
import {
  cancelAccountConnect,
  decideDeviceRequest,
  getAccountConnectStatus,
  getDesktopEnvironment,
  getDeviceRequest,
  setDesktopEnvironment,
  startAccountConnect,
} from '#shared/api/devices';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import type { AccountStores } from '../account-stores.ts';
import { UNKNOWN_CODE } from './device-codes.ts';

const NO_ROOM =
  'The device was not connected: this account already has the maximum number of API keys. Remove some in the settings, then restart the connection from the app.';

/** The portal's side of connecting a device. */
export function deviceApprovalRoutes({ deviceCodes }: AccountStores): Route[] {
  return [
    route(getDeviceRequest, 'account', ({ query }) => {
      // A request that is already decided answers with the same 404 as an unknown code, so a code
      // can be shown for a decision only once.
      const request = deviceCodes.find(query.user_code);
      if (!request || request.decision) throw new HttpError(404, UNKNOWN_CODE);
      return { clientId: 'Mirevo Desktop', deviceName: request.deviceName };
    }),

    route(decideDeviceRequest, 'confirmed', ({ caller, body: { userCode, approve } }) => {
      // An approval without a key id is reported as an obstacle in a normal answer, not as an
      // error. A denial returns an empty object.
      const { keyId } = deviceCodes.decide(caller, userCode, approve ? 'approved' : 'denied');
      return approve && !keyId ? { obstacle: NO_ROOM } : {};
    }),
  ];
}

/** The desktop's side. */
export function desktopConnectRoutes({ connectAttempt, portalAddress }: AccountStores): Route[] {
  // When the attempt has nothing to report, the status falls back to the caller's rights.
  return [
    route(startAccountConnect, 'desktop', async () => ({
      verificationUriComplete: `${await portalAddress()}/device-authorize?user_code=${connectAttempt.start()}`,
    })),

    route(
      getAccountConnectStatus,
      'desktop',
      ({ caller }) => connectAttempt.poll() ?? { status: caller.rights.includes('account') ? 'connected' : 'idle' },
    ),

    route(cancelAccountConnect, 'desktop', () => connectAttempt.cancel()),

    route(getDesktopEnvironment, 'desktop', async () => ({ host: await portalAddress() })),

    route(setDesktopEnvironment, 'desktop', async ({ body }) => {
      // Nothing is stored: both accepted spellings, with or without the base path, return the bare
      // host. Only one trailing slash is dropped, so "host/" passes and "host//" is refused.
      const host = await portalAddress();
      if ([host, host + BACKEND_BASE_PATH].includes(body.host.trim().replace(/\/$/, ''))) return { host };
      throw new HttpError(
        400,
        `This installation keeps its accounts itself, at ${host}. It cannot use another server.`,
      );
    }),
  ];
}
