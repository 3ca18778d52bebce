import type { OrganizationRef } from '#shared/sample';

export interface SignedInUser {
  /** Above 0 for a real session. */
  id: number;
  publicId?: string;
  login?: string;
  name?: string;
  displayName?: string;
  /** The computer's own user, whom the desktop knows without an account: there is no session to end. */
  local?: boolean;
  admin?: boolean;
  confirmed?: boolean;
  roles?: string[];
  organizations?: string[];
  organizationsTyped?: OrganizationRef[];
}

export interface ImpersonationStatus {
  active: boolean;
  currentUserLogin?: string;
  currentUserPublicId?: string;
}
