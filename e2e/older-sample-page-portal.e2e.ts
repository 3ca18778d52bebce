/*
 * Signs in as one of two members of an organization and changes a sample's assignment three times
 * on its details page. Each step starts from the state the one before it left.
 */
import { expect } from '@playwright/test';
import { storeSample } from '../backend/samples/stored-sample.fixture.ts';
import { test } from './portal.fixture.ts';

test('a sample is assigned to a colleague, to oneself and to nobody', async ({ page, portal }) => {
  const [head, staff] = [portal.people.user('head'), portal.people.user('staff')];
  const sample = storeSample(portal.people, portal.people.organization('lab', head, staff), 'S1');
  await portal.signIn(head);
  await portal.goto(`/sample/${sample.id}/details`);
  // The value that directly follows the Assignment term. Searching inside it keeps the other
  // fields' buttons out, and the locator is resolved again after each change.
  const assignment = page.locator('dt:text-is("Assignment") + dd');

  await assignment.getByRole('button', { name: 'edit assignment' }).click();
  await assignment.getByRole('combobox').click();
  await page.getByRole('option', { name: 'staff' }).click();
  await assignment.getByRole('button', { name: 'save assignment' }).click();
  await expect(assignment).toContainText(/staff.*remove assignment/i);
  await assignment.getByRole('button', { name: 'assign to me' }).click();
  await expect(assignment).toContainText(/head.*remove assignment/i);
  await assignment.getByRole('button', { name: 'remove assignment' }).click();
  await expect(assignment).toContainText('No assignment');
});
