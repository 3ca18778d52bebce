/*
 * Tests both profile pages against the real service, mostly by holding, failing or delaying the
 * saves they send. The first test keeps a model beside the page: each edit returns the change it
 * asks for, a round lets the overlapping saves go together, and the server must then agree with
 * the model. The others cover failed loads, an administrator in another's account, publishing,
 * keyboard focus, and the quoting of the shell example.
 */
import { execFileSync } from 'node:child_process';
import { expect, type Page } from '@playwright/test';
import type { Affiliation } from '#shared/account-record';
import { getAdminAccount, getProfile, getPublicData } from '#shared/api/profile';
import { seededRandom } from '../backend/files/vcf/random-vcf.fixture.ts';
import { usageExample } from '../renderer/accounts/profile/usage-example.ts';
import { button } from './notebook.fixture.ts';
import { test } from './portal.fixture.ts';

const fact = (page: Page, label: string) => page.locator(`dt:has-text("${label}") + dd`);

test('a random series of changes from both profile pages, slow or failing, ends as a model says', async ({
  page,
  portal,
}) => {
  test.slow();
  // With a fixed seed each run makes the same choices, so a failing series can be repeated.
  const random = seededRandom(6);
  const below = (limit: number) => Math.floor(random() * limit);
  const anna = portal.people.user('anna', { publiclyVisible: true });
  const model: { name: string; newsletter: boolean; affiliations: Affiliation[] } = {
    name: 'anna',
    newsletter: false,
    affiliations: [],
  };

  // No answer comes until the whole round was clicked, so that its saves overlap.
  const fates: boolean[] = [];
  // Replaced at the start of each round. The handler reads the variable when a request comes in,
  // so it waits for the gate of the current round.
  let clicked = Promise.withResolvers<void>();
  await page.route('**/api-x/profile', async (route) => {
    if (route.request().method() === 'GET') return route.continue();
    await clicked.promise;
    // Fates are handed out in the order in which the saves arrive, and were pushed in the order of
    // the clicks. A save beyond those planned finds the list empty and fails.
    return fates.shift() ? route.continue() : route.fulfill({ status: 503, json: {} });
  });

  /** Each sets off one save, and gives what that save would change. */
  type Edit = (text: string) => Promise<Partial<typeof model>>;
  const rename: Edit = async (name) => {
    if (await button(page, 'Edit Profile').isVisible()) await button(page, 'Edit Profile').click();
    await page.getByLabel('Display Name').fill(name);
    await button(page, 'Save Changes').click();
    return { name };
  };
  const toggleNewsletter: Edit = async () => {
    await button(page, model.newsletter ? 'Unsubscribe' : 'Subscribe').click();
    return { newsletter: !model.newsletter };
  };
  // One entry for each of the nine rounds on the settings page, three visits of three. It starts
  // with additions so that later rounds may have rows to work on.
  const kinds = ['add', 'add', 'add', 'main', 'remove', 'add', 'main', 'remove', 'main'];
  const changeAffiliations: Edit = async (name) => {
    const { affiliations } = model;
    const kind = kinds.shift();
    // Without any rows this is 0 and points at nothing; the conditions below then fail and the
    // edit becomes an addition.
    const position = below(affiliations.length);
    const row = page.locator('app-affiliations-section li').nth(position);
    if (kind === 'remove' && affiliations[position]) {
      await row.getByRole('button', { name: 'Remove' }).click();
      return { affiliations: affiliations.toSpliced(position, 1) };
    }
    // Comparing with false also rules out a missing row. A row that is already the main one leads
    // to an addition instead.
    if (kind === 'main' && affiliations[position]?.main === false) {
      await row.getByRole('button', { name: 'Set as main' }).click();
      return { affiliations: affiliations.map((entry, index) => ({ ...entry, main: index === position })) };
    }
    const main = random() < 0.5;
    if (await button(page, 'Add affiliation').isVisible()) await button(page, 'Add affiliation').click();
    // The spaces are there to be trimmed: the model expects the bare name.
    await page.getByLabel('Institution name').fill(` ${name} `);
    await page.getByLabel('Set as main affiliation').setChecked(main);
    await button(page, 'Add').click();
    // At most one affiliation is the main one, so a new main entry takes the mark from the others;
    // otherwise they keep theirs.
    const others = affiliations.map((entry) => ({ ...entry, main: entry.main && !main }));
    return { affiliations: [...others, { name, main, confirmed: false }] };
  };
  const editProfilePage: Edit = async (name) => {
    const newsletter = random() < 0.5;
    await button(page, 'Edit').click();
    await page.getByLabel('Name', { exact: true }).fill(name);
    await page.getByLabel('Subscribe to Mirevo emails').setChecked(newsletter);
    await button(page, 'Save').click();
    return { name, newsletter };
  };

  // Plays the given edits as one batch. The fate is drawn and pushed before the click, so that it
  // is in the list when the save asks for it. The model may move on at once, because no two edits
  // of a round touch the same field.
  async function round(edits: Edit[]): Promise<void> {
    clicked = Promise.withResolvers();
    for (const edit of edits) {
      const succeeds = random() < 0.7;
      fates.push(succeeds);
      const change = await edit(`Name ${below(1e6)}`);
      if (succeeds) Object.assign(model, change);
    }
    clicked.resolve();
    // An empty list means that each planned save has passed the gate, not that it was answered.
    // The next line therefore waits until nothing on the page is saving, and the server is read
    // only after that.
    await expect.poll(() => fates).toEqual([]);
    await expect(page.getByText('Saving…').or(button(page, 'Save').and(page.locator(':disabled')))).toHaveCount(0);
    expect(await anna.call(getProfile)).toMatchObject(model);
  }

  await portal.signIn(anna);
  for (let visit = 0; visit < 3; visit++) {
    await portal.goto('/settings');
    // Failed saves are part of the plan here, and a toast could lie over a button that the next
    // edit has to click.
    await page.addStyleTag({ content: '.toast-container { display: none }' });
    await expect(page.getByText('Mirevo Newsletter')).toBeVisible();
    for (let count = 0; count < 3; count++) {
      const edits = [rename, toggleNewsletter, changeAffiliations];
      // Puts the three edits in random order. If the draws are 1 and 0, the newsletter goes first,
      // then the name, then the affiliations.
      await round([...edits.splice(below(3), 1), ...edits.splice(below(2), 1), ...edits]);
      await expect(page.locator('app-affiliations-section li .font-medium:not(.tag)')).toHaveText(
        model.affiliations.map(({ name }) => name),
      );
    }
    await portal.goto('/profile');
    await round([editProfilePage]);
    // The last save may have failed on purpose. Then the message is right, and otherwise the new
    // name.
    await expect(fact(page, 'Name:').or(page.getByText('The profile was not saved.'))).toHaveText(
      new RegExp(`^${model.name}$|not saved`),
    );
  }
  // Anna was public from the start, and none of the saves may have reset that on the way.
  expect((await anna.call(getPublicData)).publiclyVisible).toBe(true);
});

test('the profile settings edit nothing that did not load, and keep what could not be saved', async ({
  page,
  portal,
}) => {
  await portal.signIn(portal.people.unconfirmed('anna'));
  // Fails one load, so that the retry below gets the real answer.
  await page.route('**/user-public-data', (route) => route.abort(), { times: 1 });
  await portal.goto('/settings/profile');
  await expect(page.getByText('Your profile could not be loaded.')).toBeVisible();
  await expect(page.locator('app-section')).toHaveCount(0);

  await button(page, 'Try again').click();
  await expect(fact(page, 'Email Address')).toHaveText('anna@clinic.example');
  await page.route('**/api-x/profile', (route) => route.abort());
  await button(page, 'Add affiliation').click();
  await page.getByLabel('Institution name').fill('Clinic');
  await button(page, 'Add').click();
  await expect(page.getByText('Failed to save affiliations.')).toBeVisible();
  // After a failed save the form stays open with its text, so nothing has to be typed again.
  await expect(page.getByLabel('Institution name')).toHaveValue('Clinic');
});

test("an administrator edits another's account, and is back in their own when the address says so", async ({
  page,
  portal,
}) => {
  const [anna, admin] = [portal.people.user('anna'), portal.people.administrator()];
  await portal.signIn(admin);
  await portal.goto(`/profile?id=${anna.publicId}`);
  await expect(page.getByText('read-only, admin view')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Public Profile' })).toHaveCount(0);
  // The page is addressed by the public id, but the history link carries the account's internal
  // id.
  await expect(page.getByRole('link', { name: 'View History' })).toHaveAttribute(
    'href',
    `/history?accountId=${anna.id}`,
  );

  await button(page, 'Fetch account data').click();
  await page.getByLabel('Account Plan').selectOption('LARGE');
  await page.getByLabel('ROLE_SUPERUSER').check();
  await button(page, 'Submit').click();
  await expect(page.getByText('Edit done. Refresh page.')).toBeVisible();
  // Ticking one box must add that role and leave the two others in place; arrays are compared
  // whole and in order.
  expect(await admin.call(getAdminAccount, { query: { accountId: anna.id } })).toMatchObject({
    accountPlan: 'LARGE',
    rolesSet: ['ROLE_USER_CONFIRMED', 'ROLE_SUPERUSER', 'ROLE_USER'],
  });

  // The answer to this save comes when the page has gone on.
  const hasLeft = Promise.withResolvers<void>();
  await page.route('**/api-x/profile', (route) => hasLeft.promise.then(() => route.continue()), { times: 1 });
  await button(page, 'Edit').click();
  await button(page, 'Save').click();
  await button(page, 'Account menu').click();
  await page.locator('[role=menuitem][href="/profile"]').click();
  await expect(fact(page, 'Login:')).toHaveText('admin');
  hasLeft.resolve();
  // The wait begins in the same tick as the release, before the held request can finish. From here
  // on the late answer to the save in Anna's account has arrived, and it must not bring her back
  // onto the administrator's page.
  await page.waitForEvent('requestfinished', (request) => request.method() === 'POST');
  await expect(page.getByRole('heading', { name: 'Public Profile' })).toBeVisible();
  await expect(fact(page, 'Login:')).toHaveText('admin');
  await expect(page.getByLabel('ROLE_SUPERUSER')).toHaveCount(0);
});

test('a profile can be seen by anybody once it is published, with its link made harmless', async ({ page, portal }) => {
  const anna = portal.people.user('anna', { website: 'javascript:alert(1)' });
  const address = `/user/${anna.publicId}`;
  await portal.goto(address);
  await expect(page.getByText('Profile Unavailable')).toBeVisible();

  await portal.signIn(anna);
  await portal.goto('/settings');
  await button(page, 'Edit').click();
  await page.getByLabel('Make my profile publicly visible').check();
  await button(page, 'Save Public Profile').click();
  await expect(page.getByText('Profile is publicly visible')).toBeVisible();
  await portal.goto(address);
  await button(page, 'Edit profile').click();
  await expect(page.getByText('Website must start with http:// or https://')).toBeVisible();
  // The form checks the stored website as well, so it cannot be saved again until the address is
  // changed.
  await expect(button(page, 'Save Public Profile')).toBeDisabled();

  await page.context().clearCookies();
  await portal.goto(address);
  // Angular puts "unsafe:" before an address whose scheme it refuses, so the link is shown but
  // runs no script.
  await expect(fact(page, 'Website').getByRole('link')).toHaveAttribute('href', /^unsafe:/);
  await expect(button(page, 'Edit profile')).toHaveCount(0);
});

test('the keyboard keeps its place when a form closes or a dialog takes its opener away', async ({ page, portal }) => {
  await portal.signIn(portal.people.user('anna'));
  const focused = page.locator(':focus');

  await portal.goto('/settings/profile');
  await button(page, 'Add affiliation').press('Enter');
  await expect(page.getByLabel('Institution name')).toBeFocused();
  // The line break is typed as Enter and submits the form.
  await page.keyboard.type('City Hospital\n');
  // Not the new row's "Remove", which asks nothing.
  await expect(focused).toHaveText('Add affiliation');

  await portal.goto('/profile');
  await button(page, 'Edit').press('Enter');
  await expect(page.getByLabel('Name', { exact: true })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(focused).toHaveText('Edit');

  await button(page, 'Create your first API key').press('Enter');
  await expect(page.getByLabel('Name (optional)')).toBeFocused();
  await page.keyboard.press('Enter');
  await button(page, "I've copied the key").press('Enter');
  // The button that opened the dialog was for the first key and is gone once a key exists, so the
  // focus goes to the one that stands there now.
  await expect(focused).toHaveText('Create API Key');
});

test('a shell runs the usage example as one command, whatever the address holds', () => {
  for (const email of ['a.b+c@d.org', 'a&id&@b.org', "o'hara`id`$HOME@b.org", '*@b.org']) {
    // A shell function takes the place of curl and prints each argument on its own line. An
    // address that was split, expanded or run as a command would change those lines.
    const script = `curl() { printf '%s\\n' "$@"; }\n${usageExample(email, 'http://door/cloud')}`;
    // The first three arguments are skipped; the address and all that follows must come through
    // unchanged.
    expect(execFileSync('sh', ['-c', script], { encoding: 'utf8' }).trimEnd().split('\n').slice(3)).toEqual([
      `${email}:YOUR_API_KEY`,
      'http://door/cloud/api-public/v1/variant?chr=6&pos=160585140&ref=T&alt=G&genome=hg38',
      '-H',
      'Accept: application/json',
    ]);
  }
});
