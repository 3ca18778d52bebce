/*
 * Drives the edit page through its rendered form, with requests answered by hand and notices
 * caught by a stub. `open` mounts the page and answers its first read, `save` presses the button
 * and waits for the rendering, and the tests then compare fields, requests and the address.
 * Answers have to follow the order in which the page sends its requests: staff first, then the
 * head.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { expect, it, vi } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { mount } from '../../query/query.fixture';
import { all, answer, press, rendered, textOf, type } from '../../screen.fixture';
import { PageOrganizationEditComponent } from './page-organization-edit';

const RESOURCE = '/api-x/v1/organization';
const lab = { id: 7, publicId: 'p7', name: 'Lab', shortName: 'lab', headEmail: 'head@x.org', staff: ['a@x.org'] };

const errors = () => textOf('app-field [role=alert] p');
/**
 * In page order: name, short name, the head's address, then one value per staff row.
 */
const entries = () => all('input').map((input) => (input instanceof HTMLInputElement ? input.value : ''));

async function open(stored?: typeof lab) {
  const toastr = { error: vi.fn(() => ({ toastId: 1 })), success: vi.fn(), clear: vi.fn() };
  // The wildcard route lets the page navigate to any address, which the tests read from
  // `Router.url`.
  const providers = [provideRouter([{ path: '**', children: [] }]), { provide: ToastrService, useValue: toastr }];
  // The id is passed as text, the way an address carries it. Without a record there is no id, and
  // no read to answer.
  const page = mount(PageOrganizationEditComponent, { id: stored?.id.toString() }, providers);
  if (stored) await answer('GET', `${RESOURCE}/edit`, stored);
  return { ...page, toastr };
}

async function save(): Promise<void> {
  press('Save Configuration');
  await rendered();
}

it('tells what is wrong once a save is tried, sends nothing, and forgets it when discarding', async () => {
  await open();
  type('Short Name / Abbr', 'My_lab');
  type('Head Administrator Email', 'head');
  press('Add Member');
  expect(errors()).toEqual([]);
  await save();
  // One message per fault: the name is empty, `My_lab` has a capital and an underscore, `head` is
  // no address, and the added row is blank.
  expect(errors()).toEqual([
    'Full organization name is required',
    'Only lowercase letters, digits and - are allowed',
    'Please enter a valid email address',
    'Valid email required.',
  ]);
  expect(takeRequests()).toEqual([]);
  press('Discard Changes');
  expect([entries(), errors()]).toEqual([['', '', ''], []]);
});

it('sends nothing and stays when only the head’s address was cleared', async () => {
  await open(lab);
  type('Head Administrator Email', '');
  await save();
  expect([takeRequests(), TestBed.inject(Router).url]).toEqual([[], '/']);
});

it('can take back access that a half-failed save has given', async () => {
  const { toastr } = await open(lab);
  type('Head Administrator Email', 'next@x.org');
  press('Add Member');
  type('Staff member 2', 'b@x.org');
  await save();
  expect(textOf('app-dialog-confirmation p').join()).toContain(
    'head@x.org is not on the staff, and will have no access',
  );
  press('Close');
  await rendered();
  expect(takeRequests()).toEqual([]);
  await save();
  press('Confirm');
  await answer('PATCH', `${RESOURCE}/7/staff`, { ...lab, staff: ['a@x.org', 'b@x.org'] });
  await answer('PUT', `${RESOURCE}/7/head-email`, { detail: 'The disk is full.' }, 500);
  expect(toastr.error).toHaveBeenCalledWith('The disk is full.', 'Save failed');
  expect(entries()).toEqual(['Lab', 'lab', 'next@x.org', 'a@x.org', 'b@x.org']);

  press('Remove staff member', 1);
  await save();
  press('Confirm');
  expect(await answer('PATCH', `${RESOURCE}/7/staff`, lab)).toEqual({ add: [], remove: ['b@x.org'] });
  const handedOver = { ...lab, headEmail: 'next@x.org' };
  // The first PUT failed, so the old head is still the address last seen.
  expect(await answer('PUT', `${RESOURCE}/7/head-email`, handedOver)).toMatchObject({
    seen: { newHeadEmail: 'head@x.org' },
  });
  expect(toastr.success.mock.calls.join()).toContain('head@x.org has no access to it.');
  expect(TestBed.inject(Router).url).toBe('/organization/lab');
});

it('asks once before somebody leaves the staff, who keeps what they have sent', async () => {
  await open({ ...lab, staff: ['a@x.org', 'ben@x.org'] });
  // Only the case differs, so this member must not be reported as leaving.
  type('Staff member 1', 'A@x.org');
  press('Remove staff member', 1);
  type('Head Administrator Email', 'next@x.org');
  await save();
  const asked = textOf('app-dialog-confirmation p');
  expect(asked.join()).toMatch(
    /head@x.org is not on the staff.*ben@x.org can still read the samples that they have sent/,
  );
  expect(asked.join()).not.toMatch(/a@x.org (and|can)/i);
  press('Close');
  await rendered();
  expect(takeRequests()).toEqual([]);

  // The removed member now becomes the head, so the warning about leaving no longer applies.
  type('Head Administrator Email', 'ben@x.org');
  await save();
  expect(textOf('app-dialog-confirmation p').join()).not.toContain('can still read');
});

it('drops one organisation’s form when the address names another, or none', async () => {
  const { update } = await open(lab);
  type('Organization Name', 'Renamed');
  await save();
  update({ id: '8' });
  // No inputs at all: the form is gone while record 8 loads.
  expect(entries()).toEqual([]);
  // The save of the first organization ends late, and must neither fill the new form nor navigate.
  await answer('POST', `${RESOURCE}/edit`, lab);
  await answer('GET', `${RESOURCE}/edit`, { id: 8, name: 'Other', shortName: 'other' });
  expect([entries(), TestBed.inject(Router).url]).toEqual([['Other', 'other', ''], '/']);
  update({ id: undefined });
  expect(entries()).toEqual(['', '', '']);
});
