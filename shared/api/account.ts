import { answers, endpoint } from '#shared/api/endpoint';
import type { OrganizationRef } from '#shared/sample';
import type { SignedInUser } from '#shared/signed-in-user';

export interface AccountConnectStatus {
  /** "idle", "pending", "connected", "denied" or "expired"; any other text is a failure. */
  status: string;
  reason?: string;
}

/** Nobody has the id 0. */
export const getMe = endpoint('GET', '/api-x/me', {
  answer: answers<SignedInUser>(),
});

export const logout = endpoint('POST', '/api-x/logout', {
  answer: answers<void>(),
});

export const listMyOrganizations = endpoint('GET', '/api-x/v1/organization', {
  answer: answers<OrganizationRef[]>(),
});

export const startAccountConnect = endpoint('POST', '/api-x/v1/desktop/account/connect/start', {
  answer: answers<{ verificationUriComplete: string }>(),
});

export const getAccountConnectStatus = endpoint('GET', '/api-x/v1/desktop/account/connect/status', {
  answer: answers<AccountConnectStatus>(),
});
