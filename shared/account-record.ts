import type { AccountPlan } from '#shared/enumerations';

export const ACCOUNT_ROLES = ['ROLE_USER_CONFIRMED', 'ROLE_ADMIN', 'ROLE_SUPERUSER', 'ROLE_USER'] as const;
export type AccountRole = (typeof ACCOUNT_ROLES)[number];

export interface Affiliation {
  name: string;
  affiliationEmail?: string;
  main: boolean;
  confirmed: boolean;
}

/** All that the service knows of a person but the password. An answer names the members that its asker may see. */
export interface Account {
  id: number;
  publicId: string;
  login: string;
  email: string;
  createdAt: string;
  /** The display name. */
  name: string;
  firstName: string;
  lastName: string;
  institution: string;
  roles: AccountRole[];
  enabled: boolean;
  newsletter: boolean;
  accountPlan?: AccountPlan;
  affiliations: Affiliation[];
  publiclyVisible: boolean;
  bio: string;
  location: string;
  website: string;
}
