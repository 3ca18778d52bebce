import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect } from '@playwright/test';
import { writeParquet } from '../backend/files/parquet/parquet.fixture.ts';
import { test } from './portal.fixture.ts';

test('a database is found, read, edited and deleted', async ({ page, portal }) => {
  const folder = join(portal.dataDir, 'hub/anna/scores/1.0');
  const recordPath = join(folder, 'database.json');
  const record = { title: 'Scores of <b>ours</b>', columns: [{ name: 'score', description: 'How bad it is' }] };
  mkdirSync(folder, { recursive: true });
  writeFileSync(recordPath, JSON.stringify(record));
  await writeParquet(
    join(folder, 'data.parquet'),
    `SELECT '1' AS _seq, n AS _pos, 7000 + n AS score FROM range(99) AS t(n)`,
  );
  await portal.signIn(portal.people.user('anna'));

  await portal.goto('/hub');
  await page.getByPlaceholder('Search for databases...').fill(' SCORES of');
  await page.getByRole('button', { name: 'Search', exact: true }).last().click();
  await expect(page).toHaveURL(/\/hub\/_browse\?name=(%20|\+)SCORES(%20|\+)of&status=ACTIVE$/);
  await page.getByRole('link', { name: 'Scores of <b>ours</b>' }).click();

  await page.getByRole('tab', { name: 'Browse' }).click();
  for (const [field, value] of Object.entries({ Sequence: 'chr1', Start: '0', End: '1' })) {
    await page.getByLabel(field, { exact: true }).fill(value);
  }
  await page.getByRole('button', { name: 'Filter', exact: true }).click();
  await expect(page.locator('app-dataframe-table tbody tr')).toHaveText([/1\s+0\s+7000/, /1\s+1\s+7001/]);

  await page.getByRole('tab', { name: 'Description' }).click();
  await page.getByRole('link', { name: 'Edit Database' }).click();
  await page.getByRole('combobox', { name: 'Labels' }).fill('of our own');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page).toHaveURL(/\/hub\/anna\/scores\/1\.0$/);
  await expect(page.getByText('of our own', { exact: true })).toBeVisible();
  expect(JSON.parse(readFileSync(recordPath, 'utf8'))).toEqual({ ...record, labels: ['of our own'] });

  await page.getByRole('link', { name: 'Edit Database' }).click();
  await page.getByText('Delete Database').click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(page.getByText('Database deleted')).toBeVisible();
  await expect(page).toHaveURL(/\/hub$/);
});
