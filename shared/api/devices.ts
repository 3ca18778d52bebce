// A desktop joins an account by a device authorisation grant (RFC 8628): it shows a link, and the user approves there.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';

export interface DeviceAuthorizeDetails {
  clientId: string;
  deviceName?: string;
}

export interface AccountConnectStatus {
  status: 'idle' | 'pending' | 'connected' | 'denied' | 'expired' | 'failed';
  reason?: 'api_key_limit_reached';
}

const AUTHORIZE = '/api-x/v1/device-authorize';
const CONNECT = '/api-x/v1/desktop/account/connect';
const ENVIRONMENT = '/api-x/v1/desktop/environment';

export const getDeviceRequest = endpoint('GET', AUTHORIZE, {
  query: v.object({ user_code: v.string() }),
  answer: answers<DeviceAuthorizeDetails>(),
});

/** The first decision holds; a different one afterwards is a 409. */
export const decideDeviceRequest = endpoint('POST', AUTHORIZE, {
  body: v.object({ userCode: v.string(), approve: v.boolean() }),
  /** `obstacle` says why an approval, though taken, connects nothing. */
  answer: answers<{ obstacle?: string }>(),
});

export const startAccountConnect = endpoint('POST', `${CONNECT}/start`, {
  answer: answers<{ verificationUriComplete: string }>(),
});

export const getAccountConnectStatus = endpoint('GET', `${CONNECT}/status`, {
  answer: answers<AccountConnectStatus>(),
});

/** Withdraws the code, so that the portal cannot report a connection for which nobody waits. */
export const cancelAccountConnect = endpoint('POST', `${CONNECT}/cancel`, { answer: answers<void>() });

/** `host` is the address of the web door. */
export const getDesktopEnvironment = endpoint('GET', ENVIRONMENT, { answer: answers<{ host: string }>() });

export const setDesktopEnvironment = endpoint('POST', ENVIRONMENT, {
  body: v.object({ host: v.string() }),
  answer: answers<{ host: string }>(),
});
