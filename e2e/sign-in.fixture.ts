// The way in as a visitor takes it. Both start on the sign-in page.
import { expect, type Page } from '@playwright/test';
import { TEST_PASSWORD } from '../backend/account/people.fixture.ts';

/**
 * Returns once the page asks for the confirmation. The account still has to be confirmed through
 * the mailed link, which the caller opens.
 */
export async function signUp(page: Page, email: string): Promise<void> {
  await page.getByRole('link', { name: 'Sign up' }).click();
  await page.getByLabel('Your email', { exact: true }).fill(email);
  await page.getByLabel('Password').fill(TEST_PASSWORD);
  await page.getByLabel('I accept the').check();
  await page.getByRole('button', { name: 'Create an account' }).click();
  await expect(page.getByText('Important: Confirm Your Registration')).toBeVisible();
}

/**
 * Takes the login or the email address. Waiting for the account menu keeps a following goto from
 * cutting the sign-in short.
 */
export async function signIn(page: Page, username: string, password = TEST_PASSWORD): Promise<void> {
  await page.getByLabel('Your email or login').fill(username);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Account menu' })).toBeVisible();
}
