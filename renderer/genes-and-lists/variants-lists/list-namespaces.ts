/*
 * Translates between lists, users and the namespace part of a list address, which is an
 * organisation's name behind an @ or a user's bare login.
 */
import type { VariantsListData } from '#shared/api/variants-lists';
import type { SignedInUser } from '#shared/signed-in-user';

export function namespaceOfList({ ownerOrganization, ownerUser }: VariantsListData): string {
  return ownerOrganization ? `@${ownerOrganization.name}` : ownerUser.login;
}

export function namespacesOfUser({ login, organizationsTyped = [] }: Partial<SignedInUser> = {}): string[] {
  return [...(login ? [login] : []), ...organizationsTyped.flatMap(({ name }) => (name ? `@${name}` : []))];
}

/** Nothing for a personal namespace. Without its id, an organisation's list would become the sender's own. */
export function organizationIdOf(namespace: string, user: SignedInUser | undefined): number | undefined {
  if (!namespace.startsWith('@')) return undefined;
  const organization = user?.organizationsTyped?.find(({ name }) => `@${name}` === namespace);
  if (!organization) throw new Error(`You are not a member of ${namespace}.`);
  return organization.id;
}

export function getListUrl(list: VariantsListData): string[] {
  return ['/variants-list', namespaceOfList(list), list.name];
}
