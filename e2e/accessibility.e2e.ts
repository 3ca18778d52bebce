// What a program can tell of whether everybody can use the screens: names, roles, landmarks, targets and contrast.
import type axeCore from 'axe-core';
import axe from 'axe-core';
import { expect, type Locator, type Page } from '@playwright/test';
import { randomVcf } from '../backend/files/vcf/random-vcf.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import { followRoute } from './follow-route.fixture.ts';
import { addAllRows, button, reportAll, triageRows } from './notebook.fixture.ts';
import { test as portalTest } from './portal.fixture.ts';
import { test as desktopTest } from './screens.fixture.ts';

/**
 * Types the `window.axe` that the code run inside the page refers to; it loads nothing.
 */
declare global {
  interface Window {
    axe: typeof axeCore;
  }
}

/**
 * These are axe tags, each standing for a group of rules, unlike `color-contrast` below, which is
 * the id of one rule.
 */
const RULES = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa', 'best-practice'];

/**
 * Runs axe on the current screen in both colour schemes and reports the violations together under
 * the screen's name. It first waits for loading to end and for a main heading, since axe judges
 * only what is in the page at that moment.
 */
async function expectUsable(page: Page, screen: string): Promise<void> {
  await expect(page.locator('[aria-busy=true], app-screen-state .loading')).toHaveCount(0);
  await expect(page.getByRole('heading', { level: 1 }).first()).toBeAttached();
  // A change of route within one document keeps the injected script and a full load drops it, so
  // it is injected only where it is missing.
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source);
  const found: string[] = [];
  // Only the contrast depends on the scheme.
  for (const [colorScheme, runOnly] of [
    ['light', RULES],
    ['dark', ['color-contrast']],
  ] as const) {
    await page.emulateMedia({ colorScheme });
    // Playwright runs this function inside the page, where variables from out here do not exist,
    // so the rules travel as an argument.
    const violations = await page.evaluate(
      async (runOnly) => {
        // Colours on their way to others. What inherits one sets out when its parent has arrived.
        const passing = () =>
          document.getAnimations().filter(({ effect }) => Number.isFinite(effect?.getComputedTiming().endTime));
        // Each round asks anew, until nothing finite is moving. Endless animations have an
        // infinite end time and are filtered out: `finish()` throws on them.
        for (let moving = passing(); moving.length > 0; moving = passing()) {
          for (const animation of moving) animation.finish();
        }
        return (await window.axe.run({ runOnly, resultTypes: ['violations'] })).violations;
      },
      [...runOnly],
    );
    for (const { id, nodes } of violations) {
      for (const { html, failureSummary = '' } of nodes) {
        // The first line of axe's summary is only a heading, such as "Fix any of the following",
        // so the second one is taken for the reason.
        found.push(`${colorScheme}, ${id}: ${html.slice(0, 150)} ${failureSummary.split('\n')[1]?.trim()}`);
      }
    }
  }
  // A soft failure fails the test but lets it go on, so one run reports the faults of all its
  // screens.
  expect.soft(found, screen).toEqual([]);
}

desktopTest('the screens from a file to its report are usable by everybody', async ({ screens, page }) => {
  // Triples the time limit, as a single test walks through all these screens and has each examined
  // twice.
  desktopTest.slow();
  const path = screens.writeFile('anna.vcf', randomVcf({ records: 12, csq: true, multiAllelic: 0 }));
  const { samplePublicId } = await screens.open(path);
  await addAllRows(page);
  await expectUsable(page, 'table');
  await reportAll(page, screens, 12);
  await triageRows(page).first().click();
  await expectUsable(page, 'overview');
  // Cuts the address from `/overview` on, which leaves the base for the workspace's other tabs.
  const workspace = page.url().replace(/\/overview.*/, '');
  for (const address of [
    ...['report', 'history', 'qc', 'files'].map((tab) => `${workspace}/${tab}`),
    ...['overview', 'files', 'qc', 'edit'].map((tab) => `/sample2/${samplePublicId}/${tab}`),
    '/',
    '/samples',
    '/settings/desktop',
  ]) {
    await followRoute(page, address);
    await expectUsable(page, address);
  }
});

/** Presses Tab up to a control, as somebody without a mouse does, and then a key. */
async function pressAt(control: Locator, ...keys: string[]): Promise<void> {
  const { keyboard } = control.page();
  // The focus is looked up before each Tab, so a control that already has it gets none.
  for (let steps = 0; !(await control.evaluate((element) => element === document.activeElement)); steps++) {
    // Ends the search when 80 Tabs have not reached the control; without it an unreachable one
    // would keep the loop going round the page.
    expect(steps, `steps to ${control.toString()}`).toBeLessThan(80);
    await keyboard.press('Tab');
  }
  // Keys go to whatever has the focus by then: if one of them moves it, the rest arrive at the new
  // place.
  for (const key of keys) await keyboard.press(key);
}

desktopTest('a variant gets from the table into a signed report by the keyboard alone', async ({ screens, page }) => {
  await screens.open(screens.writeFile('anna.vcf', randomVcf({ records: 3, csq: true, multiAllelic: 0 })));
  await new DataTable(page).waitForWholeFile();
  await pressAt(page.getByRole('grid'), 'ArrowDown', 'Enter');
  await pressAt(button(page, 'Show Details'), 'Enter');
  await pressAt(button(page, 'Close Panel'), 'Enter');
  // The Enter below is pressed without any Tab, so it depends on the closed panel having handed
  // the focus back to the grid.
  await expect(page.getByRole('grid')).toBeFocused();
  await page.keyboard.press('Enter');
  await pressAt(button(page, 'Add to Workspace'), 'Enter');
  await pressAt(page.getByRole('dialog').getByRole('button', { name: 'Tier 1' }), 'Enter');
  await pressAt(button(page, 'Add'), 'Enter');
  await expect(page.getByRole('status').filter({ hasText: 'Workspace VOIs: 1' })).toBeVisible();

  await pressAt(page.getByRole('link', { name: 'Overview', exact: true }), 'Enter');
  await pressAt(triageRows(page).getByTitle('Add to report'), 'Enter');
  await pressAt(page.getByRole('link', { name: 'Report', exact: true }), 'Enter');
  await pressAt(button(page, 'Edit Summary'), 'Enter');
  await page.keyboard.type('One finding');
  await pressAt(button(page, 'Save Summary'), 'Enter');
  await expect(button(page, 'Edit Summary')).toBeFocused();
  // End and ArrowUp lead to the last option but one wherever the choice stood before, and the next
  // line expects that to be FINAL.
  await pressAt(page.getByLabel('Status:'), 'ArrowDown', 'End', 'ArrowUp', 'Enter');
  await expect(page.getByRole('status').filter({ hasText: 'Status: FINAL' })).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Report', exact: true })).toBeFocused();
});

portalTest('the portal is usable by everybody', async ({ portal, page }) => {
  portalTest.slow();
  const admin = portal.people.administrator();
  // Needed for `/organization/lab` further down.
  portal.people.organization('lab', admin);
  for (const address of ['/', '/login', '/signup', '/about/api', '/contact']) {
    await portal.goto(address);
    await expectUsable(page, address);
  }
  // The addresses above have to be examined before this, as a visitor sees them.
  await portal.signIn(admin);
  for (const address of [
    '/variant/hg38/17-7675088-C-T',
    '/gene/hg38/TP53',
    '/position/hg38/17-7675088-7675099',
    '/cnv/hg38/del 7-72846244-74187855',
    '/acmg/edit?query=17-7675088-C-T',
    '/home',
    '/upload-sample-2',
    '/genes-list',
    '/variants-list',
    '/tools/liftover',
    '/tools/hgvs',
    '/tools/maxentscan',
    '/hub',
    '/hub/_browse',
    '/igv',
    '/vbrowser2',
    '/organization/lab',
    '/settings/profile',
    '/settings/api-keys',
    '/settings/templates',
    '/admin/accounts',
    '/audit-log',
    '/log',
  ]) {
    // Four of the addresses contain `/hg38/` and are loaded as whole pages; the others are reached
    // by `followRoute`.
    if (address.includes('/hg38/')) {
      await portal.goto(address);
      // The drawings of a genome fill after everything else.
      await page.waitForLoadState('networkidle');
    } else {
      await followRoute(page, address);
    }
    await expectUsable(page, address);
  }
});
