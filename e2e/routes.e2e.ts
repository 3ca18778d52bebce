/*
 * Walks a browser through the application's addresses to see that they still lead to a screen. One
 * long list is split over several tests, which load an address afresh and expect it to stay as it
 * was. A table pairs old addresses with those they end at, and the last test takes an address that
 * has no screen. All of them navigate with screens.goto and then look at the page that comes from
 * the same fixtures.
 */
import { expect } from '@playwright/test';
import { test } from './screens.fixture.ts';

/** Addresses that bookmarks, mails and the server's answers lead to. */
const ADDRESSES = `
  /variant/hg38/query /variant-multiple/hg38 /variant /gene/hg38/query /gene2/hg38/query /gene /position/hg38/query
  /position /error /test /test2 /about /search /saved-sql-query /sample/sampleId /sample2/sampleId/edit /home
  /samples /api-showcase /organization/shortName /organization-edit /hub /hub/_browse /hub/_edit /hub/owner
  /hub/owner/name /hub/owner/name/version /cnv/hg38/range /igv /my-variants /variants-list/_create
  /variants-list/namespace/_create /variants-list/namespace/name /variants-list/namespace /variants-list /acmg/show
  /acmg/edit /acmg/debug /about/api /create-analysis /top-variants /tools/liftover /user/publicId
  /tools/dna-translate-to-protein /tools/reverse-dna-sequence /tools/dna-complement /tools/reverse-complement-dna
  /tools /tools/hgvs /tools/maxentscan /tools/mutation-effect-viewer/transcript /upload /upload-sample
  /upload-sample-2 /login /signup /forgot-password /device-authorize /annotate-vcf /vbrowser /vbrowser2
  /variants-by-region /clinvar-submission /reset-password /admin-reset-password /profile /confirm-email
  /log /history /privacy-policy /admin/accounts /admin/organizations /admin/misc /admin/jobs /admin/statistics
  /audit-log /user-uploaded-files /genes-list /genes-list/namespace /genes-list/namespace/name /contact
  /sample/sampleId/details /sample/sampleId/files /sample/sampleId/documents /sample/sampleId/edit
  /sample/sampleId/quality-control /sample/sampleId/qc /sample2/sampleId/files /sample2/sampleId/qc
  /settings/templates /settings/targets /settings/profile /settings/api-keys /settings/connected-accounts
  /settings/desktop
`
  .trim()
  .split(/\s+/);

/**
 * A key is what a visitor enters, its value what the address bar must end at, query included:
 * "?workspace=W" is gone from the target of its entry.
 */
const REDIRECTS = {
  '/api': '/about/api',
  '/cnv': '/cnv/hg38/',
  '/cnv/hg38': '/cnv/hg38/',
  '/tools/dna-convert': '/tools/dna-translate-to-protein',
  '/settings': '/settings/desktop',
  '/user-settings': '/settings/desktop',
  '/sample3/S1?workspace=W': '/sample2/S1/overview',
  '/workspace/W': '/workspace/W/overview',
};

const SHARES = 4;

for (let share = 0; share < SHARES; share++) {
  test(`every address loads its screen from a fresh page (${share + 1} of ${SHARES})`, async ({ screens, page }) => {
    // Share 1 takes the indexes 1, 5, 9 and so on, so an address falls into exactly one share,
    // wherever in the list it is added.
    for (const address of ADDRESSES.filter((_, index) => index % SHARES === share)) {
      await screens.goto(address);
      expect(new URL(page.url()).pathname).toBe(address);
      // The address is passed as the message, because the loop would otherwise not tell which one
      // failed.
      await expect(page.getByText('Page not found'), address).toBeHidden();
    }
  });
}

test('old addresses lead on, and a reload stays where it is', async ({ screens, page }) => {
  // The target with parentheses is written in its encoded form, as the URL constructor leaves
  // parentheses in a path as they are.
  for (const [address, target] of Object.entries({
    ...REDIRECTS,
    '/variant/hg38/TP53:p.(Arg97*)': '/variant/hg38/TP53:p.%28Arg97*%29',
  })) {
    await screens.goto(address);
    await page.reload();
    // Angular puts a routed component right behind its outlet, so this waits for the reloaded page
    // to have a screen before the address is compared.
    await expect(page.locator('main > router-outlet + *')).toBeAttached();
    await expect(page).toHaveURL(new URL(target, page.url()).href);
  }
});

test('an unknown address offers the way back to the start page, without portal navigation', async ({
  screens,
  page,
}) => {
  await screens.goto('/no/such/page');
  await expect(page.getByRole('heading')).toContainText('Page not found');
  // The heading is awaited first, since a count of 0 would also hold on a page that has drawn
  // nothing yet.
  await expect(page.locator('app-sidebar, app-global-search')).toHaveCount(0);
  await page.getByRole('link', { name: 'Back to homepage' }).click();
  await expect(page.locator('app-desktop-home')).toBeVisible();
});
