import { expect, type Page } from '@playwright/test';

/** Leads a loaded page to another of its addresses as a link does, for a fraction of what a fresh page costs. */
export async function followRoute(page: Page, address: string): Promise<void> {
  await page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);
  // The router numbers the entry as the new screen takes the place of the old one.
  await expect.poll(() => page.evaluate(() => history.state), address).not.toBeNull();
}
