/**
 * Describes an account with its institutions and API keys, supplies demo values for them and
 * derives new entries from what a user types. The helpers leave their arguments unchanged: a new
 * key yields a new array, or the same one once the limit is reached. New institutions start as
 * pending, and new keys carry their full text, which the demo key lacks.
 */
export interface AccountProfile {
  identifier: string;
  login: string;
  firstName: string;
  lastName: string;
  displayName: string;
  email: string;
  role: string;
  plan: string;
  createdAt: Date;
  newsletter: boolean;
}

export interface Institution {
  id: string;
  name: string;
  domain: string;
  status: 'verified' | 'pending';
}

export interface ApiKey {
  id: string;
  name: string;
  prefix: string;
  /** Empty for a key that was not made on this page. */
  fullKey: string;
  created: Date;
  justCreated: boolean;
}

export const ROLES = ['Bioinformatician', 'Clinician', 'Researcher', 'Patient'] as const;
export const MOST_API_KEYS = 10;
const KEY_PREFIX = 'mrv_api_';

export const demoProfile: AccountProfile = {
  identifier: 'USR-4821-KLM',
  login: 'lferrante',
  firstName: 'Lucia',
  lastName: 'Ferrante',
  displayName: 'Dr. Lucia Ferrante',
  email: 'l.ferrante@lakeside.example.org',
  role: 'Clinician',
  plan: 'Pro',
  createdAt: new Date('2024-01-15'),
  newsletter: true,
};

export const demoOrganizations = [
  { id: '1', name: 'Lakeside Genomics' },
  { id: '2', name: 'Rare Disease Network North' },
] as const;

export const demoInstitutions: readonly Institution[] = [
  { id: '1', name: 'Lakeside University Hospital', domain: 'lakeside.example.org', status: 'verified' },
  { id: '2', name: 'Hillcrest Clinic', domain: 'hillcrest.example.org', status: 'pending' },
];

export const demoApiKeys: readonly ApiKey[] = [
  {
    id: 'k1',
    name: 'Prod App',
    prefix: `${KEY_PREFIX}7q`,
    fullKey: '',
    created: new Date('2024-03-10'),
    justCreated: false,
  },
];

/**
 * charAt gives an empty string for an empty name, so one missing name leaves a single letter and
 * two leave nothing.
 */
export function accountInitials({ firstName, lastName }: AccountProfile): string {
  return (firstName.charAt(0) + lastName.charAt(0)).toUpperCase();
}

export function toInstitution(name: string): Institution {
  // Takes out white space of all kinds but keeps other characters: "St. Anna" becomes
  // "st.anna.org".
  const domain = `${name.toLowerCase().replaceAll(/\s/g, '')}.org`;
  return { id: crypto.randomUUID(), name, domain, status: 'pending' };
}

/** The newest key comes first. It opens nothing, so plain random digits will do. */
export function withNewKey(keys: readonly ApiKey[], name: string): readonly ApiKey[] {
  if (keys.length >= MOST_API_KEYS) return keys;
  // Base 36 text begins with "0.", which the slice cuts off, leaving at most 13 digits. Two calls
  // are joined for a longer key.
  const digits = () => Math.random().toString(36).slice(2, 15);
  const key: ApiKey = {
    id: crypto.randomUUID(),
    name: name || `api-key-${keys.length + 1}`,
    prefix: KEY_PREFIX,
    fullKey: KEY_PREFIX + digits() + digits(),
    created: new Date(),
    justCreated: true,
  };
  return [key, ...keys];
}
