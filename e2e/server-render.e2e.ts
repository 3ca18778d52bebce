import { spawnSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect } from '@playwright/test';
import { build } from 'esbuild';
import { PROJECT } from './launcher.fixture.ts';
import { test } from './portal.fixture.ts';

const FOLDER = join(PROJECT, 'dist/server');

function runNode(...args: string[]): void {
  const { status, stderr } = spawnSync(process.execPath, args, { cwd: PROJECT, encoding: 'utf8' });
  expect(status, stderr).toBe(0);
  expect(stderr).not.toContain('Error');
}

// One after the other: they share one build.
test.describe.configure({ mode: 'default' });

test.beforeAll(async () => {
  runNode('node_modules/.bin/ngc', '-p', 'renderer/tsconfig.server.json');
  writeFileSync(join(FOLDER, 'package.json'), JSON.stringify({ imports: { '#shared/*': './shared/*.js' } }));
  await build({
    entryPoints: [join(FOLDER, 'renderer/server-render.fixture.js')],
    outfile: join(FOLDER, 'render.mjs'),
    external: ['@angular/*', 'marked-katex-extension'],
    bundle: true,
    format: 'esm',
  });
});

/** In a process of its own, where no window, document or storage exists. */
function renderOnServer(address: string): { status: number; html: string } {
  const program = `
    import { renderOnServer } from './dist/server/render.mjs';
    const shell = fs.readFileSync('dist/web/index.html', 'utf8');
    fs.writeFileSync('dist/server/answer.json', JSON.stringify(await renderOnServer('${address}', shell)));`;
  runNode('--import', '@angular/compiler', '--eval', program);
  return JSON.parse(readFileSync(join(FOLDER, 'answer.json'), 'utf8'));
}

test('a server renders the frame and a page, and the browser takes that markup over', async ({ page, portal }) => {
  const { status, html } = renderOnServer('/no/such/page');
  expect(status).toBe(404);
  expect(html).toMatch(/Annotations Hub.*Page not found.*Privacy &amp; Terms/s);

  await portal.signIn(portal.people.user('anna'));
  await page.route('**/no/such/page', (route) =>
    route.fulfill({ contentType: 'text/html', body: html.replace('<h1', '<h1 id="from-server"') }),
  );
  await portal.goto('/no/such/page');
  await expect(page.getByRole('button', { name: 'Account menu' })).toBeVisible();
  await page.waitForLoadState('networkidle');
  await expect(page.getByRole('heading', { level: 1 })).toHaveId('from-server');
  await expect(page.locator('.toast-error')).toHaveCount(0);
});

for (const [address, content] of [
  ['/variant-multiple/hg38', /Annotate multiple variants at once.*Extract Data/s],
  ['/sample2/S1/overview', /Start Analysis.*QC &amp; Statistics/s],
  ['/', /Genetic Variant Information Portal.*News &amp; Changelog/s],
  ['/hub/_browse', /Public Databases.*placeholder="Database name"/s],
  ['/samples?q=a', /Locked section/],
  ['/home', /<app-page-mysamples/],
  ['/genes-list', /Gene Lists.*No List Selected/s],
  ['/signup', /Create an account.*placeholder="my-login"/s],
  ['/settings/templates', /Report Templates.*Connected Accounts/s],
  ['/user/somebody', /<app-page-user-public/],
  ['/organization-edit', /Organization Configuration.*No staff members configured/s],
  ['/acmg/debug', /ACMG Oncogenicity Debug.*Classify/s],
  ['/gene', /Type gene symbol and search.*href="\/gene\?l=Z"/s],
  ['/gene2/hg38/GJB2', /<app-page-gene/],
  ['/igv?sampleId=7&mztracks=7/file/a.bam', /Genome browser.*Back to sample/s],
  ['/position/hg38/7:100-200', /Region 7-100-200.*DELetion/s],
  ['/variant/hg38/17-7675088-C-T', /<app-page-variant/],
  ['/cnv/hg19/nonsense', /lifted over to hg38.*Type CNV type and range/s],
  ['/variants-list/@lab', /@lab - Variants Lists.*href="\/variants-list\/@lab\/_create"/s],
  ['/sample2/S1/files', /Result Files.*Upload files/s],
  ['/sample/7/details', /Variants browser.*Loading Data/s],
  ['/vbrowser?sampleId=7&filename=a.vcf', /Columns.*Saved filters/s],
  ['/history', /Recently Checked Variants/],
  ['/confirm-email?id=7&hash=secret', /Waiting for confirmation/],
  ['/admin/jobs', /Job Orchestrator.*All Jobs/s],
  ['/admin/statistics', /Platform Overview.*Coming soon/s],
] as const) {
  test(`a server renders ${address}`, () => {
    expect(renderOnServer(address)).toEqual({ status: 200, html: expect.stringMatching(content) });
  });
}

test('a server renders the test bench with a status that keeps it out of search results', () => {
  expect(renderOnServer('/test')).toEqual({
    status: 402,
    html: expect.stringMatching(/page-test works!.*Hello world/s),
  });
});
