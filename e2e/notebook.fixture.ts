// Filling a notebook and reading its report as a user does.
import { readFileSync } from 'node:fs';
import { type Download, expect, type Page } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import * as api from '#shared/api/workspaces';
import type { Workspace } from '#shared/workspace';
import { docxParagraphs } from '../backend/reports/docx-template.fixture.ts';
import { storeSample } from '../backend/samples/stored-sample.fixture.ts';
import { DataTable } from './data-table.fixture.ts';
import type { Portal } from './portal.fixture.ts';
import type { Screens } from './screens.fixture.ts';

/**
 * The exact match matters, since Save would otherwise also find Save Summary.
 */
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
export const triageRows = (page: Page) => page.locator('app-triage-table tr.cursor-pointer');

/**
 * Selects the rows of the shown page only, and returns right after the click without waiting for
 * the backend. Use reportAll to wait until the variants are stored.
 */
export async function addAllRows(page: Page): Promise<void> {
  await new DataTable(page).waitForWholeFile();
  await page.getByLabel('Select all rows of the page').check();
  await button(page, 'Actions').click();
  await page.getByRole('menuitem', { name: 'Add to Workspace' }).click();
}

/** From any tab of the notebook, without loading the page again. */
export const showReport = (page: Page) => page.getByRole('link', { name: 'Report', exact: true }).click();

/** Waits until the notebook has stored that many variants, and flags them all for the report. Ends on the overview. */
export async function reportAll(page: Page, screens: Screens, count: number): Promise<void> {
  // Takes /workspace/12 out of an address such as /workspace/12/overview, so the page must already
  // be in a notebook.
  const workspace = /\/workspace\/[^/]+/.exec(page.url())?.[0];
  const record = `/api-x/v1${workspace}`;
  // Asks the backend anew at every poll and reads a missing list as empty, so the count can be
  // awaited from zero.
  const held = async () => (await screens.backend.get<Workspace>(record)).variants ?? [];
  await expect.poll(held).toHaveLength(count);
  // The flags are set through the backend, one after another, so the page learns of them only when
  // the overview is loaded afterwards.
  for (const { id } of await held()) await screens.backend.post(`${record}/report/variants`, { variantId: id });
  await screens.goto(`${workspace}/overview`);
  await expect(triageRows(page).getByTitle('Remove from report')).toHaveCount(count);
}

/** Of a laboratory's two members, with a variant in each of these genes. */
export async function sharedNotebook({ people }: Portal, genes: string[]) {
  // Ada creates the notebook and fills it. Ben gets no call of his own here and is tied to it only
  // through the organization that owns the sample.
  const [ada, ben] = [people.user('ada'), people.user('ben')];
  const sample = storeSample(people, people.organization('lab', ada, ben), 'patient');
  const { id: workspaceId } = await ada.call(api.createWorkspace, { body: { samplePublicId: sample.publicId } });
  const params = { workspaceId };
  // The gene's name also serves as the variant's id, so the genes should differ from each other.
  const additions = genes.map((gene) => ({
    variant: {
      id: gene,
      variantRef: { type: 'NUCLEAR_SNV', sourceId: 'file', variantId: gene },
      variantSnapshot: { gene: { symbol: gene } },
    } as const,
  }));
  await ada.call(api.addVariants, { params, body: { additions } });
  return { ada, ben, params };
}

export async function downloadBy(page: Page, buttonName: string): Promise<Download> {
  // The wait is set up before the click, so a download that starts at once is not missed.
  const [download] = await Promise.all([page.waitForEvent('download'), button(page, buttonName).click()]);
  return download;
}

/** The rows of the report's XLSX, by heading. */
export async function reportSheet(page: Page): Promise<Record<string, unknown>[]> {
  await button(page, 'Table').click();
  await button(page, 'Export Excel').click();
  // The first row gives the keys: Gene, Tier followed by DMD, 1 becomes { Gene: 'DMD', Tier: '1'
  // }. An empty sheet gives an empty list.
  const [headings = [], ...rows] = await readSheet(await (await downloadBy(page, 'Download')).path(), 'Variants');
  return rows.map((row) => Object.fromEntries(headings.map((heading, index) => [heading, row[index]])));
}

export async function reportDocx(page: Page): Promise<string[]> {
  await button(page, 'DOCX').click();
  const bytes = readFileSync(await (await downloadBy(page, 'Download DOCX')).path());
  // Of the escaped characters only > is turned back, as variant names contain it.
  return docxParagraphs(bytes).map((text) => text.replaceAll('&gt;', '>'));
}
