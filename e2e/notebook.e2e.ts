/*
 * Takes variants from the table into a notebook and follows them through triage, report, exports
 * and history. The tests start from sixGenes, whose helpers read the same text that was written to
 * the file, so expected positions and names come from the input and not from the screen. Three
 * tests run on the screens fixture, where the backend can be restarted or made to fail, and the
 * last one runs the desktop application, with its dialogs and its exit. Steps within a test build
 * on each other, as later checks count what earlier ones added.
 */
import { randomInt } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { docxParagraphs, docxTemplate, templateUpload } from '../backend/reports/docx-template.fixture.ts';
import { test as desktopTest } from './application.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { button } from './notebook.fixture.ts';
import { type Screens, test } from './screens.fixture.ts';

/**
 * Allows a comma before each group of three digits, so the row is found with or without
 * separators: 1234567 becomes 1,?234,?567.
 */
const tableRow = (page: Page, { pos }: { pos: string }) =>
  page.getByRole('row').filter({ hasText: new RegExp(pos.replace(/\B(?=(\d{3})+$)/g, ',?')) });
const triageRow = (page: Page, gene: string) => page.locator('app-triage-table tr.cursor-pointer', { hasText: gene });

/** Leads to another page of the notebook. */
const link = (page: Page, name: string) => page.getByRole('link', { name, exact: true });

/** A random VCF with one heterozygous variant in each of six genes. */
function sixGenes() {
  // A new seed for each run. It is noted in the test's annotations so that a failing file can be
  // generated again.
  const seed = randomInt(2 ** 31);
  test.info().annotations.push({ type: 'seed', description: String(seed) });
  // Rewrites the genotype at the start of a sample column, so that 1|1: or 1/1: becomes 0/1:.
  const text = randomVcf({ seed, records: 6, csq: true, gaps: 0, multiAllelic: 0 }).replace(/\t\d[/|]\d:/g, '\t0/1:');

  // Finds the line by the gene between two bars and reads the tab-separated columns, skipping the
  // third, sixth and seventh. For 16, 100, A and C the display is 16:100-A>C. A variant can have
  // several NM_ names, so hgvs is a list, empty if there are none.
  function lineOf(gene: string) {
    const [chrom, pos = '', , ref, alt, , , info = ''] =
      text
        .split('\n')
        .find((line) => line.includes(`|${gene}|`))
        ?.split('\t') ?? [];
    return { pos, display: `${chrom}:${pos}-${ref}>${alt}`, hgvs: info.match(/NM_[^|]+:c\.[^|]+/g) ?? [] };
  }

  // Needs the table page and a gene that is not yet in the workspace, because it starts from that
  // icon. It returns once the backend has answered, so the caller can leave the page at once.
  async function add(page: Page, gene: string, tier?: string, comment = '') {
    const row = tableRow(page, lineOf(gene));
    await row.getByRole('img', { name: 'Not in workspace' }).click();
    const popup = page.getByRole('dialog', { name: 'Add to Workspace' });
    await popup.getByRole('textbox').fill(comment);
    if (tier) await popup.getByRole('button', { name: tier }).click();
    // Listening starts before the click, or a quick answer could be missed.
    const stored = page.waitForResponse((answer) => answer.url().endsWith('/variants') && answer.status() === 200);
    await popup.getByRole('button', { name: 'Add', exact: true }).click();
    await stored;
  }
  return { text, lineOf, add };
}

async function openSixGenes(screens: Screens) {
  const genes = sixGenes();
  await screens.open(screens.writeFile('proband.vcf', genes.text));
  await new DataTable(screens.page).waitForWholeFile();
  return genes;
}

test('a tier and a comment survive a reload and a restart', async ({ page, screens }) => {
  const { lineOf, add } = await openSixGenes(screens);
  const tableUrl = page.url();
  await add(page, 'BRCA2', 'Tier 2', 'Seen in the mother');

  // Runs after a fresh page load and again after the backend restarts, so neither the page's
  // memory nor the backend process's can supply the values.
  async function expectKept() {
    await screens.goto(tableUrl);
    await expect(tableRow(page, lineOf('BRCA2')).getByRole('img', { name: 'In workspace', exact: true })).toBeVisible();
    // Six genes less the one that was added.
    await expect(page.getByRole('img', { name: 'Not in workspace' })).toHaveCount(5);

    await link(page, 'Overview').click();
    await expect(page.locator('app-tier-heading')).toHaveText(['Tier 2 - Likely Pathogenic / Suspicious']);
    const cells = triageRow(page, 'BRCA2').getByRole('cell');
    await expect(cells.nth(3)).toContainText('Het |');
    // The cell may show any of the transcript names on the variant's line.
    expect(lineOf('BRCA2').hgvs).toContain(await cells.nth(2).innerText());
    await cells.nth(1).click();
    await expect(page.locator('app-discussion-entry')).toContainText(['Seen in the mother']);
  }
  await expectKept();
  await screens.restartBackend();
  await expectKept();
});

test('nothing is called saved while the backend fails, and the same click saves afterwards', async ({
  page,
  screens,
}) => {
  const { add } = await openSixGenes(screens);
  await add(page, 'CFTR');

  let isDown = false;
  // The handler reads isDown at each request, so saveTwice can switch the failure on and off
  // without setting the route again.
  await page.route('**/api-x/v1/workspace/**', (route) =>
    isDown ? route.fulfill({ status: 500, json: { detail: 'The disk is full.' } }) : route.fallback(),
  );
  // Clicks the same button twice, first with the backend failing and then with it working. The
  // text is typed once, so the second save depends on the box keeping it after the error. Without
  // typed, the box is never used.
  async function saveTwice(buttonName: string, notice: string, typed?: { into: string; text: string }) {
    const box = page.getByRole('textbox', { name: typed?.into });
    if (typed) await box.fill(typed.text);
    isDown = true;
    await button(page, buttonName).click();
    await expect(page.locator('.ngx-toastr')).toHaveText([/The disk is full\./]);
    await expect(page.locator('.ngx-toastr')).toHaveClass(/toast-error/);
    if (typed) await expect(box).toHaveValue(typed.text);
    isDown = false;
    await button(page, buttonName).click();
    // A list of one demands exactly one message, so the error must have gone when the notice
    // appears.
    await expect(page.locator('.ngx-toastr .toast-message')).toHaveText([notice]);
  }

  await link(page, 'Overview').click();
  await triageRow(page, 'CFTR').getByText('CFTR').click();
  await saveTwice('T1', 'Assigned to Tier 1');
  await saveTwice('Save', 'Hypothesis saved.', { into: 'Review Hypothesis', text: 'Compound heterozygous' });
  await saveTwice('Comment', 'Note added.', { into: 'Leave a comment', text: 'Ask for the sweat test' });
  // The report page has a comment to edit only for an included variant.
  await button(page, 'Add to Report').click();
  await expect(button(page, 'Included in Report')).toBeVisible();

  await link(page, 'Report').click();
  await button(page, 'Edit Summary').click();
  await saveTwice('Save Summary', 'Global summary saved', { into: 'overall conclusion', text: 'One finding' });
  await button(page, 'Edit comment').click();
  await saveTwice('Save', 'Comment saved', { into: 'Add interpretation', text: 'Explains the phenotype' });
  // After the reload the texts have to come from the backend, the summary first and then the
  // variant's comment.
  await page.reload();
  await expect(page.locator('app-editable-text')).toHaveText(['One finding', 'Explains the phenotype']);

  await link(page, 'History').click();
  await page.getByPlaceholder('Filter...').fill('Comment Added');
  // The comment was sent twice, and the failed attempt must have left no entry.
  await expect(page.locator('app-discussion-entry')).toHaveCount(1);
  await link(page, 'Overview').click();
  await triageRow(page, 'CFTR').getByText('T1').click();
  await expect(page.getByRole('textbox', { name: 'Review Hypothesis' })).toHaveValue('Compound heterozygous');
  await expect(page.locator('app-discussion-entry')).toContainText(['Ask for the sweat test']);
});

test('the XLSX and the DOCX hold the flagged variants and none that left the notebook', async ({ page, screens }) => {
  const { lineOf, add } = await openSixGenes(screens);
  // The two marker paragraphs enclose the part repeated for each variant and leave no paragraph of
  // their own in the result.
  const template = docxTemplate(['{sampleName}', '{#variants}', '{gene} {variantDisplay} {tier}', '{/variants}']);
  await fetch(`${screens.backend.baseUrl}/api-x/v1/managed-files`, {
    method: 'POST',
    body: templateUpload(template, 'laboratory.docx'),
  });
  // The four genes end differently: MSH2 and DMD are reported, CFTR is flagged and then removed
  // from the panel, and MTHFR is never flagged. Both exports must therefore hold two variants.
  await add(page, 'MSH2', 'Tier 3');
  await add(page, 'DMD', 'Tier 1');
  await add(page, 'CFTR', 'Tier 1');
  await add(page, 'MTHFR', 'Tier 4');

  await link(page, 'Overview').click();
  for (const gene of ['MSH2', 'DMD', 'CFTR']) {
    await triageRow(page, gene).getByTitle('Add to report').click();
    // The changed title shows that the flag has taken effect before the next gene is clicked.
    await expect(triageRow(page, gene).getByTitle('Remove from report')).toBeVisible();
  }
  await triageRow(page, 'CFTR').getByTitle('More actions').click();
  await page.getByRole('menuitem', { name: 'Remove from Panel' }).click();
  await expect(page.getByText('Variant removed from panel.')).toBeVisible();

  await link(page, 'Report').click();
  await button(page, 'Table').click();
  await button(page, 'Export Excel').click();
  // Leaves the four columns that the expected sheet lists.
  for (const name of ['HGVSc', 'HGVSp', 'AF', 'Comment'])
    await page.getByRole('checkbox', { name, exact: true }).uncheck();
  const xlsx = await screens.savedBy(() => button(page, 'Download').click());
  await expect(page.getByText('Export saved')).toBeVisible();
  // DMD with tier 1 comes before MSH2 with tier 3, although MSH2 was added first. The DOCX below
  // expects them the other way round.
  expect(await readSheet(xlsx, 'Variants')).toEqual([
    ['Gene', 'Tier', 'Position', 'Classification'],
    ['DMD', '1', lineOf('DMD').display, 'Unknown'],
    ['MSH2', '3', lineOf('MSH2').display, 'Unknown'],
  ]);

  await button(page, 'DOCX').click();
  const downloading = page.waitForEvent('download');
  await button(page, 'Download DOCX').click();
  const download = await downloading;
  expect(download.suggestedFilename()).toBe('laboratory.docx');
  const paragraphs = docxParagraphs(readFileSync(await download.path()));
  // The paragraphs come with > still escaped. Replacing the first one is enough, as a line holds a
  // single variant.
  expect(paragraphs.map((text) => text.replace('&gt;', '>'))).toEqual([
    'proband',
    `MSH2 ${lineOf('MSH2').display} TIER_3`,
    `DMD ${lineOf('DMD').display} TIER_1`,
  ]);
});

desktopTest('a slip of the hand changes no second variant, signs no report and loses no text', async ({ mirevo }) => {
  const { text, add } = sixGenes();
  const page = await mirevo.start({ files: [mirevo.writeFile('proband.vcf', text)] });
  await new DataTable(page).waitForWholeFile();
  for (const gene of ['CFTR', 'DMD']) await add(page, gene, 'Tier 1');

  /** The second click comes when the first has taken effect, as it does with a quick backend. */
  async function doubleClick(name: string, notice: string) {
    await button(page, name).first().click();
    await expect(page.getByText(notice)).toBeVisible();
    // Raw mouse events hit whatever now lies under the pointer, while a second click through the
    // locator would look for the named button again.
    await page.mouse.down({ clickCount: 2 });
    await page.mouse.up({ clickCount: 2 });
  }

  await link(page, 'Overview').click();
  await button(page, 'Card view').click();
  await doubleClick('T4', 'Assigned to Tier 4');
  // Two cards offer the button at first, so one and then none remain.
  for (const left of [1, 0]) {
    await button(page, 'Report').first().click();
    await expect(button(page, 'Report')).toHaveCount(left);
  }
  // Had the second click reached the other card, both variants would be in Tier 4 and the Tier 1
  // heading would be gone.
  await expect(page.locator('app-tier-heading')).toHaveText([/Tier 1/, /Tier 4/]);

  await link(page, 'Report').click();
  // The key and Escape must leave the status as it was. Its value is checked after the page has
  // been left and opened again.
  await page.getByLabel('Status:').press('f');
  await page.keyboard.press('Escape');
  await doubleClick('Remove from report', 'Variant removed from report');
  // Without first(), the click needs exactly one such button, which proves that the double click
  // removed one variant and not two.
  await button(page, 'Remove from report').click();
  await button(page, 'Edit Summary').click();
  // From here on three texts are typed and none is saved. They have to survive moving between the
  // pages, and they are the reason for the questions when quitting.
  await page.getByRole('textbox').fill('Half a thought');
  await button(page, 'workspace').click();
  await triageRow(page, 'DMD').getByText('DMD').click();
  await page.getByRole('textbox', { name: 'Review Hypothesis' }).fill('Carrier');
  await page.getByRole('textbox', { name: 'Leave a comment' }).fill('Ask the lab');

  await link(page, 'Report').click();
  await expect(page.getByRole('textbox', { name: 'overall conclusion' })).toHaveValue('Half a thought');
  await expect(page.getByLabel('Status:')).toHaveValue('DRAFT');
  await link(page, 'Overview').click();
  await triageRow(page, 'DMD').getByText('DMD').click();
  await expect(page.getByRole('textbox', { name: 'Review Hypothesis' })).toHaveValue('Carrier');
  const comment = page.getByRole('textbox', { name: 'Leave a comment' });
  await expect(comment).toHaveValue('Ask the lab');

  // Counts the calls so far and is never reset, so the expected number grows with each attempt to
  // quit: 1 after Control+q, 2 after Control+w, 3 from the failure page.
  const questions = () =>
    mirevo.desktop.calls('zenity').filter((call) => call.includes('--title=Not saved yet')).length;
  for (const [asked, key] of ['Control+q', 'Control+w'].entries()) {
    await page.keyboard.press(key);
    await expect.poll(questions).toBe(asked + 1);
  }
  mirevo.writeFile('sibling/sibling.vcf', randomVcf({ seed: 1, records: 1 }));
  // A second launch with another folder must not replace the open page without asking. Stay keeps
  // the typed comment.
  await mirevo.launchAgain({ files: [join(mirevo.folder, 'sibling')] });
  await button(page, 'Stay').click();
  await expect(comment).toHaveValue('Ask the lab');

  // Even with the backend gone, quitting still asks about the unsaved text. Once the dialogs are
  // answered, the next Quit ends the application with code 0.
  process.kill(mirevo.pid('backend'), 'SIGKILL');
  const failure = await mirevo.splash();
  await button(failure, 'Quit').click();
  await expect.poll(questions).toBe(3);
  mirevo.desktop.answerDialogs();
  await button(failure, 'Quit').click();
  expect(await mirevo.exited).toBe(0);
});
