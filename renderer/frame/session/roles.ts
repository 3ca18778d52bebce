/*
 * Answers questions about a user's roles. A missing user or role list counts as having none.
 */
import type { SignedInUser } from '#shared/signed-in-user';

/**
 * Either the `admin` flag or the role is enough.
 */
export function isAdmin(user: SignedInUser | undefined): boolean {
  return user?.admin === true || hasRole(user, 'ROLE_ADMIN');
}

export function hasUnconfirmedEmail(user: SignedInUser | undefined): boolean {
  return hasRole(user, 'USER') && !hasRole(user, 'USER_CONFIRMED');
}

function hasRole(user: SignedInUser | undefined, role: string): boolean {
  return user?.roles?.includes(role) ?? false;
}
