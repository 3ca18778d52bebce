/*
 * Compares what the site lists and links to with what it serves. The first test gathers links from
 * the Markdown of the documents and leads one loaded page through them with visit, which spares a
 * full load per address. The second holds the examples of the landing page against the answers of
 * the backend and then opens some of them. The last covers an unknown document and links between
 * documents.
 */
import { expect, type Page } from '@playwright/test';
import { convertNotations } from '#shared/api/genes';
import { DOCUMENTS } from '../backend/documents/document-routes.ts';
import { EXAMPLE_LINES } from '../renderer/hub-and-docs/site/landing-examples.ts';
import { test } from './portal.fixture.ts';

/** As the browser's own way back does it: the application stays, and the router follows the address. */
async function visit(page: Page, address: string): Promise<void> {
  await page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);
}

test('the list names only documents that are served, and every link in one leads somewhere', async ({
  page,
  portal,
}) => {
  await portal.goto('/about/api');
  const entries = page.getByRole('navigation', { name: 'Documentation ToC' }).getByRole('link');
  const listed = await entries.evaluateAll((links) => links.map((link) => link.getAttribute('href') ?? ''));
  const documents = DOCUMENTS.map((slug) => `/about/${slug}`);
  // Works in one direction only: a listed address must be known, but a document may be served
  // without being listed.
  expect(['/about', ...documents]).toEqual(expect.arrayContaining(listed));

  const addresses = new Set<string>();
  for (const document of documents) {
    const answer = await fetch(portal.people.url(`/resources/md${document}.md`));
    expect(answer.status, document).toBe(200);
    // Takes the target of a Markdown link if it starts with a slash or with http; an anchor such
    // as '#end' is passed over. Cutting off the portal's own origin turns its absolute links into
    // paths, so the Set holds each of them once.
    for (const [, link = ''] of (await answer.text()).matchAll(/\]\((\/[^)]+|https?:[^)]+)\)/g)) {
      addresses.add(link.replace(portal.origin, ''));
    }
  }
  for (const address of addresses) {
    // Documents were fetched above, and what still does not start with a slash leads to another
    // site.
    if (documents.includes(address) || !address.startsWith('/')) continue;
    // The error page is shown first, so that its absence afterwards proves that the router has
    // moved on. Otherwise the screen of the previous address could pass the checks.
    await visit(page, '/error');
    await expect(page.locator('app-page-error')).toBeVisible();
    await visit(page, address);
    await expect(page.locator('app-page-error'), address).toHaveCount(0);
    await expect(page.locator('main > router-outlet + *')).toBeVisible();
    await expect(page.getByText(/^(Page|Database) not found$|^This screen is not built yet/i), address).toHaveCount(0);
  }
});

test('an example of the first page opens the right kind of page with its text, and is marked if it cannot be found', async ({
  page,
  portal,
}) => {
  await portal.goto('/');
  const links = page.locator('app-page-landing li a[href*="/hg38/"]:not([href*="multiple"])');
  const examples = await links.evaluateAll((all) => all.map((link) => [link.textContent, link.getAttribute('href')]));
  expect(examples).toHaveLength(20);
  for (const [text, href] of examples)
    expect(
      decodeURIComponent(href ?? '')
        .split('/')
        .at(-1),
    ).toBe(text);

  // A line with a tag holds variants that are expected not to be found. The answers are matched to
  // the texts by index, so their order counts.
  const variants = EXAMPLE_LINES.flatMap(({ examples, tag }) =>
    examples.filter(({ page }) => page === 'variant').map(({ text }) => ({ text, isFound: tag === undefined })),
  );
  const texts = variants.map(({ text }) => text);
  const answers = await portal.people.nobody.call(convertNotations, { body: texts });
  expect(answers.map(({ error }, index) => ({ text: texts[index], isFound: error === undefined }))).toEqual(variants);

  for (const [text, kind] of [
    ['NM_000277.2(PAH):c.169G>A (p.Glu57Lys)', 'variant'],
    ['22-28695869-G-', 'variant'],
    ['AUTS2', 'gene'],
    ['DUP chr7:72,846,244-74,187,855', 'cnv'],
  ] as const) {
    await page.getByRole('link', { name: text, exact: true }).click();
    // The browser encodes characters such as the space and '>' in the path, so it is decoded
    // before it is compared with the text.
    await expect(page).toHaveURL(({ pathname }) => decodeURIComponent(pathname) === `/${kind}/hg38/${text}`);
    await expect(page.locator(`app-page-${kind}`)).toBeVisible();
    await page.goBack();
  }
});

test('an unknown document is not found, and its own page links keep the application open', async ({ page, portal }) => {
  await portal.goto('/about/api');
  // A full page load would discard this mark on the window, so finding it later shows that the
  // link was followed within the application.
  await page.evaluate(() => Object.assign(window, { isSamePage: true }));
  await page.locator('app-markdown').getByRole('link', { name: 'Endpoints' }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Endpoints');
  expect(await page.evaluate(() => 'isSamePage' in window)).toBe(true);
  await visit(page, '/about/nothing');
  await expect(page.getByRole('heading', { level: 1 })).toContainText('Page not found');
});
