/*
 * Checks the values derived for an account: new keys and their limit, an institution's domain, a
 * person's initials.
 */
import { expect, it } from 'vitest';
import { accountInitials, demoApiKeys, demoProfile, MOST_API_KEYS, toInstitution, withNewKey } from './account';

it('names a new key by the number of keys, shows it first, and stops at the limit', () => {
  let keys = withNewKey(demoApiKeys, '');
  expect(keys.map(({ name }) => name)).toEqual(['api-key-2', 'Prod App']);
  // The first eight characters are the prefix; two runs of at most 13 digits follow, hence 26.
  expect(keys[0]?.fullKey).toMatch(/^[a-z_]{7}_[0-9a-z]{2,26}$/);
  while (keys.length < MOST_API_KEYS) keys = withNewKey(keys, 'mine');
  // toBe compares identity: at the limit the same array comes back, not a copy.
  expect(withNewKey(keys, 'one more')).toBe(keys);
});

it('derives the domain of an institution from its name', () => {
  expect(toInstitution('St. Anna  Children’s\tClinic')).toMatchObject({
    name: 'St. Anna  Children’s\tClinic',
    domain: 'st.annachildren’sclinic.org',
    status: 'pending',
  });
});

it.each([
  ['ada', 'lovelace', 'AL'],
  ['Anna Maria', '', 'A'],
  ['', 'Kowalska', 'K'],
])('the initials of "%s" "%s" are %s', (firstName, lastName, expected) => {
  expect(accountInitials({ ...demoProfile, firstName, lastName })).toBe(expected);
});
