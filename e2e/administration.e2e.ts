/*
 * Drives the portal's administration pages: impersonating a user, the audit log and the statistics
 * of API use. Users and past events are put straight into the portal's stores, and the pages are
 * then checked for what they make of them. Event counts are exact, so a step that causes another
 * audited event changes the expected numbers.
 */
import { expect } from '@playwright/test';
import { audit } from '../backend/account/audit.ts';
import { test } from './portal.fixture.ts';

test('an administrator acts as a user, is signed out at the end, and both stand in the audit log', async ({
  page,
  portal,
}) => {
  const anna = portal.people.user('anna');
  await portal.signIn(portal.people.administrator());
  await portal.goto('/admin/misc');
  // The id is typed with a space on either side and must be found all the same.
  await page.getByLabel('Account Public ID').fill(` ${anna.publicId} `);
  await page.getByRole('button', { name: 'Impersonate User' }).click();
  await expect(page.getByText(`Currently impersonating anna (${anna.publicId})`)).toBeVisible();

  await portal.goto('/admin/accounts');
  await expect(page.getByText('Operating as anna')).toBeVisible();
  // While acting as anna the administrator has only her rights, so this page refuses.
  await expect(page.getByText('Only an administrator may do this.')).toBeVisible();
  await page.getByRole('button', { name: 'Stop Impersonating' }).click();
  await page.waitForURL(/\/login$/);
  await portal.goto('/admin/accounts');
  await expect(page.getByText('Sign in first.')).toBeVisible();

  // The first administrator's session ended with the impersonation, so another one signs in to
  // read the log.
  await portal.signIn(portal.people.administrator('auditor'));
  await portal.goto('/audit-log');
  // The range ends with the last full minute.
  await page.getByLabel('To', { exact: true }).fill('');
  // The beginning and the end of the impersonation.
  await expect(page.getByText('FOUND 2 EVENTS (Page 1)')).toBeVisible();
  await page.getByLabel('Event Type').selectOption('ADMIN_IMPERSONATION_ENDED');
  await expect(page.getByText('FOUND 1 EVENTS (Page 1)')).toBeVisible();
  const row = page.getByRole('row', { name: 'ADMIN_IMPERSONATION_ENDED' }).getByRole('button');
  await row.press('Enter');
  const details = page.getByRole('complementary', { name: 'Event details' });
  await expect(details.getByRole('link', { name: 'admin' })).toBeVisible();
  await expect(details).toContainText('impersonatedLogin: anna');
  await page.keyboard.press('Escape');
  await expect(row).toBeFocused();
});

test.describe('in New York', () => {
  test.use({ timezoneId: 'America/New_York', locale: 'en-US' });

  // Midnight UTC is still the evening before in New York, so a chart drawn in local time would
  // show the use one day early.
  test('API use stands over its own date', async ({ page, portal }) => {
    const { apiUse } = portal.people.stores;
    const client = { source: 'API', ip: '10.0.0.1' } as const;
    // A single call with 1200 variants, which the tooltip below shows as 1,200 requests.
    apiUse.count({ client }, { method: 'POST', variants: 1200 }, Date.parse('2026-03-08T00:00Z'));
    await portal.signIn(portal.people.administrator());
    await portal.goto('/admin/statistics');
    await page.getByRole('button', { name: 'Custom' }).click();
    await page.getByLabel('Start').fill('2026-03-07');
    await page.getByLabel('End', { exact: true }).fill('2026-03-09');

    await expect(page.getByRole('row', { name: 'IP 10.0.0.1 1' })).toBeVisible();
    // Both ends of the range count, which gives three days; index 1 is the middle one, with the
    // use.
    await expect(page.locator('app-daily-line circle')).toHaveCount(3);
    await page.locator('app-daily-line circle').nth(1).hover();
    await expect(page.getByRole('tooltip')).toHaveText(/^3\/8\/2026\s*1,200 requests$/);
  });
});

test('a partly typed time filters nothing, and the keyboard stays on the pager', async ({ page, portal }) => {
  const administrator = portal.people.administrator();
  // With 50 events to a page, 101 fill two pages and leave one event for the third.
  for (let index = 0; index < 101; index++) {
    const { database, accounts } = portal.people.stores;
    audit(database, accounts.asCaller(administrator, { source: 'WEB' }), { type: 'API_KEY_CREATED' });
  }
  await portal.signIn(administrator);
  await portal.goto('/audit-log');
  const end = page.getByLabel('To', { exact: true });
  await end.fill('2001-01-01T00:00');
  await expect(page.getByText('FOUND 0 EVENTS')).toBeVisible();
  // Deleting one part leaves the field without a complete time, so its value is empty and the
  // limit no longer applies.
  await end.press('Backspace');
  await expect(page.getByText('FOUND 50 EVENTS (Page 1)')).toBeVisible();

  // Holds each search from here on until the button has lost the focus; once the page has arrived,
  // the button must have it back.
  await page.route('**/audit-events/search', async (route) => {
    await expect(page.getByRole('button', { name: 'Next page' })).not.toBeFocused();
    await route.continue();
  });
  await page.getByRole('button', { name: 'Next page' }).press('Enter');
  await expect(page.getByText('FOUND 50 EVENTS (Page 2)')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Next page' })).toBeFocused();
  // Goes to the focused element, so it turns the page only if the focus has returned to the
  // button.
  await page.keyboard.press('Enter');
  await expect(page.getByText('FOUND 1 EVENTS (Page 3)')).toBeVisible();

  // A new filter starts again from page 1, although page 3 was open.
  await page.getByLabel('Subject ID').fill('nobody');
  await page.keyboard.press('Enter');
  await expect(page.getByText('FOUND 0 EVENTS (Page 1)')).toBeVisible();
  await page.getByRole('button', { name: '24h' }).click();
  await expect(end).not.toHaveValue('');
});
