/*
 * Finds an organisation's name in the user's own list, else gives "Organization".
 */
import type { SignedInUser } from '#shared/signed-in-user';

export function organizationName(user: SignedInUser | undefined, organizationId: number): string {
  return user?.organizationsTyped?.find(({ id }) => id === organizationId)?.name ?? 'Organization';
}
