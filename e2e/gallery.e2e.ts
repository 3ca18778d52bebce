/*
 * Opens the entries of the `/test2` page one at a time by their buttons, and checks that each has
 * content, survives clicks on its empty links and causes no fault. Three tests share the buttons
 * by index. A collector that listens from before the sign-in files each fault under the label set
 * last, so a label must be set before its button is clicked.
 */
import { expect, type Page } from '@playwright/test';
import { test } from './portal.fixture.ts';

/** What other screens have too. These may ask the service, which may not know or have what they ask for. */
const REAL_WIDGETS = new Set([
  'Protein Viewer',
  'Protein Viewer 2',
  'HPO Autosuggest',
  'Ideogram Horizontal',
  'Variants Table',
  'Transcript Mutation Effect Viewer',
  'Transcript Mutation Effect Viewer - Real Data',
  'Variants Table Filter',
  'MaxEntScan Splice Strength Sequence',
  'ACMG Verdict Visualization',
  'ClinVar Submission',
  'Notifications List (Page)',
  'Notifications Dropdown (Header)',
  'Genome Wide Scatter Plot',
  'Workspace Manager',
  'Discussion Thread',
  'Variants Lists Presence Widget',
  'Presets Dropdown',
  'Multi Sample Select',
  'CNV Visualisation BW',
  'ACMG Thermometer',
]);

const SHARES = 3;
/**
 * A worker process that loads this module without `GALLERY_SEED` draws its own number, so each
 * test prints the one it used.
 */
const seed = Number(process.env['GALLERY_SEED'] ?? Math.trunc(Math.random() * 1e6));

/** The same order for the same seed, also in another process. */
function shuffled(labels: readonly string[]): string[] {
  // With seed 1 the first two weights are 48282 and 183136786. The products stay far below 2^53,
  // so the remainders are exact.
  let state = seed;
  const weighted = labels.map((label) => {
    state = (state * 48_271 + 11) % 2_147_483_647;
    return { label, weight: state };
  });
  return weighted.sort((a, b) => a.weight - b.weight).map(({ label }) => label);
}

function collectFaults(page: Page) {
  const faults: string[] = [];
  let shown = '';
  const report = (fault: string) => faults.push(`${shown}: ${fault}`);
  page.on('pageerror', (error) => report(String(error)));
  page.on('console', (message) => {
    const isRefusal = REAL_WIDGETS.has(shown) && message.text().startsWith('Failed to load resource');
    if (message.type() === 'error' && !isRefusal) report(message.text());
  });
  page.on('request', (request) => {
    const isOfThePage = ['script', 'stylesheet', 'font'].includes(request.resourceType());
    const isLocal = /^(data|blob):/.test(request.url());
    // An empty label means that no entry is open yet, so the requests of sign-in and page load do
    // not count. Errors count even then.
    if (shown && !REAL_WIDGETS.has(shown) && !isOfThePage && !isLocal) report(`${request.method()} ${request.url()}`);
  });
  return { faults, nowShown: (label: string) => void (shown = label) };
}

for (let share = 0; share < SHARES; share++) {
  test(`the gallery shows each entry alone (${share + 1} of ${SHARES})`, async ({ page, portal }) => {
    console.log(`Part ${share + 1}: GALLERY_SEED=${seed}`);
    const { faults, nowShown } = collectFaults(page);
    await page.emulateMedia({ colorScheme: (seed + share) % 2 === 0 ? 'light' : 'dark' });
    await portal.signIn(portal.people.user('anna'));
    await portal.goto('/test2');
    const gallery = page.locator('app-page-test-2');
    const slots = gallery.locator('> div');
    await expect(slots).toHaveCount(0);

    const labels = (await gallery.locator('> button').allTextContents()).map((label) => label.trim());
    // The split comes before the shuffle, so it does not depend on the seed. Tests in processes
    // with different seeds still cover each button once.
    const mine = shuffled(labels.filter((_, index) => index % SHARES === share));
    // The real widgets last: what they still ask for when they go is not a mockup's.
    mine.sort((a, b) => Number(REAL_WIDGETS.has(a)) - Number(REAL_WIDGETS.has(b)));
    // Requests of the page itself must end before the first label is set, or they would be blamed
    // on a mockup.
    await page.waitForLoadState('networkidle');

    for (const label of mine) {
      nowShown(label);
      // An open entry may hold a button of the same name, so only direct children of the gallery
      // qualify.
      const button = gallery.getByRole('button', { name: label, exact: true }).and(gallery.locator('> button'));
      await button.click();
      await expect(gallery.locator('> button[aria-expanded=true]')).toHaveText(label);
      await expect(slots).toHaveCount(1);
      const content = gallery.locator('> button[aria-expanded=true] + div > :not(app-load-state)');
      if (label === 'Protein Viewer 2') {
        await expect(slots, 'what a transcript with its sequence needs').toContainText('hg38.fa');
        continue;
      }
      await expect(content, label).toHaveCount(1);
      await expect(content, label).not.toBeEmpty();

      // The timer lets the effects of the clicks happen before the check that the entry is still
      // in the document.
      const isStillShown = await content.evaluate((shown) => {
        for (const link of shown.querySelectorAll<HTMLElement>('a[href="#"], a[href=""]')) link.click();
        return new Promise((resolve) => setTimeout(() => resolve(shown.isConnected)));
      });
      expect(isStillShown, `${label} after a click on its links without a destination`).toBe(true);
      expect(new URL(page.url()).pathname + new URL(page.url()).hash, label).toBe('/test2');
    }
    expect(faults).toEqual([]);
  });
}
