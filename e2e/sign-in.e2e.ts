/*
 * Takes one account from sign-up through confirmation, a forgotten password and sign-out, in two
 * browser contexts. `page` belongs to the visitor who resets the password, while `elsewhere` holds
 * a session and an API key from before the reset. Along the way the test gathers each secret that
 * it used or was given. Near the end it searches the files in the data folder for them.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect } from '@playwright/test';
import { TEST_PASSWORD } from '../backend/account/people.fixture.ts';
import { test } from './portal.fixture.ts';
import { signIn, signUp } from './sign-in.fixture.ts';

const EMAIL = 'Ada.Byron@clinic.example';
const NEW_PASSWORD = 'Another-one-8';

test('a visitor signs up, confirms, signs in and gets back in by mail; no secret is kept', async ({
  page,
  portal,
  browser,
}) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await portal.goto('/login');
  await signUp(page, EMAIL);
  const confirmation = portal.people.linkMailedTo(EMAIL);
  await portal.goto(confirmation);
  await expect(page.getByText('Thank you for confirming your email address.')).toBeVisible();

  // A page made by the browser itself has its own context, so its cookies are separate from those
  // of `page`.
  await using elsewhere = await browser.newPage();
  await portal.goto('/login', elsewhere);
  // The sign-up form was given only the address; the login ada-byron comes from its part before
  // the @.
  await signIn(elsewhere, 'ada-byron');
  await portal.goto('/settings/api-keys', elsewhere);
  await elsewhere.getByRole('button', { name: 'Create your first API key' }).click();
  await elsewhere.getByLabel('Name (optional)').press('Enter');
  const keyField = elsewhere.getByLabel('Your new API key:');
  // inputValue reads at once, so the field has to be filled first.
  await expect(keyField).not.toHaveValue('');
  const key = await keyField.inputValue();
  const cookies = await elsewhere.context().cookies();

  await portal.goto('/login');
  await page.getByRole('link', { name: 'Forgot password?' }).click();
  await page.getByLabel('Your email', { exact: true }).fill(EMAIL);
  await button('Send email').click();
  await expect(page.getByText('An email was sent.')).toBeVisible();
  // The mail can arrive later than the message on the page. Until then the latest link may still
  // be the confirmation.
  await expect.poll(() => portal.people.linkMailedTo(EMAIL).pathname).toBe('/reset-password');
  const reset = portal.people.linkMailedTo(EMAIL);
  // The same link is used twice: it sets the password once and is refused the second time.
  for (const outcome of ['Password was set.', 'The password was not set.']) {
    await portal.goto(reset);
    await page.getByLabel('Password').fill(NEW_PASSWORD);
    await button('Set password').click();
    await expect(page.getByText(outcome)).toBeVisible();
  }

  // Setting a new password has to end the session that was open in the other context.
  await elsewhere.reload();
  await expect(elsewhere.getByRole('heading', { name: /^Sign in to access/ })).toBeVisible();
  await portal.goto('/login');
  await page.getByLabel('Your email or login').fill(EMAIL);
  await page.getByLabel('Password', { exact: true }).fill(TEST_PASSWORD);
  await button('Sign in').click();
  await expect(page.getByText('Incorrect login or password.')).toBeVisible();
  await signIn(page, EMAIL, NEW_PASSWORD);

  const linkSecrets = [confirmation, reset].map((link) => link.searchParams.get('hash') ?? '');
  const secrets = [TEST_PASSWORD, NEW_PASSWORD, key, ...linkSecrets, ...cookies.map(({ value }) => value)];
  // The outbox is left out because the mails have to contain the links. As latin1 each byte
  // becomes one character, so binary files can be searched too.
  const stored = readdirSync(portal.dataDir, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && !entry.parentPath.endsWith('outbox'))
    .map(({ parentPath, name }) => readFileSync(join(parentPath, name), 'latin1'))
    .join();
  // Finding the address proves that the search reaches the account's data; otherwise an empty
  // result below would mean little.
  expect(stored).toContain(EMAIL);
  expect(secrets.filter((secret) => stored.includes(secret))).toEqual([]);

  await button('Account menu').click();
  await page.getByRole('menuitem', { name: 'Sign out' }).click();
  await expect(page.getByRole('link', { name: 'Sign In', exact: true })).toBeVisible();
});
