/*
 * Checks formatAf over missing, zero, ordinary and very small values, joined into one string.
 */
import { expect, it } from 'vitest';
import { formatAf } from './gene-figures';

it('a small frequency keeps three digits', () => {
  const values = [undefined, 0, 1, 0.5, 0.123456, 0.001, 0.0001234, 0.00099, 0.0000012];
  expect(values.map(formatAf).join(' ')).toBe('- 0 1 0.5 0.1235 0.001 0.000123 0.00099 0.0000012');
});
