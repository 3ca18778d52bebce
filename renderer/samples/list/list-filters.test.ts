/*
 * Checks the way from the texts of an address through the typed query to the two commands. The
 * queries are built by samplesQueryIn from raw parameters, so the command test covers the parsing
 * as well.
 */
import { convertToParamMap, type Params } from '@angular/router';
import { expect, it } from 'vitest';
import { buildCurlCommand, buildPythonCommand } from './list-api-commands';
import { addressOf, filtersIn, samplesQueryIn } from './list-filters';

const queryOf = (params: Params) => samplesQueryIn(convertToParamMap(params));

it('values of the address that do not parse count as absent', () => {
  // The thirtieth of February has the right form but is no calendar day, and only the text 'true'
  // sets includeDeleted.
  const params = { page: '-2', pageSize: '1e9', assignment: 'me', createdAfter: '2024-02-30', includeDeleted: '1' };
  expect(queryOf({ ...params, qOperator: 'XOR' })).toEqual({ page: 1, pageSize: 50, includeDeleted: false });
  // 50 is the default size, so the address keeps nothing but the page.
  expect(addressOf(filtersIn(convertToParamMap(params)), 1, 50)).toEqual({ page: 1 });
});

it('the request has numbers, dates and a list where the address has texts', () => {
  expect(
    queryOf({ page: '3', organization: '7', labels: 'urgent', createdBefore: '2024-03-05', qOperator: 'OR' }),
  ).toEqual({
    page: 3,
    pageSize: 50,
    includeDeleted: false,
    organization: 7,
    labels: ['urgent'],
    createdBefore: new Date('2024-03-05T00:00:00.000Z'),
    qOperator: 'OR',
  });
});

it('a search text cannot break out of either command', () => {
  const query = queryOf({
    q: 'a "$(b)"!',
    includeDeleted: 'true',
    assignment: '4',
    createdAfter: '2024-03-05',
    target: 'x',
  });
  // The target is set in the query but missing here, since the commands do not carry it.
  expect(buildCurlCommand('/list', query)).toBe(
    'curl "/list?page=1&pageSize=50&includeDeleted=true&q=a+%22%24%28b%29%22%21&assignment=4&createdAfter=2024-03-05" \\\n' +
      '  -u YOUR_EMAIL:YOUR_API_KEY',
  );
  // String.raw keeps the backslashes before the quotes, which the script must contain.
  expect(buildPythonCommand('/list', query)).toContain(String.raw`params = {
    "page": 1,
    "pageSize": 50,
    "includeDeleted": "True",
    "q": "a \"$(b)\"!",
    "assignment": 4,
    "createdAfter": "2024-03-05"
}`);
});
