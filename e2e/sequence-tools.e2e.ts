/*
 * Follows two paths through the tools. The first takes a position on an older genome through
 * liftover to the variant, its splice scores and the ClinVar form. A small HTTP server plays
 * ClinVar there and collects every body it is sent, which the test compares at the end. The second
 * path asks the public API in the portal, then has a VCF annotated twice: one file is refused, the
 * next comes back as a download.
 */
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { expect, test as desktopTest } from '@playwright/test';
import { vcfText } from '../backend/files/vcf/judges.fixture.ts';
import { fastaText, putUserFile } from '../backend/genes/browser-data/browser-data.fixture.ts';
import { test as portalTest } from './portal.fixture.ts';
import { startScreens } from './screens.fixture.ts';

/** The first intron of HBA1 begins at 176,812. */
const CHR16 = `${'A'.repeat(176_808)}CAGGTAAGT${'A'.repeat(400)}`;

desktopTest('a position from an old paper leads to its variant, its splice site and to ClinVar', async ({ page }) => {
  const received: string[] = [];
  const clinvar = createServer(async (request, response) => {
    received.push(await text(request));
    response.writeHead(201).end('{"id":"SUB1"}');
  });
  // The backend gets this address in its environment, so the port has to be known before
  // startScreens runs. Because of unref, the open server does not keep the process alive.
  await once(clinvar.unref().listen(0, '127.0.0.1'), 'listening');
  const address = clinvar.address();
  const url = `http://127.0.0.1:${typeof address === 'object' && address?.port}`;
  await using screens = await startScreens(page, { MIREVO_CLINVAR_URL: url });
  // 176,808 bases stand before CAGGTAAGT, so its fourth base, the G that the variant replaces, is
  // base 176,812.
  putUserFile({ dataDir: join(screens.folder, 'data') }, 'hg38.fa', fastaText({ chr16: CHR16 }));

  await screens.goto('/tools/liftover');
  // The second line cannot be read. It has to get a row of its own and must not cost the first
  // line its result.
  await page.getByRole('textbox').fill('chr16:226811 G>A\nnonsense');
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByRole('row', { name: 'nonsense' })).toContainText('QUERY NOT RECOGNIZED');
  await page.getByRole('link', { name: '16-176812-G-A' }).click();

  await page.getByRole('link', { name: 'MaxEntScan Visualizer' }).click();
  const donor = page.locator('app-maxentscan-splice-strength-sequence').first();
  await expect(donor.getByTitle('Score: 10.86')).toBeVisible();
  await expect(donor.getByText('-8.2')).toBeInViewport();

  await screens.goto('/variant/hg38/16-176812-G-A');
  await page.getByRole('link', { name: 'Submit to ClinVar' }).click();
  await page.getByLabel('Condition Name').fill('Alpha thalassemia');
  await page.getByLabel('Significance').selectOption('Pathogenic');
  await page.getByRole('button', { name: 'Review & Submit' }).click();
  await page.getByLabel('SP-API-KEY').fill('the-secret-key');
  await page.getByRole('button', { name: 'Upload to ClinVar' }).click();
  await expect(page.getByText('Submission ID: SUB1')).toBeVisible();
  // The array has one element, so exactly one request may have arrived. Start equals stop because
  // a single base is replaced.
  expect(received).toEqual([expect.stringMatching(/"start":176812,"stop":176812,"referenceAllele":"G"/)]);
  const kept = await page.evaluate(() => JSON.stringify([location.href, localStorage, sessionStorage]));
  expect(kept).not.toContain('the-secret-key');
});

portalTest(
  'the public API answers in the portal, and a VCF comes back marked or with a reason',
  async ({ page, portal }) => {
    await portal.goto('/api-showcase?variant=17-7675088-C-T');
    await expect(page.getByText('"TP53"')).toBeVisible();

    await page.getByRole('link', { name: 'Annotate VCF' }).click();
    const content = vcfText([], [], ['chr17 7675088 known C T . . .', 'chr17 7675089 other A T . . .']);
    const annotate = page.getByRole('button', { name: 'Annotate', exact: true });
    const choose = (buffer: Buffer) =>
      page.getByLabel('Choose a VCF file').setInputFiles({ name: 'case.vcf', mimeType: 'text/plain', buffer });
    // With a string as pattern, replace changes only the first newline, which puts the reference
    // right below the first header line.
    await choose(Buffer.from(content.replace('\n', '\n##reference=hg19\n')));
    await annotate.click();
    await expect(page.getByText('the reference is hg19')).toBeVisible();
    await expect(annotate).toBeEnabled();

    await choose(Buffer.from(content));
    const [download] = await Promise.all([page.waitForEvent('download'), annotate.click()]);
    expect(download.suggestedFilename()).toBe('modified_file.vcf');
    // Without trimEnd the text would end in an empty line, and slice(-2) would return only one
    // record.
    const records = readFileSync(await download.path(), 'utf8')
      .trimEnd()
      .split('\n')
      .slice(-2);
    // The known variant gains its ClinVar ID, while the other record keeps the lone dot in INFO.
    expect(records).toEqual([expect.stringMatching(/CLINVAR_ID=12374;/), expect.stringMatching(/other.*\t\.$/)]);
  },
);
