/*
 * Checks that the history page shows an administrator the account named in the address and, after
 * a click on History, the administrator's own, which is empty.
 */
import { expect } from '@playwright/test';
import { markVisit } from '#shared/api/visits';
import { test } from './portal.fixture.ts';

// Fixed so that the day and its wording don't depend on the machine; 18:00 UTC is 13:00 in New
// York, still March 5.
test.use({ timezoneId: 'America/New_York', locale: 'en-US' });

test("an administrator sees an account's history, and their own after choosing History", async ({ portal, page }) => {
  const [anna, admin] = [portal.people.user('anna'), portal.people.administrator()];
  await anna.call(markVisit, { body: { gene: 'TP53', variant: { chr: '17', pos: 7675088, ref: 'C', alt: 'T' } } });
  const now = Date.parse('2026-03-05T18:00:00Z');
  portal.people.stores.apiUse.count({ caller: anna, client: { source: 'API' } }, { method: 'POST', variants: 12 }, now);
  await page.clock.setFixedTime(now);

  await portal.signIn(admin);
  await portal.goto(`/history?accountId=${anna.id}`);
  await expect(page.getByText(`Viewing the history of account ${anna.id}`)).toBeVisible();
  await expect(page.getByRole('link', { name: '17-7675088-C-T' })).toBeVisible();
  await expect(page.getByTitle('12 calls on Thursday, March 5, 2026')).toBeVisible();
  // The texts must match cell by cell, so there is one row, ending with the 12 counted above.
  await expect(page.getByRole('cell')).toHaveText([/^05 Mar 2026/, '0', '1', '12']);

  await page.getByRole('link', { name: 'History', exact: true }).click();
  await expect(page.getByText('No variants have been analyzed yet.')).toBeVisible();
  await expect(page.locator('app-notice, app-activity-calendar, tbody tr')).toHaveCount(0);
});
