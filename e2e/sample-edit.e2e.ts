/*
 * Edits one patient's description through the form and compares what the page shows with what the
 * service returns. A generated ontology is stored before the browser signs in, and its term with
 * the most paths is the one looked up in the tree. The steps build on each other: terms and a date
 * are saved, then the diagnosis is emptied, then an edit is given up. Before the service is asked,
 * the page must show the saved state, or the answer could be the old one.
 */
import { expect, type Page } from '@playwright/test';
import { getSampleDetails } from '#shared/api/samples';
import { putUserFile } from '../backend/genes/browser-data/browser-data.fixture.ts';
import { storeSample } from '../backend/samples/stored-sample.fixture.ts';
import { seededRandom } from '../backend/files/vcf/random-vcf.fixture.ts';
import { test } from './portal.fixture.ts';

// A day ahead of the service, so that a date which is read as a moment shows the day before.
test.use({ timezoneId: 'Pacific/Auckland' });

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Terms whose parents are drawn at random, some with several, and how many paths lead down to each. */
function randomOntology(size: number) {
  // The fixed seed draws the same ontology in each run, so a failure can be repeated.
  const random = seededRandom(9);
  const names = ['All', 'Intellectual disability', 'Seizure'];
  const paths = [1];
  const stanzas = Array.from({ length: size }, (_, index) => {
    const draws = index === 0 ? 0 : random() < 0.3 ? 2 : 1;
    // Parents come from lower indexes, which rules out cycles and means that their path counts are
    // known by now. Two equal draws collapse into one parent in the set.
    const parents = new Set(Array.from({ length: draws }, () => Math.floor(random() * index)));
    // A term is reached by as many paths as its parents together: parents with 2 and 3 paths give
    // 5. The root starts the count with 1.
    paths[index] = [...parents].reduce((sum, parent) => sum + (paths[parent] ?? 0), index === 0 ? 1 : 0);
    const id = (term: number) => `HP:000${1248 + term}`;
    const isA = [...parents].map((parent) => `is_a: ${id(parent)}`);
    // The full stop ends the number, so that a search for "Trait 12." does not find "Trait 120."
    // as well.
    return ['[Term]', `id: ${id(index)}`, `name: ${names[index] ?? `Trait ${index}.`}`, ...isA].join('\n');
  });
  const most = Math.max(...paths);
  return { text: ['data-version: made-up', ...stanzas].join('\n\n'), most, name: `Trait ${paths.indexOf(most)}.` };
}

test('a patient is described with terms in their order, and what is emptied is gone', async ({ portal, page }) => {
  const anna = portal.people.user('anna');
  const { publicId: id } = storeSample(portal.people, anna.id, 'Sample_Ada');
  const details = () => anna.call(getSampleDetails, { query: { id } });
  const ontology = randomOntology(200);
  putUserFile(portal, 'hp.obo', ontology.text);
  await portal.signIn(anna);
  await portal.goto(`/sample2/${id}/edit`);

  await button(page, 'Bulk Paste Text / Multi-term Mode').click();
  await page.getByLabel('Paste multiple').fill('HP:0001250, MONDO:0010192; Intellectual disability, PANEL:285');
  await button(page, 'Parse & Resolve Terms').click();
  // The three entries that resolve leave the box, and the one that does not stays for the user to
  // correct.
  await expect(page.getByLabel('Paste multiple')).toHaveValue('PANEL:285');
  await expect(page.getByText(/PanelApp is not part of/).first()).toBeVisible();

  await button(page, 'Browse HPO').click();
  await page.getByLabel('Search HPO').fill(ontology.name);
  await page.getByRole('button', { name: ontology.name }).click();
  // The tree repeats a term under each path to it, hence as many checkboxes as paths.
  const ticks = page.getByRole('checkbox', { name: ontology.name, exact: true });
  await expect(ticks).toHaveCount(ontology.most);
  await ticks.last().click();
  await expect(page.getByText('4 terms selected')).toBeVisible();
  // The boxes stand for one term: ticking the last made 3 terms into 4, and clicking the first
  // takes it away again. The saved list below therefore has 3.
  await ticks.first().click();
  await button(page, 'Done').click();

  await page.getByLabel('Date of Birth', { exact: true }).fill('1999-12-31');
  await page.getByLabel('Diagnosis').fill('Epilepsy');
  await page.getByLabel('Unaffected').click();
  await button(page, 'Save changes').click();
  await expect(page.getByText('31 Dec 1999')).toBeVisible();
  const terms = ['HP:0001250', 'MONDO:0010192', 'HP:0001249'].map((term) => ({ id: term }));
  // toMatchObject compares arrays in full and in order, so this also holds the terms to the order
  // in which they were pasted.
  expect(await details()).toMatchObject({ dateOfBirth: '1999-12-31', affected: false, phenotypeHO: terms });

  await page.getByRole('link', { name: 'Edit', exact: true }).click();
  await expect(page.getByLabel('Date of Birth', { exact: true })).toHaveValue('1999-12-31');
  await expect(page.getByRole('list', { name: 'Selected terms' }).getByRole('listitem')).toHaveCount(terms.length);
  await page.getByLabel('Diagnosis').fill('');
  await button(page, 'Save changes').click();
  await expect(page.getByText('Pending diagnosis')).toBeVisible();
  expect((await details()).diagnosis).toBeUndefined();

  await page.getByRole('link', { name: 'Edit', exact: true }).click();
  await page.getByLabel('Diagnosis').fill('Never mind');
  // Playwright dismisses a dialog that nothing listens for, so a question about unsaved text would
  // be answered with "no". The form has to survive the link, while Cancel drops the text.
  await page.getByRole('link', { name: 'Genes', exact: true }).click();
  await expect(page.getByLabel('Diagnosis')).toHaveValue('Never mind');
  await button(page, 'Cancel').click();
  await expect(page.getByText('Pending diagnosis')).toBeVisible();
});
