/*
 * Runs the tools page through a test e-mail, a password reset link and the end of an
 * impersonation, with faked answers and, where needed, a faked clipboard or page loader.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { CopyService } from '../../../frame/browser/copy-service';
import { PageLoader } from '../../../frame/browser/page-loader';
import { AppSignalStateService } from '../../../frame/session/app-signal-state-service';
import { answer, buttons, first, press, rendered, textOf, type } from '../../../screen.fixture';
import { open } from '../administration.fixture';
import { PageAdminMisc } from './page-admin-misc';

// Session storage outlives a single test, so the mark set in the last one would leak into the
// next.
afterEach(() => sessionStorage.clear());

it('empties the test e-mail only after a success', async () => {
  open(PageAdminMisc);
  await rendered();
  type('Subject', 'Hello');
  // The order matters: the error must leave "Hello" in the field, because the second round sends
  // it again without typing.
  for (const [status, subject] of [
    ['error', 'Hello'],
    ['success', ''],
  ]) {
    press('Send Email');
    const sent = await answer('POST', '/api-x/v1/emails/test', { status, message: `It was a ${status}.` });
    expect(sent).toEqual({ subject: 'Hello', content: '', recipientEmail: '', recipientPublicId: '' });
    expect(textOf('app-notice')).toEqual([`It was a ${status}.`]);
    expect(first('input')).toHaveProperty('value', subject);
  }
});

it("says a link is copied only when it is, and never leaves one account's link under another's failure", async () => {
  // The first copy fails and all later ones succeed.
  const copyToClipboard = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true);
  open(PageAdminMisc, { provide: CopyService, useValue: { copyToClipboard } });
  await rendered();
  type('Account ID', '7');
  press('Generate Reset Link');
  await answer('POST', '/api-admin/account/generate-reset-link', { accountId: 7, resetUrl: 'http://link' });
  // After the failed copy the button still reads "Copy"; only the second press turns it into "✓
  // Copied".
  for (const label of ['Copy', '✓ Copied']) {
    press('Copy');
    await rendered();
    expect(buttons(label)).toHaveLength(1);
  }

  // The link from the first request is still shown here and must go when the second fails. The
  // notice takes the message of the answer, not its detail.
  press('Generate Reset Link');
  await answer('POST', '/api-admin/account/generate-reset-link', { message: 'Unknown.', detail: 'Other.' }, 404);
  expect([textOf('app-notice'), textOf('#reset-url')]).toEqual([['Unknown.'], []]);
});

// The login page is loaded in all three cases. The mark goes after a success or a 401, but stays
// after a 500.
it.each([
  [204, null],
  [401, null],
  [500, 'true'],
])('loads the sign-in page after an exit answered with %i, with the mark %s', async (status, mark) => {
  const load = vi.fn();
  open(PageAdminMisc, { provide: PageLoader, useValue: { load } });
  sessionStorage.setItem('impersonating', 'true');
  // Not awaited, because its request is only answered by the next line. The active status is what
  // brings up the button pressed below.
  void TestBed.inject(AppSignalStateService).refreshImpersonationStatus();
  await answer('GET', '/api-x/impersonation-status', { active: true });
  press('Stop Impersonating & Log Out');
  await answer('POST', '/api-admin/impersonate/exit', null, status);
  expect([load.mock.calls, sessionStorage.getItem('impersonating')]).toEqual([[['/login']], mark]);
});
