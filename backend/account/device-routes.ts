/*
 * Connects a desktop to an account through a short code that both sides look up in the database.
 * The desktop issues the code and polls its status, while the portal shows the request and records
 * the decision. An approval makes the key at once, but the desktop acts for the account only after
 * a later poll has taken that key up.
 */
import { hostname } from 'node:os';
import {
  decideDeviceRequest,
  getAccountConnectStatus,
  getDesktopEnvironment,
  getDeviceRequest,
  setDesktopEnvironment,
  startAccountConnect,
} from '#shared/api/devices';
import { BACKEND_BASE_PATH } from '#shared/backend-access';
import { found, HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import type { AccountStores } from './account-stores.ts';

const NO_ROOM =
  'The device was not connected: this account already has the maximum number of API keys. Remove some in the settings, then restart the connection from the app.';

/** The portal's side of connecting a device. */
export function deviceApprovalRoutes({ deviceCodes }: AccountStores): Route[] {
  return [
    route(getDeviceRequest, 'account', ({ query }) => {
      // A request that has been decided is still found, but is answered as if it were not, so the
      // page offers no second decision.
      const request = deviceCodes.find(query.user_code);
      const { deviceName } = found(request?.decision ? undefined : request, 'The code');
      return { clientId: 'Mirevo Desktop', deviceName };
    }),

    route(decideDeviceRequest, 'confirmed', ({ caller, body: { userCode, approve } }) => {
      // An approval without a key means that the account was full. The decision is stored all the
      // same, so the request cannot be approved again.
      const { keyId } = deviceCodes.decide(caller, userCode, approve ? 'approved' : 'denied');
      return approve && !keyId ? { obstacle: NO_ROOM } : {};
    }),
  ];
}

/** The desktop's side. It takes up an approval only while it is still asking, so "Cancel" leaves it as it was. */
export function desktopConnectRoutes({ database, deviceCodes, apiKeys, portalAddress }: AccountStores): Route[] {
  // Shared by the start and status routes below. It lives in memory, so a restart forgets it.
  let awaitedCode: string | undefined;

  return [
    route(startAccountConnect, 'desktop', async () => {
      // Awaited before the old code is withdrawn: if it fails, the earlier attempt stays as it
      // was. Nothing is awaited after it, so two starts cannot interleave and leave a code behind.
      const portal = await portalAddress();
      if (awaitedCode) deviceCodes.withdraw(awaitedCode);
      awaitedCode = deviceCodes.issue(hostname());
      return { verificationUriComplete: `${portal}/device-authorize?user_code=${awaitedCode}` };
    }),

    route(getAccountConnectStatus, 'desktop', ({ caller }) => {
      // With no code awaited, the caller's own rights tell whether the desktop already acts for an
      // account.
      if (!awaitedCode) return { status: caller.rights.includes('account') ? 'connected' : 'idle' };
      const request = deviceCodes.find(awaitedCode);
      if (!request) return { status: 'expired' };
      const { accountId, decision, keyId } = request;
      if (!accountId) return { status: 'pending' };
      if (decision === 'denied') return { status: 'denied' };
      if (!keyId) return { status: 'failed', reason: 'api_key_limit_reached' };
      // The key may have been deleted since the approval. Checking and connecting in one
      // transaction keeps it from vanishing in between.
      return database.atomically(() => {
        if (!apiKeys.list(accountId).some((key) => key.keyId === keyId)) return { status: 'failed' };
        apiKeys.connectDesktop(keyId);
        awaitedCode = undefined;
        return { status: 'connected' };
      });
    }),

    route(getDesktopEnvironment, 'desktop', async () => ({ host: await portalAddress() })),

    route(setDesktopEnvironment, 'desktop', async ({ body }) => {
      const host = await portalAddress();
      // Outer spaces and one final slash are dropped, then the whole text must match. A longer
      // address that merely begins with the host is refused.
      if ([host, host + BACKEND_BASE_PATH].includes(body.host.trim().replace(/\/$/, ''))) return { host };
      throw new HttpError(
        400,
        `This installation keeps its accounts itself, at ${host}. It cannot use another server.`,
      );
    }),
  ];
}
