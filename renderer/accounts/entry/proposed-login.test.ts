/*
 * Checks the proposals for capitals, foreign letters, a second at sign, repeated separators and an
 * empty name.
 */
import { expect, it } from 'vitest';
import { generateLogin } from './proposed-login';

it('a login is proposed from the part of the address before the at sign', () => {
  expect(['Lab.Team_01@x.org', 'Über.Lab@x@y', '9lives', '..a..b..@x', '@x'].map(generateLogin)).toEqual([
    'lab-team-01',
    'ber-lab',
    '9lives',
    'a-b',
    '',
  ]);
});
