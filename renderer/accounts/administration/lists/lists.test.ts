/*
 * Drives the account and organisation lists through their buttons and fields and checks the
 * requests they send. The account tests cover the paging rules of pagedSearch and the handling of
 * overtaken and failed requests; the last one covers the empty message of the organisation list.
 */
import { expect, it } from 'vitest';
import { takeRequests } from '../../../frame/api/api.fixture';
import { answer, answeredRequest, buttons, first, press, rendered, textOf, type } from '../../../screen.fixture';
import { open } from '../administration.fixture';
import { PageAdminAccountsComponent } from './page-admin-accounts';
import { PageAdminOrganizationsComponent } from './page-admin-organizations';

const ACCOUNTS = '/api-admin/accounts';
const ORGANIZATIONS = '/api-admin/organizations';
/**
 * The empty institution is expected as "-", the two roles as one joined text.
 */
const anna = { id: 7, publicId: 'p7', login: 'anna', institution: '', rolesSet: ['A', 'B'], hasApiKey: true };
const accounts = { content: [anna], totalElements: 61, totalPages: 7 };
const organizations = { organizations: [], totalElements: 0, totalPages: 2, hasNext: true, hasPrevious: false };
/**
 * Answers the request and returns its parameters as sent, so their order and encoding are compared
 * too.
 */
const asked = async (path: string, body: object) => (await answeredRequest('GET', path, body)).params.toString();

it('keeps the page for the same text, and starts at the first for a new text or size', async () => {
  open(PageAdminAccountsComponent);
  expect(await asked(ACCOUNTS, accounts)).toBe('page=0&size=10&query=');
  expect(textOf('td')).toEqual(['7', 'anna', '-', 'A, B', 'APIkey']);
  expect(textOf('nav button').join(' ')).toBe('1 2 3 4 5 6 7');

  // Button 3 is page index 2, and a search with unchanged text must ask for that index again.
  press('3');
  await answer('GET', ACCOUNTS, accounts);
  press('Search');
  expect(await asked(ACCOUNTS, accounts)).toBe('page=2&size=10&query=');
  // The text differs from the one last asked for, so pressing 4 must ask for page 0 and not 3. The
  // leading space is sent as %20.
  type('Search by login or email', ' an');
  press('4');
  expect(await asked(ACCOUNTS, accounts)).toBe('page=0&size=10&query=%20an');

  press('3');
  await answer('GET', ACCOUNTS, accounts);
  // Setting a value by script fires no event, so the change is dispatched by hand.
  Object.assign(first('select'), { value: '100' }).dispatchEvent(new Event('change'));
  expect(await asked(ACCOUNTS, accounts)).toBe('page=0&size=100&query=%20an');
});

it('drops an overtaken request, and shows a failure in place of the old rows', async () => {
  open(PageAdminAccountsComponent);
  await answer('GET', ACCOUNTS, accounts);
  press('2');
  await rendered();
  // Held without an answer, so that the request for page 2 is still in flight when 3 is pressed.
  const [overtaken] = takeRequests();
  press('3');
  await answer('GET', ACCOUNTS, { message: 'Sign in first.' }, 401);
  expect(overtaken?.cancelled).toBe(true);
  expect(textOf('td')).toEqual([]);
  expect(textOf('[role=alert] p')).toEqual(['The accounts could not be loaded.', 'Sign in first.']);
});

it('says that there are no organisations only after an answer without any', async () => {
  const saysNone = () => document.body.textContent.includes('No organizations found.');
  open(PageAdminOrganizationsComponent);
  await rendered();
  expect(saysNone()).toBe(false);
  // No rows but hasNext: the message and the Next button may appear together.
  await answer('GET', ORGANIZATIONS, organizations);
  expect([saysNone(), buttons('Previous').length, buttons('Next').length]).toEqual([true, 0, 1]);

  // Blank text leaves the query parameter out, and neither the wait nor the 403 may read as "none
  // found".
  type('Search by name or short name', '  ');
  press('Search');
  await rendered();
  expect(saysNone()).toBe(false);
  expect((await answeredRequest('GET', ORGANIZATIONS, {}, 403)).params.toString()).toBe('page=0&size=20&sort=id');
  expect(saysNone()).toBe(false);
});
