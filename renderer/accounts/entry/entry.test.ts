/*
 * Mounts the entry pages one at a time, plays the server for them, and checks what a visitor reads
 * and what the pages send. Each test begins by opening a page with the session check already
 * answered, so that the requests left over are the page's own. The expectations look mainly at the
 * alerts and at whether a button is disabled.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { describe, expect, it } from 'vitest';
import type { SignedInUser } from '#shared/signed-in-user';
import { takeRequests } from '../../frame/api/api.fixture';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { mount } from '../../query/query.fixture';
import { answer, answeredRequest, buttons, first, press, rendered, textOf, type } from '../../screen.fixture';
import { PageAdminResetPasswordComponent } from './page-admin-reset-password';
import { PageConfirmEmailComponent } from './page-confirm-email';
import { PageDeviceAuthorizeComponent } from './page-device-authorize';
import { PageResetPasswordComponent } from './page-reset-password';
import { PageSignupComponent } from './page-signup';

/**
 * Alerts without text are dropped, so an empty list means that nothing is being said to the
 * visitor.
 */
const alerts = () => textOf('[role=alert]').filter(Boolean);

/**
 * An id of 0 leaves the session without a user, which the password forms need to be shown. The
 * device tests pass id 7 to be signed in.
 */
async function open(page: Type<unknown>, inputs = {}, me: SignedInUser = { id: 0 }) {
  mount(page, inputs, [provideRouter([])]);
  // Started without waiting, because its request is answered only by the next step.
  void TestBed.inject(AppSignalStateService).checkIfLogged();
  await answer('GET', '/api-x/me', me);
}

it('does not wait for ever for an address that was refused', async () => {
  await open(PageConfirmEmailComponent, { id: '7', hash: 'old' });
  expect(textOf('[role=status]')).toEqual(['Waiting for confirmation...']);
  await answer('POST', '/api-x/confirm-email', { detail: 'This link is not valid.' }, 400);
  expect([alerts(), textOf('[role=status]')]).toEqual([
    ['Your e-mail address was not confirmed. This link is not valid.'],
    [],
  ]);
});

it('proposes a login without blaming it, and keeps the form when the sign-up is refused', async () => {
  await open(PageSignupComponent);
  type('Your email', '9lives@x.org');
  type('Password', 'Abcdefg1');
  first('[type=checkbox]').click();
  // The address proposes the login "9lives", which starts with a digit and so breaks the rule.
  // That disables the button, yet no alert appears.
  expect([alerts(), buttons('Create an account')[0]?.disabled]).toEqual([[], true]);

  type('Your email', 'Lab.Team_01@x.org');
  press('Create an account');
  // The new address has replaced the earlier proposal. The ticked terms are absent from the body,
  // and toEqual would fail if they were sent along.
  expect(await answer('POST', '/api-x/signup', { error: true, text: 'Taken.' })).toEqual({
    email: 'Lab.Team_01@x.org',
    login: 'lab-team-01',
    password: 'Abcdefg1',
    password_confirm: 'Abcdefg1',
    newsletter: false,
    firstName: '',
    lastName: '',
  });
  expect(alerts()).toEqual(['Taken.']);
  // The form can be sent again after a refusal. The second answer is a plain failure, and "Taken."
  // must be gone by then.
  press('Create an account');
  await answer('POST', '/api-x/signup', {}, 500);
  expect(alerts()).toEqual(['Some error occured']);
});

it("takes a long password by an administrator's link, and says why a link is refused", async () => {
  await open(PageAdminResetPasswordComponent, { accountId: '7', token: 't' });
  // Forty characters, ten more than the other reset page takes.
  type('New Password', 'Ab1'.padEnd(40, 'x'));
  press('Set password');
  const sent = await answer('POST', '/api-x/admin-reset-password', { message: 'Used.' }, 400);
  expect(sent).toMatchObject({ accountId: '7', token: 't' });
  expect(alerts()).toEqual(['Error: Used.']);
});

it('tells a password that is only too long why it is refused', async () => {
  await open(PageResetPasswordComponent);
  // Thirty-one characters that meet every other rule, so only the length can be at fault.
  type('Password', 'Ab1'.padEnd(31, 'x'));
  expect([alerts(), buttons('Set password')[0]?.disabled]).toEqual([[expect.stringContaining('at most 30')], true]);
});

describe('approving a device', () => {
  const AUTHORIZE = '/api-x/v1/device-authorize';

  async function openRequest(): Promise<void> {
    await open(PageDeviceAuthorizeComponent, { user_code: 'CODE' }, { id: 7 });
    // The first wait lets the details request go out, the second lets its answer reach the page.
    await rendered();
    takeRequests().at(-1)?.flush({ clientId: 'Mirevo Desktop' });
    await rendered();
  }

  it('looks a typed code up in capitals, and starts over with an empty form', async () => {
    await open(PageDeviceAuthorizeComponent, {}, { id: 7 });
    type('Enter the code shown in the app', ' wdjb-4821 ');
    press('Continue');
    expect((await answeredRequest('GET', AUTHORIZE, {}, 404)).params.get('user_code')).toBe('WDJB-4821');
    expect(alerts()).toEqual([expect.stringContaining('invalid or has expired')]);
    press('Try another code');
    expect(buttons('Continue')[0]?.disabled).toBe(true);
  });

  it('shows the decision that holds, whichever answer comes first', async () => {
    await openRequest();
    press('Connect');
    press('Deny');
    // Taken in the order of the presses. The denial is answered first and refused, then the
    // approval succeeds and its message replaces the refusal.
    const [connect, deny] = takeRequests();
    deny?.flush({ message: 'Already approved.' }, { status: 409, statusText: 'Conflict' });
    expect(alerts()).toEqual(['Already approved.']);
    connect?.flush({});
    expect(alerts()).toEqual([expect.stringContaining('Device connected.')]);
  });

  it('does not say "connected" of an approval that connects nothing', async () => {
    await openRequest();
    press('Connect');
    // A successful status with an obstacle in the answer still counts as a refusal.
    await answer('POST', AUTHORIZE, { obstacle: 'Too many keys.' });
    expect(alerts()).toEqual(['Too many keys.']);
  });
});
