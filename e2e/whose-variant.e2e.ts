import { expect } from '@playwright/test';
import { docxTemplate, templateUpload } from '../backend/reports/docx-template.fixture.ts';
import { addAllRows, button, reportAll, reportDocx, reportSheet, tabAddress, triageRows } from './notebook.fixture.ts';
import { test } from './screens.fixture.ts';

/** The cells of a record are written with blanks between them. */
function vcf(samples: string[], records: string[], header: string[] = []): string {
  const table = [`#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT ${samples.join(' ')}`, ...records];
  return [
    '##fileformat=VCFv4.2',
    '##INFO=<ID=END,Number=1,Type=Integer,Description="End">',
    '##FORMAT=<ID=GQ,Number=1,Type=Integer,Description="Quality">',
    '##FORMAT=<ID=DP,Number=1,Type=Integer,Description="Depth">',
    '##FORMAT=<ID=AF,Number=1,Type=Float,Description="Fraction">',
    ...header,
    ...table.map((line) => line.replaceAll(' ', '\t')),
    '',
  ].join('\n');
}

const TRIO = {
  K: { name: 'Kid', call: '1|1:91:31:1', zygosity: 'Hom', vaf: '100', quality: 91, depth: 31 },
  M: { name: 'Mum', call: '1|0:62:42:0.4', zygosity: 'Het', vaf: '40', quality: 62, depth: 42 },
  D: { name: 'Dad', call: '0|0:33:53:0', zygosity: 'Ref', vaf: '0', quality: 33, depth: 53 },
};
const { K, M, D } = TRIO;
const ORDERS = [
  [K, M, D],
  [K, D, M],
  [M, K, D],
  [M, D, K],
  [D, K, M],
  [D, M, K],
];

for (const pedigree of [[], ['##PEDIGREE=<ID=Kid,Father=Dad,Mother=Mum>']]) {
  test(`every call of a trio carries its own name, ${pedigree.length ? 'with' : 'without'} a pedigree`, async ({
    page,
    screens,
  }) => {
    test.slow();
    for (const people of ORDERS) {
      const names = people.map(({ name }) => name);
      const record = `chr1 100 . A G 2345.6 PASS . GT:GQ:DP:AF ${people.map(({ call }) => call).join(' ')}`;
      await screens.goto('/');
      await screens.open(screens.writeFile(`${names.join('-')}.vcf`, vcf(names, [record], pedigree)));
      await addAllRows(page);
      await reportAll(page, screens, 1);

      const childLeads = pedigree.length > 0 || people.indexOf(K) < people.indexOf(M);
      const [first, second] = childLeads ? [K, M] : [M, K];
      await expect(triageRows(page)).toContainText(`${first.zygosity} (${first.name})`);
      await button(page, 'Card view').click();
      await button(page, 'Expand Full Diagnostic Workspace').click();
      for (const fact of [`VAF: ${first.vaf}%`, `GQ ${first.quality}`, `${first.depth}x Depth`]) {
        await expect(page.getByRole('article')).toContainText(`${fact} (${first.name})`);
      }
      const calls = page.getByRole('table', { name: 'Calls' }).getByRole('row');
      for (const { name, call, depth } of people) {
        await expect(calls.filter({ hasText: name }).getByRole('cell')).toContainText([call.slice(0, 3), `${depth}`]);
      }
      await expect(calls.filter({ hasText: 'Proband' })).toHaveText(pedigree.map(() => /Kid/));

      await screens.goto(tabAddress(page, 'report'));
      const carriers = `${first.zygosity} (${first.name}), ${second.zygosity} (${second.name})`;
      await expect(page.locator('app-report-cards')).toContainText(carriers);
      await expect(page.locator('app-report-cards')).toContainText(`VAF: ${first.vaf}.0% (${first.name})`);
      expect(await reportSheet(page)).toMatchObject([{ Zygosity: carriers }]);
    }
  });
}

test("the next patient's variants enter only when meant, and the DOCX tells them apart", async ({ page, screens }) => {
  const template = docxTemplate(['{#variants}', '{variantDisplay} {vaf}', '{/variants}']);
  await fetch(`${screens.backend.baseUrl}/api-x/v1/managed-files`, {
    method: 'POST',
    body: templateUpload(template, 'laboratory.docx'),
  });
  const patient = (name: string, positions: number[]) =>
    screens.writeFile(
      `${name}/Иванов.vcf`,
      vcf(
        [name],
        positions.map((pos) => `chr1 ${pos} . A G 50 PASS . GT:AF 0/1:0.004`),
      ),
    );
  const ann = await screens.open(patient('ANN', [100]));
  await addAllRows(page);
  await expect(page.getByText('Workspace VOIs: 1')).toBeVisible();

  const bob = await screens.open(patient('BOB', [100, 200]));
  await expect(page.getByRole('tab', { name: 'Иванов.vcf' })).toHaveCount(2);
  await expect(page.locator('app-grid-row')).toHaveCount(2);
  const question = page.locator('app-other-sample-dialog');
  await addAllRows(page);
  await expect(question.getByRole('definition')).toContainText([`${bob.samplePublicId}`, `${ann.samplePublicId}`]);
  await button(page, 'Cancel').click();
  await expect(question).toHaveCount(0);
  await expect(page.getByRole('img', { name: 'Not in workspace' })).toHaveCount(2);

  await addAllRows(page);
  await button(page, 'Add to this notebook').click();
  await reportAll(page, screens, 3);
  await expect(triageRows(page).filter({ hasText: bob.samplePublicId })).toHaveCount(2);
  await screens.goto(tabAddress(page, 'report'));
  expect(await reportDocx(page)).toEqual([
    'chr1:100-A>G in Иванов.vcf 0.004',
    `chr1:100-A>G in Иванов.vcf of sample ${bob.samplePublicId} 0.004 (BOB)`,
    `chr1:200-A>G in Иванов.vcf of sample ${bob.samplePublicId} 0.004 (BOB)`,
  ]);
});

test('two deletions with one start keep their type, end and build with no file open', async ({ page, screens }) => {
  const deletions = [2500, 9000].map((end) => `1 2000 . N <DEL> 50 PASS END=${end} GT 0/1`);
  await screens.open(screens.writeFile('cnv.vcf', vcf(['ANN'], deletions, ['##contig=<ID=1,length=249250621>'])));
  await addAllRows(page);
  await reportAll(page, screens, 2);

  await screens.restartBackend();
  await page.reload();
  await expect(triageRows(page)).toHaveText([/CNV.*1:2000-2500 DEL/s, /CNV.*1:2000-9000 DEL/s]);
  await expect(page.getByText('Assembly: GRCh37')).toBeVisible();
  await screens.goto(tabAddress(page, 'report'));
  await button(page, 'Open details in right sidebar').last().click();
  await expect(page.locator('app-variants-table-right-panel')).toContainText('del:1:2000-9000 hg19');
  expect(await reportSheet(page)).toMatchObject([
    { Position: '1:2000-2500 DEL (GRCh37)' },
    { Position: '1:2000-9000 DEL (GRCh37)' },
  ]);
});

test('notation in a note shows as typed, and each failed change shows its own error', async ({ page, screens }) => {
  await screens.open(screens.writeFile('ann.vcf', vcf(['ANN'], ['chr1 100 . A G 50 PASS . GT 0/1'])));
  await addAllRows(page);
  await reportAll(page, screens, 1);
  await page.getByRole('button', { name: /^Review/ }).click();
  const notes = ['c.[296T>G];[476T>C](;)1083A>C', 'CAG[40](expanded)', 'arr[GRCh38](X)x1', '*note: p.Arg97* in father'];
  for (const note of notes) {
    await page.getByRole('textbox', { name: 'Leave a comment' }).fill(note);
    await button(page, 'Comment').click();
    await expect(page.locator('app-discussion-entry').getByText(note, { exact: true })).toBeVisible();
  }

  await page.route('**/api-x/v1/workspace/**', (route) =>
    route.fulfill({ status: 500, json: { detail: 'Disk full.' } }),
  );
  await button(page, 'T1').click();
  await button(page, 'Included in Report').click();
  await expect(page.locator('.toast-error .toast-title')).toHaveText(['Report not changed', 'Tier not changed']);
});
