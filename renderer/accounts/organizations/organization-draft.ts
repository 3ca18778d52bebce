import { applyEach, email, required, schema } from '@angular/forms/signals';
import type { Organization } from '#shared/api/organizations';

const STAFF_EMAIL_REQUIRED = { message: 'Valid email required.' };

/** A staff row is an object, so that its errors and focus stay with it when a row above is removed. */
export function draftOf({ name = '', shortName = '', headEmail = '', staff = [] }: Partial<Organization>) {
  return { name, shortName, headEmail, staff: staff.map((address) => ({ address })) };
}

export type OrganizationDraft = ReturnType<typeof draftOf>;

export const NAME_REQUIRED = { message: 'Full organization name is required' };

export const organizationRules = schema<OrganizationDraft>((fields) => {
  required(fields.name, NAME_REQUIRED);
  required(fields.shortName, { message: 'Short name is required' });
  email(fields.headEmail, { message: 'Please enter a valid email address' });
  applyEach(fields.staff, ({ address }) => {
    required(address, STAFF_EMAIL_REQUIRED);
    email(address, STAFF_EMAIL_REQUIRED);
  });
});
