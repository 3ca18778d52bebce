import { answers, endpoint } from '#shared/api/endpoint';
import type { SignedInUser } from '#shared/signed-in-user';

/** Nobody has the id 0. */
export const getMe = endpoint('GET', '/api-x/me', {
  answer: answers<SignedInUser>(),
});

export const logout = endpoint('POST', '/api-x/logout', {
  answer: answers<void>(),
});
