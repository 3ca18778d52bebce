/*
 * Checks what the page looks like when a server renders it, and that a browser can go on from that
 * markup. One child process renders all addresses of PAGES before the tests and leaves the results
 * in a JSON file, which is read into `rendered`. One test per address then compares its entry with
 * the table. The last test serves one of these results to a real browser. The program imports
 * dist/server/render.mjs, so that bundle has to be built beforehand.
 */
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect } from '@playwright/test';
import { PROJECT } from './launcher.fixture.ts';
import { test } from './portal.fixture.ts';

/** With the status of the answer, where it is not 200. */
const PAGES: Record<string, readonly [content: RegExp, status?: number]> = {
  '/no/such/page': [/Annotations Hub.*Page not found.*Privacy &amp; Terms/s, 404],
  '/variant-multiple/hg38': [/Annotate multiple variants at once.*Extract Data/s],
  '/sample2/S1/overview': [/Start Analysis.*QC &amp; Statistics/s],
  '/': [/Genetic Variant Information Portal.*News &amp; Changelog/s],
  '/hub/_browse': [/Public Databases.*placeholder="Database name"/s],
  '/samples?q=a': [/Locked section/],
  '/home': [/<app-page-mysamples/],
  '/genes-list': [/Gene Lists.*No List Selected/s],
  '/signup': [/Create an account.*placeholder="my-login"/s],
  '/settings/templates': [/Report Templates.*Connected Accounts/s],
  '/user/somebody': [/<app-page-user-public/],
  '/organization-edit': [/Organization Configuration.*No staff members configured/s],
  '/acmg/debug': [/ACMG Oncogenicity Debug.*Classify/s],
  '/gene': [/Type gene symbol and search.*href="\/gene\?l=Z"/s],
  '/gene2/hg38/GJB2': [/<app-page-gene/],
  '/igv?sampleId=7&mztracks=7/file/a.bam': [/Genome browser.*Back to sample/s],
  '/position/hg38/7:100-200': [/Region 7-100-200.*DELetion/s],
  '/variant/hg38/17-7675088-C-T': [/<app-page-variant/],
  '/cnv/hg19/nonsense': [/lifted over to hg38.*Type CNV type and range/s],
  '/variants-list/@lab': [/@lab - Variants Lists.*href="\/variants-list\/@lab\/_create"/s],
  '/sample2/S1/files': [/Result Files.*Upload files/s],
  '/sample/7/details': [/Variants browser.*Loading Data/s],
  '/vbrowser?sampleId=7&filename=a.vcf': [/Columns.*Saved filters/s],
  '/history': [/Recently Checked Variants/],
  '/confirm-email?id=7&hash=secret': [/Waiting for confirmation/],
  '/admin/jobs': [/Job Orchestrator.*All Jobs/s],
  '/admin/statistics': [/Platform Overview.*Coming soon/s],
  // Kept out of search results.
  '/test': [/page-test works!.*Hello world/s, 402],
};

/**
 * When rendering an address throws, the error becomes a complaint and status and html are absent.
 * Only the test of that address fails then, and the loop goes on to the next one.
 */
interface Rendered {
  status: number;
  html: string;
  complaints: string[];
}

/**
 * Still empty while the tests are being declared, so it may be read only inside a test.
 */
let rendered: Record<string, Rendered> = {};

// One after the other: they share one server that renders every page.
test.describe.configure({ mode: 'default' });

test.beforeAll(() => {
  // In a process of its own, where no window, document or storage exists.
  const program = `
    import { renderOnServer } from './dist/server/render.mjs';
    const shell = fs.readFileSync('dist/web/index.html', 'utf8');
    const rendered = {};
    for (const address of ${JSON.stringify(Object.keys(PAGES))}) {
      const complaints = [];
      console.error = (...values) => complaints.push(util.format(...values));
      rendered[address] = { ...(await renderOnServer(address, shell).catch(console.error)), complaints };
    }
    fs.writeFileSync('dist/server/rendered.json', JSON.stringify(rendered));`;
  // The bundle leaves the Angular packages external, and these need the compiler loaded first when
  // they run in plain Node. Code given to --eval can use fs and util without importing them.
  const args = ['--import', '@angular/compiler', '--eval', program];
  const { status, stderr } = spawnSync(process.execPath, args, { cwd: PROJECT, encoding: 'utf8' });
  // The error output serves as the message, so a crash of the child process can be read in the
  // test report.
  expect(status, stderr).toBe(0);
  rendered = JSON.parse(readFileSync(join(PROJECT, 'dist/server/rendered.json'), 'utf8'));
});

// An entry without a status expects 200: '/history' has to answer 200, but '/test' 402.
for (const [address, [content, status = 200]] of Object.entries(PAGES)) {
  test(`a server renders ${address}`, () => {
    // The list of complaints has to be empty, so a page with the right content still fails if it
    // logged an error while rendering.
    expect(rendered[address]).toEqual({ status, html: expect.stringMatching(content), complaints: [] });
  });
}

test('the browser takes the markup of a server over', async ({ page, portal }) => {
  // The id exists only in this copy of the markup. A heading that the browser had built anew would
  // not carry it.
  const html = rendered['/no/such/page']?.html.replace('<h1', '<h1 id="from-server"');
  await portal.signIn(portal.people.user('anna'));
  await page.route('**/no/such/page', (route) => route.fulfill({ contentType: 'text/html', body: html }));
  await portal.goto('/no/such/page');
  await expect(page.getByRole('button', { name: 'Account menu' })).toBeVisible();
  // Waits until the requests have ended, so that a late redraw would have replaced the heading
  // before it is checked.
  await page.waitForLoadState('networkidle');
  await expect(page.getByRole('heading', { level: 1 })).toHaveId('from-server');
  await expect(page.locator('.toast-error')).toHaveCount(0);
});
