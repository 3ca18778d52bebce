import type { SignedInUser } from '#shared/signed-in-user';

export interface ListOwnerOption {
  /** The namespace of the owner's genes lists. */
  value: string;
  label: string;
  organizationId?: number;
}

export const organizationNamespace = ({ publicId, name }: { publicId?: string; name?: string }) =>
  `@${publicId || name}`;

/** For whom the user may keep a genes list: for themselves, then for each of their organisations. */
export function ownerNamespaces(user: SignedInUser | undefined): ListOwnerOption[] {
  const organizations = (user?.organizationsTyped ?? []).filter(({ publicId, name }) => publicId || name);
  return [
    ...(user?.login ? [{ value: user.login, label: `Personal (${user.login})` }] : []),
    ...organizations.map((one) => ({
      value: organizationNamespace(one),
      label: one.name || String(one.publicId),
      organizationId: one.id,
    })),
  ];
}

/** Throws where the list would otherwise become somebody else's. */
export function resolveOwner(user: SignedInUser | undefined, namespace: string) {
  if (!user) throw new Error('Cannot determine owner: not logged in.');
  const ownerOrganizationId = ownerNamespaces(user).find(({ value }) => value === namespace)?.organizationId;
  if (namespace.startsWith('@') && ownerOrganizationId === undefined) {
    throw new Error(`The list was not saved: you are not a member of the organisation ${namespace}.`);
  }
  return { ownerUserId: user.id, ownerOrganizationId };
}
