import { answers, endpoint } from '#shared/api/endpoint';
import type { SignedInUser } from '#shared/signed-in-user';

/** Whoever has no session is told so. The page offers the way beside it. */
export const SIGN_IN_FIRST = 'Sign in first.';

/** Nobody has the id 0. */
export const getMe = endpoint('GET', '/api-x/me', {
  answer: answers<SignedInUser>(),
});

export const logout = endpoint('POST', '/api-x/logout', {
  answer: answers<void>(),
});
