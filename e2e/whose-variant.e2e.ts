/*
 * Follows calls from a generated VCF through the notebook to its report, and checks that zygosity,
 * depth and allele stay with the right sample on the way. A builder supplies the common header and
 * the tab-separated table; each test adds its records, opens the file, adds all rows and reports
 * them before it reads the triage rows, cards, sheet or DOCX.
 */
import assert from 'node:assert/strict';
import { expect } from '@playwright/test';
import { docxTemplate, templateUpload } from '../backend/reports/docx-template.fixture.ts';
import { addAllRows, button, reportAll, reportDocx, reportSheet, showReport, triageRows } from './notebook.fixture.ts';
import { test } from './screens.fixture.ts';

/** The cells of a record are written with blanks between them. */
function vcf(samples: string[], records: string[], header: string[] = []): string {
  const table = [`#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT ${samples.join(' ')}`, ...records];
  return [
    '##fileformat=VCFv4.2',
    '##reference=GRCh38',
    '##INFO=<ID=END,Number=1,Type=Integer,Description="End">',
    '##FORMAT=<ID=GQ,Number=1,Type=Integer,Description="Quality">',
    '##FORMAT=<ID=DP,Number=1,Type=Integer,Description="Depth">',
    '##FORMAT=<ID=AF,Number=1,Type=Float,Description="Fraction">',
    ...header,
    ...table.map((line) => line.replaceAll(' ', '\t')),
    '',
  ].join('\n');
}

/**
 * The text follows the order GT:GQ:DP:AF that the records declare, and the other fields are what
 * the pages should show for it: an AF of 0.4 becomes a VAF of 40. The numbers differ between the
 * three calls, so a value under the wrong name is noticed.
 */
const HOM = { text: '1|1:91:31:1', zygosity: 'Hom', vaf: '100', quality: 91, depth: 31 };
const HET = { text: '1|0:62:42:0.4', zygosity: 'Het', vaf: '40', quality: 62, depth: 42 };
const REF = { text: '0|0:33:53:0', zygosity: 'Ref', vaf: '0', quality: 33, depth: 53 };

/** A record for each, so that one file holds all six orders of the calls. */
const ORDERS = [
  [HOM, HET, REF],
  [HOM, REF, HET],
  [HET, HOM, REF],
  [HET, REF, HOM],
  [REF, HOM, HET],
  [REF, HET, HOM],
];
/**
 * The order is that of the sample columns, so a call's index in a record gives its name.
 */
const NAMES = ['Ann', 'Bea', 'Cem'];

// Four tests: one without a pedigree, and one with each of the three samples as the child.
for (const child of [undefined, ...NAMES]) {
  test(`every call of a trio carries its own name, with ${child ?? 'nobody'} as the pedigree's child`, async ({
    page,
    screens,
  }) => {
    // With Bea as the child, Ann becomes the father and Cem the mother. Without a child the two go
    // unused, as no pedigree line is written.
    const [father, mother] = NAMES.filter((name) => name !== child);
    const pedigree = child ? [`##PEDIGREE=<ID=${child},Father=${father},Mother=${mother}>`] : [];
    const records = ORDERS.map(
      (calls, row) => `chr1 ${100 + row} . A G 2345.6 PASS . GT:GQ:DP:AF ${calls.map(({ text }) => text).join(' ')}`,
    );
    const variants = ORDERS.map((order) => {
      const calls = order.map((call, column) => ({ ...call, name: NAMES[column] }));
      const carriers = calls.filter(({ zygosity }) => zygosity !== 'Ref');
      // The child's call leads even when it is Ref; without a child the first carrier leads. For
      // REF, HOM, HET and no pedigree that is Bea.
      const first = calls.find(({ name }) => name === child) ?? carriers[0];
      assert.ok(first);
      // The set drops the leading call's second mention, since it is the same object. With Cem as
      // the child, HOM, HET, REF reads "Ref (Cem), Hom (Ann), Het (Bea)".
      const told = [...new Set([first, ...carriers])].map(({ zygosity, name }) => `${zygosity} (${name})`).join(', ');
      return { calls, first, told };
    });
    await screens.open(screens.writeFile('trio.vcf', vcf(NAMES, records, pedigree)));
    await addAllRows(page);
    await reportAll(page, screens, variants.length);

    await expect(triageRows(page)).toContainText(variants.map(({ first }) => `${first.zygosity} (${first.name})`));
    await button(page, 'Card view').click();
    for (const [row, { calls, first }] of variants.entries()) {
      const card = page.getByRole('article').nth(row);
      await card.getByRole('button', { name: 'Expand Full Diagnostic Workspace' }).dispatchEvent('click');
      const facts = [`VAF: ${first.vaf}%`, `GQ ${first.quality}`, `${first.depth}x Depth`];
      await expect(card.getByRole('definition')).toContainText(facts.map((fact) => `${fact} (${first.name})`));
      // The cells must hold these texts in this order: the leading call first, then the others in
      // file order. Only the child's name may be followed by Proband.
      await expect(card.getByRole('table', { name: 'Calls' }).locator('tbody :is(th, td)')).toContainText(
        [...new Set([first, ...calls])].flatMap(({ name, text, depth }) => [
          new RegExp(`^\\s*${name}\\s*${name === child ? 'Proband' : ''}\\s*$`),
          text.slice(0, 3),
          `${depth}`,
        ]),
      );
    }

    await showReport(page);
    const cards = page.locator('app-report-cards').getByRole('row').filter({ hasText: 'Loc:' });
    await expect(cards).toContainText(variants.map(({ told }) => told));
    await expect(cards).toContainText(variants.map(({ first }) => `VAF: ${first.vaf}.0% (${first.name})`));
    expect(await reportSheet(page)).toMatchObject(variants.map(({ told }) => ({ Zygosity: told })));
  });
}

test("the next patient's variants enter only when meant, and the DOCX tells them apart", async ({ page, screens }) => {
  const template = docxTemplate(['{#variants}', '{variantDisplay} {vaf}', '{/variants}']);
  await fetch(`${screens.backend.baseUrl}/api-x/v1/managed-files`, {
    method: 'POST',
    body: templateUpload(template, 'laboratory.docx'),
  });
  // Both patients' files share one name and differ by folder, so the file name alone can't tell
  // them apart.
  const patient = (name: string, positions: number[]) =>
    screens.writeFile(
      `${name}/Иванов.vcf`,
      vcf(
        [name],
        positions.map((pos) => `chr1 ${pos} . A G 50 PASS . GT:AF 0/1:0.004`),
      ),
    );
  await screens.open(patient('ANN', [100]));
  await addAllRows(page);
  await expect(page.getByText('Workspace VOIs: 1')).toBeVisible();

  const bob = await screens.open(patient('BOB', [100, 200]));
  await expect(page.getByRole('tab', { name: 'Иванов.vcf' })).toHaveCount(2);
  // Ann's table has one row and Bob's two, so this waits until Bob's is the one on screen.
  await expect(page.locator('app-grid-row')).toHaveCount(2);
  const question = page.locator('app-other-sample-dialog');
  await addAllRows(page);
  await expect(question.getByRole('definition')).toContainText(['BOB/Иванов.vcf', 'ANN/Иванов.vcf']);
  await button(page, 'Cancel').click();
  await expect(question).toHaveCount(0);
  await expect(page.getByRole('img', { name: 'Not in workspace' })).toHaveCount(2);

  await addAllRows(page);
  await button(page, 'Add to this notebook').click();
  // One variant of Ann's and two of Bob's: the shared position 100 isn't merged, as it comes from
  // another sample.
  await reportAll(page, screens, 3);
  await expect(triageRows(page).filter({ hasText: bob.samplePublicId })).toHaveCount(2);
  await showReport(page);
  expect(await reportDocx(page)).toEqual([
    'chr1:100-A>G in Иванов.vcf 0.004',
    `chr1:100-A>G in Иванов.vcf of sample ${bob.samplePublicId} 0.004 (BOB)`,
    `chr1:200-A>G in Иванов.vcf of sample ${bob.samplePublicId} 0.004 (BOB)`,
  ]);
});

test('two deletions with one start keep their type, end and build with no file open', async ({ page, screens }) => {
  // POS is the base before a symbolic deletion, so a POS of 2000 with END=2500 is shown as
  // 2001-2500. The two records differ in END alone.
  const deletions = [2500, 9000].map((end) => `1 2000 . N <DEL> 50 PASS END=${end} GT 0/1`);
  // The builder's header still says GRCh38, but the page is expected to report GRCh37, so the
  // contig's length has to outweigh that line.
  await screens.open(screens.writeFile('cnv.vcf', vcf(['ANN'], deletions, ['##contig=<ID=1,length=249250621>'])));
  await addAllRows(page);
  await reportAll(page, screens, 2);

  // The restart and the reload drop what the backend and the page held in memory, so the rows
  // below must come from what was stored.
  await screens.restartBackend();
  await page.reload();
  await expect(triageRows(page)).toHaveText([/CNV.*1:2001-2500 DEL/s, /CNV.*1:2001-9000 DEL/s]);
  await expect(page.getByText('Assembly: GRCh37')).toBeVisible();
  await showReport(page);
  await button(page, 'Open details in right sidebar').last().click();
  await expect(page.locator('app-variants-table-right-panel')).toContainText(
    /lifted over to hg38.*DEL chr1:2001-9000/s,
  );
  expect(await reportSheet(page)).toMatchObject([
    { Position: '1:2001-2500 DEL (GRCh37)' },
    { Position: '1:2001-9000 DEL (GRCh37)' },
  ]);
});

test('a call with another allele of its line reads as written, and never as the reference', async ({
  page,
  screens,
}) => {
  const pedigree = ['##PEDIGREE=<ID=Cem,Father=Ann,Mother=Bea>'];
  // Two alternate alleles on one line become two variants, A>G and A>T, and each reads the same
  // calls from its own side.
  await screens.open(
    screens.writeFile('trio.vcf', vcf(NAMES, ['chr1 100 . A G,T 50 PASS . GT 2/2 0/1 1/2'], pedigree)),
  );
  await addAllRows(page);
  await reportAll(page, screens, 2);
  await page.getByRole('button', { name: /^Review.*A>G/ }).click();
  await expect(page.getByRole('table', { name: 'Calls' }).locator('tbody tr')).toHaveText([
    /Cem.*1\/2\s*Heterozygous \+ other allele/s,
    /Ann.*2\/2\s*Other allele/s,
    /Bea.*0\/1\s*Heterozygous\s*-/s,
  ]);
  await expect(page.getByRole('list', { name: 'Alleles' }).getByRole('listitem')).toHaveText([
    '0 = A (REF)',
    '1 = G (this variant)',
    '2 = T',
  ]);
  await showReport(page);
  // For A>G, Ann's 2/2 holds no G, so she is left out and Bea's 0/1 is Het. For A>T it is the
  // reverse: Ann is Hom and Bea is left out.
  expect(await reportSheet(page)).toMatchObject([
    { Zygosity: 'Het + other allele (Cem), Het (Bea)' },
    { Zygosity: 'Het + other allele (Cem), Hom (Ann)' },
  ]);
});

test('a deletion over hundreds of genes says so, and its sheet names them', async ({ page, screens }) => {
  const genes = Array.from({ length: 400 }, (_, index) => `GENE${index}`);
  // GENE7 comes twice, making 401 entries but 400 genes, so the count beside GENE0 has to be 399.
  const entries = [...genes, 'GENE7'].map((gene) => `deletion|transcript_ablation|${gene}`);
  const header = ['##INFO=<ID=CSQ,Number=.,Type=String,Description="Format: Allele|Consequence|SYMBOL">'];
  const deletion = `chr1 2000 . N <DEL> 50 PASS END=9000000;CSQ=${entries.join()} GT 0/1`;
  await screens.open(screens.writeFile('cnv.vcf', vcf(['ANN'], [deletion], header)));
  await addAllRows(page);
  await reportAll(page, screens, 1);
  await expect(triageRows(page)).toContainText(/GENE0.*\+399 genes/s);
  await page.getByRole('button', { name: /^Review/ }).click();
  await expect(page.locator('app-review-sheet')).toContainText(genes.join(', '));
  await showReport(page);
  expect(await reportSheet(page)).toMatchObject([{ Gene: 'GENE0 +399 genes' }]);
});

test('notation in a note shows as typed, and each failed change shows its own error', async ({ page, screens }) => {
  await screens.open(screens.writeFile('ann.vcf', vcf(['ANN'], ['chr1 100 . A G 50 PASS . GT 0/1'])));
  await addAllRows(page);
  await reportAll(page, screens, 1);
  await page.getByRole('button', { name: /^Review/ }).click();
  // Each note holds characters that Markdown would take for a link or emphasis, and the exact
  // match below fails if any is swallowed.
  const notes = ['c.[296T>G];[476T>C](;)1083A>C', 'CAG[40](expanded)', 'arr[GRCh38](X)x1', '*note: p.Arg97* in father'];
  for (const note of notes) {
    await page.getByRole('textbox', { name: 'Leave a comment' }).fill(note);
    await button(page, 'Comment').click();
    await expect(page.locator('app-discussion-entry').getByText(note, { exact: true })).toBeVisible();
  }

  await page.route('**/api-x/v1/workspace/**', (route) =>
    route.fulfill({ status: 500, json: { detail: 'Disk full.' } }),
  );
  const errors = page.locator('.toast-error .toast-title');
  await button(page, 'T1').click();
  await expect(errors).toHaveText(['Tier not changed']);
  await button(page, 'Included in Report').click();
  // The newest error stands first, and the earlier one must still be there.
  await expect(errors).toHaveText(['Report not changed', 'Tier not changed']);
});
