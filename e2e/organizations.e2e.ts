/*
 * Drives the organisation form in a browser, then checks the outcome through the API as each
 * person concerned. The first test depends on its order: the organisation is made, changed in a
 * single save, and opened again by the person who has just given it up. The second holds back and
 * then fails the first load, to show that no form appears without a record.
 */
import { expect, type Page } from '@playwright/test';
import { getOrganizationForEdit, listMyShortNames } from '#shared/api/organizations';
import { test } from './portal.fixture.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name });

async function addMember(page: Page, email: string): Promise<void> {
  await button(page, 'Add Member').click();
  // The keys go to whatever has the focus, so the new row must be there, empty and focused, before
  // typing starts. Without this wait the address could land in a field filled earlier.
  await expect(page.getByLabel(/^Staff member/).last()).toBeEmpty();
  await expect(page.getByLabel(/^Staff member/).last()).toBeFocused();
  await page.keyboard.type(email);
}

test('a head creates an organisation, then renames it, changes its staff and hands over in one save', async ({
  portal,
  page,
}) => {
  const { people } = portal;
  const [anna, ben, cleo, impostor] = [
    people.user('anna'),
    people.user('ben'),
    people.user('cleo'),
    people.unconfirmed('dora'),
  ];
  await portal.signIn(anna);
  await portal.goto('/organization-edit');
  await page.getByLabel('Organization Name').fill('City Lab');
  await page.getByLabel('Short Name').fill('city');
  await addMember(page, ben.email);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('City Lab');

  await page.getByRole('link', { name: 'Edit Organization' }).click();
  await expect(page.getByLabel('Short Name')).toBeDisabled();
  const id = Number(new URL(page.url()).searchParams.get('id'));
  await page.getByLabel('Organization Name').fill('Town Lab');
  await page.getByLabel('Head Administrator Email').fill(cleo.email);
  // Ben's address in other capitals. It is stored as typed, and still gives him his membership
  // below.
  await page.getByLabel('Staff member 1').fill('Ben@Clinic.example');
  await addMember(page, impostor.email);
  await expect(page.getByRole('link', { name: anna.email })).toBeVisible();
  await button(page, 'Save Configuration').click();
  // Anna was the head but not on the staff list, so handing over ends her access, and the form
  // asks before it saves.
  await expect(page.getByRole('dialog')).toContainText(`${anna.email} is not on the staff, and will have no access`);
  await button(page, 'Confirm').click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Town Lab');

  expect(await cleo.call(getOrganizationForEdit, { query: { id } })).toMatchObject({
    headEmail: cleo.email,
    staff: ['Ben@Clinic.example', impostor.email],
  });
  // Dora is on the staff list too, but her address is unconfirmed, so being listed gives her no
  // membership.
  const memberships = await Promise.all([anna, ben, cleo, impostor].map((person) => person.call(listMyShortNames)));
  expect(memberships).toEqual([[], ['city'], ['city'], []]);

  await page.getByRole('link', { name: 'Edit Organization' }).click();
  await expect(page.getByText('Only the head of this organisation may edit it.')).toBeVisible();
  await expect(page.locator('app-organization-form')).toHaveCount(0);
});

test('there is nothing to type into or to send until the record has come', async ({ portal, page }) => {
  const anna = portal.people.user('anna');
  const id = portal.people.organization('lab', anna);
  await portal.signIn(anna);
  // The request stays open until the loading state has been seen. It then fails once, and the
  // retry goes through.
  const failure = Promise.withResolvers<void>();
  await page.route('**/organization/edit?*', (route) => failure.promise.then(() => route.abort()), { times: 1 });

  await portal.goto(`/organization-edit?id=${id}`);
  const screen = page.locator('app-page-organization-edit');
  await expect(screen).toContainText('Loading...');
  await expect(screen.locator('form')).toHaveCount(0);
  failure.resolve();
  await expect(screen).toContainText('The organization could not be loaded.');
  await expect(screen.locator('form')).toHaveCount(0);
  await button(page, 'Try again').click();
  await expect(page.getByLabel('Organization Name')).toHaveValue('lab');

  // Zero, a word instead of a number and an unknown short name end in the same message, with
  // neither a form nor an edit link.
  for (const address of ['/organization-edit?id=0', '/organization-edit?id=lab', '/organization/unknown']) {
    await portal.goto(address);
    await expect(page.getByText('The organization could not be loaded.')).toBeVisible();
    await expect(page.locator('app-organization-form, a[href^="/organization-edit"]')).toHaveCount(0);
  }
});
