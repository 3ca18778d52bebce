/*
 * Tests what surrounds the pages of the portal: navigation, account menu, impersonation banner,
 * search, window title and error messages. Users are set up on the server side through
 * portal.people and signed in before the first page is opened. Where a failure is needed, a route
 * in the browser answers in place of the server, often only once, so that the same action can be
 * repeated and succeed. Checks on hidden and visible elements then show whether the frame has
 * recovered.
 */
import { expect, type Page, type Route } from '@playwright/test';
import { test } from './portal.fixture.ts';

/**
 * Either the options of an answer or the word for a request that gets none and is aborted.
 */
type CloudAnswer = Parameters<Route['fulfill']>[0] | 'unreachable';

/**
 * Limits a route to one request: the first attempt meets the made-up failure, and the next one
 * gets through to the server.
 */
const ONCE = { times: 1 };

/**
 * Needs a signed-in user named Ada Byron. The menu is left open, which the administrator's test
 * relies on when it goes on with the arrow keys.
 */
async function accountMenu(page: Page): Promise<string[]> {
  await page.getByRole('button', { name: 'Account menu' }).press('Enter');
  await expect(page.getByRole('menu')).toContainText('Ada Byron');
  return page.getByRole('menuitem').allInnerTexts();
}

test('a visitor is offered the way in and the public pages', async ({ page, portal }) => {
  await portal.goto('/gene/hg19/TP53');
  // A list given to toHaveText fixes the number and the order of the links, so a new entry in the
  // navigation has to be added here.
  await expect(page.getByRole('navigation').getByRole('link')).toHaveText([
    /Samples\s*locked/,
    'History',
    /Genes/,
    'Annotate multiple',
    'Tools (Liftover, HGVS)',
    'Annotations Hub',
    'Settings',
    'About',
    'Contact',
  ]);
  await expect(page.locator('[aria-current=page]')).toContainText('Genes');
  await expect(page.getByLabel('Genome')).toHaveValue('hg19');
  await page.getByRole('link', { name: 'Sign In' }).click();
  await expect(page).toHaveURL(/\/login$/);
});

test('an unconfirmed user can have the mail sent again, and hears when that fails', async ({ page, portal }) => {
  const ada = portal.people.user('adab', { name: 'Ada Byron', roles: ['ROLE_USER'] });
  const failure = { status: 503, json: { detail: 'The mail server is down.' } };
  await page.route('**/resend-mail-confirm', (route) => route.fulfill(failure), ONCE);
  await portal.signIn(ada);
  await portal.goto('/');
  const resend = page.getByRole('button', { name: 'resend activation email.' });
  await resend.click();
  await expect(page.getByText('The mail server is down.')).toBeVisible();
  await resend.click();
  await expect(page.getByText('Activation email resent.')).toBeVisible();
  await expect(resend).toBeHidden();
  // The failed request was answered in the browser and never reached the server, so two clicks
  // make one mail.
  expect(portal.people.mailsTo(ada.email)).toHaveLength(1);
  expect(await accountMenu(page)).toEqual(['Profile', 'Settings', 'Sign out']);
});

test('an administrator reaches the administration by keyboard', async ({ page, portal }) => {
  const roles = ['ROLE_USER', 'ROLE_USER_CONFIRMED', 'ROLE_ADMIN'] as const;
  await portal.signIn(portal.people.user('adab', { name: 'Ada Byron', roles: [...roles] }));
  await portal.goto('/');
  expect(await accountMenu(page)).toHaveLength(8);
  await expect(page.getByText('Your email is not confirmed!')).toBeHidden();
  for (const key of ['ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  await expect(page).toHaveURL(/\/admin\/accounts$/);
  await expect(page.getByRole('menu')).toBeHidden();
});

test('the impersonation banner stays until the server has ended it', async ({ page, portal }) => {
  const [admin, ada] = [portal.people.administrator(), portal.people.user('adab')];
  portal.people.impersonate(admin, ada);
  await page.route('**/impersonate/exit', (route) => route.fulfill({ status: 500, json: {} }), ONCE);
  await portal.signIn(admin);
  await portal.goto('/');
  // The impersonation was begun on the server and not through the page, so the mark in the session
  // storage is set by hand; the reload lets the application find it.
  await page.evaluate(() => sessionStorage.setItem('impersonating', 'true'));
  await page.reload();
  const stop = page.getByRole('button', { name: 'Stop Impersonating' });
  await stop.click();
  await expect(page.getByText('You are still impersonating')).toBeVisible();
  // After the failed exit the banner must also survive a reload, which it would not if the mark
  // had been dropped too early.
  await page.reload();
  await expect(page.getByText(`Operating as adab (${ada.publicId})`)).toBeVisible();

  await stop.click();
  // The mark is read only after the login page has been reached, when the exit is complete.
  await page.waitForURL(/\/login$/);
  expect(await page.evaluate(() => sessionStorage.getItem('impersonating'))).toBeNull();
});

test('the search explains every kind of answer', async ({ page, portal }) => {
  // The keys are the texts typed into the search. A text without an entry here, such as '1-5-A-A',
  // goes on to the real backend.
  const failures: Record<string, CloudAnswer> = {
    absent: { status: 404, json: {} },
    busy: { status: 503, json: { message: 'Too busy.' } },
    down: 'unreachable',
  };
  // A string has to match the whole alert, a pattern only part of it. No two messages are alike,
  // so one left over from the previous search cannot satisfy the check.
  const messages = {
    nothing: /^Query nothing not recognized. Enter a variant/,
    '1-5-A-A': /Both alleles are the same/,
    absent: 'Query "absent" not recognized.',
    busy: 'Error while contacting backend, try again. Too busy.',
    down: 'Error while contacting backend, try again.',
  };
  await page.route('**/api-x/search?*', (route) => {
    const failure = failures[new URL(route.request().url()).searchParams.get('q') ?? ''];
    if (!failure) return route.continue();
    return failure === 'unreachable' ? route.abort() : route.fulfill(failure);
  });
  await portal.goto('/');

  const box = page.getByRole('searchbox');
  for (const [text, message] of Object.entries(messages)) {
    await box.fill(text);
    await box.press('Enter');
    await expect(page.getByRole('alert')).toHaveText(message);
  }
  await page.getByLabel('Genome').selectOption('hg19');
  // A search that succeeds after the failures must open its page in the chosen genome and take the
  // last alert away.
  await box.fill('17-7578406-C-T');
  await box.press('Enter');
  await expect(page).toHaveURL(/\/variant\/hg19\/17-7578406-C-T$/);
  await expect(page.getByRole('alert')).toBeHidden();
});

test('the window bears the name of its page, also after that wrote into its own address', async ({ page, portal }) => {
  const sequence = 'CAGGTAAGTATTTGCAGGTAAGTATTTG';
  await portal.goto(`/tools/maxentscan?wt=${sequence}&mut=${sequence}`);
  await expect(page.getByTitle('Score: ').first()).toBeVisible();
  await expect(page).toHaveTitle(/^MaxEntScan Visualizer/);
  await page.getByRole('link', { name: 'History' }).click();
  await expect(page).toHaveTitle('History | Mirevo');
});

test('the navigation is a drawer on a narrow window and on a full-screen page', async ({ page, portal }) => {
  const navigation = page.getByRole('navigation');
  const openDrawer = () => page.getByRole('button', { name: 'Open navigation' }).click();
  await portal.goto('/variants-by-region');
  await openDrawer();
  await expect(page.getByRole('contentinfo')).toBeHidden();
  await navigation.getByText('History').click();
  // The footer is missing on the full-screen page, so its return shows that the ordinary frame is
  // back, with the navigation in view without a drawer.
  await expect(page.getByRole('contentinfo')).toBeVisible();
  await expect(navigation).toBeInViewport();

  await page.setViewportSize({ width: 420, height: 700 });
  await expect(navigation).toBeHidden();
  await openDrawer();
  await expect(navigation).toBeInViewport();
  // The point lies near the right edge of the 420 pixel wide window, beside the drawer, and a
  // click there has to close it.
  await page.mouse.click(400, 400);
  await expect(navigation).toBeHidden();
  await openDrawer();
  await expect(navigation).toBeInViewport();
  await page.keyboard.press('Escape');
  await expect(navigation).toBeHidden();

  // Nothing covers the page any more, so it must answer.
  await openDrawer();
  await expect(navigation).toBeInViewport();
  // The window grows while the drawer is open. Playwright clicks the search box only if nothing
  // lies over it, so the click fails if a cover was left behind.
  await page.setViewportSize({ width: 1440, height: 700 });
  await page.getByRole('searchbox').click();
  // Pressed just as the window grows, the button opens a drawer that nobody sees.
  await page.getByRole('button', { name: 'Open navigation', includeHidden: true }).dispatchEvent('click');
  await page.getByRole('searchbox').click();
});

test('an error that nobody catches reaches the user, and is reported once', async ({ page, portal }) => {
  const reports: string[] = [];
  // Listens before the page is opened, so that reports made while it loads are counted as well.
  page.on('console', (line) => line.text().startsWith('Error details:') && reports.push(line.text()));
  await portal.goto('/');
  await expect(page.getByRole('searchbox')).toBeVisible();
  // The timer and the promise that is not returned keep both errors out of evaluate, which would
  // otherwise fail in the test itself. The second reason is a plain string and not an Error, yet
  // it has to be shown in the same way.
  await page.evaluate(() => {
    setTimeout(() => {
      throw new Error('from a timer');
    });
    void Promise.reject('from a promise');
  });
  await expect(page.getByText('Error: from a timer')).toBeVisible();
  await expect(page.getByText('Error: from a promise')).toBeVisible();
  // Two errors must give two reports; a third would mean that one of them was reported twice.
  expect(reports).toHaveLength(2);
});
