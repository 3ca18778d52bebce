/*
 * Covers the page of a single sample in both settings: shared by an organization in the portal,
 * and on the desktop with a service that restarts. The first test prepares the sample through the
 * API, changes it in the page and reads the result back through the API. The second lets a comment
 * fail once, sends it again and looks for it on another screen after the restart.
 */
import { expect, mergeTests, type Page } from '@playwright/test';
import { patchSampleDetails } from '#shared/api/sample-edits';
import { getSampleDetails } from '#shared/api/samples';
import { putOntology } from '../backend/genes/terms/hpo-files.fixture.ts';
import { storeSample } from '../backend/samples/stored-sample.fixture.ts';
import { test as inPortal } from './portal.fixture.ts';
import { test as onDesktop } from './screens.fixture.ts';

/**
 * Merging gives one test function with the fixtures of both settings. A test names the one it
 * needs in its parameters.
 */
const test = mergeTests(inPortal, onDesktop);
// New York is behind UTC: a birth date of 2010-03-05 read as midnight UTC would be 19:00 on 4
// March there and show the wrong day.
test.use({ timezoneId: 'America/New_York' });

const VCF = '##fileformat=VCFv4.2\n#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO\n1\t1\t.\tA\tC\t.\t.\t.\n';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a laboratory describes, labels and assigns its sample in the portal', async ({ portal, page }) => {
  const { people } = portal;
  const [anna, bert] = [people.user('anna'), people.user('bert')];
  const { publicId: id } = storeSample(people, people.organization('lab', anna, bert), 'child');
  putOntology(portal);
  const body = { dateOfBirth: '2010-03-05', labels: ['CITO'], phenotypeHO: ['HP:0001249'] };
  await anna.call(patchSampleDetails, { params: { id }, body });
  await portal.signIn(anna);
  await portal.goto(`/sample2/${id}`);
  await expect(page.getByText('05 Mar 2010', { exact: true })).toBeVisible();

  // The search is limited to the editor, as other parts of the page may have a button of that
  // name.
  await page.locator('app-phenotype-editor').getByRole('button', { name: 'Edit' }).click();
  await page.getByRole('combobox', { name: 'Search terms' }).fill('Focal seiz');
  await page.getByRole('option', { name: /Focal seizure/ }).click();
  await button(page, 'Save').click();
  await expect(page.getByText('Focal seizure (HP:0007359)')).toBeVisible();

  await button(page, 'Manage').click();
  await expect(button(page, 'Save labels')).toBeDisabled();
  // The blanks at both ends must be gone from the stored label, which is compared without them
  // below.
  await page.getByRole('combobox', { name: 'Labels' }).fill(' second opinion ');
  await page.getByRole('option', { name: /Add label/ }).click();
  // One save is refused. The second click succeeds without the label being typed again, so the
  // draft has to survive the error.
  await page.route('**/labels', (route) => route.fulfill({ status: 500, json: { detail: 'Disk full.' } }), {
    times: 1,
  });
  await button(page, 'Save labels').click();
  await expect(page.getByText('The labels were not saved. Disk full.')).toBeVisible();
  await button(page, 'Save labels').click();
  await expect(button(page, 'Manage')).toBeEnabled();

  const reviewer = page.getByRole('group', { name: 'Reviewer' });
  await reviewer.getByRole('button', { name: '+ Assign' }).click();
  await reviewer.getByRole('combobox').click();
  await page.getByRole('option', { name: 'bert' }).click();
  await button(page, 'Save').click();
  // The button is enabled once the assignment has gone through, so the details read next include
  // it.
  await expect(reviewer.getByRole('button', { name: 'Remove' })).toBeEnabled();

  // Arrays are compared whole and in order: the new term and the new label come after those stored
  // at the start.
  expect(await anna.call(getSampleDetails, { query: { id } })).toMatchObject({
    phenotypeHO: [{ id: 'HP:0001249' }, { id: 'HP:0007359' }],
    summary: { labels: ['CITO', 'second opinion'] },
    reviewAssignment: { id: bert.id },
  });

  await button(page, 'View API Query').click();
  const code = page.getByRole('dialog').locator('code');
  await expect(code).toContainText('curl "');
  const [, address = ''] = /curl "(.*)"/.exec(await code.innerText()) ?? [];
  // The request leaves from the test process with anna's key and without the browser's session, as
  // it would from a user's own shell.
  const answer = await fetch(address, { headers: people.keyOf(anna).headers });
  expect(await answer.json()).toMatchObject({ summary: { name: 'child' } });
});

test('a comment that fails stays in its box, and once sent outlives the service', async ({ screens, page }) => {
  const { samplePublicId, workspaceId } = await screens.open(screens.writeFile('child.vcf', VCF));
  await screens.goto(`/sample2/${samplePublicId}`);
  // The unclosed tag must be shown as typed. Were it taken for markup, the text found at the end
  // would lack it.
  const comment = 'NM_000059.4:c.68_69del is <b>new';
  await page.getByLabel('Leave a comment').fill(comment);
  // The connection breaks for one request, and the same text is then sent with a second click.
  await page.route('**/api-events/events', (route) => route.abort(), { times: 1 });
  await button(page, 'Comment').click();
  await expect(page.getByText('The comment was not saved.')).toBeVisible();
  await expect(page.getByLabel('Leave a comment')).toHaveValue(comment);
  await button(page, 'Comment').click();
  await expect(page.getByLabel('Leave a comment')).toHaveValue('');

  await screens.restartBackend();
  // A new page on a restarted service can show the comment only if it was stored.
  await screens.goto(`/workspace/${workspaceId}/case`);
  await expect(page.locator('app-workspace-case-editor article')).toContainText(comment);
});
