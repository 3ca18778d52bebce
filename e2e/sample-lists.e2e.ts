/*
 * Drives the two lists of samples with sixty stored rows, half of them in each of two projects.
 * Requests are intercepted to refuse, delay or count them, and the tests then check which rows are
 * shown, which stay ticked and which commands got through. Routes are set before the action that
 * sends the request they are meant for. The counts in the assertions follow from the sixty names,
 * so changing the stored samples means working them out again.
 */
import { expect, type Page } from '@playwright/test';
import { listAnalyses } from '#shared/api/samples';
import { storeSample } from '../backend/samples/stored-sample.fixture.ts';
import { type Portal, test } from './portal.fixture.ts';

const LIST = '**/analyses/list?*';
const REFUSAL = { status: 500, json: { detail: 'The disk is full.' } };

/** S1 to S60, stored in an order that is not that of their names. The odd ones are of the project "Odd". */
async function signInWithSamples(portal: Portal) {
  const { people } = portal;
  const anna = people.user('anna');
  const lab = people.organization('lab', anna);
  for (let index = 0; index < 60; index++) {
    // 7 and 60 share no factor, so each number from 1 to 60 comes up once: 1, 8, 15, and after 57
    // comes 4.
    const number = ((index * 7) % 60) + 1;
    const { id } = storeSample(people, anna.id, `S${number}`);
    people.stores.database.run`UPDATE samples SET project = ${number % 2 ? 'Odd' : 'Even'} WHERE position = ${id}`;
  }
  await portal.signIn(anna);
  return { anna, lab };
}

async function unlock(page: Page): Promise<void> {
  // The blanks around the password are deliberate: it must be accepted with them. fill leaves the
  // focus in the field, which is where Enter goes.
  await page.getByPlaceholder('Password').fill(' helix ');
  await page.keyboard.press('Enter');
}

/** Returns the ids of the commands that reached the service. */
async function refuseOnce(page: Page, turn: number): Promise<number[]> {
  const reached: number[] = [];
  let sent = 0;
  await page.route('**/api-x/command', (route) => {
    // The refused command is answered here and not recorded. With 30 samples and one refusal, 31
    // are sent and 30 reach the service.
    if (++sent === turn) return route.fulfill(REFUSAL);
    reached.push(route.request().postDataJSON().sampleId);
    return route.continue();
  });
  return reached;
}

/**
 * Without the exact match, "Select S1" would also find S10 to S19.
 */
const box = (page: Page, name: string) => page.getByRole('checkbox', { name: `Select ${name}`, exact: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('the samples list follows its address, and nothing acts on rows of another filter', async ({ page, portal }) => {
  const { lab } = await signInWithSamples(portal);
  // The 30 odd samples fill three pages of ten, so page 3 shows 21 to 30.
  await portal.goto('/samples?page=3&pageSize=10&q=odd');
  await button(page, 'Unlock').click();
  await expect(page.getByText('Wrong password.')).toBeVisible();
  await unlock(page);
  await expect(page.getByText('Showing 21 to 30 of 30')).toBeVisible();

  await page.getByText('Search', { exact: true }).click();
  await expect(page).toHaveURL(/\?page=1&pageSize=10&q=odd$/);
  await page.getByLabel('Select all').check();

  // The refusal is used up by one request, so pressing Search afterwards gets a real answer.
  await page.route(LIST, (route) => route.fulfill(REFUSAL), { times: 1 });
  await page.getByLabel('Search samples').fill('even');
  await expect(page.getByText('The disk is full.')).toBeVisible();
  // The ticked rows still belong to "odd" while the field says "even". They must not be usable
  // until rows for the new filter arrive.
  await expect(page.locator('app-samples-table')).toHaveAttribute('inert');
  await expect(button(page, 'Actions')).toBeDisabled();
  await page.getByText('Search', { exact: true }).click();
  await expect(page.getByRole('cell', { name: 'Even' })).toHaveCount(10);
  await expect(button(page, 'Actions')).toBeHidden();

  await button(page, 'Advanced').click();
  // The samples belong to anna herself and none to the organization, hence the empty list.
  await page.getByLabel('Organization').selectOption('lab');
  await expect(page.getByText('No samples found matching the current filters.')).toBeVisible();
  await page.reload();
  await page.getByRole('button', { name: 'Advanced' }).click();
  // The select holds the organization's id. After a reload it can come only from what outlived the
  // page, such as its address.
  await expect(page.getByLabel('Organization')).toHaveValue(`${lab}`);
  // Each step waits for its rows: a router that is still under way takes the next one for a new address.
  for (const [step, shown] of [
    ['goBack', 'Even'],
    ['goBack', 'Odd'],
    ['goForward', 'Even'],
    ['goBack', 'Odd'],
  ] as const) {
    await page[step]();
    await expect(page.getByRole('cell', { name: shown })).toHaveCount(10);
    await expect(page.getByLabel('Search samples')).toHaveValue(shown.toLowerCase());
  }

  await button(page, 'Last page').click();
  await expect(page.getByText('Showing 21 to 30 of 30')).toBeVisible();
  await page.getByLabel('Select all').check();
  await button(page, 'Actions').click();
  await page.getByRole('menuitem', { name: 'Remove samples' }).click();
  await button(page, 'Confirm').click();
  // Ten of the 30 are gone, so there is no third page any more and the list has to fall back to
  // the second.
  await expect(page.getByText('Showing 11 to 20 of 20')).toBeVisible();
});

test('a range of a sorted page gets the command once each, though one is refused at first', async ({
  page,
  portal,
}) => {
  const { anna } = await signInWithSamples(portal);
  // The commands go in the order of the sorted rows from S11, so the 17th is for S27, the name in
  // the message below.
  const reached = await refuseOnce(page, 17);
  await portal.goto('/samples?pageSize=100');
  await unlock(page);
  await button(page, 'Sample').click();
  await box(page, 'S11').click();
  // S11 to S40 are 30 rows if numbers are sorted by value; by plain text S2, S3 and S4 would fall
  // in between. The second range lies within the first and must neither add nor untick rows.
  for (const name of ['S40', 'S20']) await box(page, name).click({ modifiers: ['Shift'] });
  await expect(page.locator('tbody :checked')).toHaveCount(30);

  await button(page, 'Actions').click();
  await page.getByRole('menuitem', { name: 'Add labels' }).click();
  await page.getByLabel('Labels (comma-separated)').fill('urgent, rare,,');
  await button(page, 'Confirm').click();
  await expect(page.getByText('S27: The disk is full.')).toBeVisible();
  await button(page, 'Confirm').click();
  await expect(page.getByText('urgent', { exact: true })).toHaveCount(30);

  const { analysis } = await anna.call(listAnalyses, { query: { labels: 'urgent,rare', pageSize: 100 } });
  // toSorted compares text, which agrees with the numbers here because all of them have two
  // digits.
  expect(analysis.map(({ name }) => name).toSorted()).toEqual(Array.from({ length: 30 }, (_, n) => `S${n + 11}`));
  // All 30 carry the label, so 30 commands mean exactly one for each: the second Confirm did not
  // repeat those already done.
  expect(reached).toHaveLength(30);
});

test('"My samples" keeps its filter after a command, and ticks again what is not done', async ({ page, portal }) => {
  await signInWithSamples(portal);
  const reached = await refuseOnce(page, 2);
  await portal.goto('/home');
  await expect(page.locator('tbody tr')).toHaveCount(60);

  // The answer to this search would come after the next one's.
  const late = Promise.withResolvers<void>();
  await page.route(LIST, (route) => late.promise.then(() => route.continue()), { times: 1 });
  await page.getByLabel('Search samples').fill('even');
  // Once this request is out, it has used up the delayed route, and the search for "odd" is not
  // held back.
  await page.waitForRequest(/q=even/);
  await page.getByLabel('Status').selectOption('OK');
  await page.getByLabel('Search samples').fill('odd');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('cell', { name: 'Odd' })).toHaveCount(30);
  await expect(page.getByLabel('Status')).toHaveValue('');
  // The answer for "even" is let go now. If it replaced the rows, the odd samples ticked next
  // would not be found.
  late.resolve();

  // S1 is second in the order of the clicks, but neither by name nor by time of storing. The
  // refusal of the second command thus shows which order the run follows.
  for (const name of ['S5', 'S1', 'S3']) await box(page, name).click();
  async function addToLab(): Promise<void> {
    await page.getByLabel('Select action').selectOption('ORGANIZATION_ADD');
    await page.getByLabel('Select organization').selectOption('lab');
    await button(page, 'Submit').click();
  }
  await addToLab();
  await expect(page.getByText(/done for 1 of 3 samples\. It failed for\s+S1 .*The disk is full\./)).toBeVisible();
  await expect(page.getByRole('cell', { name: 'lab', exact: true })).toHaveCount(1);
  // S5 is done, S1 was refused and S3 was not reached, so two stay ticked for the next attempt.
  await expect(page.locator('tbody :checked')).toHaveCount(2);
  await button(page, 'Submit').scrollIntoViewIfNeeded();
  await expect(button(page, 'Dismiss')).toBeInViewport();

  await addToLab();
  await expect(page.getByRole('cell', { name: 'lab', exact: true })).toHaveCount(3);
  // 30 rows and not 60: the filter is still in force after the commands.
  await expect(page.locator('tbody tr')).toHaveCount(30);
  expect(reached).toHaveLength(3);
});

test('closing the dialog stops a run, and leaves those ticked that it has not reached', async ({ page, portal }) => {
  await signInWithSamples(portal);
  const answer = Promise.withResolvers<void>();
  // Commands wait until the promise resolves and pass freely from then on. A run that was not
  // stopped would therefore label all ten.
  await page.route('**/api-x/command', (route) => answer.promise.then(() => route.continue()));
  await portal.goto('/samples?pageSize=10');
  await unlock(page);
  await page.getByLabel('Select all').check();
  await button(page, 'Actions').click();
  await page.getByRole('menuitem', { name: 'Add labels' }).click();
  await page.getByLabel('Labels (comma-separated)').fill('urgent');
  await button(page, 'Confirm').click();
  await expect(button(page, 'Confirm')).toBeDisabled();
  // The dialog is closed while the first command is still under way. That one is completed, the
  // other nine are not sent.
  await button(page, 'Cancel').click();
  answer.resolve();

  await expect(page.getByText('It is done for 1 of 10')).toBeVisible();
  await expect(page.getByText('urgent', { exact: true })).toHaveCount(1);
  await expect(page.locator('tbody :checked')).toHaveCount(9);
});
