/*
 * Drives the ACMG classification screens in a browser: curating, saving, editing, showing and the
 * debug page with its diagrams. Most tests also talk to the backend directly, to prepare a record,
 * to change one behind the page's back or to see what was really stored. Expected ids and list
 * lengths count from an empty store, so an additional save in a test shifts them. The two portal
 * tests cover what depends on being signed in.
 */
import { readFileSync } from 'node:fs';
import { expect, type Page } from '@playwright/test';
import type { SavedAcmgClassification as Saved } from '#shared/saved-classification';
import { openFile } from '../backend/samples/open.fixture.ts';
import { test as portalTest } from './portal.fixture.ts';
import { test } from './screens.fixture.ts';

/**
 * Exact, because names otherwise match in part and `delete` would also find `undelete`.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const step = (page: Page, title: string) => page.getByRole('button', { name: title }).click();
const toggle = (page: Page, rule: string) => page.getByRole('checkbox', { name: rule });
const summary = (page: Page) => page.getByText('Summary:');

/**
 * Finds the criterion's box by the checkbox inside it. The text goes to whatever has the focus, so
 * the field must have taken it before anything is inserted.
 */
async function comment(page: Page, rule: string, text: string): Promise<void> {
  await page
    .locator('app-single-criterium', { has: toggle(page, rule) })
    .getByText('add comment')
    .click();
  await expect(page.getByLabel(`Comment on ${rule}`)).toBeFocused();
  await page.keyboard.insertText(text);
}

test('a variant is curated, saved once with its reasons and sample, found, deleted and restored', async ({
  screens,
  page,
}) => {
  // The record is not the variant curated below; the file is opened for the sample it brings,
  // which is attached later.
  const vcf = '##fileformat=VCFv4.2\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n1\t5\t.\tA\tC\t.\t.\t.\n';
  await openFile(screens.backend, screens.writeFile('Müller.vcf', vcf));
  await screens.goto('/acmg/edit?query=17-7675088-C-T');
  await expect(summary(page)).toHaveText('Summary: Uncertain_significance (1)');
  await expect(page.locator('form')).toContainText('1 of 28 criteria evaluated');

  // PS4 gets its comment before it is met, and another step is opened in between; the text must
  // still be there in the saved details.
  await comment(page, 'PS4', 'twelve families');
  await step(page, 'Functional data');
  await toggle(page, 'PS3').check();
  await step(page, 'Population data');
  await toggle(page, 'PS4').check();
  // The point from the start, 4 for a strong PS3 and 4 for a strong PS4 make 9.
  await expect(summary(page)).toHaveText('Summary: Likely_pathogenic (9)');
  await page.getByLabel('Strength of PS4').selectOption('MODERATE');
  // Switching the criteria off and on must not reset the chosen strength: a moderate PS4 counts 2
  // instead of 4, so 9 becomes 7.
  await page.getByLabel('Criteria included').uncheck();
  await page.getByLabel('Criteria included').check();
  await expect(summary(page)).toHaveText('Summary: Likely_pathogenic (7)');

  await page.getByLabel('Search samples').fill('müll');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('option', { name: /Müller.*#1/ })).toBeVisible();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(page.getByTitle('Remove the sample')).toBeFocused();
  await comment(page, 'PM2', 'not in our cohort');
  // Both clicks together may save only one record; a second one would turn up in `more` below.
  await button(page, 'Submit').dblclick();

  await expect(page.locator('app-acmg-classifier')).toContainText(
    'Our verdict: Likely_pathogenic. The variant received 7 points.',
  );
  const [saved, ...more] = await screens.backend.get<Saved[]>('/api-x/my-acmg/all');
  expect([saved?.sampleIds, more]).toEqual([[1], []]);
  // PM2 was never ticked, yet it is stored as NOT_MET together with its comment.
  expect(saved?.classificationResult.details.slice(-3)).toEqual([
    { rule: 'PS3', type: 'PASS', level: 'STRONG', comment: '' },
    { rule: 'PS4', type: 'PASS', level: 'MODERATE', comment: 'twelve families' },
    { rule: 'PM2', type: 'NOT_MET', level: 'MODERATE', comment: 'not in our cohort' },
  ]);

  await button(page, 'delete').click();
  await expect(page.getByText('Deleted date:')).toBeVisible();
  await screens.goto('/my-variants');
  // One row is the heading alone: the deleted classification stays hidden until `Show deleted` is
  // ticked.
  await expect(page.getByRole('row')).toHaveCount(1);
  await page.getByLabel('Search').fill('tp53');
  await page.getByLabel('Show deleted').check();
  await page.getByRole('row', { name: 'Likely_pathogenic 7 TP53' }).getByRole('link').click();
  await button(page, 'undelete').click();
  await expect(button(page, 'delete')).toBeVisible();
});

test('what nobody has judged is saved only when it is submitted twice', async ({ screens, page }) => {
  const saved = () => screens.backend.get<Saved[]>('/api-x/my-acmg/all');
  const question = 'No criterion and no verdict has been set. Submit again to save it as Uncertain_significance.';
  await screens.goto('/acmg/edit?query=17-7675088-C-T');
  // Enter in one of these fields must not submit the form, which would bring up the question.
  for (const field of ['Gene', 'Inheritance mode', 'Phenotype'])
    await page.getByLabel(field, { exact: true }).press('Enter');
  await expect(page.getByText(question)).toHaveCount(0);
  // A double click counts as one submission: it raises the question but does not confirm it.
  await button(page, 'Submit').dblclick();
  await expect(page.getByText(question)).toBeVisible();
  expect(await saved()).toEqual([]);

  await screens.goto('/acmg/edit?query=17-7675088-C-T');
  await comment(page, 'PS4', 'to be looked up');
  // Playwright reports a further `down` without an `up` as a key repeat, so the three below are
  // one long press and must not confirm the question either.
  await button(page, 'Submit').focus();
  // Held down.
  for (let press = 0; press < 3; press++) await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await expect(page.getByText(question)).toBeVisible();
  expect(await saved()).toEqual([]);

  // A separate press after the question is the second submission, and this one saves.
  await button(page, 'Submit').press('Enter');
  // The criterion evaluated from the start and PS4, which counts through its comment although it
  // is not met.
  await expect(page.getByText('2 of 28 criteria evaluated')).toBeVisible();
  expect(await saved()).toHaveLength(1);

  await screens.goto('/acmg/edit?query=17-7675088-C-T');
  // A verdict set by hand is enough to save at the first click. The record is the second of this
  // test, hence id 2.
  await page.getByLabel('Verdict').selectOption('Pathogenic');
  await button(page, 'Submit').click();
  await page.waitForURL('**/acmg/show?id=2');
});

/**
 * The chromosome's name contains a hyphen, the same sign that separates the parts of a written
 * variant, as in `HLA-A*01:01-7-C-T`. The order of the details matters to the test that compares
 * them after a save.
 */
const SEGREGATING = {
  chr: 'HLA-A*01:01',
  pos: 7,
  ref: 'C',
  alt: 'T',
  classificationResult: {
    verdict: 'Likely_pathogenic',
    details: [
      { rule: 'PP1', type: 'PASS', level: 'STRONG' },
      { rule: 'PM2', type: 'PASS', level: 'MODERATE' },
    ],
  },
};

test('a new comment changes nothing else, and a save that failed or was refused says so and can be repeated', async ({
  screens,
  page,
}) => {
  // `before` keeps the record as first stored, to be compared with the final one.
  const { id, ...before } = await screens.backend.post<Saved>('/api-x/my-acmg', SEGREGATING);
  await screens.goto(`/acmg/edit?id=${id}&requireCriteria=false`);
  await expect(page.getByLabel('Verdict')).toBeDisabled();
  await step(page, 'Segregation data');
  await comment(page, 'PP1', 'seven meioses');

  // Fails just the first save sent by the page; `times: 1` lets the later attempts through.
  await page.route('**/my-acmg', (route) => route.abort(), { times: 1 });
  await button(page, 'Submit').click();
  await expect(page.getByRole('alert')).toContainText('The classification was not saved.');
  const [pp1, pm2] = before.classificationResult.details;
  const elsewhere = { ...before.classificationResult, details: [pp1, { ...pm2, comment: 'Absent' }] };
  // Changes PM2 while the form is open, so the form now rests on an outdated record.
  await screens.backend.post('/api-x/my-acmg', { ...SEGREGATING, id, classificationResult: elsewhere });
  // This attempt is refused and names the foreign change. The next one, made with that knowledge,
  // goes through and overwrites it.
  await button(page, 'Submit').press('Enter');
  await expect(page.getByRole('alert')).toContainText('meanwhile: PM2 (now met, moderate: "Absent")');
  await button(page, 'Submit').press('Enter');
  await page.waitForURL(`**/acmg/show?id=${id}`);

  // PM2 is back without "Absent", and the edited PP1 has moved behind it: [PP1, PM2] became [PM2,
  // PP1].
  expect(await screens.backend.get(`/api-x/my-acmg?id=${id}`)).toEqual({
    ...before,
    id,
    classificationResult: { ...before.classificationResult, details: [pm2, { ...pp1, comment: 'seven meioses' }] },
  });
});

test("nothing of one record stays under another's address, while that one is slow or has failed", async ({
  screens,
  page,
}) => {
  const { id } = await screens.backend.post<Saved>('/api-x/my-acmg', SEGREGATING);
  for (const screen of ['edit', 'show']) {
    await screens.goto(`/acmg/${screen}?id=${id}`);
    await expect(page.locator('main')).toContainText('HLA-A*01:01-7-C-T');
    // Holds the request for record 2 open until `resolve()`, so the page can be examined first
    // while it waits and then after the failure.
    const failure = Promise.withResolvers<void>();
    await page.route('**/my-acmg?id=2', (route) => failure.promise.then(() => route.abort()));
    // `pushState` fires no `popstate` of its own, so the event is sent by hand to make the page
    // follow the new address without a reload.
    await page.evaluate(() => {
      history.pushState(null, '', `${location.pathname}?id=2`);
      dispatchEvent(new PopStateEvent('popstate'));
    });
    await expect(page.locator('main')).not.toContainText(/HLA|PM2|Submit/);
    failure.resolve();
    await expect(page.getByRole('alert')).toContainText('The classification could not be loaded.');
    await expect(page.locator('main')).not.toContainText(/HLA|PM2|Submit/);
  }
});

test('a query that fits two variants names the other one', async ({ screens, page }) => {
  await screens.goto('/acmg/edit?query=rs80338939');
  await expect(page.getByText('The query also fits 13-20189546-A-AC.')).toBeVisible();
});

portalTest('a visitor learns before curating that nothing could be saved', async ({ portal, page }) => {
  await portal.goto('/acmg/edit?query=17-7675088-C-T');
  await expect(page.getByText('Sign in before you start')).toBeVisible();
});

portalTest('anyone may classify, and an administrator sees why', async ({ portal, page }) => {
  const address = '/acmg/debug?chr=17&pos=7675088&ref=C&alt=T&tree=germline&version=2019';
  await portal.goto(address);
  await expect(page.locator('pre')).toContainText('1 of 28 criteria evaluated');
  // The pattern would also match the Decision buttons, so a list with Classify alone shows that a
  // visitor gets none of them.
  await expect(page.locator('form').getByRole('button', { name: /Classify|Decision/ })).toHaveText(['Classify']);

  await portal.signIn(portal.people.administrator());
  await portal.goto(address);
  const drawing = page.locator('app-diagram-renderer svg');
  await button(page, 'Decision Tree').click();
  await expect(drawing).toContainText('PP5 is not evaluated');
  await button(page, 'Decision Path').click();
  await expect(drawing).toContainText('(ACMG/AMP');
  await page.getByLabel('Diagram').press('+');
  // The wait begins before the click, or a quick download could be missed.
  const [download] = await Promise.all([page.waitForEvent('download'), button(page, 'Download SVG').click()]);
  // One press of `+` enlarges to 1.25, and the downloaded file keeps that scale.
  expect(readFileSync(await download.path(), 'utf8')).toMatch(/^<svg[^>]*scale\(1.25\)/);

  await page.getByLabel('Alt').fill('X');
  await button(page, 'Decision Path Text').click();
  await expect(page.getByText('Error 400: Alleles are written with the letters')).toBeVisible();
  // A refused request must also take away the drawing of the earlier answer.
  await expect(drawing).toHaveCount(0);
});
